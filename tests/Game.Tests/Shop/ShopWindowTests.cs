/*
 * Drives the shop window in a lobby and checks its tabs, prices, purchases, badges and pictures.
 * Open spawns the window and picks a tab by position, CellOf finds a visible product, and Confirm
 * from the base class answers the buy dialog and returns the last purchase sent. The client works
 * in frames, so a test steps it, mostly with Settle for half a second, before it reads what a
 * click or an answer has changed. Some tests alter the game's tables first, and do so before they
 * open the window.
 */
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Session;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Shop;

public sealed class ShopWindowTests() : ShopWorld(Scenes.Lobby)
{
    /// <summary>
    /// Positions of tabs, counted from 0, as RefreshPanel takes them. Which panel lies at a
    /// position is up to ShopTab_Index.
    /// </summary>
    private const int Packages = 3,
        Money = 4,
        Supplies = 5;

    private static Popup_Shop Open(int tab = 0)
    {
        var shop = GameManager.Get().SpawnPopup_Normal<Popup_Shop>();
        shop.RefreshPanel(tab);
        return shop;
    }

    /// <summary>
    /// Gives null if no visible cell has the product, and throws if two have it.
    /// </summary>
    private Cell_ShopProduct? CellOf(int id) => Shown<Cell_ShopProduct>().SingleOrDefault(cell => cell.Product.id == id);

    [Fact]
    public void LabelsAndTicketsGoByPositionAndAnUnknownPanelCostsOnlyItsTab()
    {
        // Position 1 gets a number that no panel has. Labels and tickets still go by position:
        // panel 3 opens at position 0 with ticket 0, and panel 1 at position 2 with ticket 2.
        new[] { 3, 99, 1 }.CopyTo(GameData.Get().GetIntArray("ShopTab_Index")!, 0);
        ObjectPoolManager.Bankrupt(); // a shop waits there with the usual tabs
        Open(2).Close();
        Settle();
        var shop = Open();
        Assert.Equal(
            ["Characters", "Outfits", "Packages", "Currency", "Supplies"],
            Shown<Cell_ShopTab>().Select(static tab => tab.toggle.Label)
        );
        Assert.Equal((Panel_Category.PanelCategory_Package, true), (shop.cell_ShopContents.Shown!.Category, shop.Tickets[0]!.ActiveSelf));
        shop.RefreshPanel(2);
        Assert.Equal(Panel_Category.PanelCategory_EquipGacha, Assert.Single(Shown<Shop_Panel>()).Category);
        Assert.Equal([false, false, true], shop.Tickets.Select(static ticket => ticket!.ActiveSelf));
    }

    [Theory]
    [InlineData(7602, 7602)]
    [InlineData(7604, 58000)] // no set: it stands for its content
    public void AProductIsBoughtUnderItsOwnIdOnlyIfItIsASet(int product, int bought)
    {
        // The price is that of the product clicked, also where the purchase carries the id of the
        // content, as 58000 does for 7604.
        var souls = Me.wallet.redSoul;
        Open(Supplies);
        CellOf(product)!.OnClickToButton();
        Assert.Equal(bought, Confirm().itemID);
        Assert.Equal(souls - ResourceItem.Get(product)!.cashPrice, Me.wallet.redSoul);
    }

    [Theory]
    [InlineData(51001, "coin", "9,800")]
    [InlineData(7705, "coin", "2,000")]
    [InlineData(7602, "soul", null)]
    public void TheShelfNamesThePriceInItsOwnMoney(int product, string icon, string? price)
    {
        Open(Supplies);
        // Any cell will do, since Initialize fills it with the row under test. The product need
        // not lie on this shelf.
        var cell = Shown<Cell_ShopProduct>()[0];
        var row = ResourceItem.Get(product)!;
        cell.Initialize(row);
        Assert.Equal((icon, price ?? Utility.ToMoneyNum((long)row.cashPrice)), (cell.Price.Icon, cell.Price.Label));
    }

    /// <summary>The lines lie in a list, which must not keep the click.</summary>
    [Theory]
    [InlineData(7501)] // across the whole panel
    [InlineData(7502)]
    public void AClickOnWhatIsInAPackageOffersIt(int product)
    {
        Open(Packages);
        Settle();
        var contents = CellOf(product)!.contents.GameObject.Rectangle!;
        Preview.Test.Click(contents.ToScreen(contents.Rect.Center));
        Settle();
        Assert.NotNull(GameManager.Get().GetPopup<Popup_BuyItem>());
    }

    [Fact]
    public void ALimitedProductWaitsOrGoesOnceItIsBought()
    {
        var shop = Open(Money);
        Settle();
        var gift = CellOf(7704)!;
        gift.OnClickToButton();
        Confirm();
        // The product is waiting by now, so the second click must not open the dialog again.
        gift.OnClickToButton();
        Assert.Equal((true, null), (gift.period.IsWaiting, GameManager.Get().GetPopup<Popup_BuyItem>()));

        shop.RefreshPanel(Packages);
        CellOf(7502)!.OnClickToButton();
        Confirm();
        Assert.Equal((true, false), (CellOf(7501) != null, CellOf(7502) != null));
    }

    [Fact]
    public void AWatchedVideoTakesTheBadgeOffItsTab()
    {
        Videos.Offer();
        Open(Packages);
        var badge = Shown<Cell_ShopTab>()[Packages].array_BannerType[3]!;
        var cell = CellOf(7504)!;
        Assert.Equal((true, true), (badge.ActiveSelf, cell.bt_package_ad.IsActive()));
        cell.OnClickToButton();
        // The reward comes some frames after the click, so the badge is awaited before the cell is
        // read.
        Preview.Test.StepUntil(() => !badge.ActiveSelf, "the reward was claimed");
        Assert.Equal((false, true), (cell.bt_package_ad.IsActive(), cell.period.IsWaiting));
    }

    [Fact]
    public void TheKeeperDoesNotPromiseTheMonthsGoldTwice()
    {
        var shop = Open();
        var promise = shop.txtKeeper.Text;
        WorldClient.Get().Ask<BuyCashItem.Result>(new BuyCashItem { itemID = 7001, cnt = 1 });
        Settle();
        Assert.NotEqual(promise, shop.txtKeeper.Text);
        // Forty days are longer than any month, and the detour over tab 1 shows tab 0 anew.
        Preview.Test.Calendar.SetBack(TimeSpan.FromDays(40));
        shop.RefreshPanel(1);
        shop.RefreshPanel(0);
        Assert.Equal(promise, shop.txtKeeper.Text);
    }

    [Fact]
    public void AGachaWithoutGroupsIsShownAndPicturesComeOneAFrame()
    {
        GameData.Get().GetIntArray("Gacha_Id")![0] = 7004;
        Open();
        Assert.Equal("Rental Capsule", Assert.Single(Shown<Shop_Panel_Gacha>()).txtName.Text);
        Settle();
        Assert.False(ResourceItem.Get(7703)!.sprite.IsSettled);

        GameManager.Get().GetPopup<Popup_Shop>()!.RefreshPanel(Money);
        // After a single frame at most one picture may be there. Half a second must be enough for
        // the rest.
        Preview.Test.Step();
        Assert.InRange(Shown<Cell_ShopProduct>().Count(static cell => cell.icon.Enabled), 0, 1);
        Settle();
        Assert.All(Shown<Cell_ShopProduct>(), static cell => Assert.True(cell.icon.Enabled));
    }

    [Fact]
    public void TheContentsFilterBuyAndUseForTheirCaller()
    {
        var contents = Open().cell_ShopContents;
        var packages = contents.GetShopItemANDContents(ResourceItem.Type.SET, Tag.PACKAGE);
        // The comparison covers the order of the rows, too.
        Assert.Equal([7602, 7603, 7501, 7502, 7503, 57103], packages.Select(static row => row.id));
        contents.SendBuyItem(51015, 0, playGreat: false);
        Settle();
        Assert.NotNull(GameManager.Get().GetPopup<Popup_ItemReward>());
        // SendUseItem takes the id of the player's own item, so that is looked up by the data id
        // first.
        contents.SendUseItem(Me.GetItemByDataID(51015, true, true)!.id, 0);
        Settle();
        Assert.True(Me.IsEquippedByDataID(51015));
    }

    [Fact]
    public void AGroupNamedAfterATierShowsItsIcon()
    {
        var table = GameManager.Get().ShowPopup<Popup_GachaInfo>();
        // The tier is found within the name, whatever its case: the first group gets
        // spriteTiers[1], the second spriteTiers[0]. The third matches none and keeps its name as
        // text.
        string[] names = ["Very RARE", "unique or normal", "Top prizes"];
        var groups = names.Select(static name => new ResourceItem.AddItemGroup { name = name, percent = 0 });
        table.Initialize(new ResourceItem { addItemGroups = [.. groups] }, includeInfinite: false);
        var headers = table.panelGroups.GetComponentsInChildren<Image>().Where(static icon => icon.IsActive());
        Assert.Equal([table.spriteTiers[1], table.spriteTiers[0]], headers.Select(static icon => icon.Sprite));
        Assert.Equal(["%", "%", "Top prizes", "%"], table.panelGroups.GetComponentsInChildren<Text>().Select(static text => text.Text));
    }
}

/*
 * Creates the shop's list panels straight from their prefabs under the lobby's popup root, fills
 * them with table rows or invented ones, and reads back what the visible cells show. Purchases run
 * through the inherited confirmation helper, and the panels report back through the callbacks
 * given to them.
 */
using Hubbub.Engine.Objects;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Tests.Shop;

/// <summary>The list widgets that a shop screen can be put together from.</summary>
public sealed class ShopListTests() : ShopWorld(Scenes.Lobby)
{
    private static ResourceItem[] Rows(params int[] ids) => Array.ConvertAll(ids, static id => ResourceItem.Get(id)!);

    private static T Create<T>()
        where T : Component => Template.Create<T>($"Prefabs/Shop/{typeof(T).Name}", GameManager.Get().scene!.PopupRoot);

    [Fact]
    public void ReusedCellsShowOnlyTheirNewRow()
    {
        var grid = Create<Panel_ShopItems>();
        // Two cells are filled first, so the refresh to three rows and then to one has old
        // contents to get rid of.
        grid.Initialize(Rows(51006, 51004), null);
        grid.RefreshItem(
            [
                new()
                {
                    price = 300,
                    cashPrice = 50,
                    grade = 1,
                },
                new()
                {
                    price = 0,
                    cashPrice = 0,
                    grade = 3,
                    type = ResourceItem.Type.TRAIL,
                },
                new() { cashPrice = 1200, grade = 3 },
            ],
            null
        );
        // Each tuple is label, currency icon and background. A row with both prices shows the 300
        // and icon 0; one with neither says "Free" and hides its icon, hence -1. The last two rows
        // share grade 3, yet the trail gets background 3 and the other 4.
        Assert.Equal(
            [("300", 0, 1), ("Free", -1, 3), ("1,200", 1, 4)],
            Shown<Cell_ShopItemBase>().Select(static cell => (cell.text_PriceText.Text, CurrencyOf(cell), BackgroundOf(cell)))
        );
        grid.RefreshItem(Rows(51004), null);
        Assert.Single(Shown<Cell_ShopItemBase>());

        static int CurrencyOf(Cell_ShopItemBase cell) =>
            cell.image_PriceIcon.IsActive() ? Array.IndexOf(cell.array_CurrencyIcon, cell.image_PriceIcon.Sprite) : -1;

        // Single throws unless exactly one background is on, so a leftover from the previous row
        // fails the test.
        static int BackgroundOf(Cell_ShopItemBase cell) => cell.go_backImage.Index().Single(static back => back.Item!.ActiveSelf).Index;
    }

    [Fact]
    public void StripsSellWhatIsNotOwnedAndTellTheirOwner()
    {
        var bought = 0;
        Create<Panel_Preview>().Initialize(Rows(4702, 4703), () => bought++);
        // The first row opens no purchase dialog when clicked, the second does.
        Shown<Cell_ShopItemBase>()[0].OnClick();
        Assert.Null(GameManager.Get().GetPopup<Popup_BuyItem>());
        Shown<Cell_ShopItemBase>()[1].OnClick();
        Assert.Equal(4703, Confirm().itemID);

        Create<Panel_ShopBanner>().Initialize(Rows(7701), () => bought++);
        Shown<Cell_ShopItemBanner>()[0].OnClickBanner();
        // The counter is shared by both panels: one purchase from the preview strip and one from
        // the banner make 2.
        Assert.Equal((7701, 2), (Confirm().itemID, bought));
    }

    [Fact]
    public void OneSubTabIsSelectedAtATime()
    {
        var bar = Create<Panel_ShopHbox>();
        bar.Initialize(null);
        bar.OnTabTrailButton();
        // The second press must not switch the tab off again.
        bar.OnTabTrailButton();
        Assert.Equal([false, false, true, false], bar.array_tabActiveObjects.Select(static mark => mark!.ActiveSelf));

        Create<Panel_ShopSmallTab>().Initialize();
        var tabs = Shown<Cell_ShopSamallTab>();
        tabs[2].OnClick();
        Assert.Equal([false, false, true], tabs.Select(static tab => tab.go_ActiveObject!.ActiveSelf));
    }

    [Fact]
    public void AVideoItemWaitsWhileItLastsAndIsNotEarnedWithoutAVideo()
    {
        // Taking 7704 beforehand uses it up, so its button is disabled below while that of 7504
        // can still be pressed.
        WorldClient.Get().Ask<network.BuyCashItem.Result>(new network.BuyCashItem { itemID = 7704 });
        Settle();
        var earned = 0;
        Create<Panel_ShopAd>().RefreshAd(Rows(7704, 7504), (_, _, _) => earned++);
        var cells = Shown<Cell_ShopAdItem>();
        Assert.Equal([false, true], cells.Select(static cell => cell.btn_Ad.Interactable));
        cells[1].btn_Ad.Press();
        // With no video to be seen the callback is not run, and an alert comes up instead.
        Assert.Equal((0, true), (earned, GameManager.Get().GetPopup<Popup_Alert>() != null));
    }
}

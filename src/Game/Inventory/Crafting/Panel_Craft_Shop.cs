using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>
/// The craft shop, which the server restocks. An offer is an item of the bag: <c>param2</c> pieces of the row <c>param1</c> for
/// <c>param3</c> gold, or souls when that is negative; <c>param4</c> is its discount.
/// </summary>
public sealed class Panel_Craft_Shop : UIPanel_New
{
    /// <summary>In the order of the offers.</summary>
    public GameObject[] objCellShops = [];

    public TextTimeLeft textShopUntilAt = null!;
    public Text textShopResetCount = null!;
    public Button buttonShopReset = null!;

    public override void Refresh()
    {
        var shop = Workbench.Find(ItemIDs.CRAFT_SHOP) ?? new TItem();
        textShopUntilAt.targetTimeAt = shop.untilAt;
        textShopResetCount.Text = $"{shop.param1}/{shop.param2}";
        foreach (var (i, cell) in objCellShops.Index())
        {
            var offer = OfferAt(i);
            cell.SetActive(offer != null && IsListed(offer));
            if (cell.ActiveSelf)
                FillOffer(cell, offer!);
        }
    }

    public void OnClickToButton(int slot)
    {
        PlayClick_Default();
        BuyCraftShop(slot);
    }

    public void BuyCraftShop(int slot)
    {
        if (OfferAt(slot) is not { param1: not 0 } offer)
            return;
        Prompts.Confirm(LocalizerUtility.L("Alert_BuyCraftShopItem", Constants.ItemIDs.GetName(offer.param1, 0, offer.param2, 0)), () =>
            WorldClient.Get().Ask<BuyCraftShopItem.Result>(new BuyCraftShopItem { slot = slot }, _ => Refresh(), withLoading: true)
        );
    }

    private static TItem? OfferAt(int slot) => Workbench.Find(ItemIDs.CRAFT_SHOP_ITEM_1 + slot);

    /// <summary>A sold offer keeps its place. Unknown goods are left out, and those of which the player can hold no more.</summary>
    private static bool IsListed(TItem offer) =>
        offer.param1 < 1
        || ResourceItem.Get(offer.param1) is { } row && !(row.maxCount >= 0 && Workbench.Find(row.id)?.count >= row.maxCount);

    private static void FillOffer(GameObject cell, TItem offer)
    {
        var row = offer.param1 > 0 ? ResourceItem.Get(offer.param1) : null;
        var isCash = offer.param3 < 0;
        var amount = Utility.ToMoneyNum(Math.Abs((long)offer.param3));
        cell.Get("Buy")!.SetActive(row != null);
        cell.Get("Sold")!.SetActive(row == null);
        cell.Get("GameMoneyIcon")!.SetActive(row != null && !isCash);
        cell.Get("CashMoneyIcon")!.SetActive(row != null && isCash);
        cell.Get("Sale20")!.SetActive(offer.param4 == 1);
        cell.Get("Sale40")!.SetActive(offer.param4 == 2);
        cell.Get<Image>("Icon")!.Sprite = row?.sprite;
        cell.Get<Text>("Name")!.Text = row?.name ?? LocalizerUtility.L("PurchaseCompleted");
        cell.Get<Text>("Count")!.Text = $"{offer.param2}";
        cell.Get("Amount")!.SetActive(row != null);
        cell.Get<Text>("Price")!.Text = LocalizerUtility.L(isCash ? "CashMoney_F" : "GameMoney_F", amount);
    }
}

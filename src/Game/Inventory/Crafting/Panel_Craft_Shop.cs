using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>
/// The craft shop, which the server restocks. An offer is an item of the bag: <c>param2</c> pieces of the row <c>param1</c> for
/// <c>param3</c> gold, or souls when that is negative; <c>param4</c> is its discount.
/// </summary>
public sealed class Panel_Craft_Shop : UIPanel_New
{
    /// <summary>In the order of the offers.</summary>
    public Cell_CraftOffer[] objCellShops = [];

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
            var isListed = offer != null && IsListed(offer);
            cell.SetActive(isListed);
            if (isListed)
                cell.Show(offer!);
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
        var asked = TermsOf(offer);
        Prompts.Confirm(LocalizerUtility.L("Alert_BuyCraftShopItem", Constants.ItemIDs.GetName(offer.param1, 0, offer.param2, 0)), () =>
        {
            if (OfferAt(slot) is { param1: not 0 } present && TermsOf(present) != asked)
                BuyCraftShop(slot); // the shop was restocked during the question, which meant something else
            else
                WorldClient.Get().Ask<BuyCraftShopItem.Result>(new BuyCraftShopItem { slot = slot }, _ => Refresh(), withLoading: true);
        });
    }

    private static (int Row, int Count, int Price) TermsOf(TItem offer) => (offer.param1, offer.param2, offer.param3);

    private static TItem? OfferAt(int slot) => Workbench.Find(ItemIDs.CRAFT_SHOP_ITEM_1 + slot);

    /// <summary>A sold offer keeps its place. Unknown goods are left out, and those of which the player can hold no more.</summary>
    private static bool IsListed(TItem offer) =>
        offer.param1 < 1
        || ResourceItem.Get(offer.param1) is { } row && !(row.maxCount >= 0 && Workbench.Find(row.id)?.count >= row.maxCount);
}

using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The craft shop beside the workbench. He brings other goods from time to time, or when he is asked.</summary>
public sealed class Panel_Craft_Shop : UIPanel_New
{
    /// <summary>In the order of the offers.</summary>
    public CraftOffer[] objCellShops = [];

    public TextTimeLeft textShopUntilAt = null!;

    /// <summary>How often he was asked, of how often he answers.</summary>
    public Text textShopResetCount = null!;

    public override void Refresh()
    {
        var shop = Workbench.CraftShop;
        textShopUntilAt.targetTimeAt = shop.untilAt;
        textShopResetCount.Text = $"{shop.param1}/{shop.param2}";
        foreach (var (i, cell) in objCellShops.Index())
            cell.Show(Workbench.OfferAt(i));
    }

    public void OnClickToButton(int slot)
    {
        GameManager.Get().PlayClick_Default();
        var offer = Workbench.OfferAt(slot);
        if (offer.param1 == 0)
            return;
        var question = LocalizerUtility.L("Alert_BuyCraftShopItem", Constants.ItemIDs.GetName(offer.param1, 0, offer.param2, 0));
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, question, answer =>
            {
                if (answer == 1)
                    WorldClient.Get().Ask<BuyCraftShopItem.Result>(new BuyCraftShopItem { slot = slot }, withLoading: true);
            });
    }

    public void OnResetCraftShop()
    {
        GameManager.Get().Play_Sub();
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_ResetCraftShop"), static answer =>
            {
                if (answer == 1)
                    WorldClient.Get().Ask<ResetCraftShop.Result>(new ResetCraftShop(), withLoading: true);
            });
    }
}

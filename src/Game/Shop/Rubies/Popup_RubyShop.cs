/*
 * Fills prepared rows with the items of the currency tab once, on creation. The balances are
 * written separately by Refresh, which the base class calls on creation and after player or
 * currency updates. Buying and giving are left to the base class, and the buttons for gifts and
 * free rubies appear only where there is a store.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A plain list of the currency tab, to buy from or to send as a gift.</summary>
public sealed class Popup_RubyShop : Popup_ShopBase
{
    /// <summary>One for each row on offer.</summary>
    public Cell_RubyOffer[] cells = [];

    /// <summary>The buttons beside them.</summary>
    public Button[] giftCells = [];

    public Text txtMyRuby = null!,
        txtMyCoin = null!;
    public GameObject btFreeRuby = null!;

    public override void Refresh()
    {
        if (MyPlayer.Get()?.wallet is not { } wallet)
            return;
        // What the screen calls ruby is blueSoul in the wallet, and coin is gold.
        txtMyRuby.Text = LocalizerUtility.L("GotRuby_F", wallet.blueSoul);
        txtMyCoin.Text = LocalizerUtility.L("GotCoin_F", wallet.gold);
    }

    public void OnChargeFreeRuby()
    {
        GameManager.Get().PlayClick();
        PlatformManager.Get().ShowOfferwall();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        btFreeRuby.SetActive(OutsideServices.Store != null);
        Fill();
    }

    private void Fill()
    {
        // Offers keep the order of the item table. With 6 cells and 8 offers the last 2 are not
        // shown; with 4 offers the last 2 cells are left as they are. giftCells shares the index,
        // so it needs a button for each filled cell.
        var offers = ResourceManager.Get().items.Values.Where(static row => row.shopTab == Tab_Shop.TAB_CURRENCY).ToArray();
        for (var i = 0; i < Math.Min(cells.Length, offers.Length); i++)
        {
            var (cell, offer) = (cells[i], offers[i]);
            cell.SetActive(true);
            cell.txtName.Text = offer.name;
            cell.txtPrice.Text = offer.priceText;
            cell.btBuy.SetOnClick(() => BuyItem(offer, showAlert: false));
            giftCells[i].SetActive(OutsideServices.Store != null);
            giftCells[i].SetOnClick(() => SendGiftItem(offer));
        }
    }
}

/*
 * Draws an offer from the numbered fields of a TItem: the item for sale, how many, the price and
 * the discount mark. An offer without an item counts as sold, and then the sold sign takes the
 * place of the count and the buy button.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>An offer of the craft shop. A sold one keeps its place.</summary>
public sealed class Cell_CraftOffer : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!,
        txtCount = null!,
        txtPrice = null!;
    public GameObject panelCount = null!,
        btBuy = null!,
        objSold = null!;
    public GameObject objGameMoney = null!,
        objCashMoney = null!;
    public GameObject objSale20 = null!,
        objSale40 = null!;

    public void Show(TItem offer)
    {
        var row = offer.param1 > 0 ? ResourceItem.Get(offer.param1) : null;
        // The sign tells the currency: -8 costs 8 in cash money, 120 costs 120 in game money.
        var isCash = offer.param3 < 0;
        // Widened first, as Math.Abs throws on the lowest int.
        var amount = Utility.ToMoneyNum(Math.Abs((long)offer.param3));
        imgIcon.Sprite = row?.sprite;
        txtName.Text = row?.name ?? LocalizerUtility.L("PurchaseCompleted");
        txtCount.Text = $"{offer.param2}";
        txtPrice.Text = LocalizerUtility.L(isCash ? "CashMoney_F" : "GameMoney_F", amount);
        panelCount.SetActive(row != null);
        btBuy.SetActive(row != null);
        objSold.SetActive(row == null);
        objGameMoney.SetActive(row != null && !isCash);
        objCashMoney.SetActive(row != null && isCash);
        objSale20.SetActive(offer.param4 == 1);
        objSale40.SetActive(offer.param4 == 2);
    }
}

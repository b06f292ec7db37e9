using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>For how long an item can be had, and for what.</summary>
public sealed class Cell_Period : UICell
{
    public Text txtDays = null!,
        txtPrice = null!;

    public void Show(ResourceItem.PriceList price)
    {
        txtDays.Text =
            price.days < 1 ? LocalizerUtility.L("Price_Infinite") : LocalizerUtility.L(price.days < 2 ? "Day_F" : "Days_F", price.days);
        txtPrice.Text = price.priceText;
    }
}

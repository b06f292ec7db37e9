using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>What a button of a capsule machine costs.</summary>
public sealed class DrawPrice : UICell
{
    public Icon imgMoney = null!;
    public Text txtPrice = null!;

    public void Show(GachaCost cost)
    {
        imgMoney.Shape = cost.Icon;
        txtPrice.Text = cost.Amount >= 0 ? Utility.ToMoneyNum(cost.Amount) : "-";
    }
}

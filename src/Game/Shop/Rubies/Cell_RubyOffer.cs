using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A row of the currency list.</summary>
public sealed class Cell_RubyOffer : UICell
{
    public Text txtName = null!,
        txtPrice = null!;
    public Button btBuy = null!;
}

using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A material or a reward.</summary>
public sealed class Cell_Goods : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!;

    /// <summary>Where the number does not stand in the name.</summary>
    public Text? txtCount;
}

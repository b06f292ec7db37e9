using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A weapon that copies of it upgrade.</summary>
public sealed class Cell_CraftWeapon : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!,
        txtLevel = null!,
        txtCount = null!;
    public GameObject objSelected = null!,
        objEquipped = null!;

    /// <summary>The mark of what can be upgraded now.</summary>
    public GameObject objNew = null!;
}

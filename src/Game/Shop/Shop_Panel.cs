using Hubbub.Engine.Templates;

namespace Hubbub.Game.Shop;

/// <summary>What lies below one tab of the shop.</summary>
[Rectangle]
public class Shop_Panel : Component
{
    /// <summary>The signs on the tabs.</summary>
    public static readonly IReadOnlyList<string> Icons = ["person", "craft", "hat", "star", "gift", "coin", "shirt"];

    public Panel_Category Category;

    /// <summary>Brings it up to date; the shop calls it whenever something may have changed.</summary>
    public virtual void Initialize() { }

    public enum Panel_Category
    {
        SkinGacha,
        EquipGacha,
        AccGacha,
        Package,
        Reinforce,
        Gold,
    }
}

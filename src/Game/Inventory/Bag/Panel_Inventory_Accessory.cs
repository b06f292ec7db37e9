/*
 * Sorts gear into sub-tabs by type: index n takes the visible items of type Kinds[n], and an index
 * outside the list takes none.
 */
namespace Hubbub.Game.Inventory;

/// <summary>Gear and accessories, with a sub-tab for each kind.</summary>
public sealed class Panel_Inventory_Accessory : Panel_Inventory
{
    /// <summary>
    /// The order is that of the sub-tabs, so index 2 holds hats.
    /// </summary>
    public static IReadOnlyList<ResourceItem.Type> Kinds { get; } =
    [ResourceItem.Type.STONE_AVATAR, ResourceItem.Type.ARMOR, ResourceItem.Type.HAT, ResourceItem.Type.FACE, ResourceItem.Type.BACK];

    public override bool CanSpawnItem(ResourceItem resItem, int index) =>
        resItem.visible && index >= 0 && index < Kinds.Count && resItem.type == Kinds[index];

    public override string GetTabStringKeyTitle() => "Accessory_";
}

namespace Hubbub.Game.Inventory;

/// <summary>Decorations, with a sub-tab for each kind. Any further sub-tab shows them all.</summary>
public sealed class Panel_Inventory_Item : Panel_Inventory
{
    public static IReadOnlyList<ResourceItem.Type> Kinds { get; } =
    [ResourceItem.Type.TRAIL, ResourceItem.Type.AVATAR_EMOTION, ResourceItem.Type.NAMETAG, ResourceItem.Type.NAME_COLOR];

    public override bool CanSpawnItem(ResourceItem resItem, int index) =>
        index >= 0 && index < Kinds.Count ? resItem.type == Kinds[index] : resItem.visible;

    public override string GetTabStringKeyTitle() => "Item_";
}

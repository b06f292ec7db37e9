namespace Hubbub.Game.Inventory;

/// <summary>What the item screens ask about the entries of the player's bag.</summary>
public static class OwnedItems
{
    /// <summary>Not used up, not expired, and of a row that players may see.</summary>
    public static bool IsListed(TItem item) =>
        item.count >= 1 && (item.untilAt == 0 || WorldClient.Get().serverTime < item.untilAt) && item.GetData() is { visible: true };

    public static bool IsWorn(TItem item) => MyPlayer.Get()?.IsEquipped(item.id) == true;

    /// <summary>Listed and not worn, so that an upgrade may use it up.</summary>
    public static bool IsSpare(TItem item) => IsListed(item) && !IsWorn(item);

    /// <summary>The bag's own record, also of a used-up or expired item.</summary>
    public static TItem? Find(long id) => MyPlayer.Get()?.GetItem(id, checkUntilAt: false, checkCount: false);

    /// <summary>The item as the bag has it now, in a record that later updates leave alone.</summary>
    public static TItem? CopyOf(long id) => Find(id) is { } item ? Utility.Clone(item) : null;

    public static int CountOf(int dataID) => MyPlayer.Get()?.GetItemCountByDataID(dataID, checkUntilAt: false, checkCount: false) ?? 0;

    /// <summary>The row of the character that a costume belongs to; a costume without a parent is its own.</summary>
    public static ResourceItem? CharacterOf(ResourceItem? costume) =>
        costume is { parentID: not 0 } ? ResourceItem.Get(costume.parentID) : costume;

    /// <summary>Stones, armour, hats, faces and backs, which can all be fed to each other.</summary>
    public static bool IsEquipment(ResourceItem? row) => IsAccessory(row) || (row != null && ResourceItem.IsGear(row.type));

    /// <summary>Hats, faces and backs.</summary>
    public static bool IsAccessory(ResourceItem? row) => row != null && ResourceItem.IsAccessory(row.type, includeTrail: false);
}

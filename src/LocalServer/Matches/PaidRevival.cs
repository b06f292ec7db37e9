namespace Hubbub.LocalServer.Matches;

/// <summary>A revival that somebody has paid for.</summary>
internal sealed class PaidRevival(Item item)
{
    public string Hash { get; } = Guid.NewGuid().ToString("N");
    public bool IsForAll => item.ID == ItemIDs.TEAM_RECOVERY;

    /// <summary>The next revival costs nothing, as the item table says.</summary>
    public static bool IsNeedless(Fighter fallen, int mode) =>
        Item.Find(RoomMode.isStoryEasyMode(mode) ? ItemIDs.EMERGENCY_RECOVERY : ItemIDs.EMERGENCY_RECOVERY_HARD)
            ?.CashPriceAt(fallen.Score.Falls) <= 0;

    /// <summary>The item and its number pay for a revival: each fall costs one more.</summary>
    public static bool IsFor(Item? item, int count, Fighter fallen) =>
        item?.ID == ItemIDs.TEAM_RECOVERY
            ? count == 1
            : item?.ID is ItemIDs.EMERGENCY_RECOVERY or ItemIDs.EMERGENCY_RECOVERY_HARD && count == fallen.Score.Falls;
}

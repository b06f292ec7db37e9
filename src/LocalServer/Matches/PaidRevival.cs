namespace Hubbub.LocalServer.Matches;

/// <summary>Somebody has paid for getting up again.</summary>
internal sealed class PaidRevival(Item item)
{
    public string Hash { get; } = Guid.NewGuid().ToString("N");
    public bool IsForAll => item.ID == ItemIDs.TEAM_RECOVERY;

    /// <summary>The table gives the next soup away.</summary>
    public static bool IsNeedless(Fighter fallen, int mode) =>
        Item.Find(RoomMode.isStoryEasyMode(mode) ? ItemIDs.EMERGENCY_RECOVERY : ItemIDs.EMERGENCY_RECOVERY_HARD)
            ?.CashPriceAt(fallen.Score.Falls) <= 0;

    /// <summary>Each death costs one more of the revival item.</summary>
    public static bool IsFor(Item? item, int count, Fighter fallen) =>
        item?.ID == ItemIDs.TEAM_RECOVERY
            ? count == 1
            : item?.ID is ItemIDs.EMERGENCY_RECOVERY or ItemIDs.EMERGENCY_RECOVERY_HARD && count == fallen.Score.Falls;
}

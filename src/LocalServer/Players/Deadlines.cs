using network;

namespace Hubbub.LocalServer.Players;

/// <summary>
/// What a bag knows to last until some moment: the wait for stamina, a stamp, a limit of the shop. After a session with the date far ahead
/// all of that would last until that date comes. So a deadline that lies farther off than it can have been set counts as over.
/// </summary>
internal static class Deadlines
{
    public static void Mend(Player player, DateTime now)
    {
        var seconds = (now - DateTime.UnixEpoch).TotalSeconds;
        foreach (var item in player.Bag)
            if (item.untilAt > LatestFor(item, now, seconds))
            {
                item.untilAt = (uint)seconds - 1;
                player.IsChanged = true;
            }
    }

    /// <summary>What is lent has no limit: nobody loses what was paid for.</summary>
    private static double LatestFor(TItem item, DateTime now, double seconds) =>
        item.dataID switch
        {
            ItemIDs.STAMINA => seconds + Admission.SecondsPerStamina,
            ItemIDs.CRAFT_SHOP => seconds + CraftShop.SecondsBetweenDeliveries,
            >= ItemIDs.CRAFT_SLOT_1 and < ItemIDs.CRAFT_SLOT_1 + Crafting.Slots => seconds + (Recipe.Find(item.param1)?.Seconds ?? 0),
            ItemIDs.ATTENDANCE_REPEATABLE_7 or ItemIDs.ATTENDANCE_REPEATABLE_7_AD or ItemIDs.AD_FREEGOLDS or ItemIDs.CLAN_DONATE =>
                Calendar.EndOf(Limit.Day, now) + 1,
            _ when Item.Find(item.dataID) is { Limit: Limit.Day or Limit.Week or Limit.Month } row => Calendar.EndOf(row.Limit, now),
            _ => double.PositiveInfinity,
        };
}

using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>
/// Some people and zombies that a player has for a week stay for good, after enough days of play as one of them. Their entry of the bag
/// counts those, and knows the last one.
/// </summary>
internal static class TimedAvatars
{
    private static readonly Refusal NotYet = new(StatusCode.FAILED, "Server_TimedAvatars_NotYet");

    public static void AddTo(Router router) =>
        router.On<GetInfiniteAvatarEventReward, GetInfiniteAvatarEventReward.Result>(ServerKind.World, Keep);

    /// <summary>A player was in a match.</summary>
    public static void Count(Player player, DateTime now)
    {
        var today = Calendar.DayOf(now);
        foreach (var worn in new[] { player.Public.avatar, player.Public.zombieAvatar })
        {
            if (
                worn == null
                || player.Find(worn.id) is not { untilAt: > 0 } item
                || item.param2 == today
                || Item.Find(item.dataID) is not { DaysToKeep: > 0 }
            )
                continue;
            (item.param1, item.param2) = (item.param1 + 1, today);
            player.Changed(item);
        }
    }

    private static Refusal? Keep(Session session, GetInfiniteAvatarEventReward request)
    {
        var item = session.Player.Bag.Find(item => item.dataID == request.dataID && item.untilAt > 0);
        if (item == null || Item.Find(item.dataID) is not { DaysToKeep: > 0 } row || item.param1 < row.DaysToKeep)
            return NotYet;
        (item.untilAt, item.locked, item.param1, item.param2) = (0, false, 0, 0);
        session.Player.Changed(item);
        return null;
    }
}

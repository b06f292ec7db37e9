/*
 * Hands out two kinds of event presents on one request: a weekly stamp card and a daily row of
 * videos. The event type chooses Stamp or CountVideo. Both return either an item, which Delivery
 * hands over, or a refusal for the reply. Their progress lives in counter entries of the player:
 * param1 counts, untilAt is the end of the day last counted, and Changed must follow a change.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Presents for coming back: a stamp a day with a second one for a video, and gold for further videos.</summary>
internal static class EventRewards
{
    private const int VideosOfDay = 5;
    private const int GoldForVideo = 1;
    private const int Rounds = 3;
    private const string StampEvent = "Attendance_Repeatable_7",
        VideoEvent = "Ad_FreeGolds";

    private static readonly Refusal Over = new(StatusCode.FAILED, "Server_EventRewards_Over");
    private static readonly Refusal Enough = new(StatusCode.FAILED, "Server_EventRewards_Enough");

    public static void AddTo(Router router) => router.On<EventRewardReceive>(ServerKind.World, (session, request) =>
        {
            var result = new EventRewardReceive.Result();
            var reward = request.eventType == GoldForVideo ? CountVideo(session) : Stamp(session, request.isAd);
            if (reward.Item != null)
                result.addItems.AddRange(Delivery.Hand(session, reward.Item));
            session.Reply(result, reward.Refusal);
        });

    private static (ItemAmount? Item, Refusal? Refusal) Stamp(Session session, bool forVideo)
    {
        var (player, now) = (session.Player, session.Server.UtcNow);
        if (!Tuning.IsOn(StampEvent, now))
            return (null, Over);

        var card = player.Counter(ItemIDs.ATTENDANCE_REPEATABLE_7);
        // The card starts again at 0 when its last stamp lies before the current week. The old
        // count stays in param1 until the next stamp overwrites it.
        var stamped = Calendar.DayOf(DateTime.UnixEpoch.AddSeconds(card.untilAt)) < Calendar.WeekOf(now) ? 0 : card.param1;
        var rewards = RewardsOf(now);
        var isStampedToday = card.untilAt >= session.Server.Now;
        // The plain stamp needs a day without one, the video stamp a day that has one. Lock comes
        // last because it uses up the day's video: an earlier refusal must not cost the player
        // that chance.
        if (
            stamped >= rewards.Count
            || isStampedToday != forVideo
            || forVideo && !Lock(player, ItemIDs.ATTENDANCE_REPEATABLE_7_AD, session)
        )
            return (null, Enough);
        card.param1 = stamped + 1;
        card.untilAt = Calendar.EndOf(Limit.Day, now);
        player.Changed(card);
        // With 2 stamps before, param1 is now 3 and the present is rewards[2], the third.
        return (rewards[stamped], null);
    }

    private static (ItemAmount? Item, Refusal? Refusal) CountVideo(Session session)
    {
        var (player, now) = (session.Player, session.Server.UtcNow);
        if (!Tuning.IsOn(VideoEvent, now))
            return (null, Over);
        var videos = player.Counter(ItemIDs.AD_FREEGOLDS);
        if (videos.untilAt < session.Server.Now)
            (videos.param1, videos.untilAt) = (0, Calendar.EndOf(Limit.Day, now));
        // The box needs at least VideosOfDay entries, since the count of the day is the index into
        // it.
        var rewards = Item.Find(int.Parse(Tuning.Get(VideoEvent, "Reward")))!.Content;
        if (videos.param1 >= VideosOfDay)
            return (null, Enough);
        videos.param1++;
        player.Changed(videos);
        return (rewards[videos.param1 - 1], null);
    }

    /// <summary>False when it is locked already, until the end of the day.</summary>
    private static bool Lock(Player player, int counter, Session session)
    {
        var entry = player.Counter(counter);
        if (entry.untilAt >= session.Server.Now)
            return false;
        entry.untilAt = Calendar.EndOf(Limit.Day, session.Server.UtcNow);
        player.Changed(entry);
        return true;
    }

    /// <summary>Several boxes take turns, each for a round of days.</summary>
    private static IReadOnlyList<ItemAmount> RewardsOf(DateTime now)
    {
        var boxes = Tuning.Get(StampEvent, "Reward").Split(',');
        var days = Tuning.ReadDay(Tuning.Get(StampEvent, "StartDate")) is { } start ? Calendar.DayOf(now) - Calendar.DayOf(start) : 0;
        var round = int.TryParse(Tuning.Get(StampEvent, "ResetDay"), out var length) && length > 0 ? days / length : 0;
        // With a ResetDay of 7 and three boxes, day 16 is in round 16 / 7 = 2 and gives the third
        // box; day 21 is in round 3, which is the first box again.
        return Item.Find(int.Parse(boxes[round % Rounds % boxes.Length]))!.Content;
    }
}

using System.Numerics;
using Hubbub.LocalServer.Goods;
using Hubbub.LocalServer.Players;
using network;

namespace Hubbub.LocalServer.Topics;

/// <summary>What players set out to do. Whoever sees them do something says so with <see cref="Count"/>; the rest is here.</summary>
internal static class Quests
{
    private const int Open = 0,
        Reached = 100,
        Rewarded = 101,
        MostReportedAtOnce = 5;

    private static readonly Refusal NotYet = new(
        -1,
        new("Not quite yet. You can do it!", "아직이에요. 할 수 있어요!", "まだです。きみならできる！")
    );

    public static void AddTo(Router router)
    {
        router.On<GetAchievementReward>(Place.World, Reward);
        router.On<IncreaseAchievement>(Place.World, Report);
    }

    /// <summary>Gives a player what is new for him, and begins again what belongs to a day or a week. Needed on each day that he is here.</summary>
    public static void Renew(Player player, DateTime now)
    {
        var isNewDay = false;
        foreach (var quest in Quest.All.Values)
        {
            if (quest.Kind == QuestKind.SEASON_DAILY)
                continue; // only some of them, and they are drawn
            if (quest.Season != "" && Tuning.HasBegun(quest.Season, now))
                End(player, quest);
            else
                isNewDay |= Begin(player, quest, now) && quest.Kind == QuestKind.DAILY;
        }
        Seasons.Renew(player, now);
        if (isNewDay)
            Count(player, Deed.COME_IN);
    }

    /// <summary>Sets a player a task; false when he has it already, and its day or week is not over.</summary>
    public static bool Begin(Player player, Quest quest, DateTime now)
    {
        var (record, period) = (Find(player, quest), PeriodOf(quest.Kind, now));
        if (record == null)
            player.Record.achievements.Add(record = new TAchievement { id = quest.ID });
        else if (period == 0 || record.param2 == period)
            return false;
        (record.state, record.param1, record.param2) = (Open, 0, period);
        Tell(player, record);
        return true;
    }

    /// <summary>Takes a task back.</summary>
    public static void End(Player player, Quest quest)
    {
        if (Find(player, quest) is not { } record)
            return;
        player.Record.achievements.Remove(record);
        Tell(player, new TAchievement { id = quest.ID, state = -1 });
    }

    public static bool IsOpen(Player player, Quest quest) => Find(player, quest) is { state: Open };

    public static bool IsOfToday(Player player, Quest quest, DateTime now) => Find(player, quest)?.param2 == Calendar.DayOf(now);

    /// <summary>A player did something that may count.</summary>
    /// <param name="player">None for the server's own people, who have no ambitions.</param>
    public static void Count(Player? player, Deed deed, int times = 1)
    {
        if (player == null)
            return;
        foreach (var quest in Quest.All.Values)
            if (quest.Deed == deed && Find(player, quest) is { state: Open } record)
                Advance(player, quest, record, times);
    }

    /// <summary>A player was on a map. Only those that are new to him count.</summary>
    public static void CountPlace(Player? player, int mapID)
    {
        if (player == null)
            return;
        foreach (var quest in Quest.All.Values)
            if (quest.Deed == Deed.TRAVEL && Find(player, quest) is { state: Open } record)
            {
                record.param2 |= 1 << mapID;
                Advance(player, quest, record, BitOperations.PopCount((uint)record.param2) - record.param1);
            }
    }

    private static void Report(Session session, IncreaseAchievement report)
    {
        if (report.achievement is not { } seen || !Quest.All.TryGetValue(seen.id, out var quest) || !quest.IsReported)
            return;
        if (Find(session.Player, quest) is { state: Open } record)
            Advance(session.Player, quest, record, Math.Clamp(seen.param1, 0, MostReportedAtOnce));
    }

    private static void Reward(Session session, GetAchievementReward request)
    {
        var (player, result) = (session.Player, new GetAchievementReward.Result());
        if (!Quest.All.TryGetValue(request.achievementID, out var quest) || Find(player, quest) is not { state: Reached } record)
            (result.status, result.message) = (NotYet.Status, NotYet.Reason.In(player.Language));
        else
        {
            record.state = Rewarded;
            Tell(player, record);
            result.addItems.AddRange(Delivery.Hand(session, quest.Rewards));
            if (quest.Season != "")
                FinishOne(player, quest.Season);
        }
        session.Reply(result);
    }

    /// <summary>The last task of an event is to have done the others.</summary>
    private static void FinishOne(Player player, string season)
    {
        foreach (var last in Quest.All.Values)
            if (last.Deed == Deed.FINISH && last.Season == season && Find(player, last) is { state: Open } record)
                Advance(player, last, record, 1);
    }

    private static void Advance(Player player, Quest quest, TAchievement record, int steps)
    {
        if (steps <= 0)
            return;
        record.param1 = Math.Min(record.param1 + steps, quest.Goal);
        if (record.param1 == quest.Goal)
            record.state = Reached;
        Tell(player, record);
        if (quest.Kind == QuestKind.SEASON_DAILY && record.state == Reached)
            Seasons.AddPiece(player, quest);
    }

    private static TAchievement? Find(Player player, Quest quest) => player.Record.achievements.Find(record => record.id == quest.ID);

    private static void Tell(Player player, TAchievement record)
    {
        player.IsChanged = true;
        player.World?.Send(new AchievementUpdated { achievement = record });
    }

    /// <summary>The day or the Monday with which it begins again; 0 for what is done once.</summary>
    private static int PeriodOf(QuestKind kind, DateTime now) =>
        kind switch
        {
            QuestKind.DAILY or QuestKind.SEASON_DAILY or QuestKind.HALLOWEEN_DAILY or QuestKind.BLACKDAY_DAILY => Calendar.DayOf(now),
            QuestKind.WEEKLY => Calendar.WeekOf(now),
            _ => 0,
        };
}

using System.Numerics;
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Achievements. Handlers report what players do through <see cref="Count"/>.</summary>
internal static class Achievements
{
    private const int Open = 0,
        Reached = 100,
        Rewarded = 101,
        MaxReportedAtOnce = 5;

    private static readonly Refusal NotYet = new(StatusCode.FAILED, "Server_Achievements_NotYet");

    public static void AddTo(Router router)
    {
        router.On<GetAchievementReward>(ServerKind.World, Reward);
        router.On<IncreaseAchievement>(ServerKind.World, Report);
    }

    /// <summary>
    /// Gives a player the new tasks, and begins again those that belong to a day or a week. Needed on each day that the player is here.
    /// </summary>
    public static void Renew(Player player, DateTime now)
    {
        player.Record.achievements.RemoveAll(static record => !Achievement.All.ContainsKey(record.id)); // they would light the missions' badge
        var isNewDay = false;
        foreach (var achievement in Achievement.All.Values)
        {
            if (achievement.IsPiece)
                continue;
            if (achievement.Season != "" && Tuning.HasBegun(achievement.Season, now))
                End(player, achievement);
            else
                isNewDay |= Begin(player, achievement, now) && achievement.Rhythm == Rhythm.Daily;
        }
        Seasons.Renew(player, now);
        if (isNewDay)
            Count(player, AchievementAction.SIGN_IN);
    }

    /// <summary>What a season's tasks have brought waits on their page from now on, see <see cref="Advance"/>.</summary>
    public static void CloseSeasonTasks(Player player)
    {
        foreach (var achievement in Achievement.All.Values)
            if (Find(player, achievement) is { state: Open } record && IsDue(achievement, record))
                record.state = Reached;
    }

    /// <summary>Sets a player a task; false when the player has it already, and its day or week is not over.</summary>
    public static bool Begin(Player player, Achievement achievement, DateTime now)
    {
        var (record, period) = (Find(player, achievement), PeriodOf(achievement.Rhythm, now));
        if (record == null)
            player.Record.achievements.Add(record = new TAchievement { id = achievement.ID });
        else if (period == 0 || record.param2 == period)
            return false;
        (record.state, record.param1, record.param2) = (Open, 0, period);
        Tell(player, record);
        return true;
    }

    /// <summary>Goes on with a task as it was on a former day, unless what was done since then counts for it as well.</summary>
    public static void TakeUp(Player player, TAchievement former)
    {
        if (!Achievement.All.TryGetValue(former.id, out var achievement) || achievement.IsPiece)
            return;
        var record = Find(player, achievement);
        if (record != null && achievement.Rhythm == Rhythm.Once)
            return;
        player.Record.achievements.Remove(record!);
        player.Record.achievements.Add(former);
        Tell(player, former);
    }

    /// <summary>Takes a task back.</summary>
    public static void End(Player player, Achievement achievement)
    {
        if (Find(player, achievement) is not { } record)
            return;
        player.Record.achievements.Remove(record);
        Tell(player, new TAchievement { id = achievement.ID, state = -1 });
    }

    public static bool IsOpen(Player player, Achievement achievement) => Find(player, achievement) is { state: Open };

    public static bool IsOfToday(Player player, Achievement achievement, DateTime now) =>
        Find(player, achievement)?.param2 == Calendar.DayOf(now);

    /// <summary>A player did something that may count.</summary>
    /// <param name="player">None for a bot.</param>
    public static void Count(Player? player, AchievementAction action, int times = 1)
    {
        if (player == null)
            return;
        foreach (var achievement in Achievement.All.Values)
            if (achievement.Action == action && Find(player, achievement) is { state: Open } record)
                Advance(player, achievement, record, times);
    }

    /// <summary>A player was on a map. Only maps that are new to this player count.</summary>
    public static void CountPlace(Player? player, int mapID)
    {
        if (player == null)
            return;
        var place = 1 << Ground.PlaceNumberOf(mapID);
        foreach (var achievement in Achievement.All.Values)
            if (achievement.Action == AchievementAction.TRAVEL && Find(player, achievement) is { state: Open } record)
            {
                record.param2 |= place;
                Advance(player, achievement, record, BitOperations.PopCount((uint)record.param2) - record.param1);
            }
    }

    private static void Report(Session session, IncreaseAchievement report)
    {
        if (report.achievement is not { } seen || !Achievement.All.TryGetValue(seen.id, out var achievement) || !achievement.IsReported)
            return;
        if (Find(session.Player, achievement) is { state: Open } record)
            Advance(session.Player, achievement, record, Math.Clamp(seen.param1, 0, MaxReportedAtOnce));
    }

    private static void Reward(Session session, GetAchievementReward request)
    {
        var (player, result) = (session.Player, new GetAchievementReward.Result());
        if (
            !Achievement.All.TryGetValue(request.achievementID, out var achievement)
            || Find(player, achievement) is not { } record
            || record.state != Reached && !(record.state == Open && (achievement.IsDueAtOnce || IsDue(achievement, record)))
        )
        {
            session.Reply(result, NotYet);
            return;
        }
        Finish(player, achievement, record);
        result.addItems.AddRange(Delivery.Hand(session, achievement.Rewards));
        session.Reply(result);
    }

    /// <summary>The reward is on its way.</summary>
    private static void Finish(Player player, Achievement achievement, TAchievement record)
    {
        record.state = Rewarded;
        Tell(player, record);
        if (achievement.IsMission)
            FinishOne(player, achievement.Season);
    }

    private static void FinishOne(Player player, string season)
    {
        foreach (var last in Achievement.All.Values)
            if (last.Action == AchievementAction.FINISH && last.Season == season && Find(player, last) is { state: Open } record)
                Advance(player, last, record, 1);
    }

    private static void Advance(Player player, Achievement achievement, TAchievement record, int steps)
    {
        if (steps <= 0 || record.param1 == achievement.Goal)
            return;
        record.param1 = Math.Min(record.param1 + steps, achievement.Goal);
        // A picture's task pays with its piece at once. Its page has no claim button, so a waiting reward would keep the badge lit. A season's
        // task is due from the next sign-in: clients announce each that becomes due, and few lobbies have a page to look for it.
        if (record.param1 == achievement.Goal && achievement.Season == "")
            record.state = achievement.IsPiece ? Rewarded : Reached;
        Tell(player, record);
        if (achievement.IsPiece && record.state == Rewarded)
            Seasons.AddPiece(player, achievement);
    }

    private static bool IsDue(Achievement achievement, TAchievement record) =>
        achievement.Season != "" && record.param1 == achievement.Goal;

    private static TAchievement? Find(Player player, Achievement achievement) =>
        player.Record.achievements.Find(record => record.id == achievement.ID);

    private static void Tell(Player player, TAchievement record) => player.World?.Send(new AchievementUpdated { achievement = record });

    /// <summary>The day or the Monday with which it begins again; 0 for what is done once.</summary>
    private static int PeriodOf(Rhythm rhythm, DateTime now) =>
        rhythm switch
        {
            Rhythm.Daily => Calendar.DayOf(now),
            Rhythm.Weekly => Calendar.WeekOf(now),
            _ => 0,
        };
}

/*
 * Builds score boards on request and pays out weekly prizes. Count feeds match results into
 * Scores, Rank turns those scores into a sorted board, and CloseWeek grants prizes from that board
 * before clearing the scores. Show answers a client with the requested board plus the player's own
 * entry and places. No board is stored here: Rank computes it anew on each call, mixing in
 * Regulars, whose scores follow from their index, the board, the week and the hours passed.
 */
using Hubbub.LocalServer.Goods;
using Hubbub.LocalServer.Players;
using Hubbub.LocalServer.Rooms;
using network;

namespace Hubbub.LocalServer.Topics;

/// <summary>
/// Who is best at what. The server's own people are on each board, too, and get on through the week like everybody; at its end the best have
/// a prize.
/// </summary>
internal static class Rankings
{
    /// <summary>
    /// Board numbers, shared by the client's request.type and the keys in Scores. Level and Clan
    /// are worked out from player data instead of Scores.
    /// </summary>
    private const int Level = 1, LevelOfWeek = 2, Human = 4, Zombie = 6, Escape = 8, Infection = 10, Story = 2000, Clan = 3000;
    private const int InfectionMode = 1, Zombies = 2, Escaped = 4, Shown = 50;
    private const double HoursOfWeek = 168;

    /// <summary>
    /// Prizes go by position: 9101 for first place, 9103 for third. CloseWeek expects Item.Find to
    /// know each one.
    /// </summary>
    private static readonly int[] Weekly = [LevelOfWeek, Human, Zombie, Escape, Infection], Prizes = [9101, 9102, 9103];
    private static readonly string[] Clans = ["Tofu Club", "The Late Breakfast", "Sock Rescue", "비둘기 연합", "もちもち団"];

    public static void AddTo(Router router) => router.On<GetRankings>(Place.World, Show);

    /// <summary>A match is over for a player.</summary>
    public static void Count(Player player, TPlayerGame game, int mode, DateTime now)
    {
        Scores.Add(player, LevelOfWeek, game.gotEXP, now);
        // Three kills and four assists give 34 points, on the board of the side played.
        Scores.Add(player, game.team == Zombies ? Zombie : Human, game.kills * 10 + game.assists, now);
        Scores.Add(player, Escape, game.endGameState == Escaped ? 100 : 0, now);
        if (mode == InfectionMode) Scores.Add(player, Infection, game.gotEXP, now);
    }

    /// <summary>Gives the prizes of weeks that have ended, and begins the boards anew.</summary>
    public static void CloseWeek(IEnumerable<Player> players, DateTime now)
    {
        // Week 0 is skipped. Players whose scores stem from different past weeks form separate
        // groups and compete only within their own.
        foreach (var week in players.Where(player => Scores.WeekOf(player) is > 0 and var week && week < Calendar.WeekOf(now)).GroupBy(Scores.WeekOf).ToArray())
        {
            // Regulars get a full week's score here. A place that one of them takes gives its
            // prize to nobody, as no player in the group has that id.
            foreach (var board in Weekly)
                foreach (var best in Rank(board, week, week.Key, HoursOfWeek).Take(Prizes.Length))
                    if (week.FirstOrDefault(player => player.ID == best.id) is { } winner)
                        foreach (var prize in Item.Find(best.rewardDataID)!.Content)
                            winner.Grant(prize.ID, prize.Count);
            // Only after all boards are paid, since Rank reads these scores.
            foreach (var player in week) Scores.Clear(player);
        }
    }

    private static void Show(Session session, GetRankings request)
    {
        var (player, result) = (session.Player, new GetRankings.Result());
        var others = session.Server.Players.All.Where(static each => each.Name != "").ToArray();
        var (week, now) = (Calendar.WeekOf(session.Server.UtcNow), session.Server.UtcNow);
        // A week's number is the day it starts on, counted from the Unix epoch.
        var hours = (now - DateTime.UnixEpoch.AddDays(week)).TotalHours;
        result.rankings.AddRange(Rank(request.type, others, week, hours).Take(Shown));
        result.myRanking = new TRanking
        {
            id = request.type == Clan ? player.Public.clanID : player.ID, name = request.type == Clan ? player.Public.clanName : player.Name,
            level = player.Public.level, score = ScoreOf(player, request.type),
        };
        // Both places come from the full boards, so they can lie beyond the entries shown.
        result.myRank = RankOf(player, Rank(Level, others, week, hours));
        result.myWeeklyRank = RankOf(player, Rank(LevelOfWeek, others, week, hours));
        session.Reply(result);
    }

    private static List<TRanking> Rank(int board, IEnumerable<Player> players, int week, double hours)
    {
        var entries = board switch
        {
            Clan => players.Where(static player => player.Public.clanID != 0).GroupBy(static player => player.Public.clanID).Select(static clan => new TRanking
            {
                id = clan.Key, name = clan.First().Public.clanName, level = 1, score = clan.Sum(static player => (long)(player.Data.clan?.contribution ?? 0)),
            }),
            _ => players.Select(player => new TRanking { id = player.ID, name = player.Name, level = player.Public.level, score = ScoreOf(player, board) }),
        };
        // Dropping zero scores matters most for Story, where the lowest score leads and somebody
        // without one would come first.
        var all = entries.Where(static entry => entry.score > 0).Concat(Regulars(board, week, hours));
        // The sort is stable: on a tie, players stay ahead of the regulars appended after them.
        List<TRanking> ranking = [.. board == Story ? all.OrderBy(static entry => entry.score) : all.OrderByDescending(static entry => entry.score)];
        // Needs at least three entries, which Regulars must supply when no player has scored.
        for (var i = 0; i < Prizes.Length && Weekly.Contains(board); i++) ranking[i].rewardDataID = Prizes[i];
        return ranking;
    }

    /// <summary>Each of them is good at something, and at something else each week.</summary>
    private static IEnumerable<TRanking> Regulars(int board, int week, double hours) =>
        (board == Clan ? Clans : Guests.Names).Select((name, i) =>
        {
            // Talent runs from 2 to 24. With talent 10, a weekly score is 241 after 24 hours and
            // 1681 after 168. Seven days later week * 5 has grown by 35, which shifts talent by 12
            // within its 23 values.
            var (level, talent) = (3 + i * 7 % 36, 2 + (i * 37 + board * 11 + week * 5) % 23);
            return new TRanking
            {
                id = -1000 - i, name = name, level = board == Clan ? 1 + i % 4 : level,
                score = board switch { Level => ExperienceOf(level, 0), Story => 93_000 + talent * 7_310, _ => 1 + (long)(talent * hours) },
            };
        });

    /// <summary>
    /// For Clan this is the player's own contribution, while Rank sums that of all listed members.
    /// </summary>
    private static long ScoreOf(Player player, int board) => board switch
    {
        Level => ExperienceOf(player.Public.level, player.Data.@private!.exp),
        Clan => player.Data.clan?.contribution ?? 0,
        _ => Scores.Of(player, board),
    };

    /// <summary>Of all levels together.</summary>
    private static long ExperienceOf(int level, int rest) =>
        rest + Enumerable.Range(0, level - 1).Sum(static done => (long)Tuning.Get("EXPs", done));

    /// <summary>0 for somebody who is not there.</summary>
    private static int RankOf(Player player, List<TRanking> ranking) => 1 + ranking.FindIndex(entry => entry.id == player.ID);
}

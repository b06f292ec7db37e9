/*
 * Adds the result of each match to a player's weekly scores, ranks those scores on request, and
 * gives prizes for weeks that have ended. Count writes to Scores, and Rank reads them back for one
 * board and one week, mixes in bots whose scores are computed on the spot, and sorts. Show calls
 * Rank with the hours passed so far, CloseWeeks with the full length of a week. The clan board
 * goes past Rank, so it has neither bots nor prizes.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>
/// Who is best at what. The bots are on each board, too, and get on through the week like everybody; at its end the best have a
/// prize.
/// </summary>
internal static class Rankings
{
    /// <summary>
    /// Limits only the list that is sent; a player's own rank is searched in the whole ranking and
    /// can be beyond 50.
    /// </summary>
    private const int Shown = 50;
    /// <summary>
    /// 7 * 24. An ended week is ranked with all its hours, so the bots stand at their final scores.
    /// </summary>
    private const double HoursOfWeek = 168;

    private static readonly Text Letter = new("Server_Rankings_Letter");

    /// <summary>
    /// The boards that give prizes, with the names for the letter. Rank marks rewards by these keys
    /// too, so a board added here gets both.
    /// </summary>
    private static readonly Dictionary<int, Text> Weekly = new()
    {
        [RankingIDs.WEEK_LEVEL] = new Text("Ranking_Level"),
        [RankingIDs.WEEK_HUMAN] = new Text("Ranking_Human"),
        [RankingIDs.WEEK_ZOMBIE] = new Text("Ranking_Zombie"),
        [RankingIDs.WEEK_ESCAPE_MODE] = new Text("Ranking_Escape"),
        [RankingIDs.WEEK_INFECTION] = new Text("Ranking_Infection"),
    };

    /// <summary>
    /// Item IDs by place: index 0 is for the first. The length also sets how many places win.
    /// </summary>
    private static readonly int[] Prizes = [9101, 9102, 9103];

    public static void AddTo(Router router) => router.On<GetRankings>(ServerKind.World, Show);

    /// <summary>A match is over for a player.</summary>
    public static void Count(Player player, TPlayerGame game, int points, TRoom room, DateTime now)
    {
        Scores.Add(player, RankingIDs.WEEK_LEVEL, game.gotEXP, now);
        // Any team but the zombies counts as human.
        Scores.Add(player, game.team == Rules.Zombies ? RankingIDs.WEEK_ZOMBIE : RankingIDs.WEEK_HUMAN, points, now);
        var mode = Rules.PlayedMode(room);
        if (mode == RoomMode.ZOMBIE_INFECTION) // its winners are marked as escaped, too
            Scores.Add(player, RankingIDs.WEEK_INFECTION, game.gotEXP, now);
        else if (game.endGameState == Rules.Escaped && mode != RoomMode.TUTORIAL) // the gate of the lesson is open to all
            Scores.Add(player, RankingIDs.WEEK_ESCAPE_MODE, 100, now);
        // The time is stored times 1000, so 95 becomes 95000. Less is better here, and Rank sorts
        // this board the other way round for that.
        if (RoomMode.isStoryMode(room.mode) && game.endGameState == Rules.Won)
            Scores.Add(player, RankingIDs.WEEK_STORY_MODE, room.completeTime * 1000L, now);
    }

    /// <summary>
    /// Gives the prizes of the weeks that have surely ended. What was earned in a week to come had a wrong date, and counts for this one.
    /// </summary>
    public static void CloseWeeks(Server server, DateTime now)
    {
        // The clock and the proven date may disagree, so a week has ended only if it lies before
        // both, and is yet to come only if it lies after both. With today 700 and proven 707,
        // scores of 700 and 707 both stay as they are.
        var (today, proven) = (Calendar.WeekOf(now), Calendar.WeekOf(server.SeenTime.ProvenDate));
        // The array is a snapshot, so moving and closing scores below can't disturb the loops.
        // Moved entries keep their old week in it, which the filter for ended weeks leaves out.
        var scores = server.Players.All.SelectMany(Scores.WeeksOf, static (player, week) => (Player: player, Week: week)).ToArray();
        foreach (var (player, week) in scores)
            if (week > Math.Max(today, proven))
                Scores.Move(player, week, today);
        // Each ended week is ranked by itself, even if several have to be closed at once.
        foreach (var ended in scores.Where(entry => entry.Week < Math.Min(today, proven)).GroupBy(static entry => entry.Week))
        {
            Player[] players = [.. ended.Select(static entry => entry.Player)];
            // Bots take places, and a place taken by a bot gives its prize to nobody: if bots are
            // first and third, only the second place is paid.
            foreach (var (board, name) in Weekly)
            foreach (var (i, best) in Rank(server, board, players, ended.Key, HoursOfWeek).Take(Prizes.Length).Index())
                if (Array.Find(players, player => player.ID == best.id) is { } winner)
                    Award(server, winner, name, rank: i + 1, Item.Find(best.rewardDataID)!);
            // Comes after all boards of the week, as each of them still reads these scores.
            foreach (var player in players)
                Scores.Close(player, ended.Key);
        }
    }

    /// <summary>The letter only tells: a full letter box must not cost anybody a prize.</summary>
    private static void Award(Server server, Player winner, Text board, int rank, Item prize)
    {
        // The contents go straight to the winner, and the letter below carries no item, so the
        // prize isn't given twice.
        foreach (var content in prize.Content)
            winner.Grant(content.ID, content.Count);
        server.Post.Send(winner, "", Letter.With(rank, board), item: 0, count: 0, server.Now);
    }

    private static void Show(Session session, GetRankings request)
    {
        var (server, player, result) = (session.Server, session.Player, new GetRankings.Result());
        // Players who have no name yet are left off the boards.
        var players = server.Players.All.Where(static each => each.Name != "").ToArray();
        var week = Calendar.WeekOf(server.UtcNow);
        var hours = Math.Floor((server.UtcNow - DateTime.UnixEpoch.AddDays(week)).TotalHours); // or each look would find other scores
        result.rankings.AddRange(
            (request.type == RankingIDs.WEEK_CLAN_CONTRIBUTION ? RankClans(server) : Rank(server, request.type, players, week, hours)).Take(
                Shown
            )
        );
        // On the clan board, members see their clan's entry; everybody else gets an entry of their
        // own, even with a score of 0.
        result.myRanking =
            request.type == RankingIDs.WEEK_CLAN_CONTRIBUTION && server.SocialStore.ClanOf(player.ID) is { } clan
                ? ToRanking(clan)
                : new TRanking
                {
                    id = player.ID,
                    name = player.Name,
                    level = player.Public.level,
                    score = ScoreOf(player, request.type, week),
                };
        // Both ranks are sent whatever board was asked for. Rank drops players with a score of 0,
        // so they aren't found and get rank 0.
        result.myRank = RankOf(player, Rank(server, RankingIDs.ALL_LEVEL, players, week, hours));
        result.myWeeklyRank = RankOf(player, Rank(server, RankingIDs.WEEK_LEVEL, players, week, hours));
        session.Reply(result);
    }

    private static IEnumerable<TRanking> RankClans(Server server) =>
        server.SocialStore.Clans.Select(ToRanking).OrderByDescending(static clan => clan.score);

    private static TRanking ToRanking(Clan clan) =>
        new()
        {
            id = clan.ID,
            name = clan.Name,
            level = clan.Level,
            score = clan.Experience,
        };

    private static List<TRanking> Rank(Server server, int board, IEnumerable<Player> players, int week, double hours)
    {
        var all = players
            .Select(player => new TRanking
            {
                id = player.ID,
                name = player.Name,
                level = player.Public.level,
                score = ScoreOf(player, board, week),
            })
            .Where(static entry => entry.score > 0)
            .Concat(RankBots(server, board, week, hours));
        // Equal scores are ordered by ID, so that places don't change from one look to the next.
        List<TRanking> ranking =
        [
            .. board == RankingIDs.WEEK_STORY_MODE
                ? all.OrderBy(static entry => entry.score).ThenBy(static entry => entry.id)
                : all.OrderByDescending(static entry => entry.score).ThenBy(static entry => entry.id),
        ];
        // Needs at least as many entries as there are prizes. Boards outside Weekly skip the loop
        // and show no rewards.
        for (var i = 0; i < Prizes.Length && Weekly.ContainsKey(board); i++)
            ranking[i].rewardDataID = Prizes[i];
        return ranking;
    }

    /// <summary>Each of them is good at something, and at something else each week.</summary>
    private static IEnumerable<TRanking> RankBots(Server server, int board, int week, double hours)
    {
        var bots = server.Players.Bots;
        return bots.Select(static bot => (bot.ID, bot.Public))
            .Concat(BotRoster.Besides(bots).Select(static guest => (guest.id, guest.@public!)))
            .Select(person =>
            {
                // The talent below runs from 2 to 24 and stays the same for a name, board and
                // week. For the first name, board 5 and week 7 it is 2 + (37 + 55 + 35) % 23 = 14.
                var (id, data) = person;
                // By the name: a bot that makes friends changes its place among the others.
                var talent = 2 + ((Array.IndexOf(BotRoster.Names, data.name) + 1) * 37 + board * 11 + week * 5) % 23;
                // Weekly scores grow with the hours: talent 14 on board 5 after 100 hours gives 1
                // + 14 * 100 * 1.5 = 2101. The 1 keeps bots above zero when a week begins. Story
                // times don't depend on the hours and run from 107620 to 268440.
                return new TRanking
                {
                    id = id,
                    name = data.name,
                    level = data.level,
                    score = board switch
                    {
                        RankingIDs.ALL_LEVEL => ExperienceOf(data.level, 0),
                        RankingIDs.WEEK_STORY_MODE => 93_000 + talent * 7_310,
                        _ => 1 + (long)(talent * hours * (1 + board / 10d)),
                    },
                };
            });
    }

    /// <summary>
    /// The board of all levels is worked out from the present level and ignores the week. Level 3
    /// with 40 points gives the first two entries of the table plus 40.
    /// </summary>
    private static long ScoreOf(Player player, int board, int week) =>
        board switch
        {
            RankingIDs.ALL_LEVEL => ExperienceOf(player.Public.level, player.Data.@private!.exp),
            _ => Scores.Of(player, board, week),
        };

    /// <summary>Of all levels together.</summary>
    private static long ExperienceOf(int level, int rest) =>
        rest + Enumerable.Range(0, level - 1).Sum(static done => (long)Tuning.Get("EXPs", done));

    /// <returns>0 for somebody without a score.</returns>
    private static int RankOf(Player player, List<TRanking> ranking) => 1 + ranking.FindIndex(entry => entry.id == player.ID);
}

using network;

namespace Hubbub.LocalServer.Players;

/// <summary>
/// What players have earned on the boards of a week. It is kept among their balances, under numbers that no wallet shows: the Monday of the
/// week and the board. So it does not matter which week the date says it is; each has its own scores.
/// </summary>
internal static class Scores
{
    private const int NumbersOfWeek = 10_000;

    /// <summary>A board's number for what is no score: the prizes of that week have been given.</summary>
    private const int Closed = 0;

    public static long Of(Player player, int board, int week) => Find(player, OpenWeek(player, week) * NumbersOfWeek + board)?.amount ?? 0;

    /// <summary>The weeks in which the player earned something, and whose prizes have yet to come.</summary>
    public static IEnumerable<int> WeeksOf(Player player) =>
        player
            .Record.currencies.Where(static entry => entry.type % NumbersOfWeek != Closed)
            .Select(static entry => entry.type / NumbersOfWeek)
            .Where(static week => week > 0)
            .Distinct();

    public static void Add(Player player, int board, long points, DateTime now)
    {
        if (points > 0)
            Add(player, board, points, Calendar.WeekOf(now));
    }

    /// <summary>What was earned in a week counts for another one.</summary>
    public static void Move(Player player, int from, int to)
    {
        foreach (
            var entry in player.Record.currencies.FindAll(entry =>
                entry.type / NumbersOfWeek == from && entry.type % NumbersOfWeek != Closed
            )
        )
        {
            player.Record.currencies.Remove(entry);
            Add(player, entry.type % NumbersOfWeek, entry.amount, to);
        }
    }

    /// <summary>The week is over. Should the date go back into it, what is earned then counts for the next.</summary>
    public static void Close(Player player, int week)
    {
        player.Record.currencies.RemoveAll(entry =>
            entry.type / NumbersOfWeek == week || entry.type >= NumbersOfWeek && entry.type % NumbersOfWeek == Closed
        );
        player.Record.currencies.Add(new TCurrency { type = week * NumbersOfWeek + Closed, amount = 1 });
    }

    private static void Add(Player player, int board, long points, int week)
    {
        var type = OpenWeek(player, week) * NumbersOfWeek + board;
        if (Find(player, type) is not { } known)
            player.Record.currencies.Add(new TCurrency { type = type, amount = points });
        else
            known.amount = board == RankingIDs.WEEK_STORY_MODE ? Math.Min(known.amount, points) : known.amount + points; // a board of times
    }

    private static int OpenWeek(Player player, int week) =>
        Find(player, week * NumbersOfWeek + Closed) == null ? week : week + Calendar.DaysOfWeek;

    private static TCurrency? Find(Player player, int type) => player.Record.currencies.Find(entry => entry.type == type);
}

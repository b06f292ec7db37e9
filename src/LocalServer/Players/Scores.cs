using network;

namespace Hubbub.LocalServer.Players;

/// <summary>
/// What players have earned on the boards of a week. It is kept among their balances, under numbers that no wallet shows, together with the
/// week that it belongs to.
/// </summary>
internal static class Scores
{
    private const int Week = 10_000;

    public static long Of(Player player, int board) => Entry(player, board)?.amount ?? 0;

    /// <summary>The Monday of the last week in which the player earned something; 0 for none.</summary>
    public static int WeekOf(Player player) => (int)Of(player, 0);

    public static void Add(Player player, int board, long points, DateTime now)
    {
        if (points > 0)
            Keep(player, board, Of(player, board) + points, now);
    }

    /// <summary>For a board of times.</summary>
    public static void KeepShortest(Player player, int board, long time, DateTime now)
    {
        if (Entry(player, board) is not { } known || time < known.amount)
            Keep(player, board, time, now);
    }

    public static void Clear(Player player)
    {
        player.IsChanged = true;
        player.Record.currencies.RemoveAll(static entry => entry.type >= Week);
    }

    private static void Keep(Player player, int board, long amount, DateTime now)
    {
        player.IsChanged = true;
        if (Entry(player, board) is { } known)
            known.amount = amount;
        else
            player.Record.currencies.Add(new TCurrency { type = Week + board, amount = amount });
        if (Entry(player, 0) == null)
            player.Record.currencies.Add(new TCurrency { type = Week, amount = Calendar.WeekOf(now) });
    }

    private static TCurrency? Entry(Player player, int board) => player.Record.currencies.Find(entry => entry.type == Week + board);
}

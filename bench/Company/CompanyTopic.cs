/*
 * Plays matches between one simulated player and the bots and prints a table of the results for
 * each mode. Run takes the modes and the number of seeds from the environment, and Play turns each
 * pair of mode and seed into one to three rounds through Guest. Print then makes one row of each
 * round, and PrintEach adds a row for each fighter when a single seed was asked for.
 */
using Hubbub.Shared;

namespace Hubbub.Bench;

/// <summary>
/// Whole matches of one player with the bots, at full speed: what each bot did for its side, how long it stood about, on top of others and
/// in the player's way, and how often the same line was heard.
/// </summary>
internal static class CompanyTopic
{
    private const int FirstSeed = 1;

    private static readonly int[] Modes =
    [
        RoomMode.HIDEANDSEEK,
        RoomMode.ESCAPE,
        RoomMode.ESCAPE_EASY,
        RoomMode.SQUIDGAME,
        RoomMode.SQUIDGAME_HARD,
        RoomMode.ZOMBIE_INFECTION,
        RoomMode.TEMPLE,
        RoomMode.NEW_ESCAPE,
        RoomMode.NO_RULE,
        RoomMode.JUMP,
    ];

    /// <summary>Where humans become zombies.</summary>
    private static readonly int[] Hunts = [RoomMode.ESCAPE, RoomMode.ESCAPE_EASY, RoomMode.ZOMBIE_INFECTION, RoomMode.NEW_ESCAPE];

    public static void Run()
    {
        // A variable that is missing, empty or just commas gives an empty array, which falls back
        // to the default here and in the next line.
        int[] modes = Read("HUBBUB_BENCH_MODES") is { Length: > 0 } chosen ? chosen : Modes;
        int matches = Read("HUBBUB_BENCH_MATCHES") is [var number, ..] ? number : 5;
        foreach (int mode in modes)
        {
            // ToList plays the matches here, once. Left lazy, the sequence would be played again
            // when PrintEach goes through it. With 5 seeds, ESCAPE gives 10 rounds and JUMP gives
            // 5.
            var rounds = Enumerable.Range(FirstSeed, matches).SelectMany(seed => Play(mode, seed)).ToList();
            Race.Header(
                $"mode {mode}",
                "seconds",
                "you did",
                "friends did",
                "foes did",
                "stood longest",
                "in a heap",
                "in the way",
                "heard most often"
            );
            foreach (var round in rounds)
                Print(round);
            if (matches == 1)
                rounds.ForEach(PrintEach);
        }
    }

    /// <summary>The player gets to know both sides.</summary>
    private static IEnumerable<Round> Play(int mode, int seed)
    {
        // As this is an iterator, the guest and its server live until the caller has taken the
        // last round.
        using var guest = new Guest(mode, seed);
        yield return guest.PlayRound();
        if (mode == RoomMode.HIDEANDSEEK) // who has hidden seeks in the next round
            yield return guest.PlayRound();
        if (!Hunts.Contains(mode))
            yield break;
        // The same seed again, but on a server of its own, so that nothing carries over from the
        // first guest.
        using var victim = new Guest(mode, seed) { IsReckless = true };
        yield return victim.PlayRound();
    }

    /// <summary>The seconds of all bots together are given for one of them.</summary>
    private static void Print(Round round)
    {
        var (you, bots) = (
            round.Conducts.Single(conduct => conduct.IsPlayer),
            round.Conducts.Where(conduct => !conduct.IsPlayer).ToArray()
        );
        var slowest = bots.MaxBy(bot => bot.LongestStill)!;
        // When nothing was said, DefaultIfEmpty supplies a pair of null and 0, and the last cell
        // reads "0x " instead of MaxBy throwing.
        var (line, count) = round.Lines.DefaultIfEmpty().MaxBy(line => line.Value);
        // The cells follow the order of the header in Run. Time in a heap is a mean over the bots,
        // time in the way a sum.
        string[] cells =
        [
            $"{round.Seconds:0}",
            Conduct.Describe([you]),
            Conduct.Describe(bots.Where(bot => bot.IsFriend)),
            Conduct.Describe(bots.Where(bot => !bot.IsFriend)),
            $"{slowest.LongestStill:0} s ({slowest.Name})",
            $"{bots.Average(bot => bot.SecondsInHeap):0} s",
            $"{bots.Sum(bot => bot.SecondsInWay):0} s",
            $"{count}x {line}",
        ];
        Console.WriteLine($"| | {string.Join(" | ", cells)} |");
    }

    private static void PrintEach(Round round)
    {
        Race.Header("one by one", "did", "stood still", "longest", "in a heap", "in the way");
        foreach (var conduct in round.Conducts)
        {
            float[] seconds = [conduct.SecondsStill, conduct.LongestStill, conduct.SecondsInHeap, conduct.SecondsInWay];
            var side = conduct.IsFriend ? "friend" : "foe";
            Console.WriteLine(
                $"| {conduct.Name} ({side}) | {Conduct.Describe([conduct])} | {string.Join(" | ", seconds.Select(time => $"{time:0} s"))} |"
            );
        }
        foreach (var (line, count) in round.Lines.OrderByDescending(line => line.Value))
            Console.WriteLine($"{count}x {line}");
    }

    /// <summary>
    /// Parses whole numbers parted by commas: "3,,5" gives 3 and 5, while anything that is no
    /// number throws.
    /// </summary>
    private static int[] Read(string variable) =>
        [.. (Environment.GetEnvironmentVariable(variable) ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];
}

/*
 * Plays matches with bots in each chosen mode and prints how they behaved, as rows of cells with
 * bars between. Run gathers the rounds of all seeds of a mode before it prints, because the same
 * list is read for the summary rows, for the details and for the lines nobody could read. Print
 * gives a round one row, PrintEach gives each participant one, and PrintUnread adds up over all
 * rounds.
 */
namespace Hubbub.Monkey;

/// <summary>The command that tells how the bots behave.</summary>
internal static class Company
{
    private static readonly string[] UsualModes =
    [
        "hide",
        "night",
        "escape",
        "footsteps",
        "footsteps2",
        "infection",
        "temple",
        "light",
        "playground",
        "built",
        "jump",
    ];

    public static int Run(int matches, string[] chosen)
    {
        foreach (var (name, mode) in SurveyModes.Choose(chosen, UsualModes))
        {
            // One seed can give several rounds. ToList keeps the matches from being played anew
            // each time the rounds are read below.
            var rounds = Enumerable.Range(1, matches).SelectMany(seed => CompanySurvey.Play(mode, seed)).ToList();
            // These headings have to stay in the order of the cells in Print, since PrintRow only
            // joins what it gets.
            PrintRow(
                name,
                "you did",
                "friends did",
                "foes did",
                "stood longest",
                "looked on",
                "in a heap",
                "in the way",
                "blows in vain, falls untold",
                "heard most often"
            );
            // The rows for single participants follow only when one match was asked for, as they
            // would swamp the table otherwise.
            rounds.ForEach(Print);
            if (matches == 1)
                rounds.ForEach(PrintEach);
            PrintUnread(rounds);
            Console.WriteLine();
        }
        return 0;
    }

    /// <summary>The seconds of all bots together are given for one of them.</summary>
    private static void Print(CompanySurvey.Round round)
    {
        // Single throws unless exactly one of the round is the player.
        var you = round.Stats.Single(static each => each.IsPlayer);
        var bots = round.Stats.Where(static each => !each.IsPlayer).ToArray();
        // There must be a bot in the round: without one MaxBy gives null here, and Max and Average
        // below would throw.
        var slowest = bots.MaxBy(static bot => bot.LongestStill)!;
        // A round in which nothing was said yields the default pair, printed as "0x", where MaxBy
        // alone would throw on an empty sequence of pairs.
        var (line, count) = round.Lines.DefaultIfEmpty().MaxBy(static line => line.Value);
        PrintRow(
            $"{round.Seconds:0} s",
            BotStats.Describe([you]),
            BotStats.Describe(bots.Where(static bot => bot.IsFriend)),
            BotStats.Describe(bots.Where(static bot => !bot.IsFriend)),
            $"{slowest.LongestStill:0} s ({slowest.Name})",
            $"{bots.Sum(static bot => bot.SecondsIdle):0} s, longest {bots.Max(static bot => bot.LongestIdle):0} s",
            $"{bots.Average(static bot => bot.SecondsInHeap):0} s",
            $"{bots.Sum(static bot => bot.SecondsInWay):0} s",
            BotStats.DescribePushes(round.Stats),
            $"{count}x {line}"
        );
    }

    private static void PrintEach(CompanySurvey.Round round)
    {
        PrintRow("one by one", "did", "stood still", "longest", "looked on", "in a heap", "in the way");
        foreach (var each in round.Stats)
            PrintRow(
                $"{each.Name} ({(each.IsFriend ? "friend" : "foe")})",
                BotStats.Describe([each]),
                $"{each.SecondsStill:0} s",
                $"{each.LongestStill:0} s",
                $"{each.SecondsIdle:0} s, longest {each.LongestIdle:0} s",
                $"{each.SecondsInHeap:0} s",
                $"{each.SecondsInWay:0} s"
            );
        foreach (var (line, count) in round.Lines.OrderByDescending(static line => line.Value))
            Console.WriteLine($"{count}x {line}");
    }

    private static void PrintUnread(IEnumerable<CompanySurvey.Round> rounds)
    {
        // The same line from several rounds is added up: twice in one and three times in another
        // gives "5x".
        foreach (var lines in rounds.SelectMany(static round => round.Unread).GroupBy(static line => line.Key, static line => line.Value))
            Console.WriteLine($"{lines.Sum()}x gone too soon to be read: {lines.Key}");
    }

    private static void PrintRow(params string[] cells) => Console.WriteLine(string.Join(" | ", cells));
}

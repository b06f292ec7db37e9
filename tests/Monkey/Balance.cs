/*
 * Plays the same seeds with each habit in each chosen mode and prints a table with one row for a
 * mode and habit. Run reads the options, lets the matches run in parallel and cuts the ordered
 * results into one chunk for each habit. Columns then makes the cells of a row from such a chunk,
 * mostly by way of Mean. The rows are right only as long as the results keep the order in which
 * they were asked for.
 */
using System.Globalization;

namespace Hubbub.Monkey;

/// <summary>The command that measures how hard the modes are.</summary>
internal static class Balance
{
    private static readonly string[] UsualModes =
    [
        "infection",
        "playground",
        "light",
        "night",
        "escape",
        "kitchen",
        "kitchen2",
        "kitchen5",
        "hard",
    ];

    /// <summary>What the table says about the matches of one habit, in the order of its columns.</summary>
    private static readonly (string Name, Func<BalanceSurvey.Outcome[], FormattableString> Read)[] Columns =
    [
        ("won", static all => $"{100 * Mean(all, static one => one.HasWon ? 1 : 0):0}%"),
        ("EXP", static all => $"{Mean(all, static one => one.Experience):0}"),
        ("length", static all => $"{Mean(all, static one => one.Seconds):0} s"),
        ("falls", static all => $"{Mean(all, static one => one.Falls):0.0}"),
        ("bitten at", static all => $"{all.Select(static one => one.BittenAt).Average() ?? 0:0} s"),
        ("beset", static all => $"{all.Select(static one => one.SecondsBeset).Average() ?? 0:0} s"),
        ("humans left", static all => $"{LeftAfter(all, 1):0.0} {LeftAfter(all, 2):0.0} {LeftAfter(all, 3):0.0} {LeftAfter(all, 4):0.0}"),
        ("lull", static all => $"{Mean(all, static one => one.LongestLull):0} s"),
        ("mates' KOs", static all => $"{Mean(all, static one => one.KnockoutsOfMates):0.0}"),
        ("lead changes", static all => $"{Mean(all, static one => one.LeadChanges):0.0}"),
        ("after clash", static all => $"{Mean(all, static one => one.LeadAfterClash):0.0}"),
        ("at the end", static all => $"{Mean(all, static one => one.LeadInFinale):0.0}"),
        ("idle", static all =>
            $"{100 * all.Sum(static one => one.SecondsIdle) / Math.Max(1, all.Sum(static one => one.SecondsBeside)):0}%"
        ),
        ("longest", static all => $"{all.Max(static one => one.LongestIdle):0.0} s"),
        ("before boss", static all => $"{100 * Mean(all, static one => one.LowestBeforeBoss):0}%"),
        ("angry boss", static all => $"{Mean(all, static one => one.SecondsOfAngryBoss):0} s"),
    ];

    /// <param name="words">Modes, and "--regular" for a well equipped player, "--from SEED" for other matches, "--habits" with some of them.</param>
    public static int Run(int matches, string[] words)
    {
        var isRegular = words.Contains("--regular");
        // Seeds run on from here: "--from 5" with three matches plays 5, 6 and 7. A word that is
        // no whole number makes int.Parse throw.
        var first = int.Parse(Option(words, "--from") ?? "1", CultureInfo.InvariantCulture);
        var habits = Option(words, "--habits")?.Split(',') ?? [.. BalanceSurvey.Habits];
        // The word after "--from" or "--habits" is its value and no mode: "night --from 5 hard"
        // leaves night and hard. "--regular" takes no value, so a word after it stays a mode.
        var chosen = words.Where((word, i) => !word.StartsWith('-') && (i == 0 || words[i - 1] is not ("--from" or "--habits"))).ToArray();
        Console.WriteLine($"{"mode", -11}{"", -17}{string.Concat(Columns.Select(static column => $"  {column.Name, 5}"))}");
        foreach (var (name, mode) in SurveyModes.Choose(chosen, UsualModes))
        {
            // Each server keeps to its thread, so the figures are the same with any number of them
            var all = (from habit in habits from seed in Enumerable.Range(first, matches) select (Habit: habit, Seed: seed))
                .AsParallel()
                .AsOrdered()
                .WithExecutionMode(ParallelExecutionMode.ForceParallelism)
                .WithMergeOptions(ParallelMergeOptions.NotBuffered)
                .Select(one => (one.Habit, Outcome: BalanceSurvey.Play(mode, one.Habit, one.Seed, isRegular, name == SurveyModes.Seek)));
            // AsOrdered keeps all seeds of a habit side by side, so with two habits and three
            // matches the first three results belong to the first habit. Without it, habits would
            // mix in a row. Chunk refuses a size of zero, so there must be at least one match. The
            // query is lazy and plays its matches while this loop reads it.
            foreach (var matchesOfHabit in all.AsSequential().Chunk(matches))
            {
                BalanceSurvey.Outcome[] outcomes = [.. matchesOfHabit.Select(static one => one.Outcome)];
                // The cells stay FormattableStrings up to here, so numbers get a point in any
                // locale. The width is that of the heading, at least five, which keeps the columns
                // in line.
                var cells = Columns.Select(column =>
                    "  " + column.Read(outcomes).ToString(CultureInfo.InvariantCulture).PadLeft(Math.Max(5, column.Name.Length))
                );
                Console.WriteLine($"{name, -11}{matchesOfHabit[0].Habit, -17}{string.Concat(cells)}");
            }
        }
        return 0;
    }

    /// <summary>
    /// Null if the option is missing or is the last word.
    /// </summary>
    private static string? Option(string[] words, string name) => words.SkipWhile(word => word != name).Skip(1).FirstOrDefault();

    /// <summary>
    /// Average throws on an empty array; the chunks that come here have at least one match.
    /// </summary>
    private static double Mean(BalanceSurvey.Outcome[] all, Func<BalanceSurvey.Outcome, double> read) => all.Average(read);

    /// <summary>How many people on the first side there were after so many quarters of a match.</summary>
    private static double LeftAfter(BalanceSurvey.Outcome[] all, int quarters) =>
        Mean(all, one => one.HumansLeft[(one.HumansLeft.Count - 1) * quarters / 4]);
}

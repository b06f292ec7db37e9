using System.Globalization;

namespace Hubbub.Monkey;

/// <summary>The command that measures how hard the modes are.</summary>
internal static class Balance
{
    private const double SecondsToCatch = 60;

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
        ("unbitten", static all => $"{100 * Mean(all, static one => one is { HasWon: true, BittenAt: null } ? 1 : 0):0}%"),
        ("EXP", static all => $"{Mean(all, static one => one.Experience):0}"),
        ("length", static all => $"{Mean(all, static one => one.Seconds):0} s"),
        ("falls", static all => $"{Mean(all, static one => one.Falls):0.0}"),
        ("lowest", static all => $"{100 * Mean(all, static one => one.LowestHealth):0}%"),
        ("before boss", static all => $"{100 * Mean(all, static one => one.LowestBeforeBoss):0}%"),
        ("knockouts", static all => $"{Mean(all, static one => one.Knockouts):0.0}"),
        ("idle", static all =>
            $"{100 * all.Sum(static one => one.SecondsIdle) / Math.Max(1, all.Sum(static one => one.SecondsBeside)):0}%"
        ),
        ("longest", static all => $"{all.Max(static one => one.LongestIdle):0.0} s"),
        ("spared", static all => $"{Mean(all, static one => one.SecondsSpared):0.0} s"),
        ("longest", static all => $"{all.Max(static one => one.LongestSpared):0.0} s"),
        ("behind", static all => $"{Mean(all, static one => one.SecondsHidden):0.0} s"),
        ("longest", static all => $"{all.Max(static one => one.LongestHidden):0.0} s"),
        ("looked on", static all => $"{all.Sum(static one => one.BitesLookedOn)}/{all.Sum(static one => one.BitesNearFriends)}"),
        ("promises broken", static all => $"{all.Sum(static one => one.PromisesBroken)}/{all.Sum(static one => one.BitesDespitePromise)}"),
        ("held out", static all => $"{all.Select(static one => one.SecondsBeset).Average() ?? 0:0} s"),
        ("mates'", static all => $"{Mean(all, static one => one.KnockoutsOfMates):0.0}"),
        ("they fell", static all => $"{Mean(all, static one => one.FallsOfMates):0.0}"),
        ("hits a KO", DescribeHits),
        ("goals", static all => $"{Mean(all, static one => one.Progress):0.0}"),
        ("broken off", static all => $"{Mean(all, static one => one.Interruptions):0.0}"),
        ("boss", static all => $"{Mean(all, static one => one.SecondsOfBoss):0} s"),
        ("angry", static all => $"{Mean(all, static one => one.SecondsOfAngryBoss):0} s"),
        ("first at", DescribeFirst),
        ("safe at", static all => $"{100 * all.Select(static one => one.SafeAt / one.Seconds).Average() ?? 100:0}%"),
        ("close calls", static all => $"{Mean(all, static one => one.CloseCalls.Count):0.0}"),
        ("half of them", DescribeMoments),
        ("humans left", DescribeHumans),
        ("bites at", DescribeBites),
        ("have a catch", DescribeCatches),
        ("lull", static all => $"{Mean(all, static one => one.LongestLull):0} s"),
        ("longest", static all => $"{all.Max(static one => one.LongestLull):0} s"),
        ("humans win", static all => $"{100 * Mean(all, static one => one.HaveHumansWon ? 1 : 0):0}%"),
        ("5 s take", static all => $"{Mean(all, static one => one.FastestFall):0.0}"),
        ("lead changes", static all => $"{Mean(all, static one => one.LeadChanges):0.0}"),
        ("at the end", static all => $"{Mean(all, static one => one.LeadInFinale):0.0}"),
    ];

    public static int Run(int matches, string[] words)
    {
        var chosen = Array.FindAll(words, static word => word != "--regular");
        var isRegular = chosen.Length < words.Length;
        Console.WriteLine($"{"mode", -11}{"", -17}{string.Concat(Columns.Select(static column => $"  {column.Name}"))}");
        foreach (var (name, mode) in SurveyModes.Choose(chosen, UsualModes))
        foreach (var habit in BalanceSurvey.Habits)
        {
            BalanceSurvey.Outcome[] all =
            [
                .. Enumerable.Range(1, matches).Select(seed => BalanceSurvey.Play(mode, habit, seed, isRegular, name == SurveyModes.Seek)),
            ];
            var cells = Columns.Select(column =>
                "  " + column.Read(all).ToString(CultureInfo.InvariantCulture).PadLeft(column.Name.Length)
            );
            Console.WriteLine($"{name, -11}{habit, -17}{string.Concat(cells)}");
        }
        return 0;
    }

    private static double Mean(BalanceSurvey.Outcome[] all, Func<BalanceSurvey.Outcome, double> read) => all.Average(read);

    /// <summary>When the player felled somebody for the first time, in the middle one of those matches in which that happened.</summary>
    private static FormattableString DescribeFirst(BalanceSurvey.Outcome[] all)
    {
        double[] times = [.. all.Select(static one => one.FirstKnockoutAt).OfType<double>().Order()];
        return times.Length == 0 ? $"-" : (FormattableString)$"{times[times.Length / 2]:0} s";
    }

    /// <summary>That it took the player's side, and the other.</summary>
    private static FormattableString DescribeHits(BalanceSurvey.Outcome[] all)
    {
        var ours = all.Sum(static one => one.Knockouts + one.KnockoutsOfMates);
        var theirs = all.Sum(static one => one.Falls + one.FallsOfMates);
        return $"{all.Sum(static one => one.HitsOfSide) / Math.Max(1.0, ours):0.0} {all.Sum(static one => one.HitsOfFoes) / Math.Max(1.0, theirs):0.0}";
    }

    /// <summary>Between which parts of a match half of the close calls fell.</summary>
    private static FormattableString DescribeMoments(BalanceSurvey.Outcome[] all)
    {
        double[] moments = [.. all.SelectMany(static one => one.CloseCalls.Select(at => 100 * at / one.Seconds)).Order()];
        return moments.Length == 0 ? $"-" : (FormattableString)$"{moments[moments.Length / 4]:0}-{moments[moments.Length * 3 / 4]:0}%";
    }

    /// <summary>Seconds until the first human was bitten, the second one and so on, as far as it came to that in half of the matches.</summary>
    private static FormattableString DescribeBites(BalanceSurvey.Outcome[] all)
    {
        var bites = all.Select(static one => one.BitesAt).ToArray();
        var usual = Enumerable
            .Range(0, bites.Max(static times => times.Count))
            .Select(i => bites.Where(times => times.Count > i).Select(times => times[i]).Order().ToArray())
            .TakeWhile(times => times.Length * 2 >= all.Length);
        return $"{string.Join(' ', usual.Select(static times => $"{times[times.Length / 2]:0}"))}";
    }

    /// <summary>Of those who were bitten with a minute left.</summary>
    private static FormattableString DescribeCatches(BalanceSurvey.Outcome[] all)
    {
        var hunters = Array.FindAll(all, static one => one.BittenAt + SecondsToCatch <= one.Seconds);
        return hunters.Length == 0 ? $"-" : (FormattableString)$"{hunters.Count(static one => one.Catches > 0)}/{hunters.Length}";
    }

    /// <summary>After each quarter of a match.</summary>
    private static FormattableString DescribeHumans(BalanceSurvey.Outcome[] all)
    {
        double LeftAfter(int quarters) => Mean(all, one => one.HumansLeft[(one.HumansLeft.Count - 1) * quarters / 4]);
        return all.Any(static one => one.HumansLeft.Count == 0)
            ? $"-"
            : (FormattableString)$"{LeftAfter(1):0.0} {LeftAfter(2):0.0} {LeftAfter(3):0.0} {LeftAfter(4):0.0}";
    }
}

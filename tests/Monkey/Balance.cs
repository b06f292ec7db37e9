using System.Globalization;

namespace Hubbub.Monkey;

/// <summary>The command that measures how hard the modes are.</summary>
internal static class Balance
{
    private static readonly Dictionary<string, int> Modes = new()
    {
        ["infection"] = RoomMode.ZOMBIE_INFECTION,
        ["playground"] = RoomMode.NO_RULE,
        ["light"] = RoomMode.NEW_ESCAPE,
        ["night"] = RoomMode.ESCAPE,
        ["escape"] = RoomMode.ESCAPE_EASY,
        ["kitchen"] = RoomMode.PVE_01_1,
        ["kitchen2"] = RoomMode.PVE_01_2,
        ["kitchen5"] = RoomMode.PVE_03_1,
        ["hard"] = RoomMode.PVE_HARD_01_1,
    };

    public static int Run(int matches, string[] chosen)
    {
        Console.WriteLine(
            "mode        habit             won (unbitten)  length  falls  lowest  mine  goal  mates' (fell)  bitten  boss (angry)  close calls: per match, when"
        );
        foreach (var (name, mode) in Modes.Where(mode => chosen.Length == 0 || chosen.Contains(mode.Key)))
        foreach (var habit in BalanceSurvey.Habits)
            Print(name, habit, [.. Enumerable.Range(1, matches).Select(seed => BalanceSurvey.Play(mode, habit, seed))]);
        return 0;
    }

    private static void Print(string mode, string habit, BalanceSurvey.Outcome[] all)
    {
        var bitten = all.Where(static one => one.BittenAt != null).ToArray();
        var calls = all.SelectMany(static one => one.CloseCalls.Select(at => at / one.Seconds)).Order().ToArray();
        Console.WriteLine(
            string.Create(
                CultureInfo.InvariantCulture,
                $"{mode, -11} {habit, -17}{all.Average(static one => one.HasWon ? 100 : 0), 3:0}% {all.Average(static one => one is { HasWon: true, BittenAt: null } ? 100 : 0), 10:0}% {all.Average(static one => one.Seconds), 5:0} s {all.Average(static one => one.Falls), 6:0.0} {all.Average(static one => 100 * one.LowestHealth), 6:0}% {all.Average(static one => one.Knockouts), 5:0.0} {all.Average(static one => one.Progress), 5:0.0} {all.Average(static one => one.KnockoutsOfMates), 7:0.0} ({all.Average(static one => one.FallsOfMates):0.0}) {(bitten.Length == 0 ? "-" : $"{bitten.Average(static one => one.BittenAt!.Value):0} s"), 7} {all.Average(static one => one.SecondsOfBoss), 5:0} ({all.Average(static one => one.SecondsOfAngryBoss):0}) s   {(double)calls.Length / all.Length:0.0}{(calls.Length == 0 ? "" : $", {100 * calls[calls.Length / 4]:0}-{100 * calls[calls.Length * 3 / 4]:0}%")}"
            )
        );
    }
}

using System.Diagnostics;

namespace Hubbub.Monkey;

/// <summary>The command that plays on maps as players build them.</summary>
internal static class Lots
{
    private static readonly int[] Modes = [RoomMode.NO_RULE, RoomMode.ESCAPE_EASY, RoomMode.ZOMBIE_INFECTION],
        Sizes = [-1, 64, 96];

    public static int Run(int first, int count)
    {
        for (var seed = first; seed < first + count; seed++)
        {
            var watch = Stopwatch.StartNew();
            using var survey = new LotSurvey(Modes[seed % Modes.Length], Sizes[seed / Modes.Length % Sizes.Length], seed);
            Console.WriteLine($"{seed}, mode {Modes[seed % Modes.Length]}, {survey.Plan}: {survey.Ending} ({watch.Elapsed.TotalSeconds:0} s)");
            foreach (var fault in survey.Faults)
                Console.WriteLine($"  {fault}");
        }
        return 0;
    }
}

namespace Hubbub.Monkey;

/// <summary>The command that plays at random.</summary>
internal static class RandomPlay
{
    public static int Run(string[] args)
    {
        var isOdd = args.Contains("--odd");
        var isTraced = args.Contains("--trace");
        if (
            args.Where(static word => word is not ("--odd" or "--trace")).ToArray() is not [var first, var second]
            || !int.TryParse(first, out var seed)
            || !int.TryParse(second, out var steps)
        )
        {
            Console.Error.WriteLine(
                $"""
                Monkey SEED STEPS [--odd] [--trace]
                Plays at random. The game starts anew after {Round.MostSteps} steps, with the next seed.
                  --odd    the server also says odd things
                  --trace  prints every step

                Monkey screens [POPUP ...]
                Opens each popup, lets something happen, and compares it with the same one opened anew.
                """
            );
            return 2;
        }

        var report = new Report(isOdd, isTraced);
        for (; report.Steps < steps; seed++)
            Round.Play(seed, Math.Min(Round.MostSteps, steps - report.Steps), isOdd, report);
        Console.WriteLine(report);
        return report.HasFaults ? 1 : 0;
    }
}

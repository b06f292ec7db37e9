namespace Hubbub.Monkey;

/// <summary>The command that plays at random.</summary>
internal static class RandomPlay
{
    public static int Run(string[] args)
    {
        var options = args.Where(static word => word.StartsWith("--", StringComparison.Ordinal)).ToHashSet();
        if (
            args.Except(options).ToArray() is not [var first, var second]
            || !int.TryParse(first, out var seed)
            || !int.TryParse(second, out var steps)
        )
        {
            Console.Error.WriteLine(
                $"""
                Monkey SEED STEPS [--odd] [--visits] [--trace]
                Plays at random. The game starts anew after {Round.MostSteps} steps, with the next seed.
                  --odd    the server also says odd things
                  --visits plays on one screen after another, and compares each with a fresh one
                  --trace  prints every step

                Monkey screens [POPUP ...]
                Opens each popup, lets something happen, and compares it with the same one opened anew.
                """
            );
            return 2;
        }

        var report = new Report(
            string.Concat(options.Where(static option => option != "--trace").Select(static option => $" {option}")),
            options.Contains("--trace")
        );
        for (; report.Steps < steps; seed++)
            Round.Play(
                seed,
                Math.Min(Round.MostSteps, steps - report.Steps),
                options.Contains("--odd"),
                options.Contains("--visits"),
                report
            );
        Console.WriteLine(report);
        return report.HasFaults ? 1 : 0;
    }
}

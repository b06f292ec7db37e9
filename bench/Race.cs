using System.Diagnostics;

namespace Hubbub.Bench;

/// <summary>
/// Measures several ways to do the same work side by side. They take turns in short rounds, so that whatever else runs on the
/// machine slows all of them alike: the ratios hold even where the times do not.
/// </summary>
internal static class Race
{
    private const int Rounds = 41;
    private static readonly TimeSpan Round = TimeSpan.FromMilliseconds(10);

    public static void Header(string subject, params string[] contenders)
    {
        Console.WriteLine();
        Console.WriteLine($"| {subject} | {string.Join(" | ", contenders)} |");
        Console.WriteLine($"| --- |{string.Concat(contenders.Select(_ => " ---: |"))}");
    }

    public static void Run(string row, params Action[] contenders)
    {
        double[] medians = Medians(Rounds, contenders);
        var cells = contenders.Select((work, i) => $"{Text(medians[i])} ({medians[i] / medians[0]:0.0}x), {Allocated(work)} B");
        Console.WriteLine($"| {row} | {string.Join(" | ", cells)} |");
    }

    /// <summary>Nanoseconds for one turn of each.</summary>
    public static double[] Medians(int rounds, params Action[] contenders)
    {
        int[] turns = [.. contenders.Select(TurnsPerRound)];
        var times = contenders.Select(_ => new List<double>()).ToArray();
        for (int round = 0; round < rounds; round++)
        {
            for (int i = 0; i < contenders.Length; i++)
                times[i].Add(Time(contenders[i], turns[i]).TotalNanoseconds / turns[i]);
        }
        return [.. times.Select(Median)];
    }

    /// <summary>Warms the work up until its final code runs, and finds how often it fits into a round.</summary>
    private static int TurnsPerRound(Action work)
    {
        var warm = Stopwatch.StartNew();
        while (warm.ElapsedMilliseconds < 400)
            work();
        int turns = 1;
        while (Time(work, turns) < Round)
            turns *= 2;
        return turns;
    }

    private static TimeSpan Time(Action work, int turns)
    {
        GC.Collect(); // nobody pays for the garbage of the one before
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < turns; i++)
            work();
        return Stopwatch.GetElapsedTime(start);
    }

    private static long Allocated(Action work)
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 10; i++)
            work();
        return (GC.GetAllocatedBytesForCurrentThread() - before) / 10;
    }

    public static double Median(List<double> values) => values.Order().ElementAt(values.Count / 2);

    public static string Text(double nanoseconds) => nanoseconds < 10_000 ? $"{nanoseconds:0} ns" : $"{nanoseconds / 1000:#,0} µs";
}

using System.Diagnostics;
using System.Globalization;

namespace Hubbub.Bench;

/// <summary>The longest frame when a player does something for the first time, beside that of the second time.</summary>
internal static class HitchesTopic
{
    private const int Visits = 5;
    private const string VisitVariable = "HUBBUB_BENCH_VISIT";

    public static void Run()
    {
        if (Environment.GetEnvironmentVariable(VisitVariable) != null)
        {
            using var visit = new FirstVisit();
            visit.Play();
            return;
        }

        var rows = Enumerable.Range(0, Visits).SelectMany(_ => VisitInNewProcess()).GroupBy(cells => cells[0]).ToList();
        Race.Header("longest frame", "the first time", "the second time", "ratio", "methods compiled");
        foreach (var row in rows)
        {
            double first = Median(row, 1);
            double second = Median(row, 2);
            Console.WriteLine($"| {row.Key} | {first:0.0} ms | {second:0.0} ms | {first / second:0.0} | {Median(row, 3)} |");
        }
    }

    /// <summary>A process has only one first time.</summary>
    private static IEnumerable<string[]> VisitInNewProcess()
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, ["hitches"]) { RedirectStandardOutput = true };
        start.Environment[VisitVariable] = "1";
        using var process = Process.Start(start)!;
        string output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        if (process.ExitCode != 0)
            throw new InvalidOperationException($"A visit ended with {process.ExitCode}.");
        return output.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split('\t'));
    }

    private static double Median(IEnumerable<string[]> row, int column) =>
        row.Select(cells => double.Parse(cells[column], CultureInfo.InvariantCulture)).Order().ElementAt(Visits / 2);
}

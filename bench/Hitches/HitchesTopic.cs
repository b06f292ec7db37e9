/*
 * Starts this program again in processes of their own, collects the lines that FirstVisit prints
 * there, and shows medians as a table. Run has two roles: with the variable set it plays one visit
 * and returns, otherwise it starts two visits a round. Both visits of a round share a data folder,
 * which is empty for the first and holds whatever that one left for the second, so their order
 * decides which list they belong to.
 */
using System.Diagnostics;
using System.Globalization;
using Hubbub.Engine.Hosting;

namespace Hubbub.Bench;

/// <summary>The longest frame when a player does something for the first time, beside that of the second time.</summary>
internal static class HitchesTopic
{
    /// <summary>
    /// Three rounds make six processes, and three values behind each median.
    /// </summary>
    private const int Rounds = 3;

    /// <summary>Tells a process that it is a visit, and where its data folder is.</summary>
    private const string VisitVariable = "HUBBUB_BENCH_VISIT";

    public static void Run()
    {
        // The variable is set only for the child processes, and the return below keeps a child
        // from starting children itself.
        if (Environment.GetEnvironmentVariable(VisitVariable) is { } dataFolder)
        {
            HeadStart.Begin(dataFolder, GameSetup.ComponentAssemblies);
            using var visit = new FirstVisit();
            visit.Play();
            return;
        }

        var fresh = new List<string[]>();
        var later = new List<string[]>();
        for (int round = 0; round < Rounds; round++)
        {
            var folder = Directory.CreateTempSubdirectory("hubbub-bench-");
            fresh.AddRange(VisitInNewProcess(folder.FullName));
            later.AddRange(VisitInNewProcess(folder.FullName));
            folder.Delete(recursive: true);
        }
        Race.Header("longest frame", "first time in a new build", "first time in a later run", "second time");
        foreach (string row in fresh.Select(cells => cells[0]).Distinct())
            Console.WriteLine($"| {row} | {FirstTime(fresh, row)} | {FirstTime(later, row)} | {Median(later, row, 2):0.0} ms |");
    }

    /// <summary>
    /// With medians of 40 and 10 ms and 120 methods this gives "40.0 ms (4.0x), 120 methods".
    /// </summary>
    private static string FirstTime(List<string[]> lines, string row) =>
        $"{Median(lines, row, 1):0.0} ms ({Median(lines, row, 1) / Median(lines, row, 2):0.0}x), {Median(lines, row, 3)} methods";

    /// <summary>A process has only one first time.</summary>
    private static IEnumerable<string[]> VisitInNewProcess(string dataFolder)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, ["hitches"]) { RedirectStandardOutput = true };
        start.Environment[VisitVariable] = dataFolder;
        using var process = Process.Start(start)!;
        // Read to the end before waiting: a child that fills the pipe would block, and the wait
        // would not end.
        string output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        if (process.ExitCode != 0)
            throw new InvalidOperationException($"A visit ended with {process.ExitCode}.");
        return output.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split('\t'));
    }

    private static double Median(List<string[]> lines, string row, int column) =>
        Race.Median([.. lines.Where(cells => cells[0] == row).Select(cells => double.Parse(cells[column], CultureInfo.InvariantCulture))]);
}

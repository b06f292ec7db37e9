using System.Diagnostics;
using System.Globalization;
using Hubbub.Engine.Maths;
using Hubbub.Workshop;

namespace Hubbub.Bench;

/// <summary>
/// Pictures a second on every map with its people and its interface, in turn with those of another build, and how much there is to draw.
/// It ends with an error when that is more than a slow machine can take. Needs Linux and Xvfb.
/// </summary>
internal static class FramesTopic
{
    public const string ViewVariable = "HUBBUB_BENCH_VIEW",
        SizeVariable = "HUBBUB_BENCH_SIZE";

    /// <summary>The Hubbub.Bench.dll of another build, to be measured along.</summary>
    private const string OtherVariable = "HUBBUB_BENCH_OTHER";

    /// <summary>Some of the views, with commas between them.</summary>
    private const string SomeVariable = "HUBBUB_BENCH_VIEWS";

    /// <summary>The processor of a machine without a graphics card still draws that thirty times a second.</summary>
    private const int MaxTriangles = 125_000,
        MaxCalls = 350;

    /// <summary>Until the game has found out what the machine can do.</summary>
    private const int Settling = 2;

    private const int Rounds = 5;

    public static void Run()
    {
        if (Environment.GetEnvironmentVariable(ViewVariable) is { } view)
        {
            TurningView.Show(view, ScreenSize);
            return;
        }

        var folder = Directory.CreateTempSubdirectory("hubbub-bench-");
        using (var screen = new VirtualScreen(folder.FullName, ScreenSize))
            Compare(screen);
        folder.Delete(recursive: true);
    }

    private static Size ScreenSize =>
        Environment.GetEnvironmentVariable(SizeVariable)?.Split('x') is [var width, var height]
            ? new Size(int.Parse(width, CultureInfo.InvariantCulture), int.Parse(height, CultureInfo.InvariantCulture))
            : new Size(1280, 720);

    private static void Compare(VirtualScreen screen)
    {
        string[] builds = Environment.GetEnvironmentVariable(OtherVariable) is { } other
            ? [Environment.ProcessPath!, other]
            : [Environment.ProcessPath!];
        string[] columns =
        [
            "pictures a second",
            "processor's time for one",
            "drawn with",
            "triangles, mean",
            "at most",
            "draw calls at most",
        ];
        string[] others = ["the other build's pictures", "their time"];
        Race.Header($"view, {ScreenSize.Width} x {ScreenSize.Height}", builds.Length > 1 ? [.. columns, .. others] : columns);
        foreach (string view in Environment.GetEnvironmentVariable(SomeVariable)?.Split(',') ?? TurningView.Names())
        {
            var results = Measure(view, builds, screen);
            var (ours, most) = (results[0], results[0].Last());
            string row = $"| {view} | {Rate(ours):0} | {Busy(ours):0} ms | {most.Quality} ";
            row += $"| {most.MeanTriangles:#,0} | {most.MaxTriangles:#,0} | {most.MaxCalls} |";
            if (results is [_, var theirs])
                row +=
                    $" {Rate(theirs):0} (now {Rate(ours) / Rate(theirs):0.0}x) | {Busy(theirs):0} ms (now {Busy(ours) / Busy(theirs):0.00}x) |";
            Console.WriteLine(row);
            if (most.MaxTriangles > MaxTriangles || most.MaxCalls > MaxCalls)
            {
                Console.Error.WriteLine($"That is too much: {MaxTriangles:#,0} triangles and {MaxCalls} draw calls are the limit.");
                Environment.ExitCode = 1;
            }
        }
    }

    private static double Rate(List<Turn> turns) => Race.Median([.. turns.Select(turn => turn.Rate)]);

    private static double Busy(List<Turn> turns) => Race.Median([.. turns.Select(turn => turn.Busy)]);

    private static List<Turn>[] Measure(string view, string[] builds, VirtualScreen screen)
    {
        Process[] processes = [.. builds.Select(build => Start(build, view, screen))];
        var results = builds.Select(_ => new List<Turn>()).ToArray();
        for (int round = -Settling; round < Rounds; round++)
        for (int i = 0; i < processes.Length; i++)
        {
            try
            {
                processes[i].StandardInput.WriteLine();
            }
            catch (IOException)
            {
                // It has ended, and has told why.
            }
            var turn = Turn.Parse(
                processes[i].StandardOutput.ReadLine()
                    ?? throw new InvalidOperationException($"{view}: {processes[i].StandardError.ReadToEnd()}")
            );
            if (round >= 0)
                results[i].Add(turn);
        }
        foreach (var process in processes)
        {
            process.StandardInput.Close();
            process.WaitForExit();
            process.Dispose();
        }
        return results;
    }

    private static Process Start(string build, string view, VirtualScreen screen)
    {
        var start = build.EndsWith(".dll", StringComparison.Ordinal)
            ? new ProcessStartInfo("dotnet", [build, "frames"])
            : new ProcessStartInfo(build, ["frames"]);
        start.Environment[ViewVariable] = view;
        start.Environment["DISPLAY"] = screen.Name;
        start.Environment["SDL_VIDEO_DRIVER"] = "x11";
        start.RedirectStandardInput = start.RedirectStandardOutput = start.RedirectStandardError = true;
        return Process.Start(start)!;
    }
}

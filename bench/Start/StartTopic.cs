using System.Diagnostics;
using System.Globalization;
using Hubbub.Testing;

namespace Hubbub.Bench;

/// <summary>From the command to the first picture in a window, and the memory a little later. Needs Linux and Xvfb.</summary>
internal static class StartTopic
{
    private const int Rounds = 9;
    private const string FloorVariable = "HUBBUB_BENCH_FLOOR";

    /// <summary>The Hubbub.Desktop.dll of another build, to be measured along.</summary>
    private const string OtherVariable = "HUBBUB_BENCH_OTHER";

    private static readonly string Root = Path.GetDirectoryName(TestContent.Shipped)!;
    private static readonly TimeSpan Settling = TimeSpan.FromSeconds(3);

    /// <summary>The first start may have to build.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(10);

    public static void Run()
    {
        if (Environment.GetEnvironmentVariable(FloorVariable) is { } floor)
        {
            Floors.Show(floor);
            return;
        }

        var folder = Directory.CreateTempSubdirectory("hubbub-bench-");
        using (var screen = new VirtualScreen(folder.FullName))
            Compare(Contenders(screen, folder.FullName), screen);
        folder.Delete(recursive: true);
    }

    /// <summary>Like a closed window, so that the program saves what it has to.</summary>
    public static void End(Process process)
    {
        using var signal = Process.Start("sh", ["-c", $"kill {process.Id}"]);
        process.WaitForExit();
    }

    /// <summary>What ./play built last.</summary>
    public static ProcessStartInfo Game(params string[] options) =>
        new("dotnet", [Path.Combine(Root, "artifacts/play/Hubbub.Desktop.dll"), .. options]);

    public static ProcessStartInfo Floor(string name) =>
        new(Environment.ProcessPath!, ["start"]) { Environment = { [FloorVariable] = name } };

    /// <summary>Has programs show themselves on a screen, each with a data folder of its own.</summary>
    public static void Direct(IEnumerable<ProcessStartInfo> programs, VirtualScreen screen, string folder)
    {
        foreach (var (i, start) in programs.Index())
        {
            start.Environment["DISPLAY"] = screen.Name;
            start.Environment["SDL_VIDEO_DRIVER"] = "x11";
            start.Environment["XDG_DATA_HOME"] = Path.Combine(folder, $"player{i}");
            start.RedirectStandardOutput = start.RedirectStandardError = true;
        }
    }

    private static Dictionary<string, ProcessStartInfo> Contenders(VirtualScreen screen, string folder)
    {
        var contenders = new Dictionary<string, ProcessStartInfo>
        {
            ["./play"] = new(Path.Combine(Root, "play")),
            ["the game alone"] = Game(),
        };
        if (Environment.GetEnvironmentVariable(OtherVariable) is { } other)
            contenders["the other build"] = new("dotnet", [other]);
        foreach (string floor in (string[])[Floors.OneBox, Floors.EmptyWindow])
            contenders[floor] = Floor(floor);
        Direct(contenders.Values, screen, folder);
        return contenders;
    }

    private static void Compare(Dictionary<string, ProcessStartInfo> contenders, VirtualScreen screen)
    {
        var results = contenders.ToDictionary(each => each.Key, _ => new List<double[]>());
        for (int round = 0; round <= Rounds; round++)
            foreach (var (name, start) in contenders)
                results[name].Add(Measure(start, screen));

        Race.Header("start", "first picture", "the game's thread until then", "resident", "of that not from files");
        foreach (var (name, rounds) in results)
        {
            // The first round only fills the caches.
            double Median(int column) => Race.Median([.. rounds.Skip(1).Select(figures => figures[column])]);
            Console.WriteLine($"| {name} | {Median(0):0.00} s | {Median(1):0.00} s | {Median(2):0} MB | {Median(2) - Median(3):0} MB |");
        }
    }

    private static double[] Measure(ProcessStartInfo start, VirtualScreen screen)
    {
        SpinWait.SpinUntil(() => !screen.ShowsSomething, Patience);
        var watch = Stopwatch.StartNew();
        using var process = Process.Start(start)!;
        var complaints = process.StandardError.ReadToEndAsync();
        _ = process.StandardOutput.ReadToEndAsync();
        while (!screen.ShowsSomething)
        {
            if (watch.Elapsed > Patience)
                process.Kill(entireProcessTree: true);
            if (process.HasExited)
                throw new InvalidOperationException($"{start.FileName} showed nothing. {complaints.GetAwaiter().GetResult()}");
            Thread.Sleep(2);
        }
        double seconds = watch.Elapsed.TotalSeconds;
        double busy = FirstNumber(File.ReadAllText($"/proc/{process.Id}/schedstat")) / 1e9;
        Thread.Sleep(Settling);
        string[] status = File.ReadAllLines($"/proc/{process.Id}/status");
        End(process);
        return [seconds, busy, Megabytes("VmRSS:"), Megabytes("RssFile:")];

        double Megabytes(string name) =>
            FirstNumber(status.First(line => line.StartsWith(name, StringComparison.Ordinal))[name.Length..]) / 1024;
    }

    private static double FirstNumber(string text) => double.Parse(text.Trim().Split(' ')[0], CultureInfo.InvariantCulture);
}

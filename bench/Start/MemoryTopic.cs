using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Hubbub.Bench;

/// <summary>
/// What holds the memory of the start screen: from the bare runtime up, each program has a little more in it. As for "start".
/// </summary>
internal static partial class MemoryTopic
{
    /// <summary>Until the scene stands, and all code that runs often is compiled for good.</summary>
    private static readonly TimeSpan Settling = TimeSpan.FromSeconds(25);

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("hubbub-bench-");
        using (var screen = new VirtualScreen(folder.FullName))
        {
            string[] floors = [Floors.Runtime, Floors.EmptyWindow, Floors.Plate, Floors.Word, Floors.OneBox];
            var programs = floors.ToDictionary(name => name, StartTopic.Floor);
            programs["the start screen"] = StartTopic.Game();
            programs["its server elsewhere"] = StartTopic.Game("--server", "127.0.0.1:1");
            programs["in a window of 320 x 240"] = StartTopic.Game("--size", "320x240");
            StartTopic.Direct(programs.Values, screen, folder.FullName);

            Race.Header("resident", "all", "files of the software driver", "other files", "not from files");
            foreach (var (name, start) in programs)
                Console.WriteLine($"| {name} | {string.Join(" | ", Measure(start).Select(size => $"{size:0} MB"))} |");
        }
        folder.Delete(recursive: true);
    }

    private static double[] Measure(ProcessStartInfo start)
    {
        using var process = Process.Start(start)!;
        var complaints = process.StandardError.ReadToEndAsync();
        _ = process.StandardOutput.ReadToEndAsync();
        if (process.WaitForExit(Settling))
            throw new InvalidOperationException($"{start.FileName} ended. {complaints.GetAwaiter().GetResult()}");
        double[] parts = new double[3];
        int part = 0;
        foreach (string line in File.ReadLines($"/proc/{process.Id}/smaps"))
            if (Mapping().Match(line) is { Success: true } mapping)
                part = PartOf(mapping.Groups["file"].Value);
            else if (line.StartsWith("Rss:", StringComparison.Ordinal))
                parts[part] += double.Parse(line[4..].Replace("kB", ""), CultureInfo.InvariantCulture) / 1024;
        StartTopic.End(process);
        return [parts.Sum(), .. parts];
    }

    /// <summary>The place of its column after the sum.</summary>
    private static int PartOf(string file) =>
        DriverFile().IsMatch(file) ? 0
        : file.StartsWith('/') && !file.StartsWith("/memfd:", StringComparison.Ordinal) ? 1
        : 2;

    [GeneratedRegex(@"^[0-9a-f]+-[0-9a-f]+ \S+ \S+ \S+ \S+ *(?<file>.*)$")]
    private static partial Regex Mapping();

    /// <summary>Mesa's drivers, the compiler that they draw with, and what only that one needs.</summary>
    [GeneratedRegex(@"/dri/|libgallium|libLLVM|libz3")]
    private static partial Regex DriverFile();
}

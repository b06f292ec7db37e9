using System.Diagnostics;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Hosting;

namespace Hubbub.Bench;

/// <summary>
/// What players wait for at the start: all texts, then all tables. The first time counts, with code that .NET has yet to compile.
/// </summary>
internal static class DataTopic
{
    private const int Repeats = 50;

    public static void Run()
    {
        using var host = new Host(
            new HostOptions { ContentRoots = ContentLibrary.FoldersAbove(AppContext.BaseDirectory), LogSink = _ => { } }
        );
        using var _ = host.Enter();
        Action texts = Localizer.Get().Initialize,
            tables = ResourceManager.Get().Reload;
        var first = (Time(texts), Time(tables));

        Console.WriteLine();
        Console.WriteLine("| loading | the first time | later |");
        Console.WriteLine("| --- | ---: | ---: |");
        Console.WriteLine($"| all texts | {first.Item1:0} ms | {Later(texts):0.0} ms |");
        Console.WriteLine($"| all tables | {first.Item2:0} ms | {Later(tables):0.0} ms |");
    }

    private static double Time(Action load)
    {
        var start = Stopwatch.GetTimestamp();
        load();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    private static double Later(Action load) => Enumerable.Range(0, Repeats).Select(_ => Time(load)).Order().ElementAt(Repeats / 2);
}

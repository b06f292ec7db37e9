using System.Diagnostics;
using System.Globalization;
using System.Text;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Workshop;
using network;

namespace Hubbub.Bench;

/// <summary>
/// The scripts of a game turn on its player. Tells how long the screen stood still at most, how much more memory the game took, and whether
/// there was a way out. Each attack has a process of its own, as memory that one of them took would hide the next one's. Linux only.
/// </summary>
internal static class AttacksTopic
{
    private const string Choice = "HUBBUB_ATTACK",
        Game = "Lost and Found";
    private const int SecondsToWatch = 6,
        FramesPerSecond = 60;

    public static void Run()
    {
        if (Environment.GetEnvironmentVariable(Choice) is { } chosen)
        {
            Suffer(Attacks.All[int.Parse(chosen, CultureInfo.InvariantCulture)]);
            return;
        }
        Race.Header("a script of the game", "longest frame, work", "the same by the clock", "memory, more", "the player could leave");
        for (int i = 0; i < Attacks.All.Length; i++)
        {
            var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Hubbub.Bench.dll"), "attacks"])
            {
                Environment = { [Choice] = i.ToString(CultureInfo.InvariantCulture) },
            };
            using var victim = Process.Start(start)!;
            victim.WaitForExit();
            if (victim.ExitCode != 0)
                Console.WriteLine($"| `{Attacks.All[i]}` | the game ended with {victim.ExitCode} | | | no |");
        }
    }

    private static void Suffer(string attack)
    {
        var preview = new Preview(
            new HostOptions { LogSink = static _ => { }, Display = new OffscreenDisplay(new Size(1280, 720), drawsEveryFrame: true) }
        );
        preview.EnterPlayerGame(Game);
        var scripts = MyPlayingGame.Get()!.scriptManager;
        GC.Collect();
        File.WriteAllText("/proc/self/clear_refs", "5"); // the peak begins anew
        long before = ReadMemory("VmRSS:");

        var (work, time, last) = (0.0, 0.0, 0.0);
        Measure(() =>
        {
            scripts.runScripts.Add(new TScript { name = "attack", data = Zlib.Compress(Encoding.UTF8.GetBytes(attack)) });
            scripts.ReloadScript();
            preview.Host.Step(1f / FramesPerSecond);
        });
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < SecondsToWatch; )
            Measure(() => preview.Host.Step((float)last));
        long more = ReadMemory("VmHWM:") - before;
        Console.WriteLine($"| `{attack}` | {work:0} ms | {time:0} ms | {more >> 10} MB | {(CanLeave(preview) ? "yes" : "NO")} |");

        void Measure(Action frame)
        {
            var (workBefore, timeBefore) = (ThreadTime.Milliseconds, Stopwatch.GetTimestamp());
            frame();
            work = Math.Max(work, ThreadTime.Milliseconds - workBefore);
            last = Math.Max(1.0 / FramesPerSecond, Stopwatch.GetElapsedTime(timeBefore).TotalSeconds);
            time = Math.Max(time, last * 1000);
        }
    }

    /// <summary>By the menu of the game, which a script must not cover.</summary>
    private static bool CanLeave(Preview preview)
    {
        var objects = preview.Host.Objects;
        try
        {
            Press(objects.FindAll<Icon>().Single(static icon => icon.Shape == "leave"));
            preview.Test.StepSeconds(0.5f);
            Press(objects.FindAll<Popup_Alert>().Last(static alert => alert.btYes.IsActiveAndEnabled).btYes);
            preview.Test.StepUntil(() => Scene_World.Get() == null, "the game was left");
            return true;
        }
        catch (Exception exception)
        {
            Console.Error.WriteLine(exception.Message);
            return false;
        }

        void Press(Component button)
        {
            preview.Host.Input.Post(InputEvent.MouseDown(Preview.MiddleOf(button.GameObject)));
            preview.Test.Step();
            preview.Host.Input.Post(InputEvent.MouseUp(Preview.MiddleOf(button.GameObject)));
            preview.Test.Step();
        }
    }

    /// <summary>In kilobytes.</summary>
    private static long ReadMemory(string name) =>
        long.Parse(
            File.ReadLines("/proc/self/status").First(line => line.StartsWith(name, StringComparison.Ordinal)).Split(' ')[^2],
            CultureInfo.InvariantCulture
        );
}

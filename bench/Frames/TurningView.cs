using System.Diagnostics;
using System.Globalization;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.LocalServer.Rooms;
using Hubbub.Workshop;

namespace Hubbub.Bench;

/// <summary>
/// A match in a window, with as many people as its mode has, who stand still. For each line that it reads the camera turns once around.
/// </summary>
internal static class TurningView
{
    private const string Lobby = "lobby",
        StartScreen = "start screen";

    /// <summary>A map of blocks that a player built.</summary>
    private const string Blocks = "sample1";

    private const int Frames = 36;

    public static string[] Names()
    {
        using var preview = new Preview();
        preview.EnterLobby();
        var played = PreparedServer.Modes.SelectMany(PreparedServer.MapsOf).Select(id => ResourceManager.Get().maps[id].fileName);
        return [StartScreen, Lobby, .. played.Distinct().Order(), Blocks];
    }

    public static void Show(string view, Size size)
    {
        using var preview = new Preview(new HostOptions { Display = new WindowDisplay(view, size) });
        var host = preview.Host;
        host.Renderer.SkipsFrames = true;
        Enter(preview, view);
        preview.Server.IsClockStopped = true;
        preview.Test.StepSeconds(1);
        host.Renderer.SkipsFrames = false;
        host.RunsInRealTime = true;
        var eye = MyPlayerUnit.Get() == null ? null : new Eye(); // menus keep their view
        while (Console.ReadLine() != null)
            Console.WriteLine(LookAround(preview, eye));
    }

    private static void Enter(Preview preview, string view)
    {
        if (view == StartScreen)
            preview.Enter(Scenes.Login);
        else if (view == Lobby)
            preview.EnterLobby();
        else
            preview.EnterMatch(new RoomChoice(view == Blocks ? null : FullestMode(preview, view), view));
    }

    private static int FullestMode(Preview preview, string map)
    {
        preview.EnterLobby(); // the table of maps comes with the sign-in
        return PreparedServer
            .Modes.Where(mode => PreparedServer.MapsOf(mode).Any(id => ResourceManager.Get().maps[id].fileName == map))
            .MaxBy(mode => Mode.Find(mode)!.MaxPlayers);
    }

    private static Turn LookAround(Preview preview, Eye? eye)
    {
        var host = preview.Host;
        var (triangles, calls) = (new List<int>(), 0);
        host.Input.Post(new InputEvent(InputKind.FocusGained)); // no window manager gives it
        var busy = Environment.CpuUsage.TotalTime;
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < Frames; i++)
        {
            eye?.Put(MyPlayerUnit.Get()!.Transform.Position, 360f * i / Frames);
            preview.Test.Step(); // as if the time were that of a quick machine: all builds see the same
            var counts = host.Renderer.Device!.Counts;
            triangles.Add(counts.Triangles);
            calls = Math.Max(calls, counts.Calls + counts.ShadowCalls);
        }
        host.Renderer.Device!.Gl.Finish();
        double rate = Frames / Stopwatch.GetElapsedTime(start).TotalSeconds;
        double milliseconds = (Environment.CpuUsage.TotalTime - busy).TotalMilliseconds / Frames;
        return new Turn(rate, milliseconds, triangles.Average(), triangles.Max(), calls, host.Renderer.Quality.Name);
    }
}

/// <param name="Rate">Pictures a second.</param>
/// <param name="Quality">What the game chose for this machine.</param>
/// <param name="Busy">The processor's milliseconds for a picture, of all its cores together.</param>
internal readonly record struct Turn(double Rate, double Busy, double MeanTriangles, int MaxTriangles, int MaxCalls, string Quality)
{
    public static Turn Parse(string line)
    {
        string[] parts = line.Split('|');
        var culture = CultureInfo.InvariantCulture;
        return new Turn(
            double.Parse(parts[0], culture),
            double.Parse(parts[1], culture),
            double.Parse(parts[2], culture),
            int.Parse(parts[3], culture),
            int.Parse(parts[4], culture),
            parts[5]
        );
    }

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{Rate}|{Busy}|{MeanTriangles}|{MaxTriangles}|{MaxCalls}|{Quality}");
}

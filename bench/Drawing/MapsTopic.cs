/*
 * Measures how heavy each map is to draw and how much the host adds to that. For each map, Run
 * opens a preview, Enter clears the scene of people and interface, LookAround finds the fullest
 * view and HostToBare compares frames there. The methods share the preview and its eye, and each
 * needs the state the one before has left.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using Hubbub.Workshop;

namespace Hubbub.Bench;

/// <summary>
/// Every map in its real scene, without people and interface: its triangles in view, and its frame beside the bare drawing.
/// </summary>
internal static class MapsTopic
{
    /// <summary>The map that is played on the square.</summary>
    private const string Square = "town";

    /// <summary>
    /// 48 views in 4 directions make 12 for each direction, all from different draws of a place. An
    /// odd number of rounds has one in the middle for the median.
    /// </summary>
    private const int Views = 48,
        Headings = 4,
        Rounds = 21;
    private const float Frame = 1 / 60f;

    public static void Run()
    {
        Race.Header("map, 1280 x 720", "triangles in view, mean", "at most", "draw calls there", "the host's frame to bare OpenGL");
        View? square = null;
        foreach (string map in Names())
        {
            var display = new OffscreenDisplay(new Size(1280, 720), drawsEveryFrame: true);
            using var preview = new Preview(new HostOptions { Display = display });
            var eye = Enter(preview, map);
            var view = LookAround(preview, eye);
            // The square is the first of the names, so its own row reads 1.00x and later rows are
            // relative to it.
            square ??= view;
            double ratio = HostToBare(preview.Host, eye.Transform);
            var counts = preview.Host.Renderer.Device!.Counts;
            Console.WriteLine(
                $"| {map} | {view.Mean:#,0} ({view.Mean / square.Mean:0.00}x) | {view.Most:#,0} ({view.Most / square.Most:0.00}x) "
                    + $"| {counts.Calls} | {ratio:0.00}x |"
            );
        }
    }

    private static string[] Names()
    {
        using var preview = new Preview();
        preview.EnterLobby();
        var played = PreparedServer.Modes.SelectMany(PreparedServer.MapsOf).Select(id => ResourceManager.Get().maps[id].fileName);
        // Distinct keeps the first of equal names, so the square stays in front even if the modes
        // list it too. The names are gathered into an array before the preview is disposed.
        return [.. played.Order().Prepend(Square).Distinct()];
    }

    private static Eye Enter(Preview preview, string map)
    {
        var host = preview.Host;
        // Frames are skipped while the match is entered and settles, as nothing is measured yet.
        // This must be undone below, or there would be no triangles to count.
        host.Renderer.SkipsFrames = true;
        preview.EnterMatch(new RoomChoice(Map: map, IsWaiting: true));
        preview.Server.IsClockStopped = true;
        preview.Test.StepSeconds(1);
        foreach (var canvas in host.Objects.FindAll<Canvas>())
            canvas.Enabled = false;
        foreach (var label in host.Objects.FindAll<WorldLabel>())
            label.Enabled = false;
        foreach (var visual in host.Objects.FindAll<Visual>())
            if (visual.GetComponentInParent<MovableUnit>() != null)
                visual.Enabled = false;
        host.Renderer.SkipsFrames = false;

        // Made last, because Eye copies its settings from the scene's main camera, which has to
        // exist by then.
        return new Eye();
    }

    /// <summary>Looks in all directions from places all over the map, and leaves the camera where it sees most.</summary>
    private static View LookAround(Preview preview, Eye eye)
    {
        var device = preview.Host.Renderer.Device!;
        var free = preview.Server.Server.Hall.FindOf(preview.Server.Player)!.Match!.Plan.Free;
        // A fixed seed gives the same views in each run as long as the list of free places is the
        // same.
        var random = new Random(1);
        var seen = new List<(int Triangles, Vector3 Position, float Heading)>();
        // The host counts its triangles on the processor's side, so the counts hold although the
        // driver draws nothing. It must be disposed before the fullest view is drawn for real.
        using (new DryDrawing(preview.Host))
            for (int i = 0; i < Views; i++)
            {
                var position = free[random.Next(free.Count)];
                // Quarter turns: 0, 90, 180, 270, then 360, which looks the same way as 0.
                float heading = 360f * i / Headings;
                eye.Put(position, heading);
                preview.Host.Step(0);
                seen.Add((device.Counts.Triangles, position, heading));
            }
        var fullest = seen.MaxBy(each => each.Triangles);
        eye.Put(fullest.Position, fullest.Heading);
        // Brings the host's last frame to the fullest view, which BareFrame notes next. A step of
        // 0 seconds lets no time pass in the scene.
        preview.Host.Step(0);
        return new View(seen.Average(each => each.Triangles), fullest.Triangles);
    }

    /// <summary>
    /// Frames are long and the driver has threads of its own: so in the processor's time, and as pairs that follow each other.
    /// </summary>
    private static double HostToBare(Host host, Transform eye)
    {
        var bare = new BareFrame(host);
        var gl = host.Renderer.Device!.Gl;
        var ratios = new List<double>();
        for (int round = 0; round < Rounds; round++)
        {
            var start = Environment.CpuUsage.TotalTime;
            bare.Draw();
            gl.Finish();
            var between = Environment.CpuUsage.TotalTime;
            // Moves the camera a little, so that the host has a change to deal with in each round.
            eye.LocalPosition += new Vector3(1e-3f, 0, 0);
            host.Step(Frame);
            gl.Finish();
            // The reading in between ends one half and starts the other. With 4 ms bare and 6 ms
            // for the host the ratio is 1.5.
            ratios.Add((Environment.CpuUsage.TotalTime - between) / (between - start));
        }
        return Race.Median(ratios);
    }

    /// <summary>
    /// Most is a double although it holds a whole count, so that dividing 150,000 by 100,000
    /// triangles gives 1.50 and not 1.
    /// </summary>
    private sealed record View(double Mean, double Most);
}

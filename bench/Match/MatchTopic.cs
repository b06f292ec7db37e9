/*
 * Builds a table with one column per room size, by playing each room through fixed numbers of
 * frames and reducing the samples to medians, means and sums. Measure discards a warm-up and then
 * plays the room twice more through Play: once with the renderer's SkipsFrames off and once with
 * it on. Play times the steps of server, links and client separately through Cost.Of, while
 * TimeComposing races the painted layers against a bare clear. The order inside Measure matters,
 * because SkipsFrames carries over from one phase to the next.
 */
using System.Diagnostics;
using Hubbub.Engine.Rendering.Graphics;
using Hubbub.Shared;

namespace Hubbub.Bench;

/// <summary>
/// A minute of a match in rooms of several sizes: time, garbage and draw calls of the client, time and garbage of the server.
/// </summary>
internal static class MatchTopic
{
    /// <summary>
    /// These count frames, except Rounds, which goes to Race.Medians. The last row divides the
    /// received bytes by 60e3, which is 60 seconds times 1000, so Minute has to stay at 3600 frames
    /// of 1/60 second for that figure to be KB a second.
    /// </summary>
    private const int WarmUp = 600,
        Minute = 3600,
        Undrawn = 600,
        Rounds = 21;

    private static readonly int[] Sizes = [8, 16, 30];

    public static void Run()
    {
        // Measure returns the same rows in the same order for any size, so the first column can
        // supply the names and the row count for the loop below.
        Column[] columns = [.. Sizes.Select(Measure)];
        Race.Header("infection, 1280 x 720", [.. Sizes.Select(units => $"{units} units")]);
        for (int row = 0; row < columns[0].Count; row++)
            Console.WriteLine($"| {columns[0][row].Name} | {string.Join(" | ", columns.Select(column => column[row].Value))} |");
    }

    private static Column Measure(int units)
    {
        using var room = new FullRoom(RoomMode.ZOMBIE_INFECTION, units);
        var renderer = room.Host.Renderer;
        renderer.SkipsFrames = false;
        List<Sample> minute;
        // Covers the warm-up and the minute, and ends before TimeComposing, which needs real
        // pixels.
        using (new DryDrawing(room.Host))
        {
            Play(room, WarmUp);
            minute = Play(room, Minute);
        }
        double composing = TimeComposing(room);
        renderer.SkipsFrames = true;
        // Only the client's time is used from these samples; the other rows come from the minute
        // above.
        var undrawn = Play(room, Undrawn);
        return
        [
            ("frame without drawing, median", Race.Text(Median(undrawn, frame => frame.Client.Nanoseconds))),
            ("frame with all calls to the driver, median", Race.Text(Median(minute, frame => frame.Client.Nanoseconds))),
            ("laying labels and interface over the world", Race.Text(composing)),
            ("draw calls without shadows, median", $"{Median(minute, frame => frame.Drawn.Calls)}"),
            (
                "draw calls for shadows, median (most)",
                $"{Median(minute, frame => frame.Drawn.ShadowCalls)} ({minute.Max(frame => frame.Drawn.ShadowCalls)})"
            ),
            ("garbage of a frame, median (mean)", Bytes(minute, frame => frame.Client)),
            ("garbage of the links in a frame", Bytes(minute, frame => frame.Links)),
            (
                "server's step, median (mean)",
                $"{Race.Text(Median(minute, frame => frame.Server.Nanoseconds))} ({Race.Text(minute.Average(frame => frame.Server.Nanoseconds))})"
            ),
            ("garbage of a step, median (mean)", Bytes(minute, frame => frame.Server)),
            ("garbage a minute", $"{minute.Sum(frame => frame.Client.Bytes + frame.Links.Bytes + frame.Server.Bytes) / 1e6:0.0} MB"),
            ("collections a minute", $"{minute.Sum(frame => frame.Collections)}"),
            ("sent to the client a second", $"{minute.Sum(frame => frame.Received) / 60e3:0.0} KB"),
        ];
    }

    private static List<Sample> Play(FullRoom room, int frames)
    {
        var samples = new List<Sample>(frames);
        // Made once, because converting a method to a delegate in the loop would allocate in each
        // frame and could bring on collections that the samples then count.
        Action server = room.StepServer,
            links = room.StepLinks,
            client = room.StepClient;
        while (samples.Count < frames)
        {
            // Comes before the counters are read, so that the waiting is not charged to a frame.
            room.WaitForARound();
            int collections = GC.CollectionCount(0);
            long received = room.Network.BytesToClients;
            // Arguments are evaluated from left to right, so their order is the order of a frame:
            // server, links, client. The draw counts are read after the client's step, and the two
            // differences come last so that they span all three steps.
            samples.Add(
                new Sample(
                    Cost.Of(server),
                    Cost.Of(links),
                    Cost.Of(client),
                    room.Host.Renderer.Device!.Counts,
                    GC.CollectionCount(0) - collections,
                    room.Network.BytesToClients - received
                )
            );
        }
        return samples;
    }

    /// <summary>What the two painted layers add to showing a finished picture of the world, with all their pixels.</summary>
    private static double TimeComposing(FullRoom room)
    {
        var renderer = room.Host.Renderer;
        var size = room.Host.Display.Size;
        var gl = renderer.Device!.Gl;
        room.StepClient();
        double[] times = Race.Medians(
            Rounds,
            () =>
            {
                gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
                gl.Clear(ClearBufferMask.ColorBufferBit);
                // Waits until the graphics work is complete. Without it the clock would cover
                // little more than issuing the commands, and leftover work could fall into the
                // other contender's turn.
                gl.Finish();
            },
            () =>
            {
                renderer.Compose(null, framebuffer: 0, size);
                gl.Finish();
            }
        );
        // Race.Medians keeps the order of its contenders, so 900 µs for composing and 100 µs for
        // the bare clear give 800 µs for the layers.
        return times[1] - times[0];
    }

    private static double Median(List<Sample> frames, Func<Sample, double> value) => Race.Median([.. frames.Select(value)]);

    /// <summary>
    /// The two figures together reveal garbage that comes in bursts: frames of 0, 0, 0 and 400
    /// bytes give a median of 0 and a mean of 100.
    /// </summary>
    private static string Bytes(List<Sample> frames, Func<Sample, Cost> cost) =>
        $"{Median(frames, frame => cost(frame).Bytes):#,0} B ({frames.Average(frame => cost(frame).Bytes):#,0} B)";

    private sealed class Column : List<(string Name, string Value)>;

    private readonly record struct Sample(Cost Server, Cost Links, Cost Client, DrawCounts Drawn, int Collections, long Received);

    private readonly record struct Cost(double Nanoseconds, long Bytes)
    {
        public static Cost Of(Action work)
        {
            // Counts the calling thread only, so what a step allocates on other threads is left
            // out.
            long bytes = GC.GetAllocatedBytesForCurrentThread();
            long start = Stopwatch.GetTimestamp();
            work();
            return new Cost(Stopwatch.GetElapsedTime(start).TotalNanoseconds, GC.GetAllocatedBytesForCurrentThread() - bytes);
        }
    }
}

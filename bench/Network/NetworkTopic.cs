/*
 * Feeds a client the same prebuilt block of packets again and again, and reports what arrival and
 * pumping cost for each MoveForm. Run connects the client to Loop, a link in memory, so no socket
 * takes part. For each frame Measure hands the bytes to the link's user and then calls
 * client.Pump, collecting the costs in two Figures. Both calls run on the same thread, so the two
 * threads named in the table stand for two halves of the work.
 */
using System.Diagnostics;
using Hubbub.Engine.Hosting;
using network;

namespace Hubbub.Bench;

/// <summary>
/// A busy match: 2,000 packets a second, so 34 a frame, most of them moves. The link's thread decodes them; what counts is the time that
/// the game's own thread loses, with twenty screens and managers listening.
/// </summary>
internal static class NetworkTopic
{
    private const int PacketsPerFrame = 34,
        Frames = 20_000,
        Listeners = 20;

    public static void Run()
    {
        using var host = new Host(new HostOptions { LogSink = _ => { } });
        var link = new Loop();
        // Has to be set before Connect: Loop learns its User only when it is asked to connect, and
        // Measure relies on that User.
        Client.Connector = link;
        var client = EdgeClient.Get();
        client.Connect("", 0);
        client.Pump();

        var listener = new Reader();
        client.unitMoveListener += move => listener.Sum += move.posX;
        // The first listener opens the PlaySound packet; the other 19 add only the cost of being
        // called.
        for (var i = 0; i < Listeners; i++)
            client.AddListener(i == 0 ? listener : new Passive());

        Console.WriteLine();
        Console.WriteLine($"| {PacketsPerFrame} packets a frame | median | 99 % | bytes |");
        Console.WriteLine("| --- | ---: | ---: | ---: |");
        foreach (var form in Enum.GetValues<MoveForm>())
        {
            client.moveForm = form;
            var frame = BuildFrame(form);
            Measure(Frames); // until the final code runs
            var (thread, game) = Measure(Frames);
            Console.WriteLine($"| moves as {form}, link's thread | {thread} |");
            Console.WriteLine($"| moves as {form}, game's thread | {game} |");

            (Figures, Figures) Measure(int frames)
            {
                var (arriving, pumping) = (new Figures(frames), new Figures(frames));
                for (var i = 0; i < frames; i++)
                {
                    // Each arrival is pumped before the next one, so that frames do not pile up
                    // between samples.
                    arriving.Add(() => link.User!.OnReceived(frame));
                    pumping.Add(client.Pump);
                }
                return (arriving, pumping);
            }
        }
    }

    /// <summary>What one frame's time brings: moves, a hit, its result, and a message for the screens.</summary>
    private static byte[] BuildFrame(MoveForm form)
    {
        var writer = new FrameWriter(Frame.DefaultKey);
        var tables = new MoveTables();
        var bytes = new List<byte>();
        // Leaves room for the three packets after the loop: 31 moves and 3 others make 34.
        for (var i = 1; i <= PacketsPerFrame - 3; i++)
        {
            var move = new UnitMove
            {
                unitID = i,
                timestamp = 1.7e9 + i,
                posX = i,
                posZ = 2,
                dirX = 0.5f,
                velZ = 3,
                state = 1,
            };
            // Only the Message form is written as a plain message. The other forms are packed by
            // the tables, which are shared by the 31 moves, and go out as the payload of a
            // UnitMove packet.
            bytes.AddRange(form == MoveForm.Message ? writer.Write(move) : writer.Write(Packet.Type.UnitMove, tables.Write(move, form)));
        }
        bytes.AddRange(writer.Write(new UnitAttacked()));
        bytes.AddRange(
            writer.Write(
                new UnitUpdated
                {
                    unit = new TUnit
                    {
                        id = 7,
                        hp = 80,
                        maxHP = 100,
                        dataID = 3,
                    },
                }
            )
        );
        bytes.AddRange(writer.Write(new PlaySound { soundID = "click" }));
        return [.. bytes];
    }

    private sealed class Loop : IConnector, ILink
    {
        public ILinkUser? User { get; private set; }

        /// <summary>
        /// Opens the link within the call, so the user is connected before Connect returns.
        /// </summary>
        public ILink Connect(string address, int port, ILinkUser user)
        {
            User = user;
            user.OnOpened(this);
            return this;
        }

        public void Send(ReadOnlySpan<byte> bytes) { }

        public void Close() { }
    }

    private sealed class Reader : EventListener
    {
        public float Sum;

        public void HandleEvent(GameEvent e)
        {
            // Other events and packet types are ignored. For "click" the sum grows by 5.
            if (e.args[0] is Packet { type: Packet.Type.PlaySound } packet)
                Sum += packet.Get<PlaySound>()!.soundID!.Length;
        }
    }

    private sealed class Passive : EventListener
    {
        public void HandleEvent(GameEvent e) { }
    }

    /// <summary>
    /// The count must equal the number of calls to Add, since ToString divides by it and derives
    /// its indexes from it.
    /// </summary>
    private sealed class Figures(int count)
    {
        private readonly List<double> _times = new(count);
        private long _bytes;

        public void Add(Action work)
        {
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            work();
            // The list was created with room for all entries, so this does not allocate. If it had
            // to grow, the garbage would be charged to the work, as the byte counter is read only
            // afterwards.
            _times.Add(Stopwatch.GetElapsedTime(start).TotalMicroseconds);
            _bytes += GC.GetAllocatedBytesForCurrentThread() - bytes;
        }

        public override string ToString()
        {
            // Sorts in place, so the order of the frames is lost. For 20,000 frames the median is
            // entry 10,000 and the 99 % figure entry 19,800; the bytes are a mean, cut to a whole
            // number.
            _times.Sort();
            return $"{_times[count / 2]:0.0} µs | {_times[count * 99 / 100]:0.0} µs | {_bytes / count} B";
        }
    }
}

using System.Collections.Concurrent;

namespace Hubbub.Game.Network;

/// <summary>
/// One attempt to reach a server and the connection that comes of it. It takes the bytes on the link's thread, turns them into messages
/// and keeps these until the client asks. A client that connects anew makes a new one, and whatever the old one still brings is lost.
/// </summary>
internal sealed class Connection(byte key, ServerClock clock, TimeProvider time, Dispatcher dispatcher) : ILinkUser
{
    private const int MaxUnreadable = 20;
    private static readonly TimeSpan UnreadablePeriod = TimeSpan.FromSeconds(10);

    private readonly FrameReader _frames = new(key);
    private readonly HashSet<Packet.Type> _odd = [];
    private int _unreadable;
    private long _unreadableSince;
    private readonly ConcurrentQueue<Message> _packets = new();
    private readonly ConcurrentQueue<UnitMove> _usedMoves = new();
    private long _lastPingAt;
    private volatile ILink? _link;
    private volatile bool _hasEnded;
    private volatile uint _latency;

    /// <summary>There once it is open.</summary>
    public ILink? Link => _link;

    public bool HasEnded => _hasEnded;

    /// <summary>Why it ended; none when the server closed it in order.</summary>
    public string? Reason { get; private set; }

    /// <summary>How moves come that are no messages.</summary>
    public MoveForm MoveForm { get; set; }

    public uint Latency => _latency;
    public TimeSpan Silence => time.GetElapsedTime(Volatile.Read(ref _lastPingAt));
    public int Waiting => _packets.Count;

    /// <summary>The server has its whole time again to be heard.</summary>
    public void ForgetSilence() => Volatile.Write(ref _lastPingAt, time.GetTimestamp());

    public bool TryTake([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out Message? message) => _packets.TryDequeue(out message);

    /// <summary>Takes back a move that was handled: the next one that comes in uses it.</summary>
    public void Reuse(UnitMove move) => _usedMoves.Enqueue(move);

    void ILinkUser.OnOpened(ILink link)
    {
        ForgetSilence();
        _link = link;
    }

    void ILinkUser.OnClosed(string? reason)
    {
        Reason = reason;
        _hasEnded = true;
    }

    void ILinkUser.OnReceived(ReadOnlySpan<byte> bytes)
    {
        _frames.Append(bytes);
        while (_frames.TryRead(out var frame))
        {
            try
            {
                Sort(frame);
            }
            catch (InvalidDataException exception)
            {
                CountUnreadable();
                Warn($"Failed to deserialize packet. {exception.Message}");
            }
            catch (NotFiniteNumberException)
            {
                var type = new Envelope(frame).Type;
                if (_odd.Add(type))
                    Warn($"A {type} was dropped, and others will be: a number in it is infinite or undefined.");
            }
        }
    }

    private void Warn(string text) => dispatcher.Post(() => Log.Warning(text));

    /// <summary>A newer server may say a thing that this client doesn't know. One that says nothing else would fill the memory.</summary>
    /// <exception cref="InvalidDataException">Ends the connection.</exception>
    private void CountUnreadable()
    {
        if (time.GetElapsedTime(_unreadableSince) > UnreadablePeriod)
            (_unreadable, _unreadableSince) = (0, time.GetTimestamp());
        if (++_unreadable > MaxUnreadable)
            throw new InvalidDataException("The server sends what nobody can read.");
    }

    /// <summary>The frequent messages of a match leave their envelopes here already, off the game's own thread.</summary>
    private void Sort(ReadOnlySpan<byte> frame)
    {
        if (frame.IsEmpty)
            return;
        var envelope = new Envelope(frame, mustBeFinite: true);
        switch (envelope.Type)
        {
            case Packet.Type.UnitMove:
                TakeMove(envelope);
                break;
            case Packet.Type.UnitUpdated:
                TakeBare(envelope.Get<UnitUpdated>());
                break;
            case Packet.Type.UnitAttacked:
                TakeBare(envelope.Get<UnitAttacked>());
                break;
            case Packet.Type.UnitShotSkill:
                TakeBare(envelope.Get<UnitShotSkill>());
                break;
            case var unknown when !envelope.IsKnown && !_odd.Add(unknown):
                break; // what a newer server says ten times a second is reported and counted once
            default:
                Check(envelope);
                _packets.Enqueue(networkSerializer.Decode<Packet>(frame));
                if (envelope.Type == Packet.Type.Ping)
                    TakePing(envelope.Get<Ping>());
                break;
        }
    }

    /// <summary>
    /// Each caller that asks a packet for its message gets a copy of its own, and nothing unreadable. A request ends all the same.
    /// </summary>
    private void Check(in Envelope envelope)
    {
        try
        {
            envelope.Open();
        }
        catch when (envelope.Id != 0)
        {
            _packets.Enqueue(new Packet { id = envelope.Id, type = envelope.Type });
            throw;
        }
    }

    private void TakeBare(Message? message)
    {
        if (message != null)
            _packets.Enqueue(message);
    }

    private void TakeMove(in Envelope envelope)
    {
        if (!_usedMoves.TryDequeue(out var move))
            move = new UnitMove();
        else
            move.Clear();

        var isThere = true;
        if (envelope.Data.IsEmpty)
            isThere = envelope.Get(move) != null;
        else if (MoveForm == MoveForm.Message)
            isThere = false;
        else
            MoveTables.Read(envelope.Data, MoveForm, move);

        if (isThere && move.IsFinite)
            _packets.Enqueue(move);
        else
            Reuse(move);
    }

    private void TakePing(Ping? ping)
    {
        if (ping == null)
            return;
        ForgetSilence();
        _latency = ping.latency;
        clock.Set(ping.time);
    }
}

using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using network;

namespace Hubbub.LocalServer;

/// <summary>One client's connection. Who it belongs to follows from its sign-in, never from ids inside its messages.</summary>
internal sealed class Session(Server server, ServerKind kind, AutoResetEvent work, Game? game = null) : ILinkUser
{
    /// <summary>A client that has more packets waiting has to wait itself.</summary>
    private const int MaxWaiting = 1000;

    private readonly FrameReader _frames = new(server.Options.Key);
    private readonly FrameWriter _writer = new(server.Options.Key);
    private readonly ConcurrentQueue<Packet> _arrived = new();

    /// <summary>What waits until the changes of the step in which it was written are safe.</summary>
    private readonly Queue<(long Step, byte[] Frame)> _held = new();

    private volatile ILink? _link;
    private volatile bool _hasEnded;
    private bool _isClosing;
    private Player? _player;
    private ulong _request;

    public Server Server => server;
    public ServerKind Kind => kind;

    /// <summary>The player-made game on whose port the client connected.</summary>
    public Game? Game => game;

    public bool IsSignedIn => _player != null;

    /// <summary>Whose connection it is; there after the sign-in.</summary>
    public Player Player
    {
        get => _player ?? throw new InvalidOperationException("Nobody has signed in on this connection.");
        set => _player = value;
    }

    /// <summary>The last room that the client was let into on this connection, unless it has left it.</summary>
    public Room? Room { get; set; }

    /// <summary>Milliseconds to the client and back.</summary>
    public uint Latency { get; set; }

    /// <summary>How many pings the client has left unanswered since anything came from it.</summary>
    public int UnansweredPings { get; set; }

    /// <summary>How many packets have arrived that nobody has handled yet.</summary>
    public int Waiting => _arrived.Count;

    public bool HasEnded => _hasEnded;
    public bool HasLeft { get; set; }

    /// <summary>
    /// Tells the client something that it did not ask for. A match does not wait for the disk, unless it has to keep the order.
    /// </summary>
    public void Send(Message message)
    {
        if (kind == ServerKind.World || _held.Count > 0)
            Confirm(message);
        else
            SendAhead(message);
    }

    /// <summary>The same for what the client may count on: it leaves when all that this step changes is safe.</summary>
    public void Confirm(Message message) => Hold(_writer.Write(message));

    /// <summary>The same for what may overtake everything else.</summary>
    public void SendAhead(Message message) => _link?.Send(_writer.Write(message));

    /// <summary>The answer to a sign-in holds all that a player owns, so it travels compressed.</summary>
    public void SendCompressed(LoginResult result) =>
        Hold(_writer.Write(Packet.Type.LoginResult, Zlib.Compress(networkSerializer.Encode(result))));

    /// <summary>Answers the request at hand.</summary>
    public void Reply(Message message) => Hold(_writer.Write(message, _request));

    /// <summary>The same, with the reason if the request was refused.</summary>
    public void Reply<T>(T answer, Refusal? refusal)
        where T : Message, IReply => Reply(refusal?.WriteTo(answer, Player) ?? answer);

    /// <summary>Sends what was held in the steps up to that one.</summary>
    public void Release(long step)
    {
        while (_held.TryPeek(out var next) && next.Step <= step)
            _link?.Send(_held.Dequeue().Frame);
        if (_isClosing && _held.Count == 0)
            _link?.Close();
    }

    /// <summary>What was sent or held still arrives.</summary>
    public void Close() => _isClosing = true;

    /// <summary>For a client that does not answer: nothing more is sent or awaited. When its line works again, it hears of the end.</summary>
    public void GiveUp()
    {
        _hasEnded = true;
        _link?.Close();
    }

    public bool TryTake([NotNullWhen(true)] out Packet? packet)
    {
        if (!_arrived.TryDequeue(out packet))
            return false;
        _request = packet.id;
        UnansweredPings = 0;
        return true;
    }

    private void Hold(ReadOnlySpan<byte> frame) => _held.Enqueue((server.Saves.Await(), frame.ToArray()));

    void ILinkUser.OnOpened(ILink link)
    {
        _link = link;
        work.Set();
    }

    bool ILinkUser.IsBusy => Waiting > MaxWaiting;

    void ILinkUser.OnReceived(ReadOnlySpan<byte> bytes)
    {
        _frames.Append(bytes);
        while (_frames.TryRead(out var frame))
            _arrived.Enqueue(networkSerializer.Decode<Packet>(frame));
        work.Set();
    }

    void ILinkUser.OnClosed(string? reason)
    {
        _hasEnded = true;
        work.Set();
    }
}

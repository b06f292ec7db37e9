using System.Globalization;

namespace Hubbub.Game.Network;

/// <summary>
/// The connection to one game server. It connects in the background; what happens is told to the listeners from <see cref="Pump"/>, and
/// they may connect, close, send and change the scene right there.
/// </summary>
public abstract partial class Client : EventPublisher
{
    private const double SecondsToConnect = 10;

    /// <summary>A line that was lost often takes a while to work again, and who gives up loses the match.</summary>
    private const double SecondsToReconnect = 20;

    /// <summary>
    /// A server that starts again refuses at first. A dead network may just be silent, and the system then knocks ever more seldom.
    /// </summary>
    private const double SecondsPerAttempt = 3;
    private const double SecondsWithoutPing = 15;

    /// <summary>Between two frames so much time passes only when the machine has slept, and then the server is not to blame.</summary>
    private const double SecondsOfSleep = 5;

    private static readonly HostLocal<IConnector> CurrentConnector = new(() => new TcpConnector());
    private static readonly HostLocal<byte> CurrentKey = new(() => Frame.DefaultKey);

    private readonly TimeProvider _time = Host.Current.Options.TimeProvider;
    private readonly Dispatcher _dispatcher = Host.Current.Dispatcher;
    private State _state;
    private Connection? _connection;
    private ILink? _link;
    private long _connectingSince,
        _attemptedAt,
        _pumpedAt;
    private bool _isReconnecting;
    private MoveForm _moveForm;

    private protected Client()
    {
        _serverTime = new ServerClock(_time);
        Host.Current.Lifetime.Register(CloseSilently);
    }

    /// <summary>Opens the links of both clients.</summary>
    public static IConnector Connector
    {
        get => CurrentConnector.Value;
        set => CurrentConnector.Value = value;
    }

    /// <summary>Scrambles what both clients send and receive. It must be the server's, and counts from the next connect on.</summary>
    public static byte Key
    {
        get => CurrentKey.Value;
        set => CurrentKey.Value = value;
    }

    /// <summary>Where the last connect led, for coming back.</summary>
    public string address { get; private set; } = "";

    public int port { get; private set; }

    public bool connected => _state == State.Open && !_connection!.HasEnded;

    /// <summary>It is given up. One that was lost is opened again, and is neither this nor <see cref="connected"/> meanwhile.</summary>
    public bool isClosed => _state == State.Closed;

    /// <summary>Milliseconds, as the server measured them; 0 before its first ping.</summary>
    public uint latency => _connection?.Latency ?? 0;

    /// <summary>Connects anew, without a word about the old connection. One of two events tells how it went.</summary>
    public void Connect(string address, int port)
    {
        (this.address, this.port) = (address, port);
        (_isReconnecting, _connectingSince) = (false, _time.GetTimestamp());
        BeginConnecting();
    }

    /// <summary>
    /// Connects to "HOST:PORT", as lists of servers write it. A text that is not like that ends as a server that cannot be reached.
    /// </summary>
    /// <param name="sameHost">Stands in for a host that is left out.</param>
    public void Connect(string server, string sameHost)
    {
        var (host, port) = Split(server);
        Connect(host == "" ? sameHost : host, port);
    }

    /// <summary>Takes "HOST:PORT" apart; what is no port becomes -1, where nobody ever answers.</summary>
    public static (string Host, int Port) Split(string server)
    {
        var colon = server.LastIndexOf(':');
        var isPort = int.TryParse(server.AsSpan(colon + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var port);
        return (colon < 0 ? server : server[..colon], isPort ? port : -1);
    }

    public void Close()
    {
        if (_state == State.Closed)
            return;
        CloseSilently();
        HandleDisconnected();
    }

    /// <summary>Closes it without an event.</summary>
    public void CloseSilently()
    {
        _state = State.Closed;
        _signInLimit.Stop();
        _link?.Close();
        _link = null;
    }

    /// <summary>Hands on what came since the last frame, and notices when the server has gone.</summary>
    public virtual void Pump()
    {
        var hasSlept = _time.GetElapsedTime(_pumpedAt).TotalSeconds > SecondsOfSleep;
        _pumpedAt = _time.GetTimestamp();
        if (_connection is not { } connection)
            return;
        if (hasSlept)
            connection.ForgetSilence();
        var hasEnded = connection.HasEnded; // looked up first: what came before the end is still handled
        if (_state == State.Connecting && !FinishConnecting(connection, hasEnded))
            return;

        for (var left = connection.Waiting; left > 0 && _connection == connection && connection.TryTake(out var message); left--)
        {
            Handle(message);
            if (message is UnitMove move)
                connection.Reuse(move);
        }

        if (_connection != connection || _state != State.Open)
            return;
        if (hasEnded)
            Lose(connection.Reason ?? "the server closed it");
        else if (connection.Silence.TotalSeconds > SecondsWithoutPing)
            Lose($"no ping for {SecondsWithoutPing} seconds");
    }

    protected virtual void HandleConnected() => Log.Info($"{GetType().Name}: connected to {address}:{port}");

    protected abstract void HandleDisconnected();

    protected abstract void HandleConnectFailed();

    /// <summary>Echoes a ping and ends the request that a reply belongs to.</summary>
    /// <returns>Whether the packet is used up. A reply is not: the listeners hear of it, too.</returns>
    protected virtual bool HandlePacket(Packet packet)
    {
        if (packet.type == Packet.Type.Ping)
        {
            if (connected)
                SendPacket(packet);
            return true;
        }
        if (packet.id != 0)
            Answer(packet.id, packet);
        return false;
    }

    /// <summary>Gets the frequent messages of a match, which come without their envelopes.</summary>
    protected abstract void HandleRawPacket(Message message);

    private void BeginConnecting()
    {
        CloseSilently();
        var dropped = TakeRequests();
        _onlyOnce.Clear();
        wasSignedIn = false;
        _state = State.Connecting;
        Attempt();
        Drop(dropped); // last: who hears of it may connect or change the scene
    }

    /// <summary>Opens a link. So soon after the last attempt it waits until <see cref="FinishConnecting"/> finds that it is time.</summary>
    private void Attempt()
    {
        _link?.Close();
        _connection = new Connection(Key, _serverTime, _time, _dispatcher) { MoveForm = _moveForm };
        _frames = new FrameWriter(Key);
        if (_isReconnecting && _time.GetElapsedTime(_attemptedAt).TotalSeconds < SecondsPerAttempt)
            return;
        _attemptedAt = _time.GetTimestamp();
        _link = Connector.Connect(address, port, _connection);
    }

    private bool FinishConnecting(Connection connection, bool hasEnded)
    {
        if (connection.Link != null)
        {
            _state = State.Open;
            HandleConnected();
            return true;
        }
        var limit = _isReconnecting ? SecondsToReconnect : SecondsToConnect;
        var isLate = _time.GetElapsedTime(_connectingSince).TotalSeconds > limit;
        if (!isLate && _isReconnecting)
        {
            if (_time.GetElapsedTime(_attemptedAt).TotalSeconds >= SecondsPerAttempt)
                Attempt();
            return false;
        }
        if (!hasEnded && !isLate)
            return false;

        var reason = hasEnded ? connection.Reason : $"no answer within {limit} seconds";
        Log.Warning($"Cannot connect to server. (host={address}, port={port}): {reason}");
        CloseSilently();
        HandleConnectFailed();
        return false;
    }

    private void Lose(string reason)
    {
        Log.Warning($"{GetType().Name}: Connection lost: {reason}");
        Close();
    }

    private void Handle(Message message)
    {
        try
        {
            if (message is Packet packet)
                HandlePacket(packet);
            else if (message is UnitMove move)
                unitMoveListener?.Invoke(move);
            else
                HandleRawPacket(message);
        }
        catch (Exception exception)
        {
            Log.Error($"A listener failed on {message}.", exception);
        }
    }

    private enum State
    {
        Closed,
        Connecting,
        Open,
    }
}

using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Game.Tests.Core;
using Hubbub.LocalServer;
using Hubbub.LocalServer.Saving;
using network;

namespace Hubbub.Game.Tests.Network;

/// <summary>The real server and any number of clients, stepped together in virtual time.</summary>
public sealed class TestWorld : IDisposable
{
    public const int WorldPort = 20001,
        EdgePort = 20002,
        GamePort = 20010;

    private readonly List<TestPlayer> _players = [];
    private readonly string? _dataFolder;
    private readonly Func<IRecordStore>? _openStore;
    private readonly int _botRooms;
    private readonly bool _hasSocialBots;
    private readonly List<string> _faults = [];
    private int _seed = TestHost.Seed;
    private Server _server;
    private TestHost _leader = null!;

    /// <param name="botRooms">See <see cref="ServerOptions.BotRooms"/>.</param>
    /// <param name="hasSocialBots">See <see cref="ServerOptions.HasSocialBots"/>.</param>
    /// <param name="openStore">See <see cref="ServerOptions.Store"/>.</param>
    public TestWorld(string? dataFolder = null, int botRooms = 0, bool hasSocialBots = false, Func<IRecordStore>? openStore = null)
    {
        (_dataFolder, _botRooms, _hasSocialBots, _openStore) = (dataFolder, botRooms, hasSocialBots, openStore);
        _server = StartServer();
        Listen();
    }

    public VirtualNetwork Network { get; } = new();

    /// <summary>The server's clock.</summary>
    public VirtualCalendar Calendar { get; } = new();

    /// <summary>The one that runs now; a restart makes another.</summary>
    public Server Server => _server;

    /// <summary>Another client, which has not connected yet.</summary>
    public TestPlayer Join()
    {
        var player = new TestPlayer(this);
        if (_leader == null)
            StepWith(player.Host);
        _players.Add(player);
        return player;
    }

    /// <summary>Everything here moves with the steps of that host, which is the first player's unless told otherwise.</summary>
    public void StepWith(TestHost host)
    {
        _leader = host;
        host.Stepping += StepOthers;
    }

    public void StepUntil(Func<bool> condition, string what, float seconds = 10) => _leader.StepUntil(condition, what, seconds);

    /// <summary>Opens the doors of the server, again if something else stood there.</summary>
    public void Listen()
    {
        Network.Listen(WorldPort, () => _server.Welcome(ServerKind.World));
        Network.Listen(EdgePort, () => _server.Welcome(ServerKind.Edge));
        Network.Listen(GamePort, () => _server.Welcome(ServerKind.Game));
        var port = GamePort;
        foreach (var game in _server.Games)
        {
            game.Port = ++port;
            Network.Listen(port, () => _server.Welcome(game));
        }
    }

    /// <summary>Ends the server and starts it again with what it has saved.</summary>
    /// <param name="meanwhile">Runs while no server does.</param>
    public void RestartServer(Action? meanwhile = null)
    {
        _server.Dispose();
        meanwhile?.Invoke();
        Network.Break();
        _server = StartServer();
        Listen();
    }

    public void Dispose()
    {
        foreach (var player in _players)
            player.Host.Dispose();
        _server.Dispose();
    }

    private Server StartServer() =>
        new(
            new ServerOptions
            {
                DataFolder = _dataFolder,
                Store = _openStore?.Invoke(),
                BotRooms = _botRooms,
                HasSocialBots = _hasSocialBots,
                TimeProvider = Calendar,
                Seed = _seed++,
                Fault = _faults.Add,
            }
        );

    private void StepOthers(float seconds)
    {
        Calendar.Advance(seconds);
        Network.Step(seconds);
        _server.Step();
        if (_faults.Count > 0)
            Assert.Fail("The server failed: " + string.Join("\n", _faults));
        foreach (var player in _players)
            if (player.Host != _leader)
                player.Host.StepFrame(seconds);
    }
}

/// <summary>A client with its own host, driven packet by packet.</summary>
public sealed class TestPlayer
{
    private readonly TestWorld _world;
    private string _language = "English";

    public TestPlayer(TestWorld world)
    {
        _world = world;
        Host = new TestHost();
        using var _ = Host.Host.Enter();
        Client.Connector = world.Network;
        (World, Edge) = (WorldClient.Get(), EdgeClient.Get());
        var listener = new Listener(e =>
        {
            if (e is { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet packet, _] })
                Packets.Add(packet);
        });
        World.AddListener(listener);
        Edge.AddListener(listener);
        new GameObject("scene").AddComponent<Pump>();
    }

    public TestHost Host { get; }
    public WorldClient World { get; }
    public EdgeClient Edge { get; }

    /// <summary>All that came on both connections.</summary>
    public List<Packet> Packets { get; } = [];

    /// <summary>Connects to the world server and signs in; an empty account is a new guest's.</summary>
    public LoginResult SignIn(string account = "", string language = "English")
    {
        _language = language;
        World.Connect("server", 20001);
        _world.StepUntil(() => World.connected, "the world server was there");
        return Ask<LoginResult>(World, new Login { snsID = account, language = language });
    }

    public LoginEdge.Result EnterEdge(LoginResult signedIn)
    {
        Edge.Connect(signedIn.edgeServers[0].host, World.address);
        _world.StepUntil(() => Edge.connected, "the edge server was there");
        return Ask<LoginEdge.Result>(Edge, new LoginEdge { snsID = signedIn.snsID, language = _language });
    }

    /// <summary>Sends a request and waits for its answer.</summary>
    public T Ask<T>(Client client, Message request)
        where T : Message, new()
    {
        if (request is LoginEdge || RequestIDs.IsOneWay(Packet.TypeOf(request)))
            return AskForPush<T>(client, request);
        Packet? reply = null;
        using (Host.Host.Enter())
            client.SendPacket(request, packet => reply = packet);
        _world.StepUntil(() => reply != null, $"{request.GetType().Name} was answered");
        return reply!.Get<T>()!;
    }

    /// <summary>Waits for a message that nobody asked for.</summary>
    public T Await<T>()
        where T : Message, new()
    {
        var type = Packet.TypeOf(new T());
        _world.StepUntil(() => Packets.Exists(packet => packet.type == type), $"{typeof(T).Name} came");
        return Packets.Find(packet => packet.type == type)!.Get<T>()!;
    }

    private T AskForPush<T>(Client client, Message request)
        where T : Message, new()
    {
        var type = Packet.TypeOf(new T());
        var earlier = Packets.Count;
        using (Host.Host.Enter())
            client.SendPacket(request);
        Packet? push = null;
        _world.StepUntil(
            () => (push = Packets.Skip(earlier).FirstOrDefault(packet => packet.type == type)) != null,
            $"{request.GetType().Name} was answered"
        );
        return (T)(type == Packet.Type.LoginResult ? LoginResult.From(push!) : push!.Open())!;
    }
}

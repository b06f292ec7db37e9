using System.Net;
using System.Net.Sockets;
using Hubbub.LocalServer.Web;
using network;

namespace Hubbub.LocalServer;

/// <summary>Runs a server on a thread of its own, for clients of this machine only. Where it may keep files, it takes players' pictures, too.</summary>
public sealed class TcpServer : IDisposable
{
    public const int UsualWorldPort = 20001, UsualEdgePort = 20002, UsualWebPort = 20003;

    private static readonly TimeSpan LongestPause = TimeSpan.FromMilliseconds(20);

    private readonly TcpListener _world, _edge;
    private readonly LogoServer? _logos;
    private readonly Server _server;
    private readonly Thread _thread;
    private volatile bool _isStopping;

    /// <param name="worldPort">0 takes any port that is free.</param>
    /// <exception cref="SocketException">A port is taken, most likely by another one of these.</exception>
    public TcpServer(ServerOptions options, int worldPort = UsualWorldPort, int edgePort = UsualEdgePort, int webPort = UsualWebPort)
    {
        _world = Listen(worldPort);
        try
        {
            _edge = Listen(edgePort);
            if (options.DataFolder is { } folder) _logos = new LogoServer(Path.Combine(folder, "Logos"), webPort);
        }
        catch
        {
            _world.Dispose();
            _edge?.Dispose();
            throw;
        }
        _server = new Server(options with { EdgePort = PortOf(_edge) });
        _ = LetIn(_world, Place.World);
        _ = LetIn(_edge, Place.Edge);
        _thread = new Thread(Run) { Name = "Server", IsBackground = true };
        _thread.Start();
    }

    public int WorldPort => PortOf(_world);

    /// <summary>Where players' pictures are; none where no files are kept.</summary>
    public string? WebAddress => _logos?.Address;

    /// <summary>Saves the players before it returns.</summary>
    public void Dispose()
    {
        _isStopping = true;
        _world.Dispose();
        _edge.Dispose();
        _logos?.Dispose();
        _thread.Join();
        _server.Dispose();
    }

    private void Run()
    {
        while (!_isStopping)
        {
            // It may live in the game's own process, which must outlast a fault in here.
            try { _server.Step(); }
            catch (Exception exception) { _server.Log($"A step failed: {exception}"); }
            _server.WaitForWork(LongestPause);
        }
    }

    private async Task LetIn(TcpListener door, Place place)
    {
        while (!_isStopping)
        {
            try { TcpLink.Accept(await door.AcceptSocketAsync(), _server.Welcome(place)); }
            catch (SocketException) { } // this one gave up already, or the door is closing
            catch (ObjectDisposedException) { }
        }
    }

    private static TcpListener Listen(int port)
    {
        var listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        return listener;
    }

    private static int PortOf(TcpListener listener) => ((IPEndPoint)listener.LocalEndpoint).Port;
}

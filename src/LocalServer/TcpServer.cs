using System.Net;
using System.Net.Sockets;
using network;

namespace Hubbub.LocalServer;

/// <summary>
/// Runs a server on a thread of its own, for clients of this machine only. Where it may keep files, it takes players' pictures, too.
/// </summary>
public sealed class TcpServer : IDisposable
{
    public const int UsualWorldPort = 20001,
        UsualEdgePort = 20002,
        UsualWebPort = 20003;

    private static readonly TimeSpan LongestPause = TimeSpan.FromMilliseconds(20),
        PauseAfterFailure = TimeSpan.FromMilliseconds(250),
        PauseBetweenNotes = TimeSpan.FromSeconds(2);

    private readonly List<TcpListener> _listeners = [];
    private readonly LogoServer? _web;
    private readonly Server _server;
    private readonly Thread _thread;
    private readonly string? _folder;
    private volatile bool _isStopping;

    /// <param name="worldPort">0 takes any port that is free.</param>
    /// <exception cref="SocketException">A port is taken, most likely by another one of these.</exception>
    /// <exception cref="FolderInUseException">Another server has the data folder.</exception>
    public TcpServer(ServerOptions options, int worldPort = UsualWorldPort, int edgePort = UsualEdgePort, int webPort = UsualWebPort)
    {
        try
        {
            var (world, edge, played) = (Listen(worldPort), Listen(edgePort), Listen(0));
            WorldPort = PortOf(world);
            _server = new Server(options with { EdgePort = PortOf(edge), GamePort = PortOf(played), SavesAside = true });
            _ = Accept(world, () => _server.Welcome(ServerKind.World));
            _ = Accept(edge, () => _server.Welcome(ServerKind.Edge));
            _ = Accept(played, () => _server.Welcome(ServerKind.Game));
            foreach (var game in _server.Games)
            {
                var listener = Listen(0);
                game.Port = PortOf(listener);
                _ = Accept(listener, () => _server.Welcome(game));
            }
            if (options.DataFolder is { } folder)
                _web = new LogoServer(Path.Combine(folder, "Logos"), _server, webPort);
            _server.WebAddress = _web?.Address;
            _folder = options.DataFolder;
            if (_folder != null)
                _ = TellOtherGames(_folder);
        }
        catch
        {
            StopListening();
            _server?.Dispose();
            throw;
        }
        _thread = new Thread(Run) { Name = "Server", IsBackground = true };
        _thread.Start();
    }

    public int WorldPort { get; }

    /// <summary>Where players' pictures and games are; none where no files are kept.</summary>
    public string? WebAddress => _web?.Address;

    /// <summary>Saves the players before it returns.</summary>
    public void Dispose()
    {
        _isStopping = true;
        if (_folder != null)
            RunningServer.Withdraw(_folder);
        StopListening();
        _web?.Dispose();
        _thread.Join();
        _server.Dispose();
    }

    private void Run()
    {
        while (!_isStopping)
        {
            // It may live in the game's own process, which must outlast a fault in here.
            try
            {
                _server.Step();
            }
            catch (Exception exception)
            {
                _server.Fault($"A step failed: {exception}");
            }
            _server.WaitForWork(LongestPause);
        }
    }

    /// <summary>A full disk may have room again later.</summary>
    private async Task TellOtherGames(string folder)
    {
        var note = new RunningServer(WorldPort, _web?.Address, Environment.ProcessId);
        while (!_isStopping && !note.TryWrite(folder))
            await Task.Delay(PauseBetweenNotes);
    }

    private async Task Accept(TcpListener listener, Func<ILinkUser> welcome)
    {
        while (!_isStopping)
        {
            try
            {
                TcpLink.Accept(await listener.AcceptSocketAsync(), welcome());
            }
            catch (SocketException) // this one gave up already, no file handle is left, or the listener is closing
            {
                await Task.Delay(PauseAfterFailure);
            }
            catch (ObjectDisposedException) { }
        }
    }

    private TcpListener Listen(int port)
    {
        var listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        _listeners.Add(listener);
        return listener;
    }

    private void StopListening()
    {
        foreach (var listener in _listeners)
            listener.Dispose();
    }

    private static int PortOf(TcpListener listener) => ((IPEndPoint)listener.LocalEndpoint).Port;
}

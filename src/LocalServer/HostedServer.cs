using System.Net;
using System.Net.Sockets;
using network;

namespace Hubbub.LocalServer;

/// <summary>
/// The server that a game brings along. While another program has one on the same data folder, the game plays there. Each connect first
/// makes sure that one runs, so the game takes over when the other program has ended.
/// </summary>
/// <remarks>
/// Where strangers have the usual ports, it takes others: clients connect to the usual one all the same, and are led to it.
/// </remarks>
public sealed class HostedServer(
    ServerOptions options,
    int worldPort = TcpServer.UsualWorldPort,
    int edgePort = TcpServer.UsualEdgePort,
    int webPort = TcpServer.UsualWebPort
) : IConnector, IDisposable
{
    private static readonly TimeSpan RetryPause = TimeSpan.FromMilliseconds(100);

    private readonly Lock _gate = new();
    private TcpServer? _own;
    private string? _lastObstacle;
    private bool _isDisposed;

    /// <summary>Where players' pictures and games are; none while no server is known.</summary>
    public string? WebAddress
    {
        get
        {
            lock (_gate)
                return _own != null ? _own.WebAddress : FindOther()?.WebAddress;
        }
    }

    public ILink Connect(string address, int port, ILinkUser user) =>
        address is "127.0.0.1" or "localhost"
            ? new TcpConnector(FindPort).Connect(address, port, user)
            : new TcpConnector().Connect(address, port, user);

    /// <returns>False while the data folder belongs to another program.</returns>
    public bool TryStart()
    {
        lock (_gate)
        {
            try
            {
                if (!_isDisposed)
                    _own ??= Start();
                return true;
            }
            catch (Exception exception) when (exception is SocketException or FolderInUseException)
            {
                if (exception.Message != _lastObstacle)
                    options.Log?.Invoke($"This game starts no server of its own for now: {exception.Message}");
                _lastObstacle = exception.Message;
                return false;
            }
        }
    }

    public void Dispose()
    {
        lock (_gate)
        {
            _isDisposed = true;
            _own?.Dispose();
            _own = null;
        }
    }

    private TcpServer Start()
    {
        try
        {
            return new TcpServer(options, worldPort, edgePort, webPort);
        }
        catch (SocketException)
        {
            return new TcpServer(options, worldPort: 0, edgePort: 0, webPort: 0);
        }
    }

    /// <summary>A server that is ending has stopped listening but still saves; that is waited out.</summary>
    private async Task<int> FindPort(int wanted, CancellationToken stop)
    {
        while (true)
        {
            if (TryStart())
                return wanted == worldPort && _own is { } own ? own.WorldPort : wanted;
            if (FindOther() is { } other && await IsListening(other.WorldPort, stop))
                return wanted == worldPort ? other.WorldPort : wanted;
            await Task.Delay(RetryPause, stop);
        }
    }

    private RunningServer? FindOther() => options.DataFolder is { } folder ? RunningServer.Find(folder) : null;

    private static async Task<bool> IsListening(int port, CancellationToken stop)
    {
        using var probe = new TcpClient();
        try
        {
            await probe.ConnectAsync(IPAddress.Loopback, port, stop);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}

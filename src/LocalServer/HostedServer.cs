using System.Net;
using System.Net.Sockets;
using network;

namespace Hubbub.LocalServer;

/// <summary>
/// The server that a game brings along. While another program on this machine has one, the game plays there. Each connect first makes
/// sure that one runs, so the game takes over when the other program has ended.
/// </summary>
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

    public ILink Connect(string address, int port, ILinkUser user) => new TcpConnector(EnsureRunning).Connect(address, port, user);

    /// <returns>False while the ports or the data folder belong to another program.</returns>
    public bool TryStart()
    {
        lock (_gate)
        {
            try
            {
                if (!_isDisposed)
                    _own ??= new TcpServer(options, worldPort, edgePort, webPort);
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

    /// <summary>A server that is ending has stopped listening but still saves; that is waited out.</summary>
    private async Task EnsureRunning(CancellationToken stop)
    {
        while (!TryStart() && !await IsAnotherListening(stop))
            await Task.Delay(RetryPause, stop);
    }

    private async Task<bool> IsAnotherListening(CancellationToken stop)
    {
        using var probe = new TcpClient();
        try
        {
            await probe.ConnectAsync(IPAddress.Loopback, worldPort, stop);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}

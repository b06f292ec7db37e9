using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Hubbub.LocalServer.Content;

/// <summary>
/// Hands out files to clients on this machine. It knows as much of HTTP as a download needs: GET, an answer for each connection.
/// </summary>
public sealed class WebServer : IDisposable
{
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(10);

    private readonly TcpListener _listener;
    private readonly Func<string, Stream?> _open;

    /// <param name="open">Finds the content of an address, without the first slash; called on any thread.</param>
    /// <param name="port">0 for any that is free.</param>
    /// <exception cref="SocketException">The port is taken.</exception>
    public WebServer(Func<string, Stream?> open, int port = 0)
    {
        _open = open;
        _listener = new TcpListener(IPAddress.Loopback, port);
        _listener.Start();
        Address = $"http://{_listener.LocalEndpoint}/";
        _ = Serve();
    }

    public string Address { get; }

    public void Dispose() => _listener.Dispose();

    private async Task Serve()
    {
        try
        {
            while (true) _ = Answer(await _listener.AcceptTcpClientAsync());
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException) { } // it was closed
    }

    private async Task Answer(TcpClient client)
    {
        using var _ = client;
        using var limit = new CancellationTokenSource(LongestWait);
        try
        {
            var stream = client.GetStream();
            using var reader = new StreamReader(stream, Encoding.ASCII, leaveOpen: true);
            var request = await reader.ReadLineAsync(limit.Token) ?? "";
            while (!string.IsNullOrEmpty(await reader.ReadLineAsync(limit.Token))) { } // nothing in the headers matters here

            await using var content = request.Split(' ') is ["GET", ['/', .. var address], _] ? _open(Uri.UnescapeDataString(address)) : null;
            var status = content == null ? "404 Not Found" : "200 OK";
            await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {status}\r\nContent-Length: {content?.Length ?? 0}\r\nConnection: close\r\n\r\n"));
            if (content != null) await content.CopyToAsync(stream);
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException) { } // the client went away
    }
}

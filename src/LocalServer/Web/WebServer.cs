using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Hubbub.LocalServer.Web;

/// <summary>
/// Speaks HTTP with clients on this machine. It knows as much of it as the game needs: GET and POST, an answer for each connection.
/// </summary>
public abstract class WebServer : IDisposable
{
    private const int LongestLine = 8 << 10,
        MaxHeaders = 100;

    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(10),
        PauseAfterFailure = TimeSpan.FromMilliseconds(250);

    private readonly TcpListener _listener;
    private volatile bool _isClosed;

    /// <param name="port">0 for any that is free.</param>
    /// <exception cref="SocketException">The port is taken.</exception>
    protected WebServer(int port)
    {
        _listener = new TcpListener(IPAddress.Loopback, port);
        _listener.Start();
        Address = $"http://{_listener.LocalEndpoint}/";
        _ = Serve();
    }

    /// <summary>Comes on any thread, before the request is answered.</summary>
    public event Action<WebRequest>? Asked;

    /// <summary>What clients are told.</summary>
    public string Address { get; }

    /// <summary>A longer body is not read.</summary>
    protected virtual int LongestBody => 0;

    public void Dispose()
    {
        _isClosed = true;
        _listener.Dispose();
    }

    /// <summary>Runs on any thread, and for several clients at once.</summary>
    /// <returns>None for an address that means nothing.</returns>
    protected abstract Stream? Answer(WebRequest request);

    private async Task Serve()
    {
        while (!_isClosed)
            try
            {
                _ = Answer(await _listener.AcceptTcpClientAsync());
            }
            catch (SocketException) // this one gave up already, no file handle is left, or the listener is closing
            {
                await Task.Delay(PauseAfterFailure);
            }
            catch (ObjectDisposedException) { }
    }

    private async Task Answer(TcpClient client)
    {
        using var _ = client;
        using var limit = new CancellationTokenSource(LongestWait);
        try
        {
            await using var stream = new BufferedStream(client.GetStream());
            if (await Read(stream, limit.Token) is not { } request)
                return;
            Asked?.Invoke(request);
            await using var content = Answer(request);
            var status = content == null ? "404 Not Found" : "200 OK";
            await stream.WriteAsync(
                Encoding.ASCII.GetBytes($"HTTP/1.1 {status}\r\nContent-Length: {content?.Length ?? 0}\r\nConnection: close\r\n\r\n")
            );
            if (content != null)
                await content.CopyToAsync(stream);
        }
        // The client reports that no answer came
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or OperationCanceledException) { }
    }

    /// <summary>None for what is no request, too long a one, or one that a web page has made a browser send.</summary>
    private async Task<WebRequest?> Read(Stream stream, CancellationToken stop)
    {
        if ((await ReadLine(stream, stop))?.Split(' ') is not [var method, ['/', .. var address], _])
            return null;
        var type = "";
        var length = 0;
        var isFromWebPage = false;
        for (var left = MaxHeaders; await ReadLine(stream, stop) is { Length: > 0 } header; left--)
        {
            if (left == 0)
                return null;
            var colon = header.IndexOf(':');
            if (colon < 0)
                continue;
            var value = header[(colon + 1)..].Trim();
            if (header.StartsWith("Content-Type:", StringComparison.OrdinalIgnoreCase))
                type = value;
            else if (header.StartsWith("Origin:", StringComparison.OrdinalIgnoreCase))
                isFromWebPage = true;
            else if (header.StartsWith("Host:", StringComparison.OrdinalIgnoreCase))
                isFromWebPage |= !IsThisMachine(value);
            else if (header.StartsWith("Content-Length:", StringComparison.OrdinalIgnoreCase) && !int.TryParse(value, out length))
                return null;
        }
        if (length < 0 || length > LongestBody)
            return null;
        var body = new byte[length];
        await stream.ReadExactlyAsync(body, stop);
        return isFromWebPage ? null : new WebRequest(method, Uri.UnescapeDataString(address.Split('?')[0]), type, body);
    }

    /// <summary>A web page can point a name of its own at this machine; the browser then sends that name.</summary>
    private static bool IsThisMachine(string host) =>
        Uri.TryCreate($"http://{host}/", UriKind.Absolute, out var address) && address.IsLoopback;

    private static async Task<string?> ReadLine(Stream stream, CancellationToken stop)
    {
        var line = new StringBuilder();
        var letter = new byte[1];
        while (line.Length < LongestLine && await stream.ReadAsync(letter, stop) > 0)
        {
            if (letter[0] == '\n')
                return line.ToString().TrimEnd('\r');
            line.Append((char)letter[0]);
        }
        return null;
    }
}

/// <param name="Path">Without the first slash and without a query.</param>
public sealed record WebRequest(string Method, string Path, string ContentType, byte[] Body);

using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Hubbub.LocalServer.Content;

/// <summary>Offers a packed folder to clients on this machine. It knows as much of HTTP as a download needs: GET, an answer for each connection.</summary>
public sealed class ContentServer : IDisposable
{
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(10);

    private readonly TcpListener _listener;
    private readonly string _folder;

    /// <param name="port">0 for any that is free.</param>
    /// <exception cref="SocketException">The port is taken.</exception>
    public ContentServer(string folder, int port = 0)
    {
        _folder = Path.GetFullPath(folder);
        _listener = new TcpListener(IPAddress.Loopback, port);
        _listener.Start();
        Address = $"http://{_listener.LocalEndpoint}/";
        _ = Serve();
    }

    /// <summary>What clients are told with <c>--content</c>.</summary>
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

            if (Find(request) is { } file)
            {
                await using var content = File.OpenRead(file);
                await WriteHead("200 OK", content.Length);
                await content.CopyToAsync(stream);
            }
            else await WriteHead("404 Not Found", 0);

            async Task WriteHead(string status, long length) =>
                await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {status}\r\nContent-Length: {length}\r\nConnection: close\r\n\r\n"));
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException) { } // the client went away
    }

    /// <summary>The file that "GET /path?query HTTP/1.1" means, unless it lies outside the folder.</summary>
    private string? Find(string request)
    {
        if (request.Split(' ') is not ["GET", ['/', .. var address], _]) return null;
        var file = Path.GetFullPath(Path.Combine(_folder, Uri.UnescapeDataString(address.Split('?')[0])));
        return file.StartsWith(_folder + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(file) ? file : null;
    }
}

using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Hubbub.Testing;

/// <summary>A web server on this machine that has the files the test gives it.</summary>
public sealed class TestWebServer : IDisposable
{
    private readonly HttpListener _listener = new();
    private TaskCompletionSource _open = new();

    public TestWebServer()
    {
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            Address = $"http://localhost:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }
        _listener.Prefixes.Add(Address);
        _listener.Start();
        _open.SetResult();
        _ = Serve();
    }

    public string Address { get; }
    public ConcurrentDictionary<string, byte[]> Files { get; } = [];

    /// <summary>The files that were asked for, in their order.</summary>
    public ConcurrentQueue<string> Requests { get; } = [];

    /// <summary>Lets everybody wait until <see cref="Resume"/>.</summary>
    public void Pause() => _open = new TaskCompletionSource();

    public void Resume() => _open.SetResult();

    public void Dispose() => _listener.Close();

    private async Task Serve()
    {
        while (_listener.IsListening)
            try
            {
                _ = Answer(await _listener.GetContextAsync());
            }
            catch (Exception) when (!_listener.IsListening)
            {
                return;
            }
    }

    private async Task Answer(HttpListenerContext context)
    {
        var path = context.Request.Url!.AbsolutePath[1..];
        Requests.Enqueue(path);
        await _open.Task;
        if (!Files.TryGetValue(path, out var file))
            context.Response.StatusCode = 404;
        context.Response.ContentLength64 = file?.Length ?? 0;
        await context.Response.OutputStream.WriteAsync(file ?? []); // a client that breaks off ends this answer only
        context.Response.Close();
    }
}

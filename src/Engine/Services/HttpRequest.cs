using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Text;

namespace Hubbub.Engine.Services;

/// <summary>
/// One GET or, with a <see cref="Form"/>, POST. A routine waits for it with <c>yield return</c>, which also sends it; others call
/// <see cref="Send"/> and look at <see cref="IsOver"/>. What it ends with appears on the host's thread, between two frames.
/// </summary>
public sealed class HttpRequest(string address) : Wait
{
    /// <summary>A server that sends nothing for so long has gone, however long the whole may take.</summary>
    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(20);

    /// <summary>The second one is for this machine's own server, which no office's proxy reaches.</summary>
    private static readonly HttpClient Client = CreateClient(new SocketsHttpHandler { ConnectCallback = Connect }),
        LocalClient = CreateClient(new SocketsHttpHandler { ConnectCallback = Connect, UseProxy = false }),
        PublicClient = CreateClient(new SocketsHttpHandler { ConnectCallback = PublicNetwork.Connect, UseProxy = false });

    private CancellationTokenSource? _stop;
    private bool _isOver;
    private readonly string _unfinished = $".{Guid.NewGuid():N}.part";
    private byte[] _body = [];
    private long _received,
        _total;

    public Dictionary<string, string> Headers { get; } = [];
    public HttpForm? Form { get; init; }

    /// <summary>
    /// A file for the body. It appears, or replaces the old one, only when all of it has come. Its folder is made when there is none.
    /// </summary>
    public string? SaveTo { get; init; }

    /// <summary>A longer body ends the request with an error.</summary>
    public long MaxBytes { get; init; } = 64 << 20;

    /// <summary>Real seconds for the whole transfer; a large download may take <see cref="float.PositiveInfinity"/>.</summary>
    public float TimeLimit { get; init; } = 20;

    /// <summary>For addresses that players made up: they must not reach this machine and its neighbours.</summary>
    public bool OnlyPublic { get; init; }

    public override bool IsOver => _isOver;

    /// <summary>What went wrong, or null. A status of 400 and above counts as wrong, too.</summary>
    public string? Error { get; private set; }

    /// <summary>The answer's status, or 0 when there was none.</summary>
    public int Status { get; private set; }

    /// <summary>The body, unless it went into a file. An answer with a bad status may have one, too.</summary>
    public byte[] Bytes => _body;

    public string Text => Encoding.UTF8.GetString(_body).TrimStart('\uFEFF');

    public long ReceivedBytes => Volatile.Read(ref _received);

    /// <summary>From 0 to 1; stays 0 while the server has not said how much will come.</summary>
    public float Progress => Volatile.Read(ref _total) is > 0 and var total ? Math.Min(1, (float)ReceivedBytes / total) : 0;

    public HttpRequest Send()
    {
        if (_stop != null || _isOver)
            return this;
        if (WebAddress.TryParse(address, out var uri))
        {
            var host = Host.Current;
            _stop = CancellationTokenSource.CreateLinkedTokenSource(host.Lifetime);
            Task.Run(() => Transfer(uri, host, _stop));
        }
        else
            Finish(new Outcome(0, $"'{address}' is no web address.", []));
        return this;
    }

    /// <summary>Ends it with an error; what still comes is thrown away.</summary>
    public void Cancel()
    {
        if (_isOver)
            return;
        _stop?.Cancel();
        Finish(new Outcome(0, "The request was cancelled.", []));
    }

    protected internal override void Begin() => Send();

    private async Task Transfer(Uri uri, Host host, CancellationTokenSource stop)
    {
        Outcome outcome;
        try
        {
            outcome = await Exchange(uri, stop);
        }
        catch (OperationCanceledException)
        {
            outcome = new Outcome(0, $"{uri.Host} did not answer in time.", []);
        }
        catch (Exception exception)
        {
            // Without the inner one nobody learns what is wrong with a certificate, or with this machine's date.
            outcome = new Outcome(0, (exception.InnerException as AuthenticationException ?? exception).Message, []);
        }
        host.Dispatcher.Post(() =>
        {
            Finish(outcome);
            stop.Dispose();
        });
    }

    private async Task<Outcome> Exchange(Uri uri, CancellationTokenSource stop)
    {
        var started = Stopwatch.GetTimestamp(); // no date, as that may be set meanwhile
        ExtendTime();
        using var request = new HttpRequestMessage(Form == null ? HttpMethod.Get : HttpMethod.Post, uri) { Content = Form?.Encode() };
        foreach (var (name, value) in Headers)
            request.Headers.TryAddWithoutValidation(name, value);
        using var response = await (
            OnlyPublic ? PublicClient
            : uri.IsLoopback ? LocalClient
            : Client
        ).SendAsync(request, HttpCompletionOption.ResponseHeadersRead, stop.Token);

        var error = response.IsSuccessStatusCode ? null : $"{uri.Host} answered {(int)response.StatusCode} {response.ReasonPhrase}.";
        var intoFile = SaveTo != null && error == null;
        Volatile.Write(ref _total, response.Content.Headers.ContentLength ?? 0);
        if (_total > MaxBytes)
            throw TooLong();

        if (intoFile)
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(SaveTo!))!);
        await using var source = await response.Content.ReadAsStreamAsync(stop.Token);
        await using Stream target = intoFile ? new FileStream(Unfinished, FileMode.Create) : new MemoryStream();
        var buffer = new byte[81920];
        for (int count; (count = await source.ReadAsync(buffer, stop.Token)) > 0; ExtendTime())
        {
            if (_received + count > MaxBytes)
                throw TooLong();
            target.Write(buffer, 0, count);
            Volatile.Write(ref _received, _received + count);
        }
        return new Outcome((int)response.StatusCode, error, target is MemoryStream memory ? memory.ToArray() : []);

        void ExtendTime()
        {
            var left = Math.Min(TimeLimit - Stopwatch.GetElapsedTime(started).TotalSeconds, LongestSilence.TotalSeconds);
            stop.CancelAfter(TimeSpan.FromSeconds(Math.Max(0, left)));
        }

        IOException TooLong() => new($"The answer of {uri.Host} is longer than {MaxBytes} bytes.");
    }

    /// <summary>Runs on the host's thread, so that a request that was cancelled meanwhile leaves no trace.</summary>
    private void Finish(Outcome outcome)
    {
        if (!_isOver)
        {
            _isOver = true;
            (Status, Error, _body) = outcome;
        }
        if (SaveTo == null)
            return;
        try
        {
            if (Error == null)
                File.Move(Unfinished, SaveTo, overwrite: true);
            else
                File.Delete(Unfinished);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Error ??= exception.Message;
        }
    }

    /// <summary>IPv4 first: many networks have an IPv6 that leads nowhere, and the system waits minutes for that.</summary>
    internal static async ValueTask<Stream> Connect(IPAddress[] addresses, int port, CancellationToken stop)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync([.. addresses.OrderBy(static each => each.AddressFamily)], port, stop);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    private static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken stop) =>
        await Connect(await Dns.GetHostAddressesAsync(context.DnsEndPoint.Host, stop), context.DnsEndPoint.Port, stop);

    private static HttpClient CreateClient(SocketsHttpHandler handler)
    {
        handler.UseCookies = false;
        handler.PooledConnectionLifetime = TimeSpan.FromMinutes(5); // or a changed DNS entry is never noticed
        return new HttpClient(handler) { Timeout = Timeout.InfiniteTimeSpan };
    }

    private string Unfinished => SaveTo + _unfinished;

    private sealed record Outcome(int Status, string? Error, byte[] Body);
}

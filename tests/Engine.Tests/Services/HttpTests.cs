/*
 * Sends real HTTP requests to a small server on this machine and checks their answers, errors and
 * saved files. The constructor finds a port and starts Serve, which answers by path in the
 * background, while the test steps the host until the request is over. Each path of the server
 * plays one kind of answer, from an echo to a connection that breaks off.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Services;

namespace Hubbub.Engine.Tests.Services;

public sealed class HttpTests : IDisposable
{
    private readonly TestHost _host = new();
    private readonly HttpListener _server = new();
    private readonly string _address;
    private readonly string _file = Path.GetTempFileName();

    public HttpTests()
    {
        // Port 0 lets the system pick a free one. The probe must be closed before the listener can
        // take that port, hence the block.
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            _address = $"http://localhost:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }
        _server.Prefixes.Add(_address);
        _server.Start();
        // Not awaited: the loop runs beside the test until Dispose closes the server.
        _ = Serve();
    }

    public void Dispose()
    {
        _host.Dispose();
        _server.Close();
        File.Delete(_file);
    }

    [Fact]
    public void ARoutineWaitsForTheAnswerAndSeesItsText()
    {
        var request = new HttpRequest(_address + "echo") { Headers = { ["X-Version"] = "7" } };
        var seen = "";
        new GameObject().AddComponent<Waiter>().Run(Fetch());
        _host.Await(() => seen != "", "the answer came");
        // Two spaces stand before the greeting because the body between them is empty.
        Assert.Equal("GET 7  안녕", seen);
        Assert.Equal((200, null, 1f), (request.Status, request.Error, request.Progress));

        // Send isn't called here; yielding the request is enough to start it. The routine goes on
        // once the request is over, so its text can be read.
        IEnumerator<Wait?> Fetch()
        {
            yield return request;
            seen = request.Text;
        }
    }

    [Fact]
    public void FormsArriveUrlEncodedOrWithAFileInParts()
    {
        var form = Finish(new HttpRequest(_address + "echo") { Form = new HttpForm().Add("x", "a&b").Add("이름", "") });
        // The & inside the value becomes %26, or it would split the field in two. An empty value
        // keeps its equals sign.
        Assert.Equal("POST  x=a%26b&%EC%9D%B4%EB%A6%84= 안녕", form.Text);

        // Adding a file turns the whole form into multipart, in which the plain field becomes a
        // part of its own.
        var parts = Finish(
            new HttpRequest(_address + "echo") { Form = new HttpForm().Add("x", "y").AddFile("file", "logo.png", "PNG"u8.ToArray()) }
        );
        Assert.Contains("name=x\r\n\r\ny\r\n", parts.Text);
        Assert.Contains(
            "Content-Type: application/octet-stream\r\nContent-Disposition: form-data; name=file; filename=logo.png",
            parts.Text
        );
        Assert.Contains("\r\n\r\nPNG\r\n", parts.Text);
    }

    /// <summary>
    /// The long answer announces its 5000 bytes, while the endless one is chunked and gives no
    /// length, so its bytes have to be counted as they come. The empty text for "broken" accepts
    /// any message but still demands one.
    /// </summary>
    [Theory]
    [InlineData("missing", "answered 404")]
    [InlineData("long", "longer than 1000 bytes")]
    [InlineData("endless", "longer than 1000 bytes")]
    [InlineData("silent", "did not answer in time")]
    [InlineData("broken", "")]
    [InlineData("http://localhost:1/", "refused")]
    [InlineData("file:///etc/passwd", "no web address")]
    [InlineData("/relative", "no web address")]
    public void AFailureSaysWhyAndLeavesTheOldFile(string path, string error)
    {
        File.WriteAllText(_file, "old");
        // Whole addresses and those with a leading slash are used as they stand; other words
        // become a path on the test's server.
        var address = path.Contains(':') || path[0] == '/' ? path : _address + path;
        var request = Finish(
            new HttpRequest(address)
            {
                SaveTo = _file,
                MaxBytes = 1000,
                TimeLimit = path == "silent" ? 0.2f : 20,
            }
        );
        Assert.Contains(error, request.Error);
        Assert.Equal("old", File.ReadAllText(_file));
        // A failed download must not leave its partial file beside the target either.
        Assert.Empty(Directory.GetFiles(Path.GetDirectoryName(_file)!, Path.GetFileName(_file) + "*.part"));
    }

    [Fact]
    public void ADownloadReplacesTheFileUnlessItWasCancelled()
    {
        var cancelled = new HttpRequest(_address + "long") { SaveTo = _file }.Send();
        cancelled.Cancel();
        // Cancel ends the request at once, without a step of the host.
        Assert.True(cancelled.IsOver);
        Assert.NotNull(cancelled.Error);

        Assert.Null(Finish(new HttpRequest(_address + "long") { SaveTo = _file }).Error);
        Assert.Equal(5000, new FileInfo(_file).Length);
    }

    /// <summary>
    /// Sends the request and steps the host until it has ended, well or badly; callers look at
    /// Error themselves.
    /// </summary>
    private HttpRequest Finish(HttpRequest request)
    {
        request.Send();
        _host.Await(() => request.IsOver, "the request ended");
        return request;
    }

    private async Task Serve()
    {
        while (_server.IsListening)
        {
            HttpListenerContext context;
            // Closing the server makes the pending wait throw. That ends the loop quietly, whereas
            // an exception while the server still listens is passed on.
            try
            {
                context = await _server.GetContextAsync();
            }
            catch (Exception) when (!_server.IsListening)
            {
                return;
            }

            var (request, response) = (context.Request, context.Response);
            switch (request.Url!.AbsolutePath)
            {
                case "/echo":
                    var body = await new StreamReader(request.InputStream).ReadToEndAsync();
                    response.Close(Encoding.UTF8.GetBytes($"{request.HttpMethod} {request.Headers["X-Version"]} {body} 안녕"), false);
                    break;
                case "/long":
                    response.Close(new byte[5000], false);
                    break;
                case "/endless":
                    response.SendChunked = true;
                    response.OutputStream.Write(new byte[5000]);
                    response.Close();
                    break;
                // The response stays open without a byte, so the request's own time limit has to
                // end it.
                case "/silent":
                    break;
                case "/broken":
                    // Promises 900 bytes, sends 100 and cuts the connection, so the client can
                    // tell that the answer is incomplete.
                    response.ContentLength64 = 900;
                    response.OutputStream.Write(new byte[100]);
                    response.OutputStream.Flush();
                    response.Abort();
                    break;
                default:
                    response.StatusCode = 404;
                    response.Close();
                    break;
            }
        }
    }

    /// <summary>
    /// Adds nothing to Component; a routine needs one to run on.
    /// </summary>
    private sealed class Waiter : Component;
}

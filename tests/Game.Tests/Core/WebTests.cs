/*
 * Sends requests from a game world to a small web server on this machine and checks what the
 * caller hears and which alert the player sees. The constructor points the static web host setting
 * at that server, whose Files decide the answers. Answers arrive later, so each test waits on the
 * world's host until its callback or an alert has come.
 */
using System.Text;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Tests.Core;

public sealed class WebTests : IDisposable
{
    private readonly GameWorld _world = new();
    private readonly TestWebServer _server = new();

    public WebTests() => Config.fixWebHost = _server.Address;

    public void Dispose()
    {
        _world.Dispose();
        _server.Dispose();
    }

    /// <summary>
    /// A status that cannot be read counts as -1, but the text '3' passes for 3. Without a message
    /// both caller and player get a general text, the player's with the address added. A null
    /// answer leaves the file out, so the server says 404.
    /// </summary>
    [Theory]
    [InlineData("{'status':3,'name':'Pip'}", 3, null, null)]
    [InlineData("{'status':-5,'message':'Too late'}", -5, "Too late", "Too late")]
    [InlineData("{'status':-5,'message':'Too late','ignoreErrorAlert':true}", -5, "Too late", null)]
    [InlineData("{'status':-5}", -5, "Failed to fetch request.", "Failed to fetch request.\n/ask")]
    [InlineData("{'status':'3','name':'Pip'}", 3, null, null)]
    [InlineData("{'status':[],'message':7,'ignoreErrorAlert':{}}", -1, "7", "7")]
    [InlineData("<html>", -1, "Failed to fetch request.", "Failed to fetch request.\n/ask")]
    [InlineData(null, -1, "localhost answered 404 Not Found.", "Failed to fetch request.\n/ask")]
    public void EveryAnswerIsReported(string? answer, int status, string? message, string? alert)
    {
        if (answer != null)
            _server.Files["ask"] = Encoding.UTF8.GetBytes(answer.Replace('\'', '"'));
        (string? Name, int, string?)? heard = null;
        _world.Game.HttpPost(
            "/ask",
            new HttpForm(),
            (reply, code, text) => heard = ((string?)reply?["name"], code, text),
            verbose: true,
            retry: false
        );
        _world.Host.Await(() => heard != null, "the answer came");
        Assert.Equal((status >= 0 ? "Pip" : null, status, message), heard);
        Assert.Equal(alert, _world.Game.GetPopup<Popup_Alert>()?.txtDesc.Text);
    }

    /// <summary>
    /// Both ask for a retry, yet the caller hears -1 at once.
    /// </summary>
    [Theory]
    [InlineData("/ask", true)] // it cannot be read
    [InlineData("/nowhere", false)] // and nobody sees that it failed
    public void SomeFailuresAreReportedInsteadOfTriedAgain(string address, bool verbose)
    {
        _server.Files["ask"] = "<html>"u8.ToArray();
        var status = 0;
        _world.Game.HttpGet(address, (_, code, _) => status = code, verbose, retry: true);
        _world.Host.Await(() => status != 0, "the caller was told");
        Assert.Equal(-1, status);
    }

    [Fact]
    public void AFailedRequestIsMadeAgainWhenTheAlertCloses()
    {
        var status = 0;
        // With an alert and a retry, the caller's status stays 0 until the second answer.
        _world.Game.HttpGet("/ask", (_, code, _) => status = code, verbose: true, retry: true);
        _world.Host.Await(() => _world.Game.GetPopup<Popup_Alert>() != null, "the player was told");
        // The answer must be in place before the alert closes, because closing it sends the second
        // request.
        _server.Files["ask"] = "{\"status\":7}"u8.ToArray();
        Assert.True(_world.Game.HidePopup());
        _world.Host.Await(() => status != 0, "the second answer came");
        Assert.Equal((7, 2), (status, _server.Requests.Count));
    }
}

/*
 * Uploads pictures to a LogoServer and fetches them again over HTTP, with a TestWorld whose server
 * knows who is signed in. The constructor signs in one player, whose id makes up the path of the
 * own logo. Send posts a form with a file and Ask fetches a path; both end in Wait, which steps
 * the player's host until the request is over. A file that does not fit is refused with a "text"
 * in the body, and a path that is unknown or not the player's gives 404.
 */
using Hubbub.Engine.Services;
using Hubbub.Game.Tests.Network;
using Hubbub.LocalServer.Web;
using network;
using SkiaSharp;

namespace Hubbub.Game.Tests.LocalServer;

public sealed class LogoServerTests : IDisposable
{
    private readonly TestContent _folder = new();
    private readonly TestWorld _world = new();
    private readonly TestPlayer _player;
    private readonly LogoServer _server;
    private readonly long _id;

    /// <summary>
    /// The server gets the running world, and the id has to be known before a path can be built.
    /// The small capacity lets two files of 12,000 bytes overflow it.
    /// </summary>
    public LogoServerTests()
    {
        _player = _world.Join();
        _id = _player.SignIn().player!.id;
        _server = new LogoServer(_folder.Folder, _world.Server) { Capacity = 20_000 };
    }

    private string OwnLogo => $"api/players/{_id}/changeLogo";

    public void Dispose()
    {
        _world.Dispose();
        _server.Dispose();
        _folder.Dispose();
    }

    /// <summary>
    /// The bytes must be equal, so the server may not encode a picture anew, and a PNG comes back
    /// as a PNG under its .jpg path. 250 pixels is the longest side that passes, since 251 is
    /// refused below. The same number under clans stays unknown.
    /// </summary>
    [Theory]
    [InlineData(250, SKEncodedImageFormat.Png), InlineData(20, SKEncodedImageFormat.Jpeg)]
    public void APictureComesBackAsItWasSent(int side, SKEncodedImageFormat format)
    {
        var picture = Draw(side, format);
        Assert.DoesNotContain("text", Send(OwnLogo, picture).Text);
        Assert.Equal(picture, Ask($"players/{_id}.jpg").Bytes);
        Assert.Equal(404, Ask($"clans/{_id}.jpg").Status);
    }

    [Fact]
    public void EachSampleMapComesWithAPictureOfItsOwn()
    {
        var pictures = Enumerable.Range(1, 3).Select(id => Ask($"maps/{id}.jpg").Bytes).ToArray();
        Assert.All(pictures, picture => Assert.Equal(250, SKBitmap.DecodeBounds(picture).Width));
        // Comparing lengths is enough, since files of different length cannot be the same picture.
        Assert.Distinct(pictures.Select(picture => picture.Length));
        Assert.Equal(404, Ask("maps/4.jpg").Status);
    }

    [Fact]
    public void EachOfTheFiveSocialBotsHasAFace()
    {
        var faces = Enumerable.Range(99_000, 5).Select(id => Ask($"players/{id}.jpg").Bytes).ToArray();
        Assert.All(faces, face => Assert.Equal(256, SKBitmap.DecodeBounds(face).Width));
        Assert.Distinct(faces.Select(face => face.Length));
    }

    [Fact]
    public void WhatIsNoFittingPictureIsRefused()
    {
        var damaged = Draw(30, SKEncodedImageFormat.Png);
        // A PNG ends with a 12-byte IEND chunk, and before it stands the 4-byte checksum of the
        // previous chunk. The twentieth byte from the end thus lies in that chunk's data:
        // signature and size stay right, and the damage shows only when the contents are checked.
        damaged[^20] ^= 1;
        Assert.Contains("251 pixels", Send(OwnLogo, Draw(251, SKEncodedImageFormat.Jpeg)).Text);
        Assert.All([damaged, "hello"u8.ToArray(), []], file => Assert.Contains("not a picture", Send(OwnLogo, file).Text));
        // The first path shows that none of the refused files was stored, the last that the upload
        // path has nothing to fetch.
        Assert.All([$"players/{_id}.jpg", "clans/../../7.jpg", OwnLogo], path => Assert.Equal(404, Ask(path).Status));
        // Two megabytes are too much for the request itself, which ends with an error instead of
        // an answer with a text.
        Assert.NotNull(Send(OwnLogo, new byte[2 << 20]).Error);
    }

    [Fact]
    public void APictureIsOnlyTakenWhileItsOwnerIsSignedIn()
    {
        _player.Ask<Signup.Result>(_player.World, new Signup { name = "Otter" });
        _player.Ask<CreateClan.Result>(_player.World, new CreateClan { name = "Ponders" });
        var clan = _player.Ask<SearchClans.Result>(_player.World, new SearchClans()).clans.Single().id;
        var map = _player.Ask<CreateCustomMap.Result>(_player.World, new CreateCustomMap { name = "Sock Hill" }).mapID;
        // Both lists go through the same three kinds: player, clan and map. The foreign ones are
        // the neighbouring ids and the first of the sample maps.
        string[] own = [OwnLogo, $"api/clans/{clan}/logo", $"api/maps/{map}/logo"];
        string[] foreign = [$"api/players/{_id + 1}/changeLogo", $"api/clans/{clan + 1}/logo", "api/maps/1/logo"];
        var picture = Draw(20, SKEncodedImageFormat.Png);
        Assert.All(own, path => Assert.Equal(200, Send(path, picture).Status));
        Assert.All(foreign, path => Assert.Equal(404, Send(path, picture).Status));

        _player.World.Close();
        // The server needs a moment to notice the closed connection. After it, the paths that were
        // just accepted must give 404.
        _player.Host.StepSeconds(1);
        Assert.All(own, path => Assert.Equal(404, Send(path, picture).Status));
    }

    /// <summary>
    /// Browsers add Origin to a page's cross-site post, and Host carries the name under which the
    /// server was addressed. A foreign value in either one keeps the picture out, while localhost
    /// as Host is accepted.
    /// </summary>
    [Theory]
    [InlineData("Origin", "https://example.org", false), InlineData("Host", "example.org", false), InlineData("Host", "localhost", true)]
    public void WebPagesAreTurnedAway(string header, string value, bool isTaken)
    {
        // HttpClient is used directly so that the headers can be set by hand. A system proxy must
        // not come between it and the local server.
        using var client = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        using var request = new HttpRequestMessage(HttpMethod.Post, _server.Address + OwnLogo);
        request.Content = new MultipartFormDataContent { { new ByteArrayContent(Draw(20, SKEncodedImageFormat.Png)), "file", "me.png" } };
        request.Headers.Add(header, value);
        var answer = client.SendAsync(request, TestContext.Current.CancellationToken);
        _player.Host.Await(() => answer.IsCompleted, "the request was over");
        // What counts is whether the picture was stored, so the answer to the upload itself is not
        // looked at.
        Assert.Equal(isTaken ? 200 : 404, Ask($"players/{_id}.jpg").Status);
    }

    [Fact]
    public void AllPicturesTogetherHaveALimit()
    {
        var map = _player.Ask<CreateCustomMap.Result>(_player.World, new CreateCustomMap { name = "Sock Hill" }).mapID;
        // Bytes after the end of a JPEG do not disturb its decoding, so the padding only makes the
        // file large. One such file fits into the 20,000 bytes, two do not. The second upload
        // passes because the first one's space is counted as free again; the map's logo would come
        // on top.
        byte[] large = [.. Draw(20, SKEncodedImageFormat.Jpeg), .. new byte[12_000]];
        Assert.DoesNotContain("text", Send(OwnLogo, large).Text);
        Assert.DoesNotContain("text", Send(OwnLogo, large).Text); // in place of the first
        Assert.Contains("no space", Send($"api/maps/{map}/logo", large).Text);
    }

    /// <summary>
    /// The extra field before the file makes the server find the picture among several parts of the
    /// form.
    /// </summary>
    private HttpRequest Send(string path, byte[] file) =>
        Wait(new HttpRequest(_server.Address + path) { Form = new HttpForm().Add("x", "y").AddFile("file", "me.png", file) });

    private HttpRequest Ask(string path) => Wait(new HttpRequest(_server.Address + path));

    private HttpRequest Wait(HttpRequest request)
    {
        request.Send();
        _player.Host.Await(() => request.IsOver, "the server answered");
        return request;
    }

    private static byte[] Draw(int side, SKEncodedImageFormat format)
    {
        using var bitmap = new SKBitmap(side, side);
        using (var canvas = new SKCanvas(bitmap))
            canvas.DrawCircle(side / 2, side / 3, side / 4, new SKPaint { Color = SKColors.Coral, IsAntialias = true });
        return bitmap.Encode(format, 90).ToArray();
    }
}

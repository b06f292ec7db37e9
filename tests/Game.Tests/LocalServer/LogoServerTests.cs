using Hubbub.Engine.Services;
using Hubbub.LocalServer.Web;
using SkiaSharp;

namespace Hubbub.Game.Tests.LocalServer;

public sealed class LogoServerTests : IDisposable
{
    private readonly TestContent _folder = new();
    private readonly TestHost _host = new();
    private readonly LogoServer _server;

    public LogoServerTests() => _server = new LogoServer(_folder.Folder);

    public void Dispose()
    {
        _host.Dispose();
        _server.Dispose();
        _folder.Dispose();
    }

    [Theory]
    [InlineData(250, SKEncodedImageFormat.Png), InlineData(20, SKEncodedImageFormat.Jpeg)]
    public void APictureComesBackAsItWasSent(int side, SKEncodedImageFormat format)
    {
        var picture = Draw(side, format);
        Assert.DoesNotContain("text", Send("api/players/7/changeLogo", picture).Text);
        Assert.Equal(picture, Ask("players/7.jpg").Bytes);
        Assert.Equal(404, Ask("clans/7.jpg").Status);
    }

    [Fact]
    public void WhatIsNoFittingPictureIsRefused()
    {
        var damaged = Draw(30, SKEncodedImageFormat.Png);
        damaged[^20] ^= 1;
        Assert.Contains("251 x 251", Send("api/clans/7/logo", Draw(251, SKEncodedImageFormat.Jpeg)).Text);
        Assert.All([damaged, "hello"u8.ToArray(), []], file => Assert.Contains("no picture", Send("api/clans/7/logo", file).Text));
        Assert.All(["clans/7.jpg", "clans/../../7.jpg", "api/clans/7/logo"], path => Assert.Equal(404, Ask(path).Status));
        Assert.NotNull(Send("api/clans/7/logo", new byte[2 << 20]).Error);
    }

    private HttpRequest Send(string path, byte[] file) =>
        Wait(new HttpRequest(_server.Address + path) { Form = new HttpForm().Add("x", "y").AddFile("file", "me.png", file) });

    private HttpRequest Ask(string path) => Wait(new HttpRequest(_server.Address + path));

    private HttpRequest Wait(HttpRequest request)
    {
        request.Send();
        _host.Await(() => request.IsOver, "the server answered");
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

/*
 * Checks how Image fetches pictures over HTTP, shares them through TextureManager and falls back
 * when there is nothing to show. A local TestWebServer serves the files and records the requests,
 * so a test can tell a download from a cached picture. Loading ends in some later frame, which is
 * why the tests wait with Await before they look at the sprite.
 */
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Game.Tests.Core;

public sealed class PictureTests : IDisposable
{
    private readonly TestHost _test = new();
    private readonly TestWebServer _server = new();

    public void Dispose()
    {
        _test.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void OneDownloadServesEverybodyUntilThePicturesAreForgotten()
    {
        _server.Files["wide.png"] = Draw(300, 200);
        var (whole, square) = (NewImage(), NewImage());
        whole.LoadImage(_server.Address + "wide.png");
        square.LoadImage(_server.Address + "wide.png", square: true);
        _test.Await(() => whole.Sprite != null && square.Sprite != null, "both have their picture");
        // The square is cut from the middle of the same picture: (300 - 200) / 2 = 50 is its left
        // edge.
        Assert.Equal((new Rect(0, 0, 300, 200), new Rect(50, 0, 200, 200)), (whole.Sprite!.Area, square.Sprite!.Area));

        var later = NewImage();
        later.LoadImage(_server.Address + "wide.png");
        // No frame passes between the request and this check, so a picture already held must be
        // set within LoadImage itself.
        Assert.Equal(whole.Sprite, later.Sprite);
        Assert.Single(_server.Requests);

        TextureManager.Get().Clear();
        later.LoadImage(_server.Address + "wide.png");
        // After Clear the old sprite may not linger while the second download runs.
        Assert.Null(later.Sprite);
        _test.Await(() => later.Sprite != null, "it was loaded again");
        Assert.Equal(2, _server.Requests.Count);
    }

    [Fact]
    public void OnlyWhatWasAskedForLastIsShown()
    {
        (_server.Files["a.png"], _server.Files["b.png"]) = (Draw(10, 10), Draw(20, 20));
        var image = NewImage();
        var heard = new List<float>();
        // Holding the answers back keeps all the requests open at once, so that old and new ones
        // overlap.
        _server.Pause();
        image.LoadImage(_server.Address + "a.png", callback: sprite => heard.Add(sprite!.Area.Width));
        image.LoadImage(_server.Address + "b.png", callback: sprite => heard.Add(sprite!.Area.Width));
        _test.Await(() => _server.Requests.Count == 2, "both were asked for");
        TextureManager.Get().Clear(); // the answers to come are older than this
        image.LoadImage(_server.Address + "a.png", callback: sprite => heard.Add(sprite!.Area.Width));
        image.LoadImage(_server.Address + "b.png", callback: sprite => heard.Add(sprite!.Area.Width));
        _server.Resume();
        _test.Await(() => heard.Count > 0 && _server.Requests.Count == 4, "both were asked for again, and the picture came");
        // Four callbacks were handed over, but only the last one, for the 20 pixel wide b.png, may
        // be heard.
        Assert.Equal([20f], heard);
    }

    [Theory]
    [InlineData("missing.png")]
    [InlineData("text.png")]
    [InlineData("huge.png")]
    [InlineData("")]
    [InlineData("/etc/passwd")]
    [InlineData("file:///etc/passwd")]
    public void WhatCannotBeShownIsReplaced(string address)
    {
        _server.Files["text.png"] = "no picture"u8.ToArray();
        // This is a valid PNG, so it is its width of 5000 that gets it refused.
        _server.Files["huge.png"] = Draw(5000, 1);
        var (waiting, failed) = (Sprite(1), Sprite(2));
        var image = NewImage();
        Sprite? heard = null;
        image.LoadImage(
            address.EndsWith(".png") ? _server.Address + address : address,
            loadingSprite: waiting,
            failSprite: failed,
            callback: sprite => heard = sprite
        );
        // An empty address fails within the call, while every other one shows the waiting sprite
        // until its attempt ends.
        Assert.Equal(address == "" ? failed : waiting, image.Sprite);
        _test.Await(() => heard != null, "the attempt ended");
        Assert.Equal((failed, failed), (heard, image.Sprite));
    }

    private static Image NewImage() => GameObject.CreateRectangle("image").AddComponent<Image>();

    private static Sprite Sprite(int size) => new(ImageTexture.Decode(Draw(size, size))!);

    private static byte[] Draw(int width, int height)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        surface.Canvas.Clear(SKColors.Coral);
        using var image = surface.Snapshot();
        return image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}

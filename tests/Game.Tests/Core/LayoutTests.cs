/*
 * Checks how layout components fit a rectangle to screens of different shapes. Lay starts a host
 * with the given screen size, puts one component of the wanted type on a canvas, lets the test set
 * it up, steps once and returns the rectangle for the assertions.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Tests.Core;

public class LayoutTests
{
    /// <summary>
    /// The measure is a screen of 16:9. At 1700 × 1000 the scale is 1.7 / (16 / 9) = 0.95625. An
    /// exceptSize is taken off both widths: (1440 - 240) / (1920 - 240). At 1776 × 1000 the missing
    /// 0.1 % is let pass and the scale stays 1.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, 0, 1)]
    [InlineData(1776, 1000, 0, 1)]
    [InlineData(1700, 1000, 0, 0.95625f)]
    [InlineData(1440, 1080, 0, 0.75f)]
    [InlineData(1440, 1080, 240, 1200 / 1680f)]
    [InlineData(1080, 1440, 0, 1)] // upright it is switched off
    public void WhatIsTooLongForTheScreenShrinks(int width, int height, float exceptSize, float scale) =>
        Assert.Equal(scale, Lay<AutoSizeLayout>(width, height, layout => layout.exceptSize = exceptSize).LocalScale.X, 4);

    /// <summary>
    /// The box is widened by as much as it shrinks: 1920 × 0.75 = 1440, the width of the screen.
    /// </summary>
    [Theory]
    [InlineData(1440, 1080, 1920, 0.75f)]
    [InlineData(2400, 1080, 2400, 1)]
    [InlineData(1080, 1920, 1080, 1)]
    public void ABoxKeepsRoomForAWideLayout(int width, int height, float boxWidth, float scale)
    {
        var box = Lay<SuperLayoutRatioFitter>(width, height, static _ => { });
        Assert.Equal((boxWidth, scale), (box.Width, box.LocalScale.X));
    }

    [Theory]
    [InlineData(2400, 1080, 1)]
    [InlineData(2048, 1536, 2)]
    [InlineData(1080, 1920, 50)] // there is no place for it
    public void NarrowScreensHavePlacesOfTheirOwn(int width, int height, float place) =>
        Assert.Equal(place, Lay<SuperLayoutElement>(width, height, layout =>
            {
                layout.supportNarrowRatio = true;
                (layout.landscapeData, layout.landscapeData2) = (At(1), At(2));
            }).AnchoredPosition.X);

    [Theory]
    [InlineData(1000, 500, 1000)]
    [InlineData(500, 800, 800)]
    public void ABackgroundCoversTheScreenWithWhatIsPinnedToIt(int width, int height, float side)
    {
        RectTransform pinned = null!;
        var shown = Lay<BackgroundCover>(width, height, cover =>
        {
            cover.GameObject.AddComponent<Image>().Sprite = new Sprite(ImageTexture.FromPixels(1, [Color.White]));
            var pin = GameObject.CreateRectangle("pin", cover.Transform.Parent).AddComponent<BackgroundCoverPosition>();
            (pin.cover, pin.posX, pin.posY) = (cover, 0.25f, -0.5f);
            pinned = pin.GameObject.Rectangle!;
        });
        // The square picture takes the longer side of the screen. For 1000 × 500 it is 1000 wide
        // and high, and the pin lies at 0.25 × 1000 = 250 and -0.5 × 1000 = -500.
        Assert.Equal((new Vector2(side), new Vector2(side / 4, -side / 2)), (shown.Size, pinned.AnchoredPosition));
    }

    private static SuperLayoutControl At(float x) => new() { anchoredPosition = new(x, 0) };

    private static RectTransform Lay<T>(int width, int height, Action<T> setUp)
        where T : Component, new()
    {
        using var test = new TestHost(new HostOptions { Size = new Size(width, height) });
        var canvas = GameObject.CreateRectangle("canvas");
        // The reference equals the screen, so sizes on the canvas can be compared with pixels.
        canvas.AddComponent<Canvas>().Reference = new(width, height);
        var laid = GameObject.CreateRectangle("laid", canvas.Transform);
        // The 50 shows whether a component has left the position alone, as the upright case of
        // SuperLayoutElement expects.
        laid.Rectangle!.AnchoredPosition = new(50, 0);
        setUp(laid.AddComponent<T>());
        test.Step();
        return laid.Rectangle;
    }
}

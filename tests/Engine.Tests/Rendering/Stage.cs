/*
 * Gives the rendering tests a host that draws into memory, with a black background to compare
 * colours against. The constructor starts the host and then adds the camera; a test places boxes
 * or templates, calls Step to run frames and reads the outcome with Look or Pixels. Disposing the
 * stage disposes the host.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;
using SkiaSharp;

namespace Hubbub.Engine.Tests.Rendering;

/// <summary>A small picture with a camera at the origin that looks north, and boxes that shine in exactly their colour.</summary>
public sealed class Stage : IDisposable
{
    public const int Width = 60,
        Height = 40;

    private readonly TestHost _test;

    public Stage(params string[] contentFolders)
    {
        _test = new TestHost(
            new HostOptions
            {
                Display = new OffscreenDisplay(new Size(Width, Height), drawsEveryFrame: true),
                ContentRoots = [.. contentFolders, TestContent.Shipped],
            }
        );
        Camera = new GameObject("camera").AddComponent<Camera>();
        Camera.Backdrop = Backdrop.Color;
        Camera.Background = Color.Black;
    }

    public Camera Camera { get; }
    public Host Host => _test.Host;
    public Renderer Renderer => _test.Host.Renderer;

    public static BlockModel AddBox(string color, Vector3 at, float size = 1)
    {
        var model = new GameObject(color).AddComponent<BlockModel>();
        // The box is lowered by half its size, so that its centre and not its underside lies at
        // the given position. A box of size 1 reaches from -0.5 to 0.5 around it.
        model.Boxes.Add(
            new ModelBox
            {
                Color = Color.Parse(color),
                Size = new Vector3(size),
                At = new Vector3(0, -size / 2, 0),
                Glow = true,
                Round = 0,
            }
        );
        model.Transform.Position = at;
        return model;
    }

    public void Step(int frames = 1) => _test.Step(frames);

    public void ExpectError(string part) => _test.ExpectError(part);

    /// <summary>
    /// The colour in the middle of each field when the picture is cut into so many columns and rows, the upper ones first.
    /// </summary>
    public string[] Look(int columns, int rows)
    {
        using var picture = Renderer.CapturePicture();
        using var pixels = SKBitmap.FromImage(picture);
        // Multiplying before dividing keeps whole numbers exact: three columns are read at x 10,
        // 30 and 50, two rows at y 10 and 30. The positions come from Width and Height, so the
        // display must still have its first size.
        return
        [
            .. from row in Enumerable.Range(0, rows)
            from column in Enumerable.Range(0, columns)
            let color = pixels.GetPixel((column * 2 + 1) * Width / columns / 2, (row * 2 + 1) * Height / rows / 2)
            select $"#{color.Red:X2}{color.Green:X2}{color.Blue:X2}",
        ];
    }

    /// <summary>
    /// The raw bytes of the whole picture, for tests that ask whether anything at all has changed.
    /// </summary>
    public byte[] Pixels()
    {
        using var picture = Renderer.CapturePicture();
        using var pixels = SKBitmap.FromImage(picture);
        return pixels.Bytes;
    }

    public void Dispose() => _test.Dispose();
}

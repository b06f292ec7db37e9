using System.Numerics;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Graphics;
using Hubbub.Engine.Rendering.Models;
using SkiaSharp;

namespace Hubbub.Bench;

/// <summary>Programs that show the game's window with next to nothing in it: no start can be quicker or smaller than theirs.</summary>
internal static class Floors
{
    public const string Runtime = "the runtime alone",
        EmptyWindow = "an empty window",
        Plate = "a painted plate",
        Word = "a painted word",
        OneBox = "one box in the sun";

    public static void Show(string name)
    {
        if (name == Runtime)
            Thread.Sleep(Timeout.Infinite);
        var window = new WindowDisplay(name, new Size(1280, 720));
        if (name == EmptyWindow)
            ShowColor(window);
        else if (name == OneBox)
            ShowBox(window);
        else
            ShowPainting(window, name == Word ? "Hubbub" : "");
    }

    private static void ShowColor(WindowDisplay window)
    {
        var gl = new GL(window.Graphics.FindFunction);
        var input = new InputState();
        gl.ClearColor(1, 1, 1, 1);
        while (!window.IsCloseRequested)
        {
            gl.Clear(ClearBufferMask.ColorBufferBit);
            window.Present();
            window.CollectEvents(input);
            Thread.Sleep(15);
        }
        window.Dispose();
    }

    private static void ShowPainting(WindowDisplay window, string word)
    {
        using var device = new GraphicsDevice(window.Graphics);
        using var screen = new GRBackendRenderTarget(1280, 720, 0, 0, new GRGlFramebufferInfo(0, (uint)InternalFormat.Rgba8));
        using var surface = SKSurface.Create(device.Skia, screen, SKColorType.Rgba8888);
        using var paint = new SKPaint { IsAntialias = true };
        var input = new InputState();
        while (!window.IsCloseRequested)
        {
            surface.Canvas.Clear(SKColors.White);
            surface.Canvas.DrawRoundRect(100, 100, 600, 200, 40, 40, paint);
            if (word != "")
            {
                using var font = new SKFont(SKFontManager.Default.MatchFamily("NanumSquareRound"), 60);
                surface.Canvas.DrawText(word, 100, 500, SKTextAlign.Left, font, paint);
            }
            device.Skia.Flush();
            window.Present();
            window.CollectEvents(input);
            Thread.Sleep(15);
        }
        window.Dispose();
    }

    private static void ShowBox(WindowDisplay window)
    {
        using var host = new Host(
            new HostOptions { Display = window, ContentRoots = ContentLibrary.FoldersAbove(AppContext.BaseDirectory) }
        );
        using var scope = host.Enter();
        new GameObject("camera").AddComponent<Camera>();
        var box = new ModelBox { Size = Vector3.One, At = new Vector3(0, -1, 4) };
        new GameObject("box").AddComponent<BlockModel>().Boxes.Add(box);
        host.Run();
    }
}

using System.Numerics;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;
using Silk.NET.OpenGL;

namespace Hubbub.Bench;

/// <summary>Programs that show the game's window with next to nothing in it: no start can be quicker or smaller than theirs.</summary>
internal static class Floors
{
    public const string EmptyWindow = "an empty window",
        OneBox = "one box in the sun";

    public static void Show(string name)
    {
        var window = new WindowDisplay(name, new Size(1280, 720));
        if (name == EmptyWindow)
            ShowColor(window);
        else
            ShowBox(window);
    }

    private static void ShowColor(WindowDisplay window)
    {
        using var gl = GL.GetApi(window.Graphics.FindFunction);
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

/*
 * Times three ways to draw the same square, first empty and then with a crowd. Measure builds a
 * fresh host for each row, lets it draw one frame, makes a BareFrame of that and hands all three
 * to Race.Run in the order of the header's columns.
 */
using System.Numerics;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Bench;

/// <summary>Whole frames of a host beside the bare drawing of the same meshes, and frames in which nothing happens.</summary>
internal static class DrawingTopic
{
    private const float Frame = 1 / 60f;

    public static void Run()
    {
        Race.Header("one frame, 1280 x 720", "bare OpenGL", "the host", "the host, nothing changes");
        Measure("Hubbub Square", _ => { });
        Measure("and 200 people running about", crowd =>
        {
            for (int i = 0; i < 200; i++)
            {
                // Ten rows of twenty: the first person stands at x -9.5, z 5 and the last at x
                // 9.5, z -4. The division of whole numbers gives the row.
                var person = Template.Create("Models/Cast/" + new[] { "Pip", "Bao", "Mina", "Grub" }[i % 4], crowd);
                person.Transform.Position = new Vector3(i % 20 - 9.5f, 0, 5 - i / 20);
            }
        });
    }

    private static void Measure(string row, Action<Transform> fill)
    {
        using var host = new Host(
            new HostOptions
            {
                Display = new OffscreenDisplay(new Size(1280, 720), drawsEveryFrame: true),
                ContentRoots = ContentLibrary.FoldersAbove(AppContext.BaseDirectory),
                ComponentAssemblies = GameSetup.ComponentAssemblies,
            }
        );
        GameLayers.Define();
        Template.Create("Maps/Square");
        var crowd = new GameObject("crowd").Transform;
        fill(crowd);
        var camera = new GameObject("camera").AddComponent<Camera>().Transform;
        (camera.Position, camera.Euler) = (new Vector3(0.4f, 4.2f, 13.4f), new Vector3(7, 184, 0));
        // BareFrame notes what this frame has set up, so the step must come before it and after
        // the scene is filled.
        host.Step(Frame);

        var bare = new BareFrame(host);
        var gl = host.Renderer.Device!.Gl;
        Race.Run(
            $"{row}: {bare.Meshes} meshes",
            () =>
            {
                bare.Draw();
                // Waits until OpenGL is done, so that the time includes the drawing and not just
                // the calls.
                gl.Finish();
            },
            () =>
            {
                // A tiny shift of the camera and one degree for each person leave the load the
                // same, but give the host changes to work through.
                camera.LocalPosition += new Vector3(1e-4f, 0, 0);
                for (int i = 0; i < crowd.Children.Count; i++)
                    crowd.Children[i].LocalEuler += Vector3.UnitY;
                host.Step(Frame);
                gl.Finish();
            },
            () => host.Step(Frame)
        );
    }
}

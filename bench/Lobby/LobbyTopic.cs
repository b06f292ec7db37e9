/*
 * Compares frames of an idle lobby with those of its bare square and with those of a lobby on a
 * headless display. All three hosts are opened and warmed up before the race, so loading is not
 * timed. They live side by side in one process, which is why OpenLobby must enter its own host
 * while it prepares it. The two hosts that draw end each frame with Gl.Finish, so that the time
 * includes the drawing that was asked for.
 */
using System.Numerics;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Workshop;

namespace Hubbub.Bench;

/// <summary>The lobby while nobody touches it: three figures and two pigeons move, one button breathes.</summary>
internal static class LobbyTopic
{
    private const float Frame = 1 / 60f;

    private static readonly Size Screen = new(1280, 720);

    public static void Run()
    {
        using var square = OpenSquare(out var camera);
        using var lobby = OpenLobby(new OffscreenDisplay(Screen, drawsEveryFrame: true));
        using var silent = OpenLobby(new HeadlessDisplay(Screen));
        Race.Header("one frame, 1280 x 720", "the empty square", "the idle lobby on it", "the same without drawing");
        Race.Run(
            "Hubbub Square",
            () =>
            {
                // A tiny shift, 0.1 after a thousand frames, which makes every view differ from
                // the last without changing what is seen.
                camera.LocalPosition += new Vector3(1e-4f, 0, 0);
                square.Step(Frame);
                square.Renderer.Device!.Gl.Finish();
            },
            () =>
            {
                lobby.Host.Step(Frame);
                lobby.Host.Renderer.Device!.Gl.Finish();
            },
            () => silent.Host.Step(Frame)
        );
    }

    private static Host OpenSquare(out Transform camera)
    {
        var host = new Host(
            new HostOptions
            {
                Display = new OffscreenDisplay(Screen, drawsEveryFrame: true),
                ContentRoots = ContentLibrary.FoldersAbove(AppContext.BaseDirectory),
                ComponentAssemblies = GameSetup.ComponentAssemblies,
            }
        );
        Template.Create("Maps/Square");
        camera = new GameObject("camera").AddComponent<Camera>().Transform;
        (camera.Position, camera.Euler) = (new Vector3(-0.5f, 2.25f, 13.2f), new Vector3(6, 177, 0));
        // Takes the costs of the first frame out of the race.
        host.Step(Frame);
        return host;
    }

    private static Preview OpenLobby(IDisplay display)
    {
        var preview = new Preview(new HostOptions { Display = display });
        using var _ = preview.Host.Enter(); // another host is current until then
        // Signing in and the five seconds of settling need no pictures; drawing is switched on
        // again just before the race.
        preview.Host.Renderer.SkipsFrames = true;
        preview.EnterLobby();
        preview.Test.StepSeconds(5);
        preview.Host.Renderer.SkipsFrames = false;
        return preview;
    }
}

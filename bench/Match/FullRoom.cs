/*
 * Brings a player into a full room on the local server and then lets the caller advance server,
 * links and client separately, so that each can be measured alone. The constructor must set the
 * connector before it enters the lobby, since all traffic is to run through Network. It leaves
 * SkipsFrames on, so a caller who wants pictures has to switch it off. WaitForARound carries the
 * match over the gap between two rounds.
 */
using System.Runtime.CompilerServices;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Services;
using Hubbub.LocalServer;
using Hubbub.LocalServer.Rooms;
using Hubbub.Shared;
using Hubbub.Workshop;

namespace Hubbub.Bench;

/// <summary>The real scene of a match against the local server and its bots, with a player who runs in circles and strikes.</summary>
internal sealed class FullRoom : IDisposable
{
    /// <summary>
    /// At 0.7 degrees a frame a full circle takes about 514 frames, or 8.6 seconds.
    /// </summary>
    private const float Frame = 1 / 60f,
        DegreesAFrame = 0.7f,
        Pitch = 12;
    private const int FramesBetweenBlows = 90;

    private readonly Preview _preview;
    private int _frames;

    public FullRoom(int mode, int units, IAudioDevice? loudspeaker = null)
    {
        var display = new OffscreenDisplay(new Size(1280, 720), drawsEveryFrame: true);
        _preview = new Preview(new HostOptions { Display = display, AudioDevice = loudspeaker });
        Host.Renderer.SkipsFrames = true;
        var server = _preview.Server.Server;
        Network = new DirectNetwork(port => server.Welcome(port == PreparedServer.WorldPort ? ServerKind.World : ServerKind.Edge));
        Client.Connector = Network;
        // The waits below step through Test, and without this no bytes would arrive during them.
        // StepClient steps the host directly and relies on StepLinks instead.
        _preview.Test.Stepping += _ => Network.Deliver();
        _preview.EnterLobby();
        Preferences.Set(Ingameguide.Key, 1);

        var usual = Mode.Find(mode)!;
        // The copy changes only this room: it has as many places as wanted and a single map, so
        // each run plays on the same one.
        var room = server.Hall.Open(usual with { MaxPlayers = units, Maps = [usual.Maps[0]] }, "Full house");
        server.Hall.Enter(room, _preview.Server.Player);
        server.Hall.Fill(room, units);
        GameManager.Get().JoinRoom(room.Record.id);
        _preview.Test.StepUntil(() => MyPlayerUnit.Get() != null, "the player stood in the field", seconds: 30);
        WaitForARound();
    }

    public Host Host => _preview.Host;
    public DirectNetwork Network { get; }

    private static bool IsPlaying => Game.Matches.Room.Get()!.state == Game.Matches.Room.State.PLAYING;

    /// <summary>Skips the result and the pause, when a round has ended.</summary>
    public void WaitForARound()
    {
        // Returns at once during a round, so it can be called before any frame.
        if (IsPlaying)
            return;
        bool skipped = Host.Renderer.SkipsFrames;
        Host.Renderer.SkipsFrames = true;
        _preview.Server.StartMatch();
        _preview.Test.StepUntil(() => IsPlaying, "a round had begun", seconds: 90);
        _preview.CloseAll();
        // No release follows here, so the key stays down and the player keeps running.
        Host.Input.Post(InputEvent.KeyDown(Key.W));
        Host.Renderer.SkipsFrames = skipped;
    }

    // The three stay methods of their own, so that a profiler tells them apart.
    [MethodImpl(MethodImplOptions.NoInlining)]
    public void StepServer() => _preview.Server.Step(Frame);

    [MethodImpl(MethodImplOptions.NoInlining)]
    public void StepLinks() => Network.Deliver();

    [MethodImpl(MethodImplOptions.NoInlining)]
    public void StepClient()
    {
        _frames++;
        var middle = new System.Numerics.Vector2(Host.Display.Size.Width, Host.Display.Size.Height) / 2;
        // Pressed on frame 90 and released on 91, then again on 180 and 181.
        if (_frames % FramesBetweenBlows == 0)
            Host.Input.Post(InputEvent.MouseDown(middle));
        else if (_frames % FramesBetweenBlows == 1)
            Host.Input.Post(InputEvent.MouseUp(middle));
        // Sets the view outright: frame 600 gives 420 degrees, which wraps to 60. Without a unit
        // nothing happens.
        MyPlayerUnit.Get()?.starter.FPSmotor.Reset(_frames * DegreesAFrame % 360, Pitch);
        _preview.Test.Calendar.Advance(Frame);
        Host.Step(Frame);
    }

    public void Dispose() => _preview.Dispose();
}

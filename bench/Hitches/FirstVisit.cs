/*
 * Plays a scripted session from guest sign-in through the lobby's windows, a match and back, and
 * prints a tab-separated line for each action. Measure clears the shared totals, lets Step run the
 * action inside one frame, waits out further frames, and reads the totals before it closes what
 * the action opened. Step adds to those totals only while _isCovered is false. The order in Play
 * matters: the menus need the lobby scene, and the blow and the throw need a started match.
 */
using System.Diagnostics;
using System.Runtime;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Services;
using Hubbub.Workshop;
using network;

namespace Hubbub.Bench;

/// <summary>
/// A player who has just started the game and does everything twice, in real time. Prints a line for each thing: its name, the longest
/// frame of the first and of the second time, and how many methods the game's thread had to compile the first time.
/// </summary>
internal sealed class FirstVisit : IDisposable
{
    /// <summary>
    /// Game seconds for each step; Step also uses it as the real time that a frame should fill.
    /// </summary>
    private const float Frame = 1 / 60f;
    /// <summary>
    /// Game seconds, summed frame by frame, so WaitUntil gives up after about 2,700 steps and not
    /// by the wall clock.
    /// </summary>
    private const float LongestWait = 45;

    private readonly Preview _preview = new(new HostOptions { Display = new OffscreenDisplay(new Size(1280, 720), drawsEveryFrame: true) });
    /// <summary>
    /// Milliseconds of the thread's processor time, for the worst uncovered frame since Measure
    /// last cleared it.
    /// </summary>
    private double _longest;
    private long _compiled;
    private bool _isCovered;

    private static GameManager Game => GameManager.Get();
    /// <summary>
    /// Looked up at each use, so the lambdas in Play reach the lobby that exists when they run,
    /// also after the match has replaced the scene.
    /// </summary>
    private static Lobby_Main_Manager Menus => Scene_NewLobby.instance!.Main_Manager;

    public void Play()
    {
        using var dry = new DryDrawing(_preview.Host);
        _preview.Host.RunsInRealTime = true;
        SignIn();
        Twice("lobby", () => Game.scene!.GoScene(Scenes.Lobby, forced: true), seconds: 3);
        Twice("shop", () => Menus.BottomMenu.OnClickToShop());
        Twice("mode picker", () => Menus.BottomMenu.OnClickToPlayGame());
        Twice("bag", () => Menus.BottomMenu.OnClickToInventory());
        Twice("events", () => Menus.LeftMenu.OnClickToEvent());
        Twice("missions", () => Menus.BottomMenu.OnClickToMission());
        Twice("clan", () => Menus.BottomMenu.OnClickToClan());
        Twice("upgrades", () => Menus.BottomMenu.OnClickToTraitsUpgrade());

        // Kept until the end of Play, because the second join is possible only after the match has
        // been played and left.
        var first = Measure(JoinRoom, seconds: 3);
        _preview.Server.StartMatch();
        WaitUntil(() => Room.Get()!.isStarted);
        Wait(1);
        // Two seconds, because the second key is pressed one second after the first.
        Twice("blow and throw", StrikeAndThrow, seconds: 2);
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        Wait(2);

        // A new scene has an empty pool: this is what a window costs when nothing but its objects is new.
        Twice("shop, after a match", () => Menus.BottomMenu.OnClickToShop());
        Twice("mode picker, after a match", () => Menus.BottomMenu.OnClickToPlayGame());
        Twice("bag, after a match", () => Menus.BottomMenu.OnClickToInventory());
        Print("entering a match", first, Measure(JoinRoom, seconds: 3));
    }

    public void Dispose() => _preview.Dispose();

    private void SignIn()
    {
        _ = _preview.Server;
        // The login scene is loaded only after these three are set, so that it finds a guest
        // account and the address of the prepared server.
        Preferences.Set(Constants.Key.LOGIN_TYPE, (int)LoginType.GUEST);
        Preferences.Set(Constants.Key.GUEST_SNS_ID, PreparedServer.Account);
        Preferences.Set(Constants.Key.GUEST_SERVER, PreparedServer.Address);
        _preview.Host.Scenes.Load(Scenes.Login);
        WaitUntil(() => Game.scene is Scene_Login { Complete: true });
        // The key contains the player's id, which is known only once the login is complete.
        Preferences.Set($"Lobby_Tutorial_Clear_{MyPlayer.Get()!.id}", 1);
        Wait(1);
    }

    private void JoinRoom()
    {
        const int mode = RoomMode.ZOMBIE_INFECTION;
        Game.JoinRoom(_preview.Server.OpenRoom(mode, PreparedServer.MapsOf(mode)[0]));
    }

    private void StrikeAndThrow()
    {
        // F goes down at 0 and up at 0.1, Q goes down at 1 and up at 1.1.
        Press(Key.F, after: 0);
        Press(Key.Q, after: 1);

        void Press(Key key, float after)
        {
            _preview.Host.Dispatcher.Post(() => _preview.Host.Input.Post(InputEvent.KeyDown(key)), after);
            _preview.Host.Dispatcher.Post(() => _preview.Host.Input.Post(InputEvent.KeyUp(key)), after + 0.1);
        }
    }

    /// <summary>
    /// C# evaluates arguments from left to right, so the first Measure really is the first time.
    /// </summary>
    private void Twice(string name, Action act, float seconds = 1) => Print(name, Measure(act, seconds), Measure(act, seconds));

    /// <summary>
    /// HitchesTopic reads these columns by position: 0 is the name, 1 and 2 are the frames, 3 is
    /// the count of methods.
    /// </summary>
    private static void Print(string name, (double Longest, long Compiled) first, (double Longest, long Compiled) second) =>
        Console.WriteLine($"{name}\t{first.Longest:0.0}\t{second.Longest:0.0}\t{first.Compiled}");

    private (double Longest, long Compiled) Measure(Action act, float seconds)
    {
        _longest = 0;
        _compiled = 0;
        Step(act);
        Wait(seconds);
        // Copied before the closing below, whose frames still add to the fields but must not count
        // for this action.
        var measured = (_longest, _compiled);
        _preview.CloseAll();
        _preview.Host.Objects.FindFirst<Popup_Events>()?.Hide(null);
        Wait(0.5f);
        return measured;
    }

    private void Wait(float seconds)
    {
        for (float passed = 0; passed < seconds; passed += Frame)
            Step(null);
    }

    private void WaitUntil(Func<bool> condition)
    {
        // The condition is tested before the first step, so one that already holds costs no frame.
        for (float passed = 0; !condition(); passed += Frame)
        {
            if (passed > LongestWait)
                throw new TimeoutException("The game does not go on.");
            Step(null);
        }
    }

    /// <summary>Neither the server's share of a frame counts, nor a frame behind the loading cover or a closed curtain.</summary>
    private void Step(Action? act)
    {
        long began = Stopwatch.GetTimestamp();
        // Runs before the clock and the count of methods are read, which keeps its cost out of
        // both.
        _preview.Test.StepSurroundings(Frame);
        long drawn = _preview.Host.Renderer.DrawnFrames;
        // Taken before the step, since the step may change the scene and the curtain to check is
        // that of the old one.
        var scene = Game.scene;
        long compiled = JitInfo.GetCompiledMethodCount(currentThread: true);
        double start = ThreadTime.Milliseconds;
        if (act != null)
        {
            // Posted and not called here, so that it runs within Host.Step and its cost falls into
            // the measured span.
            _preview.Host.Dispatcher.Post(act); // a click is a part of its frame
            _preview.Host.Input.Post(InputEvent.MouseMove(default)); // a menu that is left alone gives back memory
        }
        _preview.Host.Step(Frame);
        double took = ThreadTime.Milliseconds - start;
        // This is the state after the last drawn frame, so the frame that brings up a cover still
        // counts and the one that removes it does not.
        if (!_isCovered)
        {
            _longest = Math.Max(_longest, took);
            _compiled += JitInfo.GetCompiledMethodCount(currentThread: true) - compiled;
        }
        if (_preview.Host.Renderer.DrawnFrames > drawn)
            _isCovered = Game.IsLoadingShown || HasClosedCurtain(scene); // until then the player still looks at the last picture
        // Fills the rest of the frame: after 5 ms it sleeps 11 of the 16.7 ms, and after 20 ms the
        // negative rest becomes 0.
        Thread.Sleep(Math.Max(0, (int)(Frame * 1000 - Stopwatch.GetElapsedTime(began).TotalMilliseconds)));
    }

    private static bool HasClosedCurtain(Scene_Base? scene)
    {
        var curtain = scene switch
        {
            Scene_NewLobby lobby => lobby.Map_Manager.imgTransition,
            Scene_Game match => match.map.imgTransition,
            _ => null,
        };
        // A curtain that is still fading, say at 0.5, does not count as closed, and neither does a
        // scene without one.
        return curtain is { Alpha: 1, GameObject.ActiveInHierarchy: true };
    }
}

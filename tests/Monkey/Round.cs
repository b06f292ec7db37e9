using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Monkey;

/// <summary>One life of the game: it starts somewhere, is played at random, and must in the end lead back to the lobby.</summary>
internal sealed class Round
{
    public const int MaxSteps = 300;

    /// <summary>Visits all begin at the same place, so a new start brings little.</summary>
    public const int MaxStepsOfVisits = 900;

    /// <summary>In seconds; longer than any time limit of the client.</summary>
    private const float LongestCover = 120;

    /// <summary>Until it is told that a reply will not come.</summary>
    private const float LongestSilence = 20;

    /// <summary>From the lobby into the room where the player was.</summary>
    private const float LongestWayBack = 3;

    private const int RarityOfLosses = 150;

    private const int StepsBetweenLooks = 10,
        TriesToLeave = 200,
        MaxPopups = 20,
        RarityOfFailures = 12,
        MessagesOfStorm = 20;

    /// <summary>In milliseconds. A step may load a scene.</summary>
    private const int LongestWork = 4000;

    /// <summary>A new start has not heard what was said before.</summary>
    private readonly HashSet<string> _unknowable = [nameof(Panel_LobbyChat.prefabLine)];

    private readonly WorkClock _work = new();
    private readonly Preview _preview;
    private readonly Report _report;
    private readonly Random _random;
    private readonly RandomInput _hands;
    private OddConnector? _odd;
    private FatefulConnector? _fate;
    private Traces? _traces;
    private Scene_Base? _scene;
    private bool _isCutOff;

    private Round(Preview preview, int seed, Report report)
    {
        _preview = preview;
        _report = report;
        _random = new Random(seed);
        _hands = new RandomInput(preview, _random, report);
    }

    private Host Host => _preview.Host;
    private bool IsCovered => Host.Objects.FindFirst<Popup_Loading>() != null;

    /// <summary>Escape has nothing left to close, or the game is at its start.</summary>
    private bool IsOut => Host.IsQuitting || _scene is Scene_Login && !IsCovered;

    public static void Play(int seed, int steps, IReadOnlySet<string> options, Report report)
    {
        report.BeginRound(seed);
        var preview = new Preview(new HostOptions { LogSink = Hear }, seed);
        var before = report.Steps;
        using var traces = options.Contains("--paint") ? new Traces(preview.Host) : null;
        try
        {
            var round = new Round(preview, seed, report);
            if (traces != null)
                round.Watch(traces);
            if (options.Contains("--fate"))
                round.TemptFate();
            if (options.Contains("--visits"))
                round.PayVisits(steps);
            else
                round.Play(
                    steps,
                    options.Contains("--storm") ? MessagesOfStorm
                        : options.Contains("--odd") ? 1
                        : 0
                );
        }
        catch (Exception exception)
        {
            report.Fault($"The game ended.\n{exception}");
            if (report.Steps == before)
                report.BeginStep(); // a game that never starts must not be tried for ever
        }
        finally
        {
            preview.Host.Dispose();
            preview.EndServer();
        }

        void Hear(LogEntry entry)
        {
            if (entry.Level == LogLevel.Error)
                report.Fault(entry.ToString());
        }
    }

    private void Watch(Traces traces)
    {
        _traces = traces;
        _preview.Test.Stepping += _ => traces.Paint();
    }

    private void TemptFate()
    {
        _fate = new FatefulConnector(_preview.Server.Network) { Choose = Draw };
        _preview.Test.Stepping += _fate.Step;
        Client.Connector = _fate;

        // Most requests must succeed, or the screens behind them are never reached.
        Ending Draw(Packet reply)
        {
            if (reply.Open() is IReply { status: not StatusCode.SUCCESS } refusal)
                _report.Did($"{reply.type}: refused, {refusal.message}"); // perhaps it should not have been offered
            if (MyPlayer.Get() == null || _random.Next(RarityOfFailures) != 0)
                return Ending.Success;
            var ending = (Ending)_random.Next(1, 4);
            _report.Did($"{reply.type}: {ending}");
            if (reply.type == Packet.Type.ClearUnreadFriendResult)
                _unknowable.Add(nameof(Lobby_LeftMenu.objbadge_Chat)); // the server has done it all the same
            return ending;
        }
    }

    private void Play(int steps, int oddMessages)
    {
        if (oddMessages > 0)
            Client.Connector = _odd = new OddConnector(_preview.Server.Network, new Random(_random.Next()), _report);
        Start();
        _odd?.IsOn = true;
        for (var step = 0; step < steps && !Host.IsQuitting; step++)
        {
            _report.BeginStep();
            var worked = _work.Milliseconds;
            for (var i = 0; i < oddMessages; i++)
                _odd!.MaybePush();
            MaybeLoseConnection();
            _hands.DoAnything();
            LookForHarm(_work.Milliseconds - worked);
            if (!WaitOutCover())
                return;
            LookAround();
            if (oddMessages == 0 && step % StepsBetweenLooks == 0)
                LookAtMatch();
        }
        _odd?.IsOn = false;
        FindWayOut();
    }

    /// <summary>All from the same place. Time stands still, as nobody can follow what the server tells a player only when asked.</summary>
    private void PayVisits(int steps)
    {
        var place = _random.Next(4) == 0 ? Scenes.Rooms : Scenes.Lobby;
        // One opens with a service that the next start lacks, and what the other one shows is chosen in the bag behind it.
        var popups = FreshLook.Popups[Scenes.Lobby].Except([nameof(Popup_Ad_FreeGolds), nameof(Popup_Inventory_Info)]).ToArray();
        _preview.EnterLobby(place);
        for (var first = _report.Steps; _report.Steps < first + steps; )
        {
            _preview.IsTimeStopped = true;
            new Visit(_preview, _hands, _random, _report, _fate) { Interrupt = MaybeLoseConnection }.Pay(
                popups[_random.Next(popups.Length)]
            );
            _preview.IsTimeStopped = false;
            if (_isCutOff)
                _hands.Wait(LongestSilence); // it may take two tries
            _isCutOff = false;
            if (!WorldClient.Get().connected)
                _hands.Press(Key.Return); // soon after a sign-in the game does not try again by itself, and says so
            if (!WaitOutCover())
                return;
            LookAround();
            if (Host.IsQuitting || _scene is Scene_Login && !SignInAgain())
                return;
            if (!Host.Scenes.IsLoaded(place))
                _preview.ReturnToLobby(place);
            for (var popup = 0; popup < MaxPopups && GameManager.Get().HidePopup(); popup++)
                _hands.Wait(0.5f);
        }
        if (_fate != null)
        {
            _fate.IsHonest = true;
            _hands.Wait(LongestSilence);
        }
        _preview.CloseAll();
        if (place == Scenes.Rooms)
        {
            _preview.ReturnToLobby(Scenes.Lobby);
            _preview.ReturnToLobby(place); // with its first page, and without a filter
        }
        if (DialogKeys.Get().IsAnyOpen || _preview.Test.Errors.Count > 0)
            return;
        foreach (var lobby in new FreshLook(_preview).FindStaleLobby(place, ServerPushes.Nothing))
            if (lobby.Changes.Where(change => !_unknowable.Any(change.Contains)).ToList() is { Count: > 0 } changes)
                _report.Stale(place, changes);
        foreach (var forgotten in new FreshLook(_preview).FindForgotten())
            _report.Fault($"Not kept: {forgotten.Changes[0].Split(": ", 2)[^1]}\n{forgotten}"); // many screens show the same balance
    }

    /// <summary>Whatever is open just now.</summary>
    private void MaybeLoseConnection()
    {
        if (_fate == null || _random.Next(RarityOfLosses) != 0)
            return;
        _report.Did("the connection is lost");
        _preview.Server.Network.Break();
        _isCutOff = true;
    }

    /// <summary>Leads to a lobby, or back into the room where the player was.</summary>
    /// <returns>False for a player who has signed out.</returns>
    private bool SignInAgain()
    {
        for (
            var waited = 0f;
            waited < LongestSilence && GameManager.Get().scene is Scene_Login { Complete: false };
            waited += RandomInput.Frame
        )
            _hands.Wait(RandomInput.Frame);
        if (GameManager.Get().scene is not Scene_Login { Complete: true } start)
            return false;
        start.OpenLobby();
        for (var waited = 0f; waited < LongestSilence && GameManager.Get().scene is Scene_Login; waited += RandomInput.Frame)
            _hands.Wait(RandomInput.Frame);
        _hands.Wait(LongestWayBack);
        return GameManager.Get().scene is not Scene_Login && WaitOutCover();
    }

    private void Start()
    {
        var place = _random.Next(5);
        if (place >= 3)
        {
            var modes = PreparedServer.Modes.ToArray();
            var mode = modes[_random.Next(modes.Length)];
            _report.Did($"enter mode {mode}");
            _preview.EnterMatch(new RoomChoice(mode, IsWaiting: true));
        }
        else
            _preview.EnterLobby(place == 0 ? Scenes.Rooms : Scenes.Lobby);
    }

    private bool WaitOutCover()
    {
        for (var waited = 0f; IsCovered && !Host.IsQuitting; waited += RandomInput.Frame)
        {
            if (waited > LongestCover)
            {
                _report.Fault($"The cover stays over {string.Join(", ", OpenScreens())}.");
                return false;
            }
            _hands.Wait(RandomInput.Frame);
        }
        return true;
    }

    private void LookAround()
    {
        var scene = GameManager.Get().scene;
        if (scene != _scene && scene is Scene_Game)
            _report.Matches++;
        _scene = scene;
        foreach (var screen in OpenScreens())
            _report.Saw(screen);
    }

    /// <summary>Whatever the server has said and the window was like, the game goes on at its pace, and everything is somewhere.</summary>
    private void LookForHarm(long work)
    {
        if (work > LongestWork)
            _report.Fault($"The screen stood still.\nThis step took {work} ms.");
        if (_traces != null)
            _hands.Wait(RandomInput.Frame); // what changed at the end of a frame is laid out in the next
        if (GameManager.Get().scene == _scene && _traces?.Find() is { IsEmpty: false } trace) // a new scene still gets ready
            _report.Fault($"Painted anew, {string.Join(", ", OpenScreens())} looks otherwise at {trace}.");
        foreach (var thing in Host.Objects.FindAll<Component>())
            if (thing is MovableUnit or Camera && !float.IsFinite(thing.Transform.Position.LengthSquared()))
                _report.Fault($"A {thing.GetType().Name} is nowhere.\nIt stands at {thing.Transform.Position}.");
        foreach (var name in LostNumbers.Find(Host))
            _report.Fault($"{name} is no number, and will stay so.");
        var window = new Vector2(_preview.WindowSize.Width, _preview.WindowSize.Height);
        foreach (var canvas in Host.Objects.FindAll<Canvas>().Where(static canvas => canvas.Transform.Parent == null))
            if (Vector2.Distance(canvas.GameObject.Rectangle!.Size * canvas.Scale, window) > 1)
                _report.Fault($"A screen does not fit the window.\nThere are {string.Join(", ", OpenScreens())}.");
    }

    private void LookAtMatch()
    {
        if (Scene_Game.Get() is not { mapRoot: not null } || Hubbub.Game.Matches.Room.Get()?.isPlaying != true)
            return;
        foreach (var stale in MatchLook.FindStale(_preview.Test.Step))
            _report.Fault($"Not as fresh: {stale}");
    }

    /// <summary>Escape where that changes something, and any button where it does not or a question is asked.</summary>
    private void FindWayOut()
    {
        for (var tries = 0; tries < TriesToLeave; tries++)
        {
            if (!WaitOutCover())
                return;
            LookAround();
            if (IsOut)
                return;
            var before = OpenScreens();
            if (!before.Exists(static screen => screen is nameof(Popup_Alert) or nameof(Popup_MatchMenu) or nameof(Popup_Pause)))
                _hands.Press(Key.Escape); // which would only open and close these
            _hands.Wait(0.5f);
            if (before.SequenceEqual(OpenScreens()))
                _hands.ClickAnything();
            _hands.Wait(0.5f);
        }
        _report.Fault($"There is no way out of {string.Join(", ", OpenScreens())}.");
    }

    private List<string> OpenScreens() =>
        [
            .. Host
                .Objects.FindAll<Component>()
                .Where(static each => each is Scene_Base or UIPopup or UIPopup_Base)
                .Select(static each => each.GetType().Name),
        ];
}

using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.UI;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>
/// A match goes on while everything comes over its player that can. After each, and once a second, all that the player sees must look as if
/// it were new. The server sends no more than it must.
/// </summary>
internal sealed class InterruptedMatch
{
    private const float Frame = 0.05f;
    private const int SecondsOfEach = 3;
    private const float LongestReturn = 20;

    private readonly Preview _preview;
    private readonly Dictionary<string, string> _stale = [];

    public InterruptedMatch(Preview preview, int mode, bool repliesFirst)
    {
        _preview = preview;
        preview.Server.Network.Sparing = new SparingServer(repliesFirst);
        preview.EnterMatch(new RoomChoice(mode));
    }

    /// <summary>What looked otherwise than new, and when.</summary>
    public IReadOnlyCollection<string> Stale => [.. _stale.Select(static change => $"{change.Value}: {change.Key}")];

    private static bool GoesOn => Scene_Game.Get() is { room: var room } && (room.isPlaying || TestedModes.IsEndless(room.mode));

    /// <summary>Each interruption once, or until the match ends.</summary>
    public void Play()
    {
        foreach (var (name, begin, end) in Interruptions())
        {
            if (!GoesOn)
                return;
            begin();
            Look(name);
            end();
            Look($"after {name}");
        }
    }

    /// <summary>To the result, which a lost connection does not take away, and on to the next match.</summary>
    public void PlayToTheEnd()
    {
        if (!GoesOn || TestedModes.IsEndless(Scene_Game.Get()!.room.mode))
            return;
        _preview.PlayToTheResult();
        LoseConnection();
        if (Popup_GameResult.Open == null)
            _stale.Add("the result is missing", "after a lost connection");
        _preview.Test.StepSeconds(1);
        Popup_GameResult.Open?.OnNext();
        for (var waited = 0; waited < 40 && Scene_Game.Get() is { room.isPlaying: false }; waited++)
        {
            Look("the next wait");
            _preview.Server.StartMatch();
        }
        Look("the next match");
    }

    private IEnumerable<(string Name, Action Begin, Action End)> Interruptions()
    {
        var (server, display) = (_preview.Server, (HeadlessDisplay)_preview.Host.Display);
        var size = display.Size;
        return
        [
            ("peace", Nothing, Nothing),
            ("a turned window", () => display.Size = new Size(size.Height, size.Width), () => display.Size = size),
            ("the other side", server.ChangeSides, server.ChangeSides),
            ("watching", () => server.Observe(true), Nothing),
            ("a lost connection while watching", LoseConnection, () => server.Observe(false)),
            ("a fall", server.KnockOut, Nothing),
            ("a lost connection after a fall", LoseConnection, Resume),
            ("a minimised window", () => display.Size = default, () => display.Size = size),
            ("a pause", () => Scene_Game.Get()!.OnClickToPauseButton(), Resume),
            ("a lost connection", LoseConnection, Resume),
        ];

        static void Nothing() { }
    }

    private void Resume()
    {
        if (GameManager.Get().GetPopup<Popup_Pause>() != null)
            _preview.Click("Resume");
    }

    /// <summary>The scene of the match is a new one then, in which nothing can be stale.</summary>
    private void LoseConnection()
    {
        _preview.Test.StepSeconds(LongestReturn / 4); // one that is lost soon after a sign-in is not opened again
        _preview.Server.IsClockStopped = true;
        _preview.Test.StepSeconds(5); // the marks of the last blows and bites go
        var scene = Scene_Game.Get()!;
        var before = ReadScreen(scene);
        var view = View(scene);
        _preview.Server.Network.Break();
        _preview.Test.StepUntil(
            () => Scene_Game.Get() is { mapRoot: not null } returned && returned != scene && MyPlayerUnit.Get() != null,
            "the player was back",
            LongestReturn
        );
        _preview.Test.StepSeconds(1);
        Resume();
        _preview.Test.StepSeconds(1);
        foreach (var change in TwinMatch.WithoutRestless([.. before.ChangesTo(ReadScreen(Scene_Game.Get()!))]))
            _stale.TryAdd(change, "the player came back to this");
        if (View(Scene_Game.Get()!) is var now && now != view)
            _stale.TryAdd($"the player looked at {view}, now at {now}", "after a lost connection");
        _preview.Server.IsClockStopped = false;

        static (long?, int) View(Scene_Game scene) =>
            (scene.room.observing ? scene.room.observeUnit?.tunit.id : null, (int)MathF.Round(scene.observeCamera.rotationYAxis) % 360);
    }

    /// <summary>
    /// Without the clock, how many are left, what friends write, what was said only once, what lies beside the picture, and whether a zombie is
    /// near: the others run on for a while.
    /// </summary>
    private static ScreenReading ReadScreen(Scene_Game scene)
    {
        if (scene.GameObject.GetComponentInChildren<GoalSides>() is { } sides)
            Array.ForEach([.. sides.left, .. sides.right], static side => side.GameObject.SetActive(false));
        scene.ShowWarning(visible: false, strength: 0);
        scene.panelTimer.txtTimer.Text = "";
        var goals = scene.GameObject.GetComponentInChildren<Panel_Top>(includeInactive: true)!;
        foreach (var line in goals.GameObject.GetComponentsInChildren<Text>())
            line.Text = string.Concat(line.Text.Where(static letter => !char.IsAsciiDigit(letter)));
        scene.panelCenterLabel.Show(null, Color.White);
        scene.panel_chat.SetActive(false);
        scene.GameObject.GetComponentsInChildren<Badge>().ForEach(static news => news.GameObject.SetActive(false));
        var reading = ScreenReading.Of(Popup_GameResult.Open?.GameObject ?? scene.panelGameUI);
        scene.Refresh();
        goals.Refresh();
        return reading;
    }

    private void Look(string what)
    {
        for (var second = 0; second < SecondsOfEach; second++)
        {
            for (var passed = 0f; passed < 1; passed += Frame)
                _preview.Test.StepFrame(Frame);
            if (Scene_Game.Get() is { mapRoot: not null })
                foreach (var change in MatchLook.FindStale(_preview.Test.Step))
                    _stale.TryAdd(change, what);
        }
    }
}

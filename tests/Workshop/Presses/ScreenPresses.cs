/*
 * Finds presses on a popup or lobby that do nothing, do not last, or leave client and server at
 * odds, by comparing readings of the screen and the player's data from before and after.
 * FindFaults works through a queue of ways, each being the tabs to click first and then the thing
 * to press. Go opens the screen afresh and clicks those tabs, Try holds the thing and judges what
 * changed, and a tab that was off adds what it reveals to the queue. These steps share one
 * preview, its scene, the open screen and the set of sent messages, so presses must run one after
 * another.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Workshop;

/// <summary>
/// Presses all that lies on a popup, or on what a lobby shows, for as long as people do, and looks whether it does something and whether
/// that holds. Time stands still meanwhile, so whatever changes came of the press.
/// </summary>
public sealed class ScreenPresses : IDisposable
{
    /// <summary>
    /// Step runs frames of Rough, so a Short hold is 0.1 / 0.05 = 2 frames and a Long one is 10.
    /// </summary>
    private const float Short = 0.1f,
        Long = 0.5f,
        Rough = 1 / 20f;

    /// <summary>Seconds after the button was let go.</summary>
    private static readonly float[] Moments = [0.3f, 1, 3];

    /// <summary>Toggles that are chosen for the moment: what a list shows, and what a form asks.</summary>
    private static readonly string[] ForNow = ["toggleRequest", "togglePrivate", "toggleSameLanguage", "toggleOnlySecrets", "switchHard"];

    private readonly RequestSite _site;
    /// <summary>
    /// Set by Begin and replaced when Go has to start over, so a GameObject found before a call to
    /// Go must be looked up again after it.
    /// </summary>
    private Preview _preview = null!;
    /// <summary>
    /// The scene that Enter reached. If the current one differs, the press has led away: Try stops
    /// comparing and Go starts over.
    /// </summary>
    private Scene_Base _scene = null!;
    /// <summary>
    /// Stays null for a site without a popup, and after an attempt to open one that failed.
    /// </summary>
    private GameObject? _screen;
    private readonly HashSet<string> _sent = [];

    /// <summary>
    /// Only enters the site; the caller still has to call Open before anything can be listed.
    /// </summary>
    private ScreenPresses(RequestSite site)
    {
        _site = site;
        Begin();
    }

    /// <param name="press">The name of one thing; none for all.</param>
    /// <param name="tell">Hears what came of each press.</param>
    public static IEnumerable<PressFault> FindFaults(RequestSite site, string? press = null, Action<string>? tell = null)
    {
        using var survey = new ScreenPresses(site);
        survey.Open();
        // Shared by all listings, so a target that shows up behind several tabs is tried only on
        // the first way that led to it.
        var seen = new HashSet<Target>();
        var ways = new Queue<Target[]>(survey.List(seen).Select(static target => (Target[])[target]));
        while (ways.TryDequeue(out var way))
        {
            var name = string.Join(" > ", way.Select(static target => $"{target.Name} {target.Words}".Trim()));
            // Opening anew before each press undoes what the last one did to the screen, though
            // the player's data carry over while the preview stays the same. A way that no longer
            // leads to its thing is passed over without a fault.
            if (!survey.Go(way[..^1]) || way[^1].Find(survey._preview) is not { } thing)
                continue;
            // Has to be read before Try, whose press may switch the toggle on. A tab that is on
            // already needs no way of its own, since what it shows is listed along with it.
            var isTab =
                thing.GetComponent<Toggle>() is { IsOn: false, CanPress: true } toggle && toggle.GetComponentInParent<Tabs>() != null;
            if (press == null || press == name)
                foreach (var fault in survey.Try(way, thing, name, tell))
                    yield return new PressFault(site.Popup ?? site.Scene, name, fault);
            // Tabs are followed even if the name asked for is another one, because that thing may
            // lie behind them.
            if (isTab && survey.Go(way))
                foreach (var target in survey.List(seen))
                    ways.Enqueue([.. way, target]);
        }
    }

    /// <summary>
    /// Go calls this too and then Begin, which puts a new preview in place, so the survey can be
    /// used further.
    /// </summary>
    public void Dispose()
    {
        _preview.Host.Dispose();
        _preview.EndServer();
    }

    private IEnumerable<string> Try(Target[] way, GameObject thing, string name, Action<string>? tell)
    {
        if (!IsOffered(thing))
            yield break;
        var before = Read();
        _preview.Wait(0.3f);
        // Whatever differs after a wait without a press moves by itself. Only the part before the
        // first colon is kept, so that a later value of the same thing is ignored as well.
        var restless = Read()
            .Screen.Except(before.Screen)
            .Concat(before.Screen.Except(Read().Screen))
            .Select(static line => line.Split(':')[0])
            .ToHashSet();
        // Cleared only after the wait, so messages sent while the screen opened are not put down
        // to the press.
        _sent.Clear();
        Hold(thing, Short);
        var looks = new List<Look>();
        var passed = 0f;
        // The moments count from the release, so the steps between them are 0.3, 0.7 and 2
        // seconds, or 6, 14 and 40 frames.
        foreach (var moment in Moments)
        {
            Step(moment - passed);
            passed = moment;
            looks.Add(Read());
        }
        var changes = looks.ConvertAll(look => look.ChangesSince(before, restless).ToList());
        tell?.Invoke($"{name}: {string.Join(", ", _sent)}; {string.Join("; ", changes[0].Take(4))}");
        // Once the game is quitting or another scene has begun, there is no longer a screen to
        // compare with the first reading.
        if (_preview.Host.IsQuitting || GameManager.Get().scene != _scene)
            yield break;
        if (_sent.Count == 0 && changes.TrueForAll(static change => change.Count == 0))
        {
            // The long hold needs the same starting point as the short one, so the screen is
            // opened again and the thing looked up anew.
            if (!Go(way[..^1]) || way[^1].Find(_preview) is not { } again)
                yield break;
            Hold(again, Long);
            Step(1);
            yield return _sent.Count == 0 && !Read().ChangesSince(before, restless).Any() ? "nothing happens" : "only when held long";
            yield break;
        }
        // A toggle must have taken a new value at 0.3 seconds, and at 3 seconds nothing at all may
        // differ from before the press.
        if (changes[0].Exists(static change => change.StartsWith("chosen", StringComparison.Ordinal)) && changes[^1].Count == 0)
            yield return $"undone: {string.Join("; ", changes[0].Take(3))}";
        // Only the last look counts, which gives the server 3 seconds to follow; differences from
        // before the press are left out.
        foreach (var disagreement in looks[^1].Disagreements.Except(before.Disagreements))
            yield return $"the server disagrees: {disagreement}";
        if (thing.IsAlive && thing.GetComponent<Toggle>() is { } toggle && IsKept(toggle))
        {
            // Remembered now, because the restart replaces the toggle. If it cannot be found again
            // afterwards, no fault is reported.
            var isOn = toggle.IsOn;
            _preview.CloseAll(); // the game is left in order
            _preview.IsTimeStopped = false;
            _preview.Restart();
            Enter();
            if (Go(way[..^1]) && way[^1].Find(_preview)?.GetComponent<Toggle>() is { } fresh && fresh.IsOn != isOn)
                yield return $"gone after a new start: it was {(isOn ? "on" : "off")}";
        }
    }

    /// <summary>The toggle is a setting, which the next start still has.</summary>
    private bool IsKept(Toggle toggle) =>
        toggle.GetComponentInParent<Tabs>() == null
        && !ForNow.Contains(toggle.Name)
        && !_preview.Host.Objects.FindAll<UITabBar>().Exists(bar => Array.Exists(bar.buttons, tab => tab?.GameObject == toggle.GameObject));

    /// <summary>A press has to change something. Only what is chosen already, and what is typed into, need not.</summary>
    private static bool IsOffered(GameObject thing) =>
        thing.GetComponent<Button>() is not { CanPress: false }
        && thing.GetComponent<Toggle>() is not { CanPress: false }
        && !(thing.GetComponent<Toggle>() is { IsOn: true } toggle && toggle.GetComponentInParent<Tabs>() != null)
        && thing.GetComponentInParent<InputField>() == null;

    /// <summary>
    /// The release is posted after the last frame run here, so the caller has to step on before it
    /// looks for a result.
    /// </summary>
    private void Hold(GameObject thing, float seconds)
    {
        var at = Preview.MiddleOf(thing);
        _preview.Host.Input.Post(InputEvent.MouseMove(at));
        _preview.Host.Input.Post(InputEvent.MouseDown(at));
        Step(seconds);
        _preview.Host.Input.Post(InputEvent.MouseUp(at));
    }

    private void Step(float seconds)
    {
        // Rounds to whole frames: 0.7 seconds give 14, and anything under half a frame gives none.
        for (var frames = MathF.Round(seconds / Rough); frames > 0; frames--)
            _preview.Test.StepFrame(Rough);
    }

    /// <summary>What can be pressed on the screen itself. The scene behind a popup is tried on its own.</summary>
    private List<Target> List(HashSet<Target> seen)
    {
        var touchable = _preview.Touchable();
        // The order of the conditions matters: seen.Add comes last, so a target is remembered only
        // if it has passed the other two.
        return
        [
            .. touchable
                .ConvertAll(thing => Target.Of(thing, touchable))
                .Where(target => target.IsOn(_site.Popup) && target.Index < 2 && seen.Add(target)),
        ];
    }

    private void Begin()
    {
        _preview = new Preview(new HostOptions { LogSink = static _ => { } });
        Enter();
    }

    private void Enter()
    {
        // The scene can be read only once the site is entered. Try calls this again after a
        // restart, so that _scene is the new one and Go does not take it for a press that led
        // away.
        _site.Enter(_preview);
        _scene = GameManager.Get().scene!;
        WorldClient.Get().sendCallback += Note;
        EdgeClient.Get().sendCallback += Note;
        _preview.IsTimeStopped = true;
    }

    /// <summary>Opens the screen anew and turns to the tabs.</summary>
    private bool Go(Target[] way)
    {
        // Open is not even tried if the game is quitting or in another scene. Any of the three
        // costs a new preview, and a second failure to open gives up on this way.
        if (_preview.Host.IsQuitting || GameManager.Get().scene != _scene || !Open())
        {
            Dispose();
            Begin();
            if (!Open())
                return false;
        }
        foreach (var target in way)
        {
            if (!target.Click(_preview))
                return false;
            // The next target may exist only once the tab just clicked has shown its content.
            _preview.Settle();
        }
        return true;
    }

    private bool Open()
    {
        // Takes the mouse off the thing pressed last, so that it does not rest there while the
        // screen is read.
        _preview.Host.Input.Post(InputEvent.MouseMove(default));
        if (_screen is { IsAlive: true })
            _preview.Close(_screen);
        FreshLook.CloseAll(_preview);
        ObjectPoolManager.Bankrupt();
        // Cleared before the attempt, so that a failure does not leave a closed screen behind.
        _screen = null;
        try
        {
            if (_site.Popup != null)
                _screen = _preview.Open(_site.Popup, _site.Open);
            else
                _site.Open?.Invoke(_preview);
            _preview.Wait(1);
            return true;
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            return false; // what it showed was sold or left
        }
    }

    private void Note(Packet packet)
    {
        // These two kinds are left out, or a press that does nothing could pass for one that told
        // the server something.
        if (packet.type is not (Packet.Type.Ping or Packet.Type.UnitMove))
            _sent.Add($"{packet.type}");
    }

    private Look Read()
    {
        // Lines have the form "thing: value", since Try and ChangesSince tell things apart by what
        // stands before the first colon.
        var screen = new List<string>();
        // The canvas left out is the one MatchGlance skips as well, with the hint that Hold's
        // mouse movement can bring up.
        foreach (var canvas in _preview.Host.Objects.FindAll<Canvas>())
            if (canvas.Order != 31000)
                screen.AddRange(ScreenReading.Of(canvas.GameObject).ToString().Split('\n'));
        foreach (var toggle in _preview.Host.Objects.FindAll<Toggle>())
            screen.Add($"chosen {toggle.Name}: {toggle.IsOn}");
        // Rounded to a whole number, so that a tiny drift of the list does not count as a change.
        foreach (var view in _preview.Host.Objects.FindAll<ScrollView>())
            screen.Add($"scrolled {view.Name}: {view.Offset:0}");
        foreach (var field in _preview.Host.Objects.FindAll<InputField>())
            screen.Add($"complaint about {field.Name}: {field.Error}");
        foreach (var icon in _preview.Host.Objects.FindAll<Icon>())
            screen.Add($"turn of {icon.Name} {icon.Shape}: {icon.Transform.Rotation.W:0.0}");
        screen.Add($"focus: {(_preview.Host.Interface.Focus.Current as InputField)?.Name}");
        var disagreements = new List<string>();
        if (MyPlayer.Get() is { } me)
            Compare("player", me.tplayer, _preview.Server.Player.Data, disagreements);
        return new Look(screen, disagreements);
    }

    /// <summary>Where two records differ, field by field.</summary>
    private static void Compare(string path, object? client, object? server, List<string> differences)
    {
        // Entries are compared by position, so the same ones in another order count as
        // differences. With 3 against 2, the count is reported and the first two pairs are still
        // compared. Null on one side only falls through to Equals and is reported there.
        if (client is IList mine && server is IList its)
        {
            if (mine.Count != its.Count)
                differences.Add($"{path} has {mine.Count} for the player, {its.Count} on the server");
            for (var i = 0; i < Math.Min(mine.Count, its.Count); i++)
                Compare($"{path}[{i}]", mine[i], its[i], differences);
        }
        else if (client is Message && server is Message)
            foreach (var field in client.GetType().GetProperties().Where(field => IsCompared(path, field)))
                Compare($"{path}.{field.Name}", field.GetValue(client), field.GetValue(server), differences);
        else if (!Equals(client, server))
            differences.Add(string.Create(CultureInfo.InvariantCulture, $"{path} is '{client}' for the player, '{server}' on the server"));
    }

    /// <summary>That field is compared. The lock of an item counts in the bag only, not on what is worn.</summary>
    private static bool IsCompared(string path, PropertyInfo field) =>
        field.GetIndexParameters().Length == 0
        && (field.Name != nameof(TItem.locked) || path.Contains(nameof(TPlayer.privateBag), StringComparison.Ordinal));

    /// <summary>
    /// Lines are compared as sets, so neither their order nor repeats matter. A toggle X switched
    /// on gives two changes, "chosen X: True" and "no chosen X: False", and both are dropped if
    /// "chosen X" is restless.
    /// </summary>
    private sealed record Look(List<string> Screen, List<string> Disagreements)
    {
        /// <param name="restless">Things that move by themselves.</param>
        public IEnumerable<string> ChangesSince(Look before, HashSet<string> restless) =>
            Screen
                .Except(before.Screen)
                .Concat(before.Screen.Except(Screen).Select(static line => $"no {line}"))
                .Where(line => !restless.Contains(line.Replace("no ", "", StringComparison.Ordinal).Split(':')[0]));
    }
}

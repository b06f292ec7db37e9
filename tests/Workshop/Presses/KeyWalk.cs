using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>
/// Goes through a screen with the keyboard alone, and looks whether the player always knows where it is: Tab reaches all that can be
/// pressed, Return presses what is framed, Escape closes the topmost thing, and then the frame is where it was before.
/// </summary>
public sealed class KeyWalk : IDisposable
{
    private const int MostStops = 150;

    /// <summary>Of the rows of a list, which are alike.</summary>
    private const int MostAlike = 2;

    private const int MostLayers = 6;

    /// <summary>In seconds: a present has to be opened before it can be closed.</summary>
    private const int LongestShow = 6;

    /// <summary>Also in seconds.</summary>
    private const int LongestAnswer = 20;

    private const string TypedWord = "a1m";

    private readonly Occasion _occasion;
    private readonly Action<string>? _tell;
    private readonly HashSet<string> _faults = [];
    private readonly HashSet<Button> _heard = [];
    private readonly List<Button> _pressed = [];
    private Preview _preview = null!;
    private Scene_Base _scene = null!;
    private GameObject? _screen;
    private IFocusable? _opener;

    private KeyWalk(Occasion occasion, Action<string>? tell)
    {
        (_occasion, _tell) = (occasion, tell);
        Begin();
    }

    private Focus Focus => _preview.Host.Interface.Focus;

    private string Place => _occasion.Popup ?? _occasion.Scene;

    /// <param name="presses">False looks only where Tab and Escape lead.</param>
    /// <param name="tell">Hears of each step.</param>
    public static IEnumerable<PressFault> FindFaults(Occasion occasion, bool presses = true, Action<string>? tell = null)
    {
        using var walk = new KeyWalk(occasion, tell);
        if (!walk.Open())
            return [new PressFault(walk.Place, "", "it does not open")];
        walk.GoRound();
        if (presses)
            walk.PressAll();
        return [.. walk._faults.Select(fault => new PressFault(walk.Place, fault.Split(": ", 2)[0], fault.Split(": ", 2)[1]))];
    }

    public void Dispose()
    {
        _preview.Host.Dispose();
        _preview.EndServer();
    }

    /// <summary>With Tab, until it comes back; then with Escape to where the player was before.</summary>
    private void GoRound()
    {
        var first = NameOf(Focus.Current);
        Check("opened");
        var offered = new HashSet<GameObject>(Offered());
        var stops = new List<IFocusable>();
        var known = new HashSet<(IFocusable, string)>(); // a list shows one row after another with the same thing
        while (stops.Count < MostStops && Tab() is { } stop && known.Add((stop, WordsOn(stop))))
        {
            if (stops.Count > 0 && IsBackwards(stops[^1], stop))
                Report(NameOf(stop), $"Tab comes there after {NameOf(stops[^1])}, which stands later");
            stops.Add(stop);
            Check($"Tab to {NameOf(stop)}");
            _tell?.Invoke($"  {NameOf(stop)} at {BoundsOf(stop)}: {WordsOn(stop)}");
        }
        _tell?.Invoke($"round: {string.Join(", ", stops.Select(NameOf))}");
        foreach (var missed in offered.Except(stops.Select(static stop => ((Component)stop).GameObject)))
            if (stops.Count < MostStops && missed.IsAlive && missed.GetComponentInParent<ScrollView>() == null)
                Report(Target.NameOf(missed), "Tab does not reach it");
        if (stops.Count > 0)
            ReadMessage(stops[0]);
        if (_screen == null || DialogKeys.Get().Top is not { IsModal: true })
            return;
        if (Close("the screen", _opener) && Open() && NameOf(Focus.Current) != first)
            Report("opened", $"the keyboard is first on {first}, the second time on {NameOf(Focus.Current)}");
    }

    /// <summary>It comes while the player is there, or writes somewhere.</summary>
    private void ReadMessage(IFocusable stop)
    {
        if (Focus.Current != stop)
            return;
        ShowMessage();
        if (Focus.Current != stop && !(stop is Button { IsDefault: true } && Focus.Current is InputField))
            Report(NameOf(stop), $"after a message the keyboard is on {NameOf(Focus.Current)}");
        if (Offered().Find(static thing => thing.GetComponent<InputField>() != null)?.GetComponent<InputField>() is not { } field)
            return;
        _preview.Test.Click(Preview.MiddleOf(field.GameObject));
        _preview.Wait(0.2f);
        if (!field.IsEditing)
            return;
        ShowMessage();
        if (Focus.Current != field)
            Report(NameOf(field), $"after a message the caret is not there, but on {NameOf(Focus.Current)}");

        void ShowMessage()
        {
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, "Hello");
            _preview.Wait(0.3f);
            Check("a message came");
            Hold(Key.Return);
            _preview.Wait(0.3f);
        }
    }

    /// <summary>Presses each thing in its turn, and goes back from where that leads.</summary>
    private void PressAll()
    {
        var known = new Dictionary<string, int>();
        var done = new HashSet<IFocusable>();
        for (var steps = 0; steps < MostStops; steps++)
        {
            if (!IsThere() && !Return() || FindNext() is not { } next)
                return;
            if (next is InputField field)
                Type(field);
            else
                PressOne(next);
        }

        IFocusable? FindNext()
        {
            var round = new HashSet<IFocusable>();
            while (Tab() is { } stop && round.Add(stop))
            {
                var name = NameOf(stop);
                if (known.GetValueOrDefault(name) >= MostAlike || !done.Add(stop))
                    continue;
                known[name] = known.GetValueOrDefault(name) + 1;
                return stop;
            }
            return null;
        }
    }

    private void PressOne(IFocusable stop)
    {
        var (name, layers) = (NameOf(stop), Layers());
        Listen();
        Hold(Key.Return);
        if (stop is Button)
            foreach (var other in _pressed.Where(button => button != stop).Distinct())
                Report(name, $"Return also presses {NameOf(other)}");
        if (_pressed.Count(button => button == stop) > 1)
            Report(name, "Return presses it more than once");
        WaitForAnswer();
        if (!IsThere())
        {
            _tell?.Invoke($"{name}: leads away");
            return;
        }
        _tell?.Invoke($"{name}: {NameOf(DialogKeys.Get().Top)} is on top, the keyboard on {NameOf(Focus.Current)}");
        if (!GameManager.Get().IsLoadingShown)
            GoBack(name, layers, stop);
    }

    /// <summary>What is typed stays in the field and does nothing else.</summary>
    private void Type(InputField field)
    {
        var (name, layers) = (NameOf(field), Layers());
        Listen();
        foreach (var (letter, key) in TypedWord.Zip([Key.A, Key.Digit1, Key.M]))
        {
            _preview.Host.Input.Post(InputEvent.KeyDown(key));
            _preview.Host.Input.Post(InputEvent.Typed($"{letter}"));
            _preview.Test.Step();
            _preview.Host.Input.Post(InputEvent.KeyUp(key));
            _preview.Test.Step();
        }
        foreach (var other in _pressed.Distinct())
            Report(name, $"typing presses {NameOf(other)}");
        if (!Layers().SequenceEqual(layers))
            Report(name, "typing opens or closes something");
        if (Focus.Current != field)
            Report(name, $"while typing the caret goes to {NameOf(Focus.Current)}");
        Hold(Key.Return);
        WaitForAnswer();
        if (!IsThere())
            return;
        _tell?.Invoke($"{name}: after Return '{field.Text}', the keyboard on {NameOf(Focus.Current)}");
        GoBack(name, layers, field);
    }

    /// <summary>Closes what has opened, and looks whether the keyboard is there again.</summary>
    private void GoBack(string name, List<IKeyLayer> layers, IFocusable stop)
    {
        if (stop is Dropdown { IsOpen: true } list)
        {
            Hold(Key.Escape);
            if (list.IsOpen || !IsThere())
                Report(name, "Escape does not close the list alone");
        }
        Check($"{name} pressed");
        var isOpened = Layers().Except(layers).Any();
        for (var closed = 0; closed < MostLayers && Layers().Except(layers).Any(); closed++)
            if (!Close($"what {name} opens", opener: null))
            {
                FreshLook.CloseAll(_preview);
                return;
            }
        if (!IsThere() || !Layers().SequenceEqual(layers) || !Focus.IsReachable(stop) || Focus.Current == stop)
            return;
        // Who has sent a form, or chosen a page, may go on writing.
        if (Focus.Current is not InputField || isOpened && stop is not (InputField or Button { IsDefault: true }))
            Report(name, $"{(isOpened ? "back from what it opens" : "after Return")} the keyboard is on {NameOf(Focus.Current)}");
    }

    /// <summary>Escape closes one thing, and the keyboard is back where it was.</summary>
    private bool Close(string what, IFocusable? opener)
    {
        var (before, top) = (Layers(), DialogKeys.Get().Top);
        if (WantsAnswer(top))
            return false;
        var after = before;
        for (var tries = 0; tries < LongestShow && after.Contains(top!); tries++)
        {
            Hold(Key.Escape);
            _preview.Wait(1);
            if (GameManager.Get().scene != _scene || _preview.Host.IsQuitting)
                return false;
            after = Layers();
        }
        if (after.Contains(top!))
        {
            Report(what, $"Escape does not close {NameOf(top)}");
            return false;
        }
        foreach (
            var other in before
                .Except(after)
                .Where(layer => layer != top && !WantsAnswer(layer) && !IsBelow(top!.GameObject.Transform, layer.GameObject))
        )
            Report(what, $"Escape closes {NameOf(top)} and {NameOf(other)}");
        Check($"{what} closed");
        if (opener != null && after.Count == 0 && Focus.IsReachable(opener) && Focus.Current != opener)
            Report(what, $"after Escape the keyboard is on {NameOf(Focus.Current)}, not back on {NameOf(opener)}");
        return true;
    }

    /// <summary>Whatever has happened, the keyboard is nowhere or on something in sight.</summary>
    private void Check(string when)
    {
        if (Focus.Current is not { } current || GameManager.Get().IsLoadingShown)
            return;
        if (!IsUsable(current))
            Report(when, $"the keyboard is on {NameOf(current)}, which is off");
        else if (DialogKeys.Get().Top is { IsModal: true } top && !IsBelow(((Component)current).Transform, top.GameObject))
            Report(when, $"the keyboard is on {NameOf(current)} beneath {top.GameObject.Name}");
        else if (!Focus.IsReachable(current) && DialogKeys.Get().Top is null or { IsModal: true })
            Report(when, $"the keyboard is on {NameOf(current)}, which is covered or out of sight");
    }

    /// <summary>As long as a slow finger does: the keyboard begins to repeat the key.</summary>
    private void Hold(Key key)
    {
        for (var frame = 0; frame < 12; frame++)
        {
            if (frame is 0 or > 6)
                _preview.Host.Input.Post(InputEvent.KeyDown(key));
            _preview.Test.StepFrame(0.05f);
        }
        _preview.Host.Input.Post(InputEvent.KeyUp(key));
        _preview.Test.Step();
    }

    private void WaitForAnswer()
    {
        _preview.Wait(1);
        for (var waited = 0; waited < LongestAnswer && (WorldClient.Get().isAsking || EdgeClient.Get().isAsking); waited++)
            _preview.Wait(1);
    }

    private IFocusable? Tab()
    {
        _preview.Host.Input.Post(InputEvent.KeyDown(Key.Tab, Focus.FollowsTab ? KeyModifiers.None : KeyModifiers.Alt));
        _preview.Test.Step();
        _preview.Host.Input.Post(InputEvent.KeyUp(Key.Tab));
        _preview.Wait(0.2f);
        return Focus.Current;
    }

    /// <summary>The player reads it before the other one: it stands above it, or before it in the same row.</summary>
    private bool IsBackwards(IFocusable from, IFocusable to)
    {
        if (!IsUsable(from) || !IsUsable(to) || ((Component)from).Transform.Parent != ((Component)to).Transform.Parent)
            return false;
        var (a, b) = (((Component)from).GameObject.Rectangle!, ((Component)to).GameObject.Rectangle!);
        var way = BoundsOf(to) - BoundsOf(from);
        return way.Y > a.Rect.Height / 2 && way.X < a.Rect.Width / 2 || way.X < -b.Rect.Width / 2 && MathF.Abs(way.Y) < a.Rect.Height / 4;
    }

    private List<GameObject> Offered() =>
        _preview.Touchable().FindAll(thing => IsPressable(thing) && (_screen == null || IsBelow(thing.Transform, _screen)));

    private static bool IsBelow(Transform? part, GameObject whole) =>
        part != null && (part.GameObject == whole || IsBelow(part.Parent, whole));

    private static bool IsPressable(GameObject thing) =>
        thing.GetComponent<Button>() is { CanPress: true } || thing.GetComponent<InputField>() is { Interactable: true };

    private static bool WantsAnswer(IKeyLayer? layer) => layer is UIPopup { closesWithBack: false } or UIPopup_Base { cancelable: false };

    private static bool IsUsable(IFocusable target) => target is Component { IsActiveAndEnabled: true } && target.CanFocus;

    private static Vector2 BoundsOf(IFocusable target) =>
        target is Component { IsAlive: true } part ? Preview.MiddleOf(part.GameObject) : default;

    private List<IKeyLayer> Layers() =>
        _preview.Host.Objects.FindAll<IKeyLayer>().FindAll(static layer => layer.TakesKeys && layer is not Popup_Loading);

    private void Listen()
    {
        _pressed.Clear();
        foreach (var button in _preview.Host.Objects.FindAll<Button>())
            if (_heard.Add(button))
                button.Clicked.Add(() => _pressed.Add(button));
    }

    private bool IsThere() =>
        !_preview.Host.IsQuitting && GameManager.Get().scene == _scene && (_screen == null || FreshLook.IsOpen(_screen));

    private bool Return()
    {
        if (!_preview.Host.IsQuitting && GameManager.Get().scene == _scene && Open())
            return true;
        Dispose();
        Begin();
        return Open();
    }

    private void Begin()
    {
        _preview = new Preview(new HostOptions { LogSink = static _ => { } });
        if (_occasion.Popup != null)
            _preview.EnterFor(_occasion.Popup, _occasion.Scene, _occasion.Room);
        else
            _preview.Enter(_occasion.Scene, _occasion.Room);
        _occasion.Prepare?.Invoke(_preview);
        _preview.Settle();
        _scene = GameManager.Get().scene!;
        _preview.IsTimeStopped = true;
    }

    /// <summary>From something that the keyboard has reached.</summary>
    private bool Open()
    {
        if (_screen is { IsAlive: true })
            _preview.Close(_screen);
        FreshLook.CloseAll(_preview);
        _screen = null;
        Focus.Clear();
        try
        {
            if (_occasion.Popup != null)
            {
                Tab();
                _opener = Tab();
                var mouse = _preview.Host.Input.MousePosition;
                _screen = _preview.Open(_occasion.Popup, _occasion.Open);
                if (_preview.Host.Input.MousePosition != mouse)
                    _opener = null; // a click led there
            }
            else
                _occasion.Open?.Invoke(_preview);
            _preview.Wait(1);
            return true;
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            return false; // what it showed was sold or left
        }
    }

    private void Report(string what, string fault)
    {
        if (_faults.Add($"{what}: {fault}"))
            _tell?.Invoke($"FAULT {what}: {fault}");
    }

    private static string WordsOn(IFocusable target) =>
        string.Join(' ', ((Component)target).GameObject.GetComponentsInChildren<Text>().Select(static text => text.Text));

    private static string NameOf(IKeyLayer? layer) => layer?.GameObject.Name ?? "nothing";

    private static string NameOf(IFocusable? target) =>
        target is Component { IsAlive: true } part ? Target.NameOf(part.GameObject)
        : target == null ? "nothing"
        : "something gone";
}

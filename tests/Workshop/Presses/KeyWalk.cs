using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>
/// Goes through a screen with the keyboard alone, and looks whether the player always knows where it is: Tab reaches all that can be
/// pressed, Return presses what is framed, Escape closes the topmost thing, and then the frame is where it was before. Who writes is not
/// cut short.
/// </summary>
public sealed partial class KeyWalk : IDisposable
{
    private const int MaxStops = 150,
        MaxLayers = 6;

    /// <summary>At how many stops of a screen the arrows are tried.</summary>
    private const int MaxCrossings = 40;

    /// <summary>How much farther aside than ahead an arrow may lead, to the side and up or down.</summary>
    private static readonly Vector2 MaxAside = new(1, 5);

    /// <summary>How many things with the same name are pressed, such as the rows of a list.</summary>
    private const int MaxAlike = 2;

    /// <summary>In seconds. A present has to be opened before it can be closed, and a server may keep silent.</summary>
    private const int LongestShow = 6,
        LongestAnswer = 20;

    private static readonly (Key Key, Key Back, Vector2 Way)[] Arrows =
    [
        (Key.Down, Key.Up, -Vector2.UnitY),
        (Key.Up, Key.Down, Vector2.UnitY),
        (Key.Right, Key.Left, Vector2.UnitX),
        (Key.Left, Key.Right, -Vector2.UnitX),
    ];

    private readonly RequestSite _site;
    private readonly Action<string>? _tell;
    private readonly HashSet<PressFault> _faults = [];
    private Preview _preview = null!;
    private KeyboardHand _hand = null!;
    private Scene_Base _scene = null!;
    private GameObject? _screen;
    private bool _isMouseAway;

    private KeyWalk(RequestSite site, Action<string>? tell)
    {
        (_site, _tell) = (site, tell);
        Begin();
    }

    private Focus Focus => _preview.Host.Interface.Focus;

    private static IKeyLayer? Top => DialogKeys.Get().Top;

    /// <summary>All that lies over the scene and wants the keys.</summary>
    private List<IKeyLayer> Layers =>
        _preview.Host.Objects.FindAll<IKeyLayer>().FindAll(static layer => layer.TakesKeys && layer is not Popup_Loading);

    private bool IsInScene => !_preview.Host.IsQuitting && GameManager.Get().scene == _scene;

    /// <summary>The screen is still there. A popup may also stay open without its visible part.</summary>
    private bool IsThere =>
        IsInScene
        && (
            _screen == null || FreshLook.IsOpen(_screen) && _screen.GetComponent<UIPopup>()?.contents is null or { ActiveInHierarchy: true }
        );

    /// <param name="tell">Hears of each step.</param>
    public static IReadOnlyCollection<PressFault> FindFaults(RequestSite site, Action<string>? tell = null)
    {
        using var walk = new KeyWalk(site, tell);
        if (walk.Open())
        {
            walk.GoRound();
            walk.PressAll();
            walk.WriteOn();
        }
        return walk._faults;
    }

    public void Dispose()
    {
        _preview.Host.Dispose();
        _preview.EndServer();
    }

    /// <summary>Goes round the screen with Tab, until that leads back; then with Escape to where the player was before.</summary>
    private void GoRound()
    {
        var first = NameOf(Focus.Current);
        Check("opened");
        var offered = _preview.Touchable().FindAll(thing => IsOffered(thing) && (_screen == null || IsPart(thing, _screen)));
        var stops = new List<IFocusable>();
        var known = new HashSet<(IFocusable, string)>(); // a list shows one row after another with the same thing
        while (stops.Count < MaxStops && _hand.Tab() is { } stop && known.Add((stop, WordsOn(stop))))
        {
            if (stops.Count > 0 && IsBackwards(stops[^1], stop))
                Report(NameOf(stop), "Tab comes there too late");
            if (stops.Count > 0 && LeavesList(stops[^1], stop))
                Report(NameOf(stops[^1]), "Tab leaves the list before its end");
            stops.Add(stop);
            if (stop is Button { Clicked.HasListeners: false } picture and not (Toggle or Dropdown) && !IsReadOrHeld(picture))
                Report(NameOf(stop), "it can only be looked at, but the keyboard stops there");
            Check($"Tab to {NameOf(stop)}");
            if (stop is Button && Focus.FollowsArrows && stops.Count <= MaxCrossings)
                TryArrows(stop);
        }
        _tell?.Invoke($"Tab: {string.Join(", ", stops.Select(static stop => $"{NameOf(stop)} {WordsOn(stop)}".Trim()))}");
        foreach (var missed in offered.Except(stops.Select(static stop => ((Component)stop).GameObject)))
            if (stops.Count < MaxStops && missed.IsAlive && missed.GetComponentInParent<ScrollView>() == null && !FillsScreen(missed))
                Report(Target.NameOf(missed), "Tab does not reach it");
        if (stops.Count > 0 && Focus.Current == stops[0])
            ReadMessage(stops[0]);
        ReadLists();
        if (offered.Find(static thing => thing.IsAlive && thing.GetComponent<InputField>() != null) is { } place)
        {
            _preview.Test.Click(Preview.MiddleOf(place));
            if (Focus.Current is InputField { IsEditing: true } field)
                ReadMessage(field);
        }
        if (_screen == null || Top is not { IsModal: true } || !Close("the screen") || !Open())
            return;
        if (NameOf(Focus.Current) != first)
            Report("opened", $"the keyboard is first on {first}, the second time on {NameOf(Focus.Current)}");
    }

    /// <summary>Tries the arrows at a stop: each leads where it points, and its opposite leads back.</summary>
    private void TryArrows(IFocusable stop)
    {
        foreach (var (key, back, way) in Arrows)
        {
            var places = _preview.Host.Objects.FindAll<Button>().ToDictionary(static button => button, BoundsOf);
            Press(key);
            if (Focus.Current is Button next && next != stop)
            {
                // Their own list has moved both. Another one has brought the next to its middle, after the player saw it elsewhere.
                var isMoved = ListAround(stop) != ListAround(next);
                var (from, to) = (BoundsOf(stop), isMoved && places.TryGetValue(next, out var place) ? place : BoundsOf(next));
                var gap = Vector2.Max(Vector2.Zero, Vector2.Max(to.Min - from.Max, from.Min - to.Max)) * (Vector2.One - Vector2.Abs(way));
                var ahead = Vector2.Dot(to.Center - from.Center, way);
                var isBeside = gap != default && ahead < Vector2.Dot(from.Size + to.Size, Vector2.Abs(way)) / 2 - 1;
                var isAside = isBeside || gap.Length() > ahead * Vector2.Dot(MaxAside, Vector2.Abs(way));
                if (isAside && (way.X != 0 || ListAround(stop) is not { } list || ListAround(next) != list)) // its last row may be short
                    Report(NameOf(stop), $"{key} leads aside to {NameOf(next)}");
                Press(back);
                if (Focus.Current != stop && Focus.IsReachable(stop) && ListAround(stop) == ListAround(next)) // or the list is read first
                    Report(NameOf(stop), $"{key} and {back} lead to {NameOf(Focus.Current)}");
            }
            else if (ListAround(stop) is { IsRead: true } && NextInList(stop, way) is { } passed)
                Report(NameOf(stop), $"{key} frames the list, not {NameOf(passed)}");
            Focus.Set(stop);
        }

        void Press(Key key)
        {
            _preview.Test.Press(key);
            _preview.Wait(0.2f);
        }
    }

    /// <summary>Goes through the lists with the arrows, also through rows that cannot be pressed.</summary>
    private void ReadLists()
    {
        var lists = _preview.Host.Objects.FindAll<ScrollView>().FindAll(list => _screen != null && IsPart(list.GameObject, _screen));
        var offering = lists.FindAll(HasStop);
        for (var (before, now) = (default(string), Describe()); now != before; (before, now) = (now, Describe()))
        {
            var isFramed = IsFramed();
            _preview.Test.Press(Key.Down);
            _preview.Wait(0.2f);
            if (isFramed && !IsFramed() && IsThere && Focus.FollowsArrows)
                Report("a list", $"Down takes the frame away and leaves the keyboard on {NameOf(Focus.Home)}");
        }
        foreach (var list in lists.FindAll(static list => list is { IsAlive: true, Vertical: true, PageSize: 0, VerticalShare: > 0.01f }))
        {
            var isHere = Focus.Current is Component { IsAlive: true } last && IsPart(last.GameObject, list.GameObject);
            var isOnlyRead = lists.Count == 1 && list.GameObject.GetComponentsInChildren<IFocusable>().Count == 0;
            if ((isHere || isOnlyRead) && list.Content!.Height > list.GameObject.Rectangle!.Height + 1)
                Report(list.GameObject.Name, $"Down ends on {NameOf(Focus.Current)} and does not show the rest");
        }

        foreach (var list in offering.FindAll(list => list is { IsActiveAndEnabled: true, IsRead: false } && !HasStop(list)))
            Report(list.GameObject.Name, "after Down no key reaches anything in it");

        bool HasStop(ScrollView list) =>
            _preview.Host.Objects.FindAll<IFocusable>().Exists(stop => ListAround(stop) == list && Focus.IsReachable(stop));

        bool IsFramed() =>
            Focus.Current != null && Focus.IsReachable(Focus.Current)
            || lists.Exists(static list => list is { IsAlive: true, IsRead: true });

        string Describe() =>
            $"{Focus.Current?.GetHashCode()} {string.Join(' ', lists.Select(static list => list.IsAlive ? list.Offset.Y : 0))}";
    }

    /// <summary>Lets a message come while the player is at that stop.</summary>
    private void ReadMessage(IFocusable stop)
    {
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, "Hello");
        _preview.Settle();
        Check("a message came");
        _hand.Hold(Key.Return);
        _preview.Settle();
        if (Focus.Current != stop && !(stop is Button { IsDefault: true } && Focus.Current is InputField))
            Report(NameOf(stop), $"after a message the keyboard is on {NameOf(Focus.Current)}");
    }

    /// <summary>Presses each thing in its turn, and goes back from where that leads.</summary>
    private void PressAll()
    {
        var known = new Dictionary<string, int>();
        var done = new HashSet<IFocusable>();
        for (var steps = 0; steps < MaxStops; steps++)
        {
            if (!IsThere && !Return() || FindNext() is not { } next)
                return;
            Press(next);
        }

        IFocusable? FindNext()
        {
            var round = new HashSet<IFocusable>();
            while (_hand.Tab() is { } stop && round.Add(stop))
                if (known.GetValueOrDefault(NameOf(stop)) < MaxAlike && done.Add(stop))
                {
                    known[NameOf(stop)] = known.GetValueOrDefault(NameOf(stop)) + 1;
                    return stop;
                }
            return null;
        }
    }

    private void Press(IFocusable stop)
    {
        var (name, layers) = (NameOf(stop), Layers);
        if (stop is InputField)
        {
            _hand.Type(('a', Key.A), ('1', Key.Digit1), ('m', Key.M));
            if (_hand.Pressed.Count > 0 || !Layers.SequenceEqual(layers) || Focus.Current != stop)
                Report(name, "typing does something else, too");
        }
        _hand.Hold(Key.Return);
        if (stop is Button && _hand.Pressed.Any(button => button != stop))
            Report(name, $"Return also presses {string.Join(", ", _hand.Pressed.Select(NameOf))}");
        if (_hand.Pressed.Count(button => button == stop) > 1)
            Report(name, "Return presses it more than once");
        _preview.Wait(1);
        for (var waited = 0; waited < LongestAnswer && (WorldClient.Get().isAsking || EdgeClient.Get().isAsking); waited++)
            _preview.Wait(1);
        var opened = IsThere ? PlaceOf(Layers.Except(layers).LastOrDefault()) : null;
        _tell?.Invoke($"{name}: {(IsThere ? $"{NameOf(Top)} is on top, the keyboard on {NameOf(Focus.Current)}" : "leads away")}");
        if (!IsThere || GameManager.Get().IsLoadingShown)
            return;
        GoBack(name, layers, stop);
        if (opened is { } place && IsThere && Focus.Current == stop)
            PressAgain(stop, name, layers, place);
    }

    /// <summary>
    /// Presses a thing once more: it may open in another way than the first time, the player goes on in it, and the mouse has been pushed
    /// aside.
    /// </summary>
    private void PressAgain(IFocusable stop, string name, List<IKeyLayer> layers, Vector2 place)
    {
        _preview.Host.Input.Post(InputEvent.MouseMove(new Vector2(_isMouseAway ? 400 : 900, _isMouseAway ? 300 : 500)));
        _isMouseAway = !_isMouseAway;
        _hand.Hold(Key.Return);
        _preview.Wait(1);
        if (!IsThere || Layers.Except(layers).LastOrDefault() is not { } opened)
            return;
        if (PlaceOf(opened) is { } now && Vector2.Distance(now, place) > 50)
            Report(name, $"{NameOf(opened)} opens at the mouse");
        if (opened.IsModal)
            _hand.Tab();
        GoBack($"{name}, again", layers, stop);
    }

    /// <summary>Where a layer is, by its first text: some can only be read, and the popup itself may be as large as the screen.</summary>
    private static Vector2? PlaceOf(IKeyLayer? layer) =>
        layer?.GameObject.GetComponentsInChildren<Text>().Find(static text => text.Text != "") is { } first
            ? Preview.MiddleOf(first.GameObject)
            : null;

    /// <summary>Closes what has opened, and looks whether the keyboard is there again.</summary>
    private void GoBack(string name, List<IKeyLayer> layers, IFocusable stop)
    {
        if (stop is Dropdown { IsOpen: true } list)
        {
            _hand.Hold(Key.Escape);
            if (list.IsOpen || !IsThere)
                Report(name, "Escape does not close the list alone");
        }
        Check($"{name} pressed");
        var isScreen = Layers.Except(layers).Any(static layer => layer is not Popup_Alert);
        for (var closed = 0; closed < MaxLayers && Layers.Except(layers).Any(); closed++)
            if (!Close($"what {name} opens"))
            {
                FreshLook.CloseAll(_preview);
                return;
            }
        // A message may send the player to a field, and so may the choice of a page. A field may be done with.
        var isElsewhere = Focus.Current is InputField && !isScreen || Focus.Current == null && stop is InputField { StaysOnSubmit: false };
        isElsewhere |= Focus.Current == null && !Focus.FollowsArrows; // where one steers, the next Return is not for the same button
        if (IsThere && Layers.SequenceEqual(layers) && Focus.IsReachable(stop) && Focus.Current != stop && !isElsewhere)
            Report(name, $"then the keyboard is on {NameOf(Focus.Current)}");
    }

    /// <summary>Closes the topmost layer with Escape.</summary>
    private bool Close(string what)
    {
        var (before, top) = (Layers, Top);
        if (WantsAnswer(top))
            return false;
        for (var tries = 0; tries < LongestShow && Layers.Contains(top!); tries++)
        {
            _hand.Hold(Key.Escape);
            _preview.Wait(1);
            if (!IsInScene)
                return false;
        }
        if (Layers.Contains(top!))
        {
            if (WorldClient.Get().connected) // or the next message tells of the next try
                Report(what, $"Escape does not close {NameOf(top)}");
            return false;
        }
        // Without a wallet the screen around the question for one is of no use.
        if (top is not Popup_ExchangeConnect)
            foreach (var other in before.Except(Layers).Where(layer => !WantsAnswer(layer) && !IsPart(top!.GameObject, layer.GameObject)))
                Report(what, $"Escape closes {NameOf(top)} and {NameOf(other)}");
        Check($"{what} closed");
        return true;
    }

    /// <summary>The keyboard has to be nowhere or on something in sight, whatever has happened.</summary>
    private void Check(string when)
    {
        if (Focus.Current is not Component current || GameManager.Get().IsLoadingShown)
            return;
        if (Top is { IsModal: true } top && !IsPart(current.GameObject, top.GameObject))
            Report(when, $"the keyboard is on {NameOf(Focus.Current)} beneath {NameOf(top)}");
        else if (!Focus.IsReachable(Focus.Current) && Top is null or { IsModal: true })
            Report(when, $"the keyboard is on {NameOf(Focus.Current)}, which is off or covered");
        else if (Focus.Reached != null && FillsScreen(current.GameObject))
            Report(when, $"the keyboard is on {NameOf(Focus.Current)}, whose frame lies around the whole screen");
    }

    private bool FillsScreen(GameObject thing)
    {
        var (bounds, size) = (BoundsOf(thing), _preview.Host.Display.Size);
        return bounds.Contains(Vector2.One) && bounds.Contains(new Vector2(size.Width - 1, size.Height - 1));
    }

    private void Begin()
    {
        _preview = new Preview(new HostOptions { LogSink = static _ => { } });
        _hand = new KeyboardHand(_preview);
        _site.Enter(_preview);
        _scene = GameManager.Get().scene!;
        _preview.IsTimeStopped = true;
    }

    private bool Return()
    {
        if (!IsInScene)
        {
            Dispose();
            Begin();
        }
        return Open();
    }

    /// <returns>False when what it showed is sold, left or over.</returns>
    private bool Open()
    {
        if (_screen is { IsAlive: true })
            _preview.Close(_screen);
        FreshLook.CloseAll(_preview);
        Focus.Clear();
        try
        {
            if (_site.Popup != null)
                _screen = _preview.Open(_site.Popup, _site.Open);
            else
                _site.Open?.Invoke(_preview);
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            return false;
        }
        _preview.Wait(1);
        return true;
    }

    private void Report(string press, string fault)
    {
        if (_faults.Add(new PressFault(_site.Popup ?? _site.Scene, press, fault)))
            _tell?.Invoke($"FAULT {press}: {fault}");
    }

    /// <summary>
    /// Tab goes back between two things alike: the player reads the second one first, as it stands above the other, or before it in the
    /// same row.
    /// </summary>
    private bool IsBackwards(IFocusable from, IFocusable to)
    {
        if (!Focus.FollowsTab || from is not Component { IsActiveAndEnabled: true } last || NameOf(from) != NameOf(to))
            return false;
        var next = (Component)to;
        var size = next.GameObject.Rectangle!.Rect.Size;
        var way = Preview.MiddleOf(next.GameObject) - Preview.MiddleOf(last.GameObject);
        return last.Transform.Parent == next.Transform.Parent
            && (way.Y > size.Y / 2 && way.X < size.X / 2 || way.X < -size.X / 2 && MathF.Abs(way.Y) < size.Y / 4);
    }

    /// <summary>Tab leaves a list in which only one row fits. There the page keys show the next.</summary>
    private bool LeavesList(IFocusable from, IFocusable to) =>
        from is Component { IsAlive: true } last
        && last.GetComponentInParent<ListView>() is { scrolling: true } list
        && last.GameObject.Rectangle!.Height * 2 < list.GameObject.Rectangle!.Height
        && !IsPart(((Component)to).GameObject, list.GameObject)
        && EndsWithOffer(list);

    private bool EndsWithOffer(ListView list)
    {
        var offset = list.Offset;
        list.ScrollToBottom();
        _preview.Wait(0.1f);
        var isOffered = _preview.Touchable().Exists(thing => IsOffered(thing) && IsPart(thing, list.GameObject));
        list.ScrollTo(offset);
        _preview.Wait(0.1f);
        return isOffered;
    }

    private static bool WantsAnswer(IKeyLayer? layer) => layer is UIPopup { closesWithBack: false } or UIPopup_Base { cancelable: false };

    /// <summary>
    /// The button is part of a list, which the arrows go through also where it can only be read, or it works while it is held.
    /// </summary>
    private static bool IsReadOrHeld(Button button) =>
        button.GetComponent<UICell>() != null
        || button.GetComponentInParent<ScrollView>() != null
        || button.GameObject.Components.Any(static other => other is DpadController or PointerTrigger);

    private static bool IsOffered(GameObject thing) =>
        thing.GetComponent<Button>() is { CanPress: true } || thing.GetComponent<InputField>() is { Interactable: true };

    private static bool IsPart(GameObject part, GameObject whole) =>
        part == whole || part.Transform.Parent is { } parent && IsPart(parent.GameObject, whole);

    private static string WordsOn(IFocusable target) =>
        string.Join(' ', ((Component)target).GameObject.GetComponentsInChildren<Text>().Select(static text => text.Text));

    private static ScrollView? ListAround(IFocusable target) => ((Component)target).GetComponentInParent<ScrollView>();

    /// <summary>What lies in the next row, now that the list has moved.</summary>
    private IFocusable? NextInList(IFocusable stop, Vector2 way)
    {
        var from = BoundsOf(stop);
        return _preview
            .Host.Objects.FindAll<IFocusable>()
            .Find(other =>
                ListAround(other) == ListAround(stop)
                && Focus.IsReachable(other)
                && Vector2.Dot(BoundsOf(other).Center - from.Center, way) is var ahead
                && ahead > from.Height / 2
                && ahead < from.Height * 1.5f
            );
    }

    private static Rect BoundsOf(IFocusable target) => BoundsOf(((Component)target).GameObject);

    private static Rect BoundsOf(GameObject thing)
    {
        var place = thing.Rectangle!;
        return Rect.FromCorners(place.ToScreen(place.Rect.Min), place.ToScreen(place.Rect.Max));
    }

    private static string NameOf(IKeyLayer? layer) => layer?.GameObject.Name ?? "nothing";

    private static string NameOf(IFocusable? target) =>
        target is Component { IsAlive: true } part ? Target.NameOf(part.GameObject) : "nothing";
}

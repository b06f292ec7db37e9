using Hubbub.Engine.Input;

namespace Hubbub.Engine.UI;

/// <summary>Something that the keyboard can speak to.</summary>
public interface IFocusable
{
    bool CanFocus { get; }

    /// <param name="byKey">The keyboard brought the focus here, so it has to be seen.</param>
    void OnFocus(bool byKey);

    void OnBlur();

    /// <summary>Takes a key press, a typed text or a composition; false when it means nothing here.</summary>
    bool OnInput(in InputEvent input);
}

/// <summary>
/// Knows which widget the keyboard speaks to, and moves on with Tab and the arrows. With Alt the arrows do so even in a match, until the
/// player steers again. Keys that a widget takes are not seen by the game: who types a message does not walk.
/// </summary>
public sealed class Focus
{
    private const float ScrollSeconds = 0.16f;

    /// <summary>A page takes more than this part of the screen: one eighth.</summary>
    private const float SmallestPage = 8;

    /// <summary>Whoever typed a letter so recently still looks at the words.</summary>
    private const float WritingSeconds = 1;

    private readonly Host _host;

    /// <summary>Where the reached widget lies, or lay when it was switched off or went away: the next key goes on from there.</summary>
    private (IFocusable Target, Rect Bounds, Canvas? Canvas)? _last;

    /// <summary>It had the focus when it was switched off, and gets it again when it is back and nothing else was chosen meanwhile.</summary>
    private IFocusable? _away;

    /// <summary>The list that the arrows have moved, and the widget where the keyboard stayed meanwhile: they also lead back.</summary>
    private (IFocusable? By, ScrollView? List) _read;

    private ScrollView? _framed;

    /// <summary>The last way that an arrow led: its opposite leads back.</summary>
    private (IFocusable? From, IFocusable? To, Vector2 Way) _step;

    /// <summary>When the player last typed one; infinite while the letters reach nothing.</summary>
    private double _lastLetter = double.NegativeInfinity;

    /// <summary>Letters are meant for a field. Else they steer, as in a match.</summary>
    private bool _isWriting;

    internal Focus(Host host) => _host = host;

    /// <summary>False keeps Tab from moving the focus: in a match it is a key like any other.</summary>
    public bool FollowsTab { get; set; } = true;

    /// <summary>True in menus, where the arrows have nothing else to do: they begin like Tab, and lead out of a field of one line.</summary>
    public bool FollowsArrows { get; set; }

    /// <summary>While it is there, the keyboard moves only within it, even if more is in sight.</summary>
    public GameObject? Area
    {
        get;
        set
        {
            if (field != value)
                _lastLetter = Math.Min(_lastLetter, _host.Clock.UnscaledNow);
            field = value;
        }
    }

    /// <summary>The widget that has the focus, if any.</summary>
    public IFocusable? Current { get; private set; }

    /// <summary>The widget that the keyboard has reached, and that shows it; null while the player uses the mouse.</summary>
    public IFocusable? Reached { get; private set; }

    /// <summary>The same, or the one to which the keyboard returns when that is switched on again.</summary>
    public IFocusable? Home => Reached ?? _away;

    /// <summary>How often Tab or an arrow has led the player on.</summary>
    public int Steps { get; private set; }

    /// <summary>Where on the screen a press comes from: what it opens belongs beside it.</summary>
    public Vector2 PressPosition => Reached is Component { IsAlive: true } ? MiddleOf(Reached) : _host.Input.MousePosition;

    /// <summary>From there the next key goes on, unless the whole page around it has gone: another begins at its top.</summary>
    private (IFocusable Target, Rect Bounds, Canvas? Canvas)? LastPlace =>
        _last is { Canvas: { IsActiveAndEnabled: true } canvas } last && !WentWithPage(last.Target, canvas) ? last : null;

    public void Set(IFocusable? target) => Set(target, byKey: false);

    public void Clear()
    {
        Set(null);
        (_last, _away) = (null, null);
    }

    /// <summary>The player has done with a field: Tab goes on from there.</summary>
    internal void Finish(IFocusable target)
    {
        if (Current != target)
            return;
        Clear();
        if (target is Component { IsAlive: true })
            Remember(target);
    }

    /// <summary>
    /// Brings the keyboard back to a widget that it had reached, if that can still be used and no other has taken the keyboard. One that
    /// has just closed with its dialog does not count. One that was switched off meanwhile gets it when it is back.
    /// </summary>
    public void Return(IFocusable target)
    {
        if (Current != null && IsUsable(Current))
            return;
        if (IsUsable(target))
            Set(target, byKey: target is not InputField); // which would select the text, and the next letter replace it
        else if (target is Component { IsAlive: true })
        {
            Set(null);
            Remember(target);
            _away = target;
        }
    }

    private void Set(IFocusable? target, bool byKey)
    {
        if (target == Current)
            return;
        var last = Current;
        Current = target;
        Reached = byKey ? target : null;
        if (target != null)
            (_last, _away) = (null, null);
        if (last.IsAlive())
            last.OnBlur();
        if (last is InputField)
            _host.Display.EditText(null); // also when the field has gone with its dialog, or an input method would keep the keys
        if (Current == target)
            target?.OnFocus(byKey);
    }

    private void Remember(IFocusable target) => _last = (target, BoundsOf(target), ((Component)target).GetComponentInParent<Canvas>());

    /// <summary>A press anywhere else takes the focus away, but in a dialog only another field takes the caret: the player writes on.</summary>
    internal void OnPressed(RectTransform? hit)
    {
        (Current as InputField)?.TakeComposition();
        _lastLetter = double.NegativeInfinity;
        var target = HitTest.FindHandler<IFocusable>(hit);
        if (Current is InputField field && Area.IsAlive() && target is not InputField)
            field.OnPressBeside();
        else if (target == null || target != Current)
            Clear();
    }

    internal void Run()
    {
        if (Current != null && !IsUsable(Current))
        {
            _away = Reached;
            Set(null);
        }
        else if (Reached != null)
            Remember(Reached);
        else if (Current == null && _away != null && IsReachable(_away))
            Set(_away, byKey: true);
        var typing = _host.Input.Typing;
        for (var i = 0; i < typing.Count; i++)
        {
            var input = typing[i];
            var isTaken = IsHeldTooLong(input) || EndsLostLine(input) || Current?.OnInput(input) == true;
            var hasAlt = input.Modifiers.HasFlag(KeyModifiers.Alt);
            if (!isTaken && (FollowsTab || FollowsArrows || hasAlt) && input.Kind == InputKind.KeyDown)
            {
                isTaken = input.Key switch
                {
                    Key.Tab => (FollowsTab || hasAlt) && Move(input.Modifiers.HasFlag(KeyModifiers.Shift) ? -1 : 1),
                    Key.Left or Key.Right or Key.Down or Key.Up when Current == null && !(hasAlt || FollowsArrows) => false,
                    Key.Left => Move(-Vector2.UnitX),
                    Key.Right => Move(Vector2.UnitX),
                    Key.Down => Move(-Vector2.UnitY),
                    Key.Up => Move(Vector2.UnitY),
                    _ => false,
                };
                Steps += isTaken ? 1 : 0;
            }
            if (isTaken && input.Kind == InputKind.KeyDown)
                _host.Input.Take(input.Key);
            else if (!FollowsTab && !hasAlt && input.Kind == InputKind.KeyDown && Home != null)
                Clear(); // the player goes on steering
        }
        FrameReadList();
    }

    /// <summary>These keys act once, however long they are held: what they press may have brought up something else to press.</summary>
    private bool IsHeldTooLong(in InputEvent input) =>
        input is { IsRepeat: true, Key: Key.Escape }
        || input is { IsRepeat: true, Key: Key.Return or Key.Space } && Current is not InputField { Multiline: true };

    /// <summary>The player writes, but a dialog has come up, or no field has the caret: the Return at the end is no answer to the dialog.</summary>
    private bool EndsLostLine(in InputEvent input)
    {
        var (now, isLost) = (_host.Clock.UnscaledNow, Current == null && Area.IsAlive());
        if (input.Kind == InputKind.Text || input is { Kind: InputKind.KeyDown, Key: >= Key.A and <= Key.Digit9 })
        {
            _isWriting = Current is InputField || isLost && (_isWriting || Area!.GetComponentInChildren<InputField>() != null);
            if (_isWriting)
                _lastLetter = isLost ? double.PositiveInfinity : now;
        }
        if (input is not { Kind: InputKind.KeyDown, Key: Key.Return })
            return false;
        isLost &= now - _lastLetter < WritingSeconds;
        (_isWriting, _lastLetter) = (false, double.NegativeInfinity);
        return isLost;
    }

    /// <summary>Goes to the next widget that can be reached: what lies under a dialog is left out.</summary>
    private bool Move(int step)
    {
        EndGlide();
        var reachable = _host.Objects.FindAll<IFocusable>().FindAll(IsInReach);
        if (reachable.Count == 0)
            return false;
        var from = Current ?? _last?.Target;
        var place = from == null ? -1 : reachable.IndexOf(from);
        if (place < 0 && Current == null && LastPlace is { } last)
        {
            MoveTo(reachable.MinBy(other => Distance(last.Bounds, other, Vector2.UnitY))!);
            return true;
        }
        if (place < 0 && step > 0)
            MoveTo(FindFirst(reachable));
        else
            MoveTo(reachable[(Math.Max(place, 0) + step + reachable.Count) % reachable.Count]);
        return true;
    }

    /// <summary>What a screen offers comes before the way out, and the open tab before the others.</summary>
    private static IFocusable FindFirst(List<IFocusable> reachable)
    {
        var first = reachable.Find(static target => !IsWayOut(target)) ?? reachable[0];
        var open = first is Toggle { Tabs: { } tabs }
            ? reachable.Find(target => target is Toggle { IsOn: true } tab && tab.Tabs == tabs)
            : null;
        return open ?? first;
    }

    /// <summary>It was put away with its dialog, or what was switched off around it is no mere row or tile.</summary>
    private static bool WentWithPage(IFocusable target, Canvas canvas)
    {
        if (target is not Component { IsAlive: true } widget)
            return false;
        var (gone, place) = (default(RectTransform), widget.Transform);
        for (; place != null && place.GameObject != canvas.GameObject; place = place.Parent)
            if (!place.GameObject.ActiveSelf && place is RectTransform part)
                gone = part;
        return place == null || gone != null && AreaOf(gone) > AreaOf(canvas.GameObject.Rectangle!) / SmallestPage;

        static float AreaOf(RectTransform place) => place.Rect.Width * place.Rect.Height;
    }

    /// <summary>That of a dialog hangs on its corner.</summary>
    private static bool IsWayOut(IFocusable target) =>
        target is Button { IsWayOut: true }
        || ((Component)target).GameObject.Rectangle is { } place && (HangsOnCorner(place) || HangsOnCorner(place.Parent as RectTransform));

    private static bool HangsOnCorner(RectTransform? place) => place is { Floating: true } && place.AnchorMin == Vector2.One;

    /// <summary>
    /// Goes to the nearest widget that way, from a tile rather to another tile than to the lock on its corner, and from a lock to a lock. Tab
    /// goes from the one to the other, and so does an arrow to the side where the row ends. Before it leaves a list, it shows the rest of it:
    /// there may be rows that can only be read.
    /// </summary>
    private bool Move(Vector2 way)
    {
        EndGlide();
        if (Current == null && LastPlace == null)
            return Move(1);
        var (here, bounds) = Current != null ? (Current, BoundsOf(Current)) : (_last!.Value.Target, _last.Value.Bounds);
        var list = here is Component { IsAlive: true } ? ListAround(here) : null;
        var from = list == null ? bounds : Crop(bounds, BoundsOf(list));
        var isPart = Current != null && IsPart(Current);
        var edge = Math.Max(1, Vector2.Dot(from.Max - from.Center, Vector2.Abs(way)));
        var next = WayBack(from, way);
        if (next == null)
        {
            var ahead = _host
                .Objects.FindAll<IFocusable>()
                .FindAll(other =>
                    Vector2.Dot(MiddleOf(other) - from.Center, way) > edge
                    && !LiesAside(from, SeenFrom(list, other), way)
                    && IsInReach(other)
                );
            next = FindNearest(ahead);
            if (next != null && way.Y != 0 && ColumnBeside(here, next) is { } column)
                next = FindNearest(ahead.FindAll(other => IsWithin(other, column))) ?? next;
            if (Current == null && next != null && IsWayOut(next))
                return Move(1); // what is nearest to the widget that is gone, rather than far off the way out
        }
        if (way.X != 0)
            next ??= FindPart(Current, way);
        if (_read.By == here)
            list ??= _read.List;
        if (next == null)
            list ??= HitTest.FindHandler<ScrollView>(HitTest.Find(_host.Interface.Canvases, _host.Interface.Middle));
        if (list.IsAlive() && (next == null || ListAround(next) != list) && list.ReadOn(-way.Y))
            _read = (here, list);
        else if (next != null)
        {
            (_step, _read) = ((Current, next, way), default);
            MoveTo(next);
        }
        else if (Current == null)
            return Move(1);
        return true;

        IFocusable? FindNearest(List<IFocusable> targets) =>
            targets.MinBy(other => (IsPart(other) != isPart, IsInOtherRow(other), Distance(from, other, way)));

        // Beside a short row of a list lies what stands beside the list
        bool IsInOtherRow(IFocusable other) =>
            way.X != 0 && list != null && ListAround(other) == list && GapBetween(from, BoundsOf(other)).Y > 0;
    }

    /// <summary>
    /// The arrows have moved its rows until the one with the keyboard was out of sight: then the keyboard goes on to what has come into sight.
    /// If that can only be read, it is the list that the arrows speak to.
    /// </summary>
    private void FrameReadList()
    {
        var list = _read.List is { IsActiveAndEnabled: true } read && _read.By is { } by && by == Home && !IsInView(by, read) ? read : null;
        if (list != null && ListAround(Home!) == list && FindInSight(list) is { } next)
        {
            (_step, _read, list) = ((Home, next, default), default, null);
            MoveTo(next);
        }
        if (list == _framed)
            return;
        _framed?.IsRead = false;
        list?.IsRead = true;
        _framed = list;
    }

    /// <summary>Where the keyboard came from, or else the nearest.</summary>
    private IFocusable? FindInSight(ScrollView list)
    {
        var (last, before) = (_last?.Bounds ?? BoundsOf(Home!), _step.To == Home ? _step.From : null);
        return _host
            .Objects.FindAll<IFocusable>()
            .FindAll(other => other != Home && ListAround(other) == list && IsInReach(other))
            .MinBy(other => (other != before, Distance(last, other, Vector2.UnitY)));
    }

    /// <summary>The outermost one on that side of the widget.</summary>
    private IFocusable? FindPart(IFocusable? whole, Vector2 way) =>
        whole == null
            ? null
            : _host
                .Objects.FindAll<IFocusable>()
                .FindAll(other => WholeOf(other) == whole && Vector2.Dot(MiddleOf(other) - MiddleOf(whole), way) > 0 && IsInReach(other))
                .MaxBy(other => Vector2.Dot(MiddleOf(other), way));

    private static bool IsInView(IFocusable target, ScrollView list) => IsUsable(target) && BoundsOf(list).Contains(MiddleOf(target));

    /// <summary>If that is still there: a list may have moved on.</summary>
    private IFocusable? WayBack(in Rect from, Vector2 way) =>
        _step.To == Current && _step.Way == -way && IsInReach(_step.From!) && Vector2.Dot(MiddleOf(_step.From!) - from.Center, way) > 0
            ? _step.From
            : null;

    /// <summary>
    /// Far to the left or right of a button there may be one that stands a little lower, and right beside it one that begins higher than it
    /// ends. Those are not below it.
    /// </summary>
    private static bool LiesAside(in Rect from, in Rect to, Vector2 way)
    {
        var aside = Vector2.Dot(GapBetween(from, to), Vector2.One - Vector2.Abs(way));
        var ahead = Vector2.Dot(to.Center - from.Center, way);
        var isBeside = aside > 0 && ahead < Vector2.Dot(from.Size + to.Size, Vector2.Abs(way)) / 2 - 1;
        return isBeside || aside > ahead * (way.X != 0 ? 1 : 5);
    }

    /// <summary>The column of a widget, if the other one stands in a column beside it: up and down lead on in the own one first.</summary>
    private static Transform? ColumnBeside(IFocusable target, IFocusable other)
    {
        var column = (target as Component)?.Transform;
        while (column?.Parent is { } around && !IsWithin(other, around))
            column = around;
        return column?.Parent?.GameObject.GetComponent<Panel>() is { Layout: Layout.Row } ? column : null;
    }

    private static bool IsWithin(IFocusable target, Transform place)
    {
        var part = ((Component)target).Transform;
        while (part != null && part != place)
            part = part.Parent;
        return part != null;
    }

    private static Vector2 GapBetween(in Rect from, in Rect to) =>
        Vector2.Max(Vector2.Zero, Vector2.Max(to.Min - from.Max, from.Min - to.Max));

    /// <summary>Of a row in another list only what is in sight there.</summary>
    private static Rect SeenFrom(ScrollView? list, IFocusable target) =>
        ListAround(target) is { } around && around != list ? Crop(BoundsOf(target), BoundsOf(around)) : BoundsOf(target);

    /// <summary>What is left of it within the frame, if only a line on its edge.</summary>
    private static Rect Crop(in Rect part, in Rect frame) =>
        Rect.FromCorners(Vector2.Clamp(part.Min, frame.Min, frame.Max), Vector2.Clamp(part.Max, frame.Min, frame.Max));

    internal static ScrollView? ListAround(IFocusable target) => HitTest.FindHandler<ScrollView>(((Component)target).GameObject.Rectangle);

    /// <summary>
    /// Counts from edge to edge, so that below a row comes the next row, even a shorter one; to the side it stays in its row while that goes
    /// on. Of those that lie alike the one with the nearest middle wins, and below a wide row the main answer, not "Cancel".
    /// </summary>
    private static float Distance(Rect from, IFocusable target, Vector2 way)
    {
        var to = BoundsOf(target);
        var weights = way.X != 0 ? new Vector2(1, 30) : Vector2.One;
        return Vector2.Dot(GapBetween(from, to), weights)
            + Vector2.Distance(from.Center, to.Center) / 20
            - (target is Button { IsDefault: true } ? 1 : 0);
    }

    /// <summary>Or a quick finger would leave the list midway.</summary>
    private void EndGlide()
    {
        if (Current != null)
            ListAround(Current)?.Arrive();
    }

    /// <summary>In a list it comes into the middle, so that its neighbours can be reached, too.</summary>
    private void MoveTo(IFocusable target)
    {
        Set(target, byKey: true);
        if (ListAround(target) is { PageSize: 0 } list)
            list.ScrollTo(((Component)target).GameObject.Rectangle!, ScrollSeconds);
    }

    private static bool IsPart(IFocusable target) => WholeOf(target) != null;

    /// <summary>The widget in which it lies.</summary>
    private static IFocusable? WholeOf(IFocusable target) =>
        HitTest.FindHandler<IFocusable>(((Component)target).Transform.Parent as RectTransform);

    private static Vector2 MiddleOf(IFocusable target) => BoundsOf(target).Center;

    private static Rect BoundsOf(object target) =>
        ((Component)target).GameObject.Rectangle is { } rectangle
            ? Rect.FromCorners(rectangle.ToScreen(rectangle.Rect.Min), rectangle.ToScreen(rectangle.Rect.Max))
            : default;

    private bool IsInReach(IFocusable target) =>
        IsReachable(target) && !FillsScreen(target) && (!Area.IsAlive() || IsWithin(target, Area.Transform));

    /// <summary>It hears a click anywhere. Nobody would see the frame around it, and the dialog on it has buttons of its own.</summary>
    private bool FillsScreen(IFocusable target)
    {
        var bounds = BoundsOf(target);
        return bounds.Contains(Vector2.One) && bounds.Contains(_host.Interface.Middle * 2 - Vector2.One);
    }

    /// <summary>It is switched on, and nothing covers its middle.</summary>
    public bool IsReachable(IFocusable target)
    {
        if (!IsUsable(target) || ((Component)target).GameObject.Rectangle == null)
            return false;
        return HitTest.FindHandler<IFocusable>(HitTest.Find(_host.Interface.Canvases, MiddleOf(target))) == target;
    }

    private static bool IsUsable(IFocusable target) => target is Component { IsActiveAndEnabled: true } && target.CanFocus;
}

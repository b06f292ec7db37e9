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

    /// <summary>Whoever typed a letter so recently still looks at the words.</summary>
    private const float WritingSeconds = 1;

    /// <summary>Whoever pressed Return so recently goes on pressing it. After a longer pause the next press is meant.</summary>
    private const float PressingSeconds = 1.25f;

    private readonly Host _host;
    private readonly FocusFinder _finder;

    /// <summary>That of the reached widget, also when it was switched off or went away: the next key goes on from there.</summary>
    private FocusFinder.Place? _last;

    /// <summary>It had the focus when it was switched off, and gets it again when it is back and nothing else was chosen meanwhile.</summary>
    private IFocusable? _away;

    /// <summary>The last key, the widget that it spoke to, and when.</summary>
    private (Key Key, IFocusable? Target, double At) _lastPress;

    /// <summary>The list that the arrows have moved, and the widget where the keyboard stayed meanwhile: they also lead back.</summary>
    private (IFocusable? By, ScrollView? List) _read;

    private ScrollView? _framed;

    /// <summary>The last way that an arrow led: its opposite leads back.</summary>
    private (IFocusable? From, IFocusable? To, Vector2 Way) _step;

    /// <summary>When the player last typed one, or lost the field before the line was done; infinite while the letters reach nothing.</summary>
    private double _lastLetter = double.NegativeInfinity;

    /// <summary>Letters are meant for a field. Else they steer, as in a match.</summary>
    private bool _isWriting;

    internal Focus(Host host)
    {
        _host = host;
        _finder = new FocusFinder(host);
    }

    /// <summary>False keeps Tab from moving the focus: in a match it is a key like any other.</summary>
    public bool FollowsTab { get; set; } = true;

    /// <summary>True in menus, where the arrows have nothing else to do: they begin like Tab, and lead out of a field of one line.</summary>
    public bool FollowsArrows { get; set; }

    /// <summary>While it is there, the keyboard moves only within it, even if more is in sight.</summary>
    public GameObject? Area
    {
        get => _finder.Area;
        set
        {
            if (_finder.Area != value)
                _lastLetter = Math.Min(_lastLetter, _host.Clock.UnscaledNow);
            _finder.Area = value;
        }
    }

    /// <summary>The widget that has the focus, if any.</summary>
    public IFocusable? Current { get; private set; }

    /// <summary>The widget that the keyboard has reached, and that shows it; null while the player uses the mouse.</summary>
    public IFocusable? Reached { get; private set; }

    /// <summary>What the last key has pressed.</summary>
    public IFocusable? Pressed { get; private set; }

    /// <summary>The reached widget, or the one to which the keyboard returns when that is switched on again.</summary>
    public IFocusable? Home => Reached ?? _away;

    /// <summary>Those from which the keyboard has opened dialogs. It returns there, so lists keep them in their rows.</summary>
    public IReadOnlyList<IFocusable> Openers { get; set; } = [];

    /// <summary>How often Tab or an arrow has led the player on.</summary>
    public int Steps { get; private set; }

    /// <summary>Where on the screen a press comes from: what it opens belongs beside it.</summary>
    public Vector2 PressPosition => Reached is Component { IsAlive: true } ? FocusFinder.MiddleOf(Reached) : _host.Input.MousePosition;

    public void Set(IFocusable? target) => Set(target, byKey: false);

    public void Clear()
    {
        Set(null);
        (_last, _away) = (null, null);
    }

    /// <summary>What it has spoken to went with its scene, and would keep that in memory.</summary>
    internal void ForgetScene()
    {
        if (!Current.IsAlive())
            Clear();
        (_lastPress.Target, Pressed, Openers) = (null, null, []);
        (_framed, _read, _step) = (null, default, default);
    }

    /// <summary>The player has done with a field: Tab goes on from there.</summary>
    internal void Finish(IFocusable target)
    {
        if (Current == target)
            GoFrom(target);
    }

    /// <summary>The keyboard is on nothing, and goes on from there.</summary>
    public void GoFrom(IFocusable target)
    {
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
        if (Current != null && FocusFinder.IsUsable(Current))
            return;
        if (FocusFinder.IsUsable(target))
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
        _host.Input.IsWriting = target is InputField;
        Reached = byKey ? target : null;
        if (target != null)
            (_last, _away) = (null, null);
        if (last.IsAlive())
            last.OnBlur();
        if (last is InputField)
        {
            _host.Display.EditText(null); // also when the field has gone with its dialog, or an input method would keep the keys
            if (double.IsFinite(_lastLetter))
                _lastLetter = _host.Clock.UnscaledNow;
        }
        if (Current == target)
            target?.OnFocus(byKey);
        ShowWaiting();
    }

    private void Remember(IFocusable target) => _last = FocusFinder.Place.Of(target);

    /// <summary>
    /// A press anywhere but in the field itself takes the focus away: who uses the mouse sees no frame. In a dialog only another field takes
    /// the caret: the player writes on.
    /// </summary>
    internal void OnPressed(RectTransform? hit)
    {
        (Current as InputField)?.TakeComposition();
        (_lastLetter, _lastPress) = (double.NegativeInfinity, default);
        var target = HitTest.FindHandler<IFocusable>(hit) as InputField;
        if (Current is InputField field && Area.IsAlive() && target is not { Interactable: true })
            field.OnPressBeside();
        else if (target == null || target != Current)
            Clear();
    }

    /// <summary>The keyboard goes along to what has come into sight, and where there is no further page, to the end of the list.</summary>
    /// <param name="way">1 for down or to the right.</param>
    /// <param name="toEnd">Over all pages at once.</param>
    internal void HandlePageTurned(ScrollView list, int way, bool toEnd)
    {
        var offset = list.Offset;
        list.Arrive();
        var isAtEnd = Vector2.Distance(list.Offset, offset) < 1;
        if (!toEnd && !isAtEnd && FocusFinder.IsUsable(Home!) && FocusFinder.ShowsWhole(list, Home!))
            return;
        var place = _last?.Bounds ?? FocusFinder.BoundsOf(Home!);
        if (isAtEnd)
            place = FocusFinder.Beyond(list, place, way);
        if ((toEnd ? _finder.FindAtEnd(list, Home!, way) : _finder.FindOnPage(list, Home!, place)) is { } next)
            Set(next, byKey: true);
        else
            _read = (Home, list);
    }

    internal void Run()
    {
        if (Current != null && !FocusFinder.IsUsable(Current))
        {
            _away = Reached;
            Set(null);
        }
        else if (Reached != null)
            Remember(Reached);
        else if (Current == null && _away != null && IsReachable(_away))
            Set(_away, byKey: true);
        for (var i = 0; i < _host.Input.Typing.Count; i++)
            HandleInput(_host.Input.Typing[i]);
        FrameReadList();
        ShowWaiting();
    }

    /// <summary>An input is for the widget that has the focus, or else leads on to another one. What neither wants is left to the game.</summary>
    private void HandleInput(in InputEvent input)
    {
        var (target, hasAlt) = (Reached, input.Modifiers.HasFlag(KeyModifiers.Alt));

        // Where the keyboard steers, Space does, too, and only Return presses what was reached with Alt
        var keepsSpace = !FollowsTab && !hasAlt && input is { Kind: InputKind.KeyDown, Key: Key.Space } && Current is not InputField;
        var isTaken =
            IsHeldTooLong(input)
            || EndsLostLine(input)
            || !keepsSpace && (GoesOnPressing(input) || Current?.OnInput(input) == true || PressesCover(input));
        if (!isTaken && LeadsOn(input, hasAlt))
        {
            isTaken = true;
            Steps++;
        }
        if (isTaken && input.Kind == InputKind.KeyDown)
        {
            _host.Input.Take(input.Key);
            Pressed = input.Key is Key.Return or Key.Space ? target : null;
        }
        else if (IsSteering(input) && !hasAlt && Home != null)
            Clear(); // the player goes on with it
    }

    private bool LeadsOn(in InputEvent input, bool hasAlt) =>
        input.Kind == InputKind.KeyDown
        && (FollowsTab || FollowsArrows || hasAlt)
        && input.Key switch
        {
            Key.Tab => (FollowsTab || hasAlt) && Move(input.Modifiers.HasFlag(KeyModifiers.Shift) ? -1 : 1),
            Key.Left or Key.Right or Key.Down or Key.Up when Current == null && !(hasAlt || FollowsArrows) => false,
            Key.Left => Move(-Vector2.UnitX),
            Key.Right => Move(Vector2.UnitX),
            Key.Down => Move(-Vector2.UnitY),
            Key.Up => Move(Vector2.UnitY),
            _ => false,
        };

    /// <summary>In a match all keys steer that press nothing, and where Tab leads to buttons while one walks, letters do.</summary>
    private bool IsSteering(in InputEvent input) =>
        input.Kind == InputKind.KeyDown && (!FollowsTab || !FollowsArrows && input.Key is >= Key.A and <= Key.Z);

    /// <summary>
    /// Who goes on pressing Return gets past a prize or a message, but does not buy again: a button that costs something waits for a pause or
    /// another key first. One that does not tell may ask for a price, and waits when the keyboard has come back to it by itself.
    /// </summary>
    private bool IsWaiting =>
        _lastPress.Key is Key.Return or Key.Space
        && _host.Clock.UnscaledNow < _lastPress.At + PressingSeconds
        && Current is Button button
        && (button.IsPriced ?? Current != _lastPress.Target);

    private bool GoesOnPressing(in InputEvent input)
    {
        if (input.Kind != InputKind.KeyDown)
            return false;
        var goesOn = input.Key == _lastPress.Key && IsWaiting;
        _lastPress = (input.Key, goesOn ? _lastPress.Target : Current, _host.Clock.UnscaledNow);
        return goesOn && IsReachable(Current!); // else it is for what has come over the button
    }

    private void ShowWaiting() => (Reached as Button)?.IsWaiting = IsWaiting;

    /// <summary>
    /// These keys act once, however long they are held: what they press may have brought up something else to press. Where there is nothing,
    /// Space jumps on.
    /// </summary>
    private bool IsHeldTooLong(in InputEvent input) =>
        input.IsRepeat
        && (
            input.Key == Key.Escape
            || input.Key == Key.Return && Current is not InputField { Multiline: true }
            || input.Key == Key.Space && Current is not (null or InputField { Multiline: true })
        );

    /// <summary>
    /// A click anywhere closes what has come over the widget, such as an explanation. So do the keys that press, and those that lead on if
    /// it has nothing to reach.
    /// </summary>
    private bool PressesCover(in InputEvent input)
    {
        var leadsOn = input.Key is Key.Tab or Key.Left or Key.Right or Key.Down or Key.Up;
        if (Reached == null || input.Kind != InputKind.KeyDown || !leadsOn && input.Key is not (Key.Return or Key.Space))
            return false;
        if (_finder.FindCover(Reached) is not { } cover || leadsOn && _finder.FindNext(Reached, null, 1) != null)
            return false;
        cover.Press();
        return true;
    }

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
        if (input is not { Kind: InputKind.KeyDown, Key: Key.Return or Key.Escape })
            return false;
        isLost &= input.Key == Key.Return && now - _lastLetter < WritingSeconds;
        (_isWriting, _lastLetter) = (false, double.NegativeInfinity);
        return isLost;
    }

    /// <summary>Goes to the next widget that can be reached: what lies under a dialog is left out.</summary>
    private bool Move(int step)
    {
        EndGlide();
        if (_finder.FindNext(Current, _last, step) is not { } next)
            return false;
        if (Current == null && FocusFinder.ListAround(next) is { } list && FocusFinder.ShowsWhole(list, next))
            Set(next, byKey: true); // the mouse or the page keys have brought the list here
        else
            MoveTo(next);
        return true;
    }

    /// <summary>
    /// Goes to the nearest widget that way. Before it leaves a list, it shows the rest of it: there may be rows that can only be read.
    /// </summary>
    private bool Move(Vector2 way)
    {
        EndGlide();
        var from = Current ?? (_last is { IsOpen: true } ? null : _finder.FindAnswer(way));
        if (from == null && _last is not { IsOpen: true })
            return Move(1);
        var place = from != null ? FocusFinder.Place.Of(from) : _last!.Value;
        if (_framed.IsAlive())
            place = place with { Bounds = FocusFinder.BoundsOf(_framed) };
        var back = _step.To == Current && _step.Way == -way ? _step.From : null;
        var next = _finder.FindToward(way, from, place, back);
        if (from == null && next != null && FocusFinder.IsWayOut(next))
            return Move(1); // what is nearest to the widget that is gone, rather than far off the way out

        var here = place.Target;
        var list = here is Component { IsAlive: true } ? FocusFinder.ListAround(here) : null;
        if (_read.By == here)
            list ??= _read.List;
        if (next == null)
            list ??= HitTest.FindHandler<ScrollView>(HitTest.Find(_host.Interface.Canvases, _host.Interface.Middle));
        if (list.IsAlive() && (next == null || FocusFinder.ListAround(next) != list) && list.ReadOn(-way.Y))
            _read = (here, list);
        else if (next != null)
        {
            (_step, _read) = ((Current, next, way), default);
            MoveTo(next);
        }
        else if (Current == null && !_framed.IsAlive())
            return Begin();
        return true;

        bool Begin()
        {
            if (from == null)
                return Move(1);
            MoveTo(from);
            return true;
        }
    }

    /// <summary>
    /// The arrows have moved its rows until the one with the keyboard was out of sight: then the keyboard goes on to what has come into sight.
    /// If that can only be read, it is the list that the arrows speak to.
    /// </summary>
    private void FrameReadList()
    {
        var list = _read.List is { IsActiveAndEnabled: true } read && _read.By is { } by && by == Home && !IsReachable(by) ? read : null;
        if (list != null && FocusFinder.ListAround(Home!) == list && FindInSight(list) is { } next)
        {
            (_step, _read, list) = ((Home, next, default), default, null);
            MoveTo(next);
        }
        if (list == _framed)
            return;
        _framed?.IsRead = false;
        list?.IsRead = true;
        _framed = list;
        if (Reached is not InputField)
            Reached?.OnFocus(byKey: list == null); // what still shows of it has no second frame
    }

    private IFocusable? FindInSight(ScrollView list) =>
        _finder.FindInSight(list, Home!, _last?.Bounds ?? FocusFinder.BoundsOf(Home!), _step.To == Home ? _step.From : null);

    /// <summary>Or a quick finger would leave the list midway.</summary>
    private void EndGlide()
    {
        if (Current != null)
            FocusFinder.ListAround(Current)?.Arrive();
    }

    private void MoveTo(IFocusable target)
    {
        if (Current != null && _framed != null && FocusFinder.ListAround(Current) == _framed && FocusFinder.ListAround(target) != _framed)
            ScrollTo(Current); // or no key would lead back into a list where nothing in sight can be reached
        Set(target, byKey: true);
        ScrollTo(target);
    }

    /// <summary>In a list its tile comes into the middle, so that its neighbours can be reached, too.</summary>
    private static void ScrollTo(IFocusable target)
    {
        if (FocusFinder.ListAround(target) is { PageSize: 0 } list)
            list.ScrollTo(((Component)(FocusFinder.WholeOf(target) ?? target)).GameObject.Rectangle!, ScrollSeconds);
    }

    /// <summary>It is switched on, and nothing covers its middle.</summary>
    public bool IsReachable(IFocusable target) => _finder.IsReachable(target);
}

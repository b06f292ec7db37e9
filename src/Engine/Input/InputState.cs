namespace Hubbub.Engine.Input;

/// <summary>
/// Touches, keys and the wheel as they stand in this frame. Displays and tests post events; they take effect at the next frame's start.
/// The mouse's left button is a touch, unless the pointer is caught. Positions are pixels with y pointing up.
/// </summary>
public sealed class InputState
{
    /// <summary>The finger that the mouse plays.</summary>
    public const int MouseFinger = 0;

    private readonly List<InputEvent> _posted = [];
    private readonly List<Touch> _touches = [];
    private readonly HashSet<Key> _held = [],
        _pressed = [];

    /// <summary>Also those that somebody has taken: the system repeats them, which is no new press.</summary>
    private readonly HashSet<Key> _down = [];

    private readonly HashSet<MouseButton> _buttonsHeld = [],
        _buttonsPressed = [],
        _buttonsReleased = [];
    private readonly List<InputEvent> _typing = [];

    /// <summary>
    /// Let go in a frame in which something was pressed. They count as held until the next one: a short press is seen, and so is what was held
    /// down with it.
    /// </summary>
    private readonly List<Key> _letGo = [];

    /// <summary>Fingers on the screen, and those lifted in this frame, in the order they came.</summary>
    public IReadOnlyList<Touch> Touches => _touches;

    public Vector2 MousePosition { get; private set; }
    public Vector2 MouseDelta { get; private set; }

    /// <summary>Notches turned in this frame; up is positive.</summary>
    public Vector2 Wheel { get; private set; }

    public bool HasFocus { get; private set; } = true;

    /// <summary>The player did something in this frame, or still holds something down.</summary>
    public bool IsUsed { get; private set; }

    /// <summary>The game asks for the pointer to be hidden and held in the window, so that the mouse can steer a view.</summary>
    public bool WantsPointer { get; set; }

    /// <summary>The display has granted that. The mouse then has a <see cref="MouseDelta"/> and buttons, but points at nothing.</summary>
    public bool IsPointerCaught { get; internal set; }

    /// <summary>Keys that are down, but that an input method keeps to itself. The display knows them.</summary>
    public HashSet<Key> Kept { get; } = [];

    /// <summary>The player last used a touch screen, not keys or mouse.</summary>
    public bool UsesTouch { get; private set; }

    /// <summary>A field has the caret. The keys may then be those that the screen itself shows, and tell nothing of the player's device.</summary>
    internal bool IsWriting { get; set; }

    /// <summary>Text, composition and key presses of this frame in their order, for the field that is being edited.</summary>
    public IReadOnlyList<InputEvent> Typing => _typing;

    public bool IsAnyKeyPressed => _pressed.Count > 0;

    public bool IsAnythingHeld => _held.Count > 0 || _buttonsHeld.Count > 0 || _touches.Count > 0;

    /// <summary>The player's own keys. Whoever asks for a key names the usual one; what is typed stays what it is.</summary>
    public KeyChoice Keys { get; } = new();

    public void Post(InputEvent input) => _posted.Add(input);

    public bool IsHeld(Key key) => _held.Contains(Keys[key]);

    public bool IsPressed(Key key) => _pressed.Contains(Keys[key]);

    /// <summary>The very key, for what it writes and not for what it does.</summary>
    public bool IsTyped(Key key) => _pressed.Contains(key);

    public bool IsHeld(MouseButton button) => _buttonsHeld.Contains(button);

    public bool IsPressed(MouseButton button) => _buttonsPressed.Contains(button);

    public bool IsReleased(MouseButton button) => _buttonsReleased.Contains(button);

    public bool TryGetTouch(int finger, out Touch touch)
    {
        foreach (var candidate in _touches)
            if (candidate.Finger == finger)
            {
                touch = candidate;
                return true;
            }
        touch = default;
        return false;
    }

    /// <summary>Whether it is down, also while somebody else acts on it, such as a field or an input method.</summary>
    public bool IsDown(Key key) => _down.Contains(Keys[key]) || Kept.Contains(Keys[key]);

    /// <summary>A key that is still down belongs to everybody again.</summary>
    public void GiveBack(Key key)
    {
        if (_down.Contains(Keys[key]))
            _held.Add(Keys[key]);
    }

    /// <summary>Somebody acted on this key press; nobody else sees it.</summary>
    internal void Take(Key key)
    {
        _held.Remove(key);
        _pressed.Remove(key);
    }

    internal void BeginFrame()
    {
        for (var i = 0; i < _touches.Count; i++)
            _touches[i] = _touches[i] with { Phase = TouchPhase.Stationary, Delta = default };

        foreach (var key in _letGo)
            _held.Remove(key);
        _letGo.Clear();

        var taken = 0;
        // A press and its release in one frame are spread over two, so that code that polls once a frame still sees the press. What is
        // typed after it does not wait for that, unless it is the same key again.
        while (taken < _posted.Count && !EndsWhatBeganNow(_posted[taken]))
            Apply(_posted[taken++]);
        _posted.RemoveRange(0, taken);
        IsUsed = taken > 0 || IsAnythingHeld;
    }

    internal void EndFrame()
    {
        _touches.RemoveAll(static touch => touch.Phase is TouchPhase.Ended or TouchPhase.Canceled);
        _pressed.Clear();
        _buttonsPressed.Clear();
        _buttonsReleased.Clear();
        _typing.Clear();
        MouseDelta = Wheel = default;
    }

    private bool EndsWhatBeganNow(in InputEvent input) =>
        input.Kind switch
        {
            InputKind.KeyDown => _letGo.Contains(input.Key),
            InputKind.MouseUp => _buttonsPressed.Contains(input.Button),
            InputKind.TouchUp => TryGetTouch(input.Finger, out var touch) && touch.Phase == TouchPhase.Began,
            // A press may leave the field that the letters before it are for.
            InputKind.TouchDown or InputKind.MouseDown when _typing.Exists(static typed => typed.Kind == InputKind.Text) => true,
            InputKind.TouchDown => TryGetTouch(input.Finger, out var touch) && touch.Phase is TouchPhase.Ended or TouchPhase.Canceled,
            InputKind.MouseDown => _buttonsReleased.Contains(input.Button),
            _ => false,
        };

    private void Apply(in InputEvent input)
    {
        if (input.Kind is InputKind.TouchDown or InputKind.MouseDown || input.Kind == InputKind.KeyDown && !IsWriting)
            UsesTouch = input.Kind == InputKind.TouchDown;
        switch (input.Kind)
        {
            case InputKind.KeyDown:
                var isRepeat = !_down.Add(input.Key);
                if (!isRepeat && _held.Add(input.Key))
                    _pressed.Add(input.Key);
                _typing.Add(input with { IsRepeat = isRepeat });
                break;
            case InputKind.KeyUp:
                _down.Remove(input.Key);
                if (_pressed.Count + _buttonsPressed.Count > 0)
                    _letGo.Add(input.Key);
                else
                    _held.Remove(input.Key);
                break;
            case InputKind.Text or InputKind.Composition:
                _typing.Add(input);
                break;
            case InputKind.MouseMove:
                if (!IsPointerCaught) // the last move before the catch turns nothing
                    MouseDelta += input.Position - MousePosition;
                MousePosition = input.Position;
                MoveTouch(MouseFinger, input.Position);
                break;
            case InputKind.MouseShift:
                MouseDelta += input.Position;
                break;
            case InputKind.MouseDown:
                MousePosition = input.Position;
                if (_buttonsHeld.Add(input.Button))
                    _buttonsPressed.Add(input.Button);
                if (input.Button == MouseButton.Left && !IsPointerCaught)
                    BeginTouch(MouseFinger, input.Position);
                break;
            case InputKind.MouseUp:
                MousePosition = input.Position;
                if (_buttonsHeld.Remove(input.Button))
                    _buttonsReleased.Add(input.Button);
                if (input.Button == MouseButton.Left)
                    EndTouch(MouseFinger, input.Position, TouchPhase.Ended);
                break;
            case InputKind.Wheel:
                Wheel += input.Position;
                break;
            case InputKind.TouchDown:
                BeginTouch(input.Finger, input.Position);
                break;
            case InputKind.TouchMove:
                MoveTouch(input.Finger, input.Position);
                break;
            case InputKind.TouchUp:
                EndTouch(input.Finger, input.Position, TouchPhase.Ended);
                break;
            case InputKind.FocusGained:
                HasFocus = true;
                break;
            case InputKind.FocusLost:
                HasFocus = false;
                ReleaseEverything(); // the releases will go to another window
                break;
        }
    }

    private void BeginTouch(int finger, Vector2 position)
    {
        if (TryGetTouch(finger, out _))
            return;
        _touches.Add(new Touch(finger, TouchPhase.Began, position, default));
    }

    private void MoveTouch(int finger, Vector2 position)
    {
        var place = _touches.FindIndex(touch => touch.Finger == finger && touch.IsDown); // the mouse moves on after its button is released
        if (place < 0)
            return;
        var touch = _touches[place];
        _touches[place] = touch with
        {
            Position = position,
            Delta = touch.Delta + position - touch.Position,
            Phase = touch.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
        };
    }

    private void EndTouch(int finger, Vector2 position, TouchPhase phase)
    {
        MoveTouch(finger, position);
        var place = _touches.FindIndex(touch => touch.Finger == finger);
        if (place >= 0)
            _touches[place] = _touches[place] with { Phase = phase };
    }

    private void ReleaseEverything()
    {
        _held.Clear();
        _down.Clear();
        Kept.Clear();
        foreach (var button in _buttonsHeld)
            _buttonsReleased.Add(button);
        _buttonsHeld.Clear();
        for (var i = 0; i < _touches.Count; i++)
            _touches[i] = _touches[i] with { Phase = TouchPhase.Canceled };
    }
}

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled,
}

public readonly record struct Touch(int Finger, TouchPhase Phase, Vector2 Position, Vector2 Delta)
{
    /// <summary>Still on the screen.</summary>
    public bool IsDown => Phase is TouchPhase.Began or TouchPhase.Moved or TouchPhase.Stationary;
}

public enum MouseButton
{
    Left,
    Right,
    Middle,
}

namespace Hubbub.Engine.Input;

public enum InputKind
{
    KeyDown,
    KeyUp,
    Text,
    Composition,
    MouseMove,
    MouseShift,
    MouseDown,
    MouseUp,
    Wheel,
    TouchDown,
    TouchMove,
    TouchUp,
    FocusGained,
    FocusLost,
}

/// <summary>One thing a player did. Windows and tests post the same ones.</summary>
public readonly record struct InputEvent(InputKind Kind)
{
    public Key Key { get; init; }
    public KeyModifiers Modifiers { get; init; }

    /// <summary>The key is still down from an earlier press.</summary>
    public bool IsRepeat { get; init; }
    public MouseButton Button { get; init; }
    public int Finger { get; init; }

    /// <summary>Pixels, y up; for a caught mouse the way it went; for the wheel the notches.</summary>
    public Vector2 Position { get; init; }

    /// <summary>What was typed, or what an input method has composed so far.</summary>
    public string? Text { get; init; }

    /// <summary>The clause of a composition that its next key changes. Japanese sentences have several.</summary>
    public (int Start, int End) Clause { get; init; }

    public static InputEvent KeyDown(Key key, KeyModifiers modifiers = 0) => new(InputKind.KeyDown) { Key = key, Modifiers = modifiers };

    public static InputEvent KeyUp(Key key) => new(InputKind.KeyUp) { Key = key };

    public static InputEvent Typed(string text) => new(InputKind.Text) { Text = text };

    public static InputEvent MouseMove(Vector2 to) => new(InputKind.MouseMove) { Position = to };

    public static InputEvent MouseShift(Vector2 by) => new(InputKind.MouseShift) { Position = by };

    public static InputEvent MouseDown(Vector2 at, MouseButton button = 0) => new(InputKind.MouseDown) { Position = at, Button = button };

    public static InputEvent MouseUp(Vector2 at, MouseButton button = 0) => new(InputKind.MouseUp) { Position = at, Button = button };

    public static InputEvent Wheel(float notches) => new(InputKind.Wheel) { Position = new Vector2(0, notches) };

    public static InputEvent TouchDown(int finger, Vector2 at) => new(InputKind.TouchDown) { Finger = finger, Position = at };

    public static InputEvent TouchMove(int finger, Vector2 to) => new(InputKind.TouchMove) { Finger = finger, Position = to };

    public static InputEvent TouchUp(int finger, Vector2 at) => new(InputKind.TouchUp) { Finger = finger, Position = at };
}

[Flags]
public enum KeyModifiers
{
    None = 0,
    Shift = 1,
    Control = 2,
    Alt = 4,
    Command = 8,
}

public enum Key
{
    Unknown,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    Digit9,
    Return,
    Escape,
    Backspace,
    Delete,
    Tab,
    Space,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    LeftShift,
    RightShift,
    LeftControl,
    RightControl,
    LeftAlt,
    RightAlt,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    Minus,
    Equals,
    Comma,
    Period,
    Slash,
    Semicolon,
    Apostrophe,
    LeftBracket,
    RightBracket,
}

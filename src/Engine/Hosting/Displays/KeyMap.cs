/*
 * Translates SDL's keyboard values into the engine's own. ToKey goes from a physical place to a
 * Key, and LetterOn goes back by searching for a place that ToKey maps to the Key, then asks the
 * current layout what is typed there. A key added to ToKey is therefore found by LetterOn too, if
 * it passes the range test there. ToModifiers stands apart and nothing here keeps state.
 */
using System.Text;
using Hubbub.Engine.Input;
using SDL;

namespace Hubbub.Engine.Hosting.Displays;

/// <summary>Keys by their place on the keyboard, so that the hand that runs and jumps finds them on every layout.</summary>
internal static class KeyMap
{
    /// <summary>
    /// The ranges are mapped by offset, so Key must list letters, digits 1 to 9 and F1 to F12 in
    /// the same unbroken order as SDL: the place of C is two after A and gives Key.A + 2. Zero has
    /// its own arm because SDL puts it after 9. Keypad keys share the Key of their twin in the main
    /// block, and what is not listed becomes Unknown.
    /// </summary>
    public static Key ToKey(SDL_Scancode code) =>
        code switch
        {
            >= SDL_Scancode.SDL_SCANCODE_A and <= SDL_Scancode.SDL_SCANCODE_Z => Key.A + (code - SDL_Scancode.SDL_SCANCODE_A),
            >= SDL_Scancode.SDL_SCANCODE_1 and <= SDL_Scancode.SDL_SCANCODE_9 => Key.Digit1 + (code - SDL_Scancode.SDL_SCANCODE_1),
            >= SDL_Scancode.SDL_SCANCODE_F1 and <= SDL_Scancode.SDL_SCANCODE_F12 => Key.F1 + (code - SDL_Scancode.SDL_SCANCODE_F1),
            >= SDL_Scancode.SDL_SCANCODE_KP_1 and <= SDL_Scancode.SDL_SCANCODE_KP_9 => Key.Digit1 + (code - SDL_Scancode.SDL_SCANCODE_KP_1),
            SDL_Scancode.SDL_SCANCODE_0 or SDL_Scancode.SDL_SCANCODE_KP_0 => Key.Digit0,
            SDL_Scancode.SDL_SCANCODE_RETURN or SDL_Scancode.SDL_SCANCODE_KP_ENTER => Key.Return,
            SDL_Scancode.SDL_SCANCODE_ESCAPE or SDL_Scancode.SDL_SCANCODE_AC_BACK => Key.Escape,
            SDL_Scancode.SDL_SCANCODE_BACKSPACE => Key.Backspace,
            SDL_Scancode.SDL_SCANCODE_DELETE => Key.Delete,
            SDL_Scancode.SDL_SCANCODE_TAB => Key.Tab,
            SDL_Scancode.SDL_SCANCODE_SPACE => Key.Space,
            SDL_Scancode.SDL_SCANCODE_LEFT => Key.Left,
            SDL_Scancode.SDL_SCANCODE_RIGHT => Key.Right,
            SDL_Scancode.SDL_SCANCODE_UP => Key.Up,
            SDL_Scancode.SDL_SCANCODE_DOWN => Key.Down,
            SDL_Scancode.SDL_SCANCODE_HOME => Key.Home,
            SDL_Scancode.SDL_SCANCODE_END => Key.End,
            SDL_Scancode.SDL_SCANCODE_PAGEUP => Key.PageUp,
            SDL_Scancode.SDL_SCANCODE_PAGEDOWN => Key.PageDown,
            SDL_Scancode.SDL_SCANCODE_LSHIFT => Key.LeftShift,
            SDL_Scancode.SDL_SCANCODE_RSHIFT => Key.RightShift,
            SDL_Scancode.SDL_SCANCODE_LCTRL => Key.LeftControl,
            SDL_Scancode.SDL_SCANCODE_RCTRL => Key.RightControl,
            SDL_Scancode.SDL_SCANCODE_LALT => Key.LeftAlt,
            SDL_Scancode.SDL_SCANCODE_RALT => Key.RightAlt,
            SDL_Scancode.SDL_SCANCODE_MINUS => Key.Minus,
            SDL_Scancode.SDL_SCANCODE_EQUALS => Key.Equals,
            SDL_Scancode.SDL_SCANCODE_COMMA => Key.Comma,
            SDL_Scancode.SDL_SCANCODE_PERIOD or SDL_Scancode.SDL_SCANCODE_KP_PERIOD => Key.Period,
            SDL_Scancode.SDL_SCANCODE_SLASH => Key.Slash,
            SDL_Scancode.SDL_SCANCODE_SEMICOLON => Key.Semicolon,
            SDL_Scancode.SDL_SCANCODE_APOSTROPHE => Key.Apostrophe,
            SDL_Scancode.SDL_SCANCODE_LEFTBRACKET => Key.LeftBracket,
            SDL_Scancode.SDL_SCANCODE_RIGHTBRACKET => Key.RightBracket,
            _ => Key.Unknown,
        };

    /// <summary>What the system's layout types there without Shift, as a capital. Digits are digits, also where they need Shift.</summary>
    public static string? LetterOn(Key key)
    {
        // Relies on the order of Key: letters and whatever stands from Minus onwards are looked
        // up, so a member added after Minus is included.
        if (key is not (>= Key.A and <= Key.Z or >= Key.Minus))
            return null;
        // Values come in ascending order and the first match wins, so Period finds the main key
        // (55) before the one on the keypad (99).
        var code = Array.Find(Enum.GetValues<SDL_Scancode>(), code => ToKey(code) == key);
        // For a printable key this is its Unicode code point; other keys can have a high flag bit
        // set, which puts them beyond Unicode.
        var symbol = (int)SDL3.SDL_GetKeyFromScancode(code, SDL_Keymod.SDL_KMOD_NONE, key_event: true);
        // The validity test comes first because the Rune constructor throws on surrogates and
        // numbers above 0x10FFFF. The categories then drop control characters, spaces and digits.
        // On a German layout Key.Y gives "Z" and Key.Semicolon gives "Ö".
        return
            Rune.IsValid(symbol)
            && new Rune(symbol) is var letter
            && (Rune.IsLetter(letter) || Rune.IsPunctuation(letter) || Rune.IsSymbol(letter))
            ? letter.ToString().ToUpperInvariant()
            : null;
    }

    /// <summary>
    /// Each SDL mask covers the left and right key, so either one sets the flag. Other bits, such
    /// as Caps Lock, are dropped.
    /// </summary>
    public static KeyModifiers ToModifiers(SDL_Keymod mod) =>
        ((mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0 ? KeyModifiers.Shift : 0)
        | ((mod & SDL_Keymod.SDL_KMOD_CTRL) != 0 ? KeyModifiers.Control : 0)
        | ((mod & SDL_Keymod.SDL_KMOD_ALT) != 0 ? KeyModifiers.Alt : 0)
        | ((mod & SDL_Keymod.SDL_KMOD_GUI) != 0 ? KeyModifiers.Command : 0);
}

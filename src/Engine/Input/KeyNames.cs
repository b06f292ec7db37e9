namespace Hubbub.Engine.Input;

/// <summary>What players know keys by. A <see cref="Key"/> is a place on the keyboard, and another letter may be printed there.</summary>
public static class KeyNames
{
    private static readonly string[] Usual = Array.ConvertAll(Enum.GetValues<Key>(), static key => key switch
        {
            >= Key.Digit0 and <= Key.Digit9 => $"{key - Key.Digit0}",
            Key.Return => "Enter",
            Key.Escape => "Esc",
            Key.Minus => "-",
            Key.Equals => "=",
            Key.Comma => ",",
            Key.Period => ".",
            Key.Slash => "/",
            Key.Semicolon => ";",
            Key.Apostrophe => "'",
            Key.LeftBracket => "[",
            Key.RightBracket => "]",
            Key.LeftShift => "Shift",
            _ => key.ToString(),
        });

    public static string Of(Key key) => Host.Current.Display.LetterOn(key) ?? Usual[(int)key];

    /// <summary>The one that the player presses for it.</summary>
    public static string For(Key usual) => Of(Host.Current.Input.Keys[usual]);
}

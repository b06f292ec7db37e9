namespace Hubbub.Engine.Input;

/// <summary>The running host's <see cref="InputState"/>, short to write.</summary>
public static class Inputs
{
    public static IReadOnlyList<Touch> Touches => Host.Current.Input.Touches;
    public static Vector2 MousePosition => Host.Current.Input.MousePosition;
    public static Vector2 Wheel => Host.Current.Input.Wheel;

    public static bool IsHeld(Key key) => Host.Current.Input.IsHeld(key);

    public static bool IsPressed(Key key) => Host.Current.Input.IsPressed(key);

    /// <summary>-1, 0 or 1: two pairs of keys for two ways.</summary>
    public static int Axis(Key back, Key alsoBack, Key forth, Key alsoForth) =>
        (IsHeld(forth) || IsHeld(alsoForth) ? 1 : 0) - (IsHeld(back) || IsHeld(alsoBack) ? 1 : 0);
}

using Hubbub.Engine.Input;

namespace Hubbub.Game.Core;

/// <summary>
/// A caught mouse plays one more finger: it rests on the world, and is down for as long as the mouse moves. Four keys turn the view as if it
/// were moved, for those who play without one.
/// </summary>
public static class MouseLook
{
    /// <summary>Beyond all real fingers.</summary>
    public const int Finger = 1000;

    private const float PixelsPerSecond = 500;

    private static readonly HostLocal<float> _speed = new(static () => 1);

    /// <summary>
    /// The part of the mouse's way that counts. A camera takes its own speed from the same setting, so that a mouse goes from quick to slow in
    /// squares: a hand moves it by a centimetre or by thirty.
    /// </summary>
    public static float Speed
    {
        get => _speed.Value;
        set => _speed.Value = value;
    }

    /// <summary>What the keys add in this frame, in pixels.</summary>
    public static Vector2 KeyDelta
    {
        get
        {
            var keys = Host.Current.Input;
            return new Vector2(Way(keys, Key.U, Key.O), Way(keys, Key.PageDown, Key.PageUp)) * PixelsPerSecond * Time.UnscaledDelta;
        }
    }

    public static Touch? Touch =>
        Host.Current.Input is { IsPointerCaught: true } input && input.MouseDelta * Speed + KeyDelta is var delta && delta != default
            ? new Touch(Finger, TouchPhase.Moved, input.MousePosition, delta)
            : null;

    private static int Way(InputState keys, Key back, Key ahead) => (keys.IsHeld(ahead) ? 1 : 0) - (keys.IsHeld(back) ? 1 : 0);
}

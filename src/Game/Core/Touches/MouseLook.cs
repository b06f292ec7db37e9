using Hubbub.Engine.Input;

namespace Hubbub.Game.Core;

/// <summary>
/// A caught mouse plays one more finger: it rests on the world, and is down for as long as the mouse moves. Two keys turn the view as if it
/// were moved to a side, for those who play without one.
/// </summary>
public static class MouseLook
{
    /// <summary>Beyond all real fingers.</summary>
    public const int Finger = 1000;

    private const float PixelsPerSecond = 500;

    public static Touch? Touch =>
        Host.Current.Input is { IsPointerCaught: true } input && input.MouseDelta + DeltaOf(input) is var delta && delta != default
            ? new Touch(Finger, TouchPhase.Moved, input.MousePosition, delta)
            : null;

    private static Vector2 DeltaOf(InputState keys) =>
        new(((keys.IsHeld(Key.O) ? 1 : 0) - (keys.IsHeld(Key.U) ? 1 : 0)) * PixelsPerSecond * Time.UnscaledDelta, 0);
}

using Hubbub.Engine.Input;

namespace Hubbub.Game.Core;

/// <summary>A caught mouse plays one more finger: it rests on the world, and is down for as long as the mouse moves.</summary>
public static class MouseLook
{
    /// <summary>Beyond all real fingers.</summary>
    public const int Finger = 1000;

    public static Touch? Touch =>
        Host.Current.Input is { IsPointerCaught: true } input && input.MouseDelta != default
            ? new Touch(Finger, TouchPhase.Moved, input.MousePosition, input.MouseDelta)
            : null;
}

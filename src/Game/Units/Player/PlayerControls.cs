using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Units;

/// <summary>What the player wants, said with the pads on the screen or with keys and mouse.</summary>
internal sealed class PlayerControls(Func<PadKey, IPad?> getPad)
{
    /// <summary>The keys of the buttons, in the order of <see cref="PadKey"/>.</summary>
    private static readonly Key[] Keys = [Key.Unknown, Key.Space, Key.F, Key.G, Key.R, Key.C, Key.B, Key.N, Key.Z, Key.Q, Key.E];

    /// <summary>The stick, right and forward, with a length of up to 1.</summary>
    public Vector2 Direction
    {
        get
        {
            if (getPad(PadKey.Move) is { touched: true } pad)
                return pad.sizeDirection;
            if (!TakesKeys(PadKey.Move))
                return default;
            var push = new Vector2(Inputs.Axis(Key.A, Key.Left, Key.D, Key.Right), Inputs.Axis(Key.S, Key.Down, Key.W, Key.Up));
            return push == default ? default : Vector2.Normalize(push);
        }
    }

    /// <summary>While a popup waits for an answer, or the player writes, keys belong to that; pads let go by themselves.</summary>
    public static bool HasKeys =>
        !GameManager.Get().isPopupOpening
        && !DialogKeys.Get().IsModalOpen
        && Host.Current.Interface.Focus.Current is not InputField { IsActiveAndEnabled: true };

    /// <summary>
    /// The player has keys and a mouse. Key, mouse button and the button on the screen then all do the same, and what hits goes where the
    /// player looks. For fingers the stick gives the direction.
    /// </summary>
    public static bool IsAtDesk => !Host.Current.Input.UsesTouch;

    /// <summary>None while the pointer is free: its buttons then belong to the interface.</summary>
    private static InputState? Mouse => Host.Current.Input is { IsPointerCaught: true } input ? input : null;

    public static Key KeyOf(PadKey key) => Keys[(int)key];

    /// <summary>The mouse builds where there is something to build with, and fights everywhere else.</summary>
    public MouseButton? ButtonOf(PadKey key) =>
        (key, Builds: getPad(PadKey.Build) is { isShown: true }) switch
        {
            (PadKey.Build, _) or (PadKey.Shot, Builds: false) => MouseButton.Left,
            (PadKey.BuildRange, _) or (PadKey.Aim, Builds: false) => MouseButton.Right,
            _ => null,
        };

    public bool IsHeld(PadKey key) =>
        getPad(key) is { touched: true }
        || (Inputs.IsHeld(KeyOf(key)) || ButtonOf(key) is { } button && Mouse?.IsHeld(button) == true) && TakesKeys(key);

    /// <summary>Buttons on the screen act when they are let go, so that a finger can change its mind; keys act at once.</summary>
    public bool IsChosen(PadKey key) =>
        getPad(key) is { isTouchUp: true }
        || (Inputs.IsPressed(KeyOf(key)) || ButtonOf(key) is { } button && Mouse?.IsPressed(button) == true) && TakesKeys(key);

    private bool TakesKeys(PadKey key) => HasKeys && getPad(key) is not { isShown: false };
}

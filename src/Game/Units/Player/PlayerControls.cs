using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Units;

/// <summary>What the player wants, whether he says it with the pads on the screen or with the keyboard.</summary>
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
            if (!HasKeys)
                return default;
            var push = new Vector2(Inputs.Axis(Key.A, Key.Left, Key.D, Key.Right), Inputs.Axis(Key.S, Key.Down, Key.W, Key.Up));
            return push == default ? default : Vector2.Normalize(push);
        }
    }

    /// <summary>While a popup waits for an answer, or the player writes, keys belong to that; pads let go by themselves.</summary>
    public static bool HasKeys =>
        !GameManager.Get().isPopupOpening && Host.Current.Interface.Focus.Current is not InputField { IsActiveAndEnabled: true };

    public bool IsHeld(PadKey key) =>
        getPad(key) is { touched: true }
        || HasKeys && (Inputs.IsHeld(Keys[(int)key]) || key == PadKey.Shot && Host.Current.Input.IsHeld(MouseButton.Right));

    /// <summary>Buttons on the screen act when they are let go, so that a finger can change its mind; keys act at once.</summary>
    public bool IsChosen(PadKey key) => getPad(key) is { isTouchUp: true } || HasKeys && Inputs.IsPressed(Keys[(int)key]);
}

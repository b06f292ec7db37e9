using Hubbub.Engine.Input;

namespace Hubbub.Game.Matches;

/// <summary>
/// Catches the pointer while the player steers, so that the mouse looks around. It is free while a dialog or the chat is open, and while
/// Alt or the middle button is held.
/// </summary>
public abstract class SteeringMouse : Component
{
    protected abstract bool IsSteering { get; }

    protected override void OnLateUpdate()
    {
        var input = Host.Current.Input;
        var isBusy = DialogKeys.Get().IsAnyOpen || !PlayerControls.HasKeys;
        var isFreed = input.IsHeld(Key.LeftAlt) || input.IsHeld(Key.RightAlt) || input.IsHeld(MouseButton.Middle);
        input.WantsPointer = !isBusy && !isFreed && !input.UsesTouch && IsSteering;
    }

    protected override void OnDisable() => Host.Current.Input.WantsPointer = false;
}

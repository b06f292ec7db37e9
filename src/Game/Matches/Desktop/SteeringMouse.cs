using Hubbub.Engine.Input;

namespace Hubbub.Game.Matches;

/// <summary>
/// Catches the pointer while the player steers, so that the mouse looks around. It is free while a dialog or the chat is open, and while
/// Alt is held.
/// </summary>
public abstract class SteeringMouse : Component
{
    protected abstract bool IsSteering { get; }

    protected override void OnLateUpdate()
    {
        var input = Host.Current.Input;
        var isBusy = DialogKeys.Get().IsAnyOpen || !PlayerControls.HasKeys;
        input.WantsPointer = !isBusy && !input.UsesTouch && !input.IsHeld(Key.LeftAlt) && !input.IsHeld(Key.RightAlt) && IsSteering;
    }

    protected override void OnDisable() => Host.Current.Input.WantsPointer = false;
}

using Hubbub.Engine.Input;

namespace Hubbub.Game.Matches;

/// <summary>
/// Catches the pointer while the player steers, so that the mouse looks around. It is free while a dialog or the chat is open, while Alt
/// is held, and whenever the controls are off the screen.
/// </summary>
public sealed class MatchMouse : Component
{
    /// <summary>The pointer is caught only while this shows.</summary>
    public GameObject hud = null!;

    /// <summary>Panels with an offer that wants a click.</summary>
    public GameObject[] offers = [];

    protected override void OnLateUpdate()
    {
        var input = Host.Current.Input;
        var isBusy = DialogKeys.Get().IsAnyOpen || !PlayerControls.HasKeys;
        input.WantsPointer =
            !isBusy
            && !input.UsesTouch
            && !input.IsHeld(Key.LeftAlt)
            && !input.IsHeld(Key.RightAlt)
            && hud.ActiveInHierarchy
            && MyPlayerUnit.Get() != null
            && !Array.Exists(offers, static offer => offer.ActiveInHierarchy);
    }

    protected override void OnDisable() => Host.Current.Input.WantsPointer = false;
}

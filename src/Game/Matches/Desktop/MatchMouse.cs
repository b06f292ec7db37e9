namespace Hubbub.Game.Matches;

/// <summary>The mouse of a match: the pointer is free whenever the controls are off the screen.</summary>
public sealed class MatchMouse : SteeringMouse
{
    /// <summary>The pointer is caught only while this shows.</summary>
    public GameObject hud = null!;

    /// <summary>Panels with an offer that wants a click.</summary>
    public GameObject[] offers = [];

    protected override bool IsSteering =>
        hud.ActiveInHierarchy && MyPlayerUnit.Get() != null && !Array.Exists(offers, static offer => offer.ActiveInHierarchy);
}

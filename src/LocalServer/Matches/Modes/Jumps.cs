using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>The boss jumps, and lands on all who have stayed beside it.</summary>
/// <param name="leaps">An angry one then leaps at its prey.</param>
internal sealed class Jumps(Match match, Splashes splashes, bool leaps = false) : BossTrick(match, splashes)
{
    private Vector3 _from,
        _to;

    /// <summary>One whom quick blows drive back stands a little away.</summary>
    protected override float Reach => 3.2f;

    protected override void Aim(Vector3 place, Vector3 prey)
    {
        (_from, _to) = (place, leaps && IsSecond && Match.Plan.IsOpen(place, prey) ? prey with { Y = place.Y } : place);
        Splashes.AimAt(_to, Spot.Large);
    }

    protected override Vector3 PlaceAt(float secondsLeft) =>
        JumpFrom(Vector3.Lerp(_to, _from, Math.Clamp(secondsLeft / JumpSeconds, 0, 1)), secondsLeft);
}

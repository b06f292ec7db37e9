using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>He jumps, and lands on whoever has stayed beside him.</summary>
internal sealed class Jumps(Match match, Splashes splashes) : BossTrick(match, splashes)
{
    private Vector3 _ground;

    protected override float Reach => 2.6f;

    protected override void Aim(Vector3 place, Vector3 prey)
    {
        _ground = place;
        Splashes.AimAt(place, Spot.Large);
    }

    protected override Vector3 PlaceAt(float secondsLeft) => JumpFrom(_ground, secondsLeft);
}

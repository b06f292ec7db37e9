using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// The boss runs at its prey, and stops right before the place where that was, so that a player who has dodged sees it there.
/// </summary>
/// <param name="jumps">An angry one jumps after that, and lands on all who have come close.</param>
/// <param name="shakes">That also shakes the ground under everybody else.</param>
internal sealed class Charges(Match match, Splashes splashes, bool jumps = false, bool shakes = false) : BossTrick(match, splashes)
{
    // In blocks
    private const float DistanceBetweenCircles = 1.6f, // they overlap, and nobody stands safe between two
        DistancePastPrey = 0.8f, // the prey stands in the last circle, not at its edge
        DistanceBeforePrey = 2.5f; // it must not stand on top of the player
    private const float SecondsOfRun = 0.45f;

    private Vector3 _from,
        _to;
    private bool _isJump;

    protected override float Reach => 6;

    protected override void Aim(Vector3 place, Vector3 prey)
    {
        _isJump = jumps && IsSecond;
        if (_isJump)
        {
            _to = place;
            Splashes.AimAt(place, Spot.Large);
            if (shakes)
                AimAtEverybody(Spot.Track);
            return;
        }
        var way = (prey - place) with { Y = 0 } + Vector3.UnitZ * 0.01f;
        var (length, direction) = (way.Length(), Vector3.Normalize(way));
        var end = 0f;
        Splashes.AimAt(place, Spot.Track);
        while (end < length + DistancePastPrey && Match.Plan.IsLevel(place, place + direction * (end + DistanceBetweenCircles)))
        {
            end += DistanceBetweenCircles;
            Splashes.AimAt(place + direction * end, Spot.Track);
        }
        if (end + Spot.Track.Radius < length) // furniture stops the boss, but protects nobody
            Splashes.AimAt(prey, Spot.Track);
        _from = place;
        _to = place + direction * Math.Clamp(length - DistanceBeforePrey, 0, end);
    }

    protected override Vector3 PlaceAt(float secondsLeft) =>
        _isJump ? JumpFrom(_to, secondsLeft) : Vector3.Lerp(_to, _from, Math.Clamp(secondsLeft / SecondsOfRun, 0, 1));
}

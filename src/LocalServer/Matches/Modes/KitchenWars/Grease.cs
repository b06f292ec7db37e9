/*
 * Drops grease around the player at intervals, in patterns set by the wave's twists. `KitchenWars`
 * calls `Step` only while a monster lives and the boss wave is not on. `Step` returns until
 * `_poursAt`, then sets the next time and passes each spot through `Aim` to `Splashes`.
 */
using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Hot grease comes down where the player stands, again and again, so that nobody stands still and fights.</summary>
internal sealed class Grease(Match match, Splashes splashes)
{
    // In blocks
    private const float ShowerRadius = 3.4f,
        RingRadius = 4,
        DistanceBetweenSpots = 3;
    private const int SpotsPerRing = 7,
        SpotsPerRowSide = 3;

    private const double SecondsBetween = 2.8, // with 4 one can stand still and fight
        SecondsToSecond = 0.9;

    private double _poursAt;
    private int _times;

    public void Step(Vector3 player, Wave wave)
    {
        if (match.Now < _poursAt)
            return;
        // Counted before the test, so the first pour is odd. With `Twice`, 0.9 seconds follow an
        // odd pour and 2.8 an even one.
        var isOther = ++_times % 2 == 0;
        _poursAt = match.Now + (wave.Has(Twist.Twice) && !isOther ? SecondsToSecond : SecondsBetween);
        var turn = ServerRandom.Current.NextSingle() * MathF.Tau;
        if (wave.Has(Twist.Rings) && isOther)
        {
            for (var i = 0; i < SpotsPerRing; i++)
                Aim(RingRadius, turn + i * MathF.Tau / SpotsPerRing);
            // The ring replaces all other spots, which leaves its middle free.
            return;
        }
        Aim(0, 0);
        if (wave.Has(Twist.Shower))
        {
            Aim(ShowerRadius, turn);
            Aim(-ShowerRadius, turn);
        }
        // Reaches from -9 to 9 blocks along X, since the sine of a quarter turn is 1.
        if (wave.Has(Twist.Rows))
            for (var i = -SpotsPerRowSide; i <= SpotsPerRowSide; i++)
                Aim(i * DistanceBetweenSpots, MathF.PI / 2);

        void Aim(float distance, float angle)
        {
            var (sin, cos) = MathF.SinCos(angle);
            var position = player + new Vector3(sin, 0, cos) * distance;
            // The player's own spot needs no level check; others that fail it are dropped.
            if (distance == 0 || match.Plan.IsLevel(player, position))
                splashes.AimAt(position, Spot.Small);
        }
    }
}

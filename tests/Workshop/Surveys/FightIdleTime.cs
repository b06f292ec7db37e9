using System.Numerics;
using Hubbub.LocalServer.Matches;
using Match = Hubbub.LocalServer.Matches.Match;

namespace Hubbub.Workshop;

/// <summary>Tells for how long a fighter has stood about, or turned on the spot, while there was somebody to fight.</summary>
internal sealed class FightIdleTime(Fighter fighter)
{
    // In blocks
    private const float DistanceThatCounts = 2.5f,
        DistanceToFoe = 12;

    /// <summary>The part of its health that a fighter needs to fight: who has less may well keep out of it.</summary>
    private const float PartToFight = 0.6f;

    private Vector3? _position;
    private int _blows;
    private double _since;

    /// <returns>Seconds since the last blow, given or taken, and the last real step.</returns>
    public double Watch(Match match)
    {
        var blows = fighter.Score.Hits + fighter.Score.HitsTaken;
        if (
            fighter.Unit.dead
            || blows != _blows
            || fighter.Unit.hp < fighter.Unit.maxHP * PartToFight
            || _position is not { } position
            || Vector3.Distance(fighter.Position, position) > DistanceThatCounts
            || !match.Living(3 - fighter.Game.team).Any(foe => Vector3.Distance(foe.Position, fighter.Position) < DistanceToFoe)
        )
            (_position, _blows, _since) = (fighter.Position, blows, match.Now);
        return match.Now - _since;
    }
}

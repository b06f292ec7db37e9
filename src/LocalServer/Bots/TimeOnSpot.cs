using System.Numerics;

namespace Hubbub.LocalServer.Bots;

/// <summary>How long fighters have stayed on one spot.</summary>
internal sealed class TimeOnSpot(Match match)
{
    /// <summary>In blocks.</summary>
    private const float DistanceToMove = 1;

    private readonly Dictionary<Fighter, (Vector3 Spot, double Since)> _stands = [];

    /// <param name="isCarried">The fighter was moved, and has not walked: a push does not count as leaving the spot.</param>
    public void Note(Fighter fighter, bool isCarried)
    {
        if (!_stands.TryGetValue(fighter, out var stand))
            _stands[fighter] = (fighter.Position, match.Now);
        else if (isCarried)
            _stands[fighter] = stand with { Spot = fighter.Position };
        else if (Vector3.Distance(fighter.Position, stand.Spot) > DistanceToMove)
            _stands[fighter] = (fighter.Position, match.Now);
    }

    public double SecondsOf(Fighter fighter) => _stands.TryGetValue(fighter, out var stand) ? match.Now - stand.Since : 0;
}

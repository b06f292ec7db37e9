using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>How long players have stayed on one spot.</summary>
internal sealed class Standstills(Match match)
{
    /// <summary>In blocks.</summary>
    private const float DistanceToMove = 1;

    private readonly Dictionary<Fighter, (Vector3 Spot, double Since)> _stands = [];

    public void Clear() => _stands.Clear();

    public void Forget(Fighter player) => _stands.Remove(player);

    /// <param name="isCarried">Only the player's own steps count: a push does not make it a moving one.</param>
    public void Note(Fighter player, bool isCarried)
    {
        if (!_stands.TryGetValue(player, out var stand))
            _stands[player] = (player.Place, match.Now);
        else if (isCarried)
            _stands[player] = stand with { Spot = player.Place };
        else if (Vector3.Distance(player.Place, stand.Spot) > DistanceToMove)
            _stands[player] = (player.Place, match.Now);
    }

    public double SecondsOf(Fighter player) => _stands.TryGetValue(player, out var stand) ? match.Now - stand.Since : 0;
}

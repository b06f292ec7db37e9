using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Tells each player about a ring on the ground: its gaps close for those who stand in it, and humans who stand right outside and may think
/// to be in it are told to step in. A zombie there comes to bite.
/// </summary>
internal sealed class RingSigns(Match match)
{
    private const float DistanceToThinkSo = 2.5f;

    private const double SecondsToStand = 0.8,
        SecondsBetweenHints = 5;

    private static readonly Text StepIn = new("Server_Ring_StepIn");

    private readonly Dictionary<Fighter, TUnit> _rings = [];

    /// <summary>When the next hint is due for each player who stands outside.</summary>
    private readonly Dictionary<Fighter, double> _hintsAt = [];

    /// <summary>The player gets the field anew, and it has no such ring.</summary>
    public void Forget(Fighter player) => _rings.Remove(player);

    /// <summary>To be called in each step.</summary>
    /// <param name="radius">How near to the middle a player counts as inside, in blocks.</param>
    /// <param name="row">The unit row of the ring that a player sees who is inside.</param>
    /// <returns>The player has just come into it.</returns>
    public bool Watch(Fighter player, Vector3 middle, float radius, int row)
    {
        var distance = Vector3.Distance(player.Position, middle);
        var isNew = distance < radius && !_rings.ContainsKey(player);
        if (distance >= radius || _rings.TryGetValue(player, out var ring) && ring.dataID != row)
            Hide(player);
        if (distance < radius && !_rings.ContainsKey(player))
            _rings[player] = match.Scenery.Show(player, row, middle, Vector3.UnitZ);
        var mayThinkSo = distance >= radius && distance <= radius + DistanceToThinkSo && player.Unit.teamTag == Rules.Humans;
        if (!mayThinkSo || player.Velocity.LengthSquared() > 1)
            _hintsAt.Remove(player);
        else if (!_hintsAt.TryAdd(player, match.Now + SecondsToStand) && match.Now >= _hintsAt[player])
        {
            _hintsAt[player] = match.Now + SecondsBetweenHints;
            match.Talk.ShowCaption(StepIn, Priority.Hint, player);
        }
        return isNew;
    }

    public void Hide(Fighter player)
    {
        if (_rings.Remove(player, out var ring))
            player.Edge?.Send(new UnitLeft { unitID = ring.id });
    }
}

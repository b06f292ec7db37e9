using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Arrows on the ground before a player, round all that is in the way, to where there is something to do.</summary>
internal sealed class Waymarks(Match match)
{
    /// <summary>In steps: how far ahead the arrows lie, how near to the aim there are none any more, and from one to the next.</summary>
    private const int StepsAhead = 10,
        StepsFromAim = 5,
        StepsBetween = 3;

    private const double SecondsBetweenLooks = 0.25;

    private readonly Dictionary<Fighter, Trail> _trails = [];

    /// <summary>To be called in each step.</summary>
    /// <param name="aim">Where the arrows lead; null takes them away.</param>
    public void Lead(Fighter player, Vector3? aim)
    {
        if (!_trails.TryGetValue(player, out var trail))
            _trails[player] = trail = new Trail(new WalkPlan.Distances(match.Plan));
        if (aim != null && match.Now < trail.LooksAt)
            return;
        trail.LooksAt = match.Now + SecondsBetweenLooks;
        var positions = aim is { } position ? FindPositions(trail.Way.LeadTo(position), player.Position) : [];
        foreach (var old in trail.Marks.Keys.Where(old => !positions.ContainsKey(old)).ToArray())
        {
            player.Edge?.Send(new UnitLeft { unitID = trail.Marks[old].id });
            trail.Marks.Remove(old);
        }
        foreach (var (at, next) in positions)
            if (!trail.Marks.ContainsKey(at))
                trail.Marks[at] = match.Scenery.Show(player, UnitRows.Waymark, at, Vector3.Normalize((next - at) with { Y = 0 }));
    }

    /// <summary>
    /// Where the arrows lie: at fixed numbers of steps from the aim, so that they stay while the player walks along them.
    /// </summary>
    private static Dictionary<Vector3, Vector3> FindPositions(WalkPlan.Distances way, Vector3 from)
    {
        var positions = new Dictionary<Vector3, Vector3>();
        var left = way.StepsFrom(from);
        for (var step = 0; step < StepsAhead && left > StepsFromAim; step++, left--)
        {
            from = way.Next(from);
            if (step > 0 && left % StepsBetween == 0)
                positions[from] = way.Next(way.Next(from));
        }
        return positions;
    }

    private sealed record Trail(WalkPlan.Distances Way)
    {
        public Dictionary<Vector3, TUnit> Marks { get; } = [];
        public double LooksAt { get; set; }
    }
}

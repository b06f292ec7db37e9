using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>Zombies who are after the same human: the nearest one follows, and the others cut off the way.</summary>
internal sealed class Pack(Match match)
{
    // In blocks
    private const float DistanceToClose = 5,
        DistanceAhead = 7,
        DistanceAside = 3.5f;

    /// <summary>Who is slower than this stands, and is taken from behind.</summary>
    private const float SlowestRun = 1.5f;

    /// <summary>Where that zombie goes.</summary>
    public Vector3 ApproachTo(Fighter zombie, Fighter prey)
    {
        var way = Vector3.Distance(zombie.Place, prey.Place);
        if (way < DistanceToClose)
            return prey.Place;
        var (nearer, first) = (0, zombie);
        foreach (var other in match.Fighters)
            if (other != zombie && other.Foe == prey && !other.Unit.dead && Vector3.Distance(other.Place, prey.Place) < way)
            {
                nearer++;
                if (Vector3.Distance(other.Place, prey.Place) < Vector3.Distance(first.Place, prey.Place))
                    first = other;
            }
        if (nearer == 0)
            return prey.Place;
        var run = prey.Velocity with { Y = 0 };
        var ahead = run.Length() > SlowestRun ? Vector3.Normalize(run) : first.WayTo(prey.Place);
        var aside = new Vector3(ahead.Z, 0, -ahead.X) * (nearer % 2 == 0 ? DistanceAside : -DistanceAside);
        return prey.Place + ahead * Math.Min(DistanceAhead, way) + aside;
    }
}

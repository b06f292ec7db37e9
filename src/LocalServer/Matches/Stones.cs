using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What bots throw at players of the other team, or at a single foe. Who has moved on by the time it comes down is safe.</summary>
/// <param name="mayThrow">Whether that bot throws at that one, where not all do.</param>
internal sealed class Stones(Match match, Func<Fighter, Fighter, bool>? mayThrow = null)
{
    // In blocks. A nearer foe is struck by hand
    private const float NearestTarget = 2.5f,
        FarthestTarget = 11,
        DistanceToHit = 0.9f, // a step aside is enough
        HeightOfHand = 1;

    // How stones fly on the clients, so that one comes down there when it counts here
    private const float BlocksPerSecond = 15,
        RisePerSquaredBlock = 0.02f;

    /// <summary>Of all bots together.</summary>
    private const double SecondsBetweenThrows = 1.6;

    private readonly List<(Fighter Thrower, Fighter Target, Vector3 Place, double At)> _flying = [];
    private double _throwsAt;

    /// <summary>The only target, if there is one.</summary>
    public Fighter? Mark { get; set; }

    public void Clear() => _flying.Clear();

    /// <summary>Lets those come down that are due, and throws the next one.</summary>
    /// <returns>Who has thrown it.</returns>
    public Fighter? Step()
    {
        foreach (var stone in _flying.Where(stone => match.Now >= stone.At).ToArray())
            if (Vector3.Distance(stone.Target.Place, stone.Place) < DistanceToHit)
                match.Strike(stone.Thrower, new UnitAttacked { targetID = stone.Target.Unit.id, dataSkillID = SkillIDs.THROW_STONE });
        _flying.RemoveAll(stone => match.Now >= stone.At);
        if (match.Now < _throwsAt)
            return null;
        _throwsAt = match.Now + SecondsBetweenThrows;
        var chances = match
            .People.Where(static person => person is { Owner: null, Unit.dead: false })
            .SelectMany(thrower => match.Fighters.Where(target => IsTarget(thrower, target)).Select(target => (thrower, target)))
            .ToArray();
        if (chances.Length == 0)
            return null;
        var (thrower, target) = ServerRandom.Pick(chances);
        _flying.Add((thrower, target, target.Place, Throw(match, thrower, target.Place)));
        return thrower;
    }

    private bool IsTarget(Fighter thrower, Fighter target) =>
        !target.Unit.dead
        && (Mark == null ? target.Owner != null : target == Mark)
        && target.Unit.teamTag != thrower.Unit.teamTag
        && Vector3.Distance(thrower.Place, target.Place) is > NearestTarget and < FarthestTarget
        && mayThrow?.Invoke(thrower, target) != false;

    /// <summary>Lets everybody see a stone fly there.</summary>
    /// <returns>When it comes down.</returns>
    public static double Throw(Match match, Fighter thrower, Vector3 place)
    {
        var way = place - thrower.Place;
        var direction = Vector3.Normalize(way + Vector3.UnitY * RisePerSquaredBlock * way.LengthSquared());
        thrower.PutAt(thrower.Place, Vector3.Normalize(way with { Y = 0 }));
        match.Tell(
            new UnitShotSkill
            {
                unitID = thrower.Unit.id,
                dataSkillID = SkillIDs.THROW_STONE,
                posX = thrower.Place.X,
                posY = thrower.Place.Y + HeightOfHand,
                posZ = thrower.Place.Z,
                dirX = direction.X,
                dirY = direction.Y,
                dirZ = direction.Z,
            }
        );
        return match.Now + way.Length() / BlocksPerSecond;
    }
}

using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>No roof is safe for long: zombies leap up to a player, bite, and come down again.</summary>
internal sealed class RoofLeaps(Match match)
{
    // In blocks
    private const float FarthestLeap = 5,
        LowestRoof = 1.4f, // what is lower can be climbed
        DistanceToBite = 1.3f;

    /// <summary>For so long somebody has stood above them before they leap, and for so long they stay there.</summary>
    private const double SecondsOnRoof = 4,
        SecondsAloft = 0.6;

    /// <summary>When each player last had no zombie below.</summary>
    private readonly Dictionary<Fighter, double> _wasSafe = [];

    /// <summary>Where each zombie comes down again that has leapt up, and when.</summary>
    private readonly Dictionary<Fighter, (Vector3 Place, double At)> _landings = [];

    public bool IsBesieged(Fighter human, IEnumerable<Fighter> zombies) => zombies.Any(zombie => IsBelow(zombie, human));

    /// <summary>To be called in each step.</summary>
    public void Watch(Fighter player, IEnumerable<Fighter> zombies)
    {
        if (!IsBesieged(player, zombies))
            _wasSafe[player] = match.Now;
    }

    /// <summary>Brings one down who is up there.</summary>
    /// <returns>The player has to stay a little longer.</returns>
    public bool IsAloft(Fighter fighter)
    {
        if (!_landings.TryGetValue(fighter, out var landing))
            return false;
        if (match.Now < landing.At)
            return true;
        fighter.PutAt(landing.Place, default);
        _landings.Remove(fighter);
        return false;
    }

    /// <summary>Leaps at one of them, if it is time for that.</summary>
    public bool Leap(Fighter zombie, IEnumerable<Fighter> humans)
    {
        if (match.Now < zombie.ReadyAt || humans.FirstOrDefault(human => IsBelow(zombie, human) && IsDue(human)) is not { } prey)
            return false;
        _landings[zombie] = (zombie.Place, match.Now + SecondsAloft);
        var way = zombie.WayTo(prey.Place);
        zombie.PutAt(prey.Place - way * DistanceToBite, way);
        match.BotOf(zombie).Swing();
        match.Strike(zombie, new UnitAttacked { targetID = prey.Unit.id });
        return true;
    }

    private static bool IsBelow(Fighter zombie, Fighter human)
    {
        var way = human.Place - zombie.Place;
        return way.Y > LowestRoof && (way with { Y = 0 }).Length() < FarthestLeap;
    }

    private bool IsDue(Fighter human) =>
        human.Owner != null && match.Now >= human.SparedUntil && match.Now >= _wasSafe.GetValueOrDefault(human, match.Now) + SecondsOnRoof;
}

using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// No player is left alone for long: after a while one of the zombies picks up the trail and runs, past all others, until it is near.
/// </summary>
/// <param name="secondsOfPeace">From the last danger until a zombie sets out.</param>
internal sealed class Trackers(Match match, double secondsOfPeace)
{
    // In blocks
    private const float DistanceOfDanger = 6,
        DistanceToSlowDown = 4;

    /// <summary>For so long it tries.</summary>
    private const double SecondsToTrack = 14;

    /// <summary>The zombie comes from where the player will be then.</summary>
    private const float SecondsAhead = 2;

    private const float SecondsPerSprint = 1;

    private readonly Dictionary<Fighter, double> _endangeredAt = [];
    private readonly Dictionary<Fighter, (Fighter Prey, double Until)> _trails = [];

    /// <summary>The player whose trail that zombie follows.</summary>
    public Fighter? PreyOf(Fighter zombie) =>
        _trails.TryGetValue(zombie, out var trail)
        && match.Now < trail.Until
        && trail.Prey is { Unit.dead: false } prey
        && prey.Unit.teamTag != zombie.Unit.teamTag
            ? prey
            : null;

    /// <summary>To be called in each step.</summary>
    public void Watch(Fighter player, IEnumerable<Fighter> zombies)
    {
        Fighter[] bots = [.. zombies.Where(static zombie => zombie.Owner == null)];
        if (Array.Exists(bots, zombie => zombie.Foe == player && Vector3.Distance(zombie.Place, player.Place) < DistanceOfDanger))
            _endangeredAt[player] = match.Now;
        foreach (var (zombie, trail) in _trails.Where(trail => trail.Value.Prey == player).ToArray())
            if (match.Now >= trail.Until || !bots.Contains(zombie))
                _trails.Remove(zombie);
            else if (Vector3.Distance(zombie.Place, player.Place) > DistanceToSlowDown && !match.Things.Buffs.Has(zombie, BuffRows.Fast))
            {
                match.Things.Buffs.Give(zombie, BuffRows.Fast, SecondsPerSprint);
                match.Update(zombie);
            }
        if (match.Now < _endangeredAt.GetValueOrDefault(player) + secondsOfPeace || _trails.Values.Any(trail => trail.Prey == player))
            return;
        if (Match.Nearest(bots.Where(bot => PreyOf(bot) == null), player.Place + player.Velocity * SecondsAhead) is { } tracker)
            _trails[tracker] = (player, match.Now + SecondsToTrack);
    }
}

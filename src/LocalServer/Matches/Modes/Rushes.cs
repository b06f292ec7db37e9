using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// A zombie that has come close to a human crouches, and then runs straight on, faster than anybody. One can see it coming: who strikes it
/// first stops it, who steps aside is missed, and who stands behind something is left alone.
/// </summary>
/// <param name="secondsPerPrey">Until somebody rushes at the same human again.</param>
internal sealed class Rushes(Match match, Func<Fighter, double> secondsPerPrey)
{
    // In blocks
    private const float Nearest = 2.8f,
        Farthest = 6.5f,
        DistanceToBite = 1.8f,
        BlocksPerSecond = 9.5f;

    private const double SecondsToCrouch = 0.6,
        SecondsToRun = 0.8,
        SecondsOutOfBreath = 1.2;

    /// <summary>Until the same zombie rushes again.</summary>
    private const double SecondsBetween = 12;

    /// <summary>The zombie runs to where the human will be then, at the most.</summary>
    private const float SecondsAhead = 0.5f;

    private readonly Dictionary<Fighter, Rush> _rushes = [];
    private readonly Dictionary<Fighter, double> _restsUntil = [];

    /// <summary>Moves a zombie that rushes, or lets it begin.</summary>
    /// <returns>It has nothing else to do.</returns>
    public bool Steer(Fighter zombie, float seconds)
    {
        if (!_rushes.TryGetValue(zombie, out var rush))
            return IsTempted(zombie) && Begin(zombie, zombie.Foe!);
        if (match.Now < rush.RunsAt)
        {
            if (zombie.Score.HitsTaken > rush.HitsBefore)
                return End(zombie);
            zombie.Velocity = default;
            zombie.TurnTo(rush.Prey.Place);
            return true;
        }
        if (rush.Way == default)
            rush.Way = zombie.WayTo(
                rush.Prey.Place
                    + rush.Prey.Velocity * Math.Min(SecondsAhead, Vector3.Distance(zombie.Place, rush.Prey.Place) / BlocksPerSecond)
            );
        var next = zombie.Place + rush.Way * (BlocksPerSecond * seconds);
        if (Vector3.Distance(zombie.Place, rush.Prey.Place) < DistanceToBite)
        {
            match.BotOf(zombie).Swing();
            match.Strike(zombie, new UnitAttacked { targetID = rush.Prey.Unit.id });
            return End(zombie);
        }
        if (match.Now >= rush.RunsAt + SecondsToRun || !match.Plan.IsLevel(zombie.Place, next))
            return End(zombie);
        zombie.Velocity = rush.Way * BlocksPerSecond;
        zombie.PutAt(next, rush.Way);
        return true;
    }

    private bool IsTempted(Fighter zombie) =>
        zombie.Foe is { Unit.dead: false } prey
        && match.Now >= Math.Max(zombie.ReadyAt, prey.SparedUntil)
        && match.Now >= Math.Max(_restsUntil.GetValueOrDefault(zombie), _restsUntil.GetValueOrDefault(prey))
        && prey.Place + prey.Velocity * (float)SecondsToCrouch is var place // who runs away is not worth it, and who comes near is
        && Vector3.Distance(zombie.Place, place) is > Nearest and < Farthest
        && match.Plan.IsOpen(zombie.Place, place);

    private bool Begin(Fighter zombie, Fighter prey)
    {
        (_restsUntil[zombie], _restsUntil[prey]) = (match.Now + SecondsBetween, match.Now + secondsPerPrey(prey));
        _rushes[zombie] = new Rush(prey, match.Now + SecondsToCrouch, zombie.Score.HitsTaken);
        zombie.Velocity = default;
        match.BotOf(zombie).Crouch(SecondsToCrouch);
        return true;
    }

    private bool End(Fighter zombie)
    {
        _rushes.Remove(zombie);
        zombie.ReadyAt = Math.Max(zombie.ReadyAt, match.Now + SecondsOutOfBreath);
        zombie.Velocity = default;
        return true;
    }

    private sealed record Rush(Fighter Prey, double RunsAt, int HitsBefore)
    {
        /// <summary>It does not turn any more.</summary>
        public Vector3 Way { get; set; }
    }
}

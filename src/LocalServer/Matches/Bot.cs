/*
 * Moves one fighter of a match without a player behind it. Each Step thinks if it is time, walks
 * along the current way, strikes if the match is being played, and tells the clients where the
 * unit is. Think only chooses the way; Walk follows it until the next choice. Timers compared with
 * match.Now set the pace of thinking, telling and striking.
 */
using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>One of the server's own people: hungry ones go for the nearest meal, the others for wherever nobody is hungry.</summary>
internal sealed class Bot(Fighter fighter, Match match)
{
    private const float Speed = 5, MoveInterval = 0.1f, Reach = 1.6f, Ease = 0.82f, SafeDistance = 9, StepHeight = 1.5f, Sniff = 2.5f;
    private const int Attacks = 3, UsualAttack = 1, Candidates = 12;

    /// <summary>
    /// Leads to the present goal; null means standing still.
    /// </summary>
    private WalkPlan.Distances? _way;
    private double _thinksAt, _tellsAt, _strikesAt;
    private Vector3 _velocity;

    private TUnit Unit => fighter.Unit;
    private bool IsHungry => Unit.teamTag == Rules.Zombies;

    public void Step(float seconds)
    {
        if (Unit.dead) _velocity = default;
        else
        {
            if (match.Now >= _thinksAt) Think();
            Walk(seconds);
            if (match.IsPlaying) Fight();
        }
        // The dead are still told, with no velocity.
        if (match.Now >= _tellsAt) TellMove(command: 0);
    }

    private void Think()
    {
        // The random part keeps bots from all searching for a way in the same step.
        _thinksAt = match.Now + 0.4 + Random.Shared.NextDouble() * 0.4;
        var foe = match.IsPlaying ? FindFoe() : null;
        // Without a foe in sight the hungry stop, while the others keep their way and change it at
        // about one thought in eight.
        if (IsHungry) _way = foe == null ? null : match.Plan.To(foe.Place);
        else if (foe != null && Vector3.Distance(foe.Place, fighter.Place) < SafeDistance) _way = match.Plan.To(FindRefuge(foe.Place));
        else if (_way == null || Random.Shared.Next(8) == 0) _way = Random.Shared.Next(3) == 0 ? null : match.Plan.To(match.Pick(match.Plan.Free)); // has a look around
    }

    private void Walk(float seconds)
    {
        var next = _way?.Next(fighter.Place) ?? fighter.Place;
        var way = (next - fighter.Place) with { Y = 0 };
        // Also keeps Normalize from a vector of length zero, which would give NaN.
        if (way.Length() < 0.1f)
        {
            _velocity = default;
            return;
        }
        // Players are a little faster than that: who runs well gets away.
        var speed = Speed * Ease * Unit.moveSpeed / 1000;
        _velocity = Vector3.Normalize(way) * speed;
        // The time is cut so that a long step ends on the next place instead of beyond it.
        fighter.PutAt((fighter.Place + _velocity * Math.Min(seconds, way.Length() / speed)) with { Y = next.Y }, Vector3.Normalize(way));
    }

    private void Fight()
    {
        if (match.Now < _strikesAt || FindFoe() is not { } foe || !IsInReach(foe)) return;
        // Those who run away look back only now and then.
        _strikesAt = match.Now + (IsHungry ? 1 : 2.5) + Random.Shared.NextDouble();
        // This also puts off the regular message, so Step sends no second one at once.
        TellMove(Attacks);
        match.Strike(fighter, new UnitAttacked { targetID = foe.Unit.id });
    }

    private bool IsInReach(Fighter foe) => Vector3.Distance(foe.Place, fighter.Place) < Reach && MathF.Abs(foe.Place.Y - fighter.Place.Y) < StepHeight;

    private Fighter? FindFoe() => match.Fighters.Where(other => !other.Unit.dead && other.Unit.teamTag != Unit.teamTag && Finds(other))
        .MinBy(other => Vector3.DistanceSquared(other.Place, fighter.Place));

    /// <summary>
    /// Hidden fighters are noticed only from close by.
    /// </summary>
    private bool Finds(Fighter other) => !other.IsHidden || Vector3.Distance(other.Place, fighter.Place) < Sniff;

    /// <summary>
    /// Nearness counts half: a place 20 from the danger and 10 from here scores 15, and beats one
    /// at 22 and 18, which scores 13.
    /// </summary>
    private Vector3 FindRefuge(Vector3 danger) => Enumerable.Range(0, Candidates).Select(_ => match.Pick(match.Plan.Free))
        .MaxBy(place => Vector3.Distance(place, danger) - Vector3.Distance(place, fighter.Place) / 2);

    private void TellMove(int command)
    {
        _tellsAt = match.Now + MoveInterval;
        var move = new UnitMove
        {
            unitID = Unit.id, timestamp = match.Now, command = command, posX = Unit.posX, posY = Unit.posY, posZ = Unit.posZ,
            velX = _velocity.X, velZ = _velocity.Z, dirX = Unit.dirX, dirZ = Unit.dirZ,
        };
        if (command == Attacks) move.args.Add(UsualAttack);
        match.Tell(move);
    }
}

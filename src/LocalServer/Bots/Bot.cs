using System.Numerics;
using network;

namespace Hubbub.LocalServer.Bots;

/// <summary>The body of a bot: it walks, strikes and is seen. What it does with that is up to its behaviours.</summary>
internal sealed class Bot(Fighter fighter, Match match)
{
    /// <summary>The pace of a unit with the usual speed. Players are a little faster.</summary>
    private const float BlocksPerSecond = 5;

    // In blocks
    private const float Reach = 2,
        StepHeight = 1.5f,
        DistanceBeside = 1.3f,
        DistanceToHear = 8,
        DistanceOnSpot = 0.2f,
        DistanceToGoStraight = 6;

    private const double SecondsBetweenMoves = 0.1,
        SecondsBetweenLooks = 0.4;

    // What clients show with a move
    private const int GrowlCommand = 5,
        ChargingState = 512;

    /// <summary>The part of that pace at which the bot walks. Some are quicker than others.</summary>
    private readonly float _quickness = 0.74f + ServerRandom.Current.NextSingle() * 0.14f;

    private readonly WalkPlan.Distances _way = new(match.Plan);
    private readonly Spacing _spacing = new(fighter, match);
    private readonly Flight _flight = new(fighter, match);
    private readonly Chatter _chatter = new(fighter, match);
    private readonly Roam _idle = new();
    private readonly UnitMove _move = new();
    private Behaviour[] _behaviours = [];
    private (Rules? Rules, uint Side) _role;
    private bool _standsFirm;
    private double _looksAt,
        _tellsAt,
        _tremblesUntil,
        _listensUntil;

    public Fighter Me => fighter;
    public Match Match => match;
    public double Now => match.Now;

    /// <summary>Those on the bot's side who still stand, also the bot itself.</summary>
    public IEnumerable<Fighter> Friends => match.Fighters.Where(other => !other.Unit.dead && other.IsFriendOf(fighter));

    /// <summary>Those on the other side.</summary>
    public IEnumerable<Fighter> Foes => match.Fighters.Where(other => !other.Unit.dead && !other.IsFriendOf(fighter));

    /// <summary>While players wait for a match, bots only look around.</summary>
    private bool IsOn => match.IsPlaying || !match.Rules.Settings.IsGame;

    public void Step(float seconds)
    {
        if (_role != (match.Rules, fighter.Unit.teamTag))
        {
            _role = (match.Rules, fighter.Unit.teamTag);
            _behaviours = match.Rules.BehavioursOf(fighter);
        }
        var before = fighter.Position;
        (fighter.Foe, _standsFirm) = (fighter.IsFlying ? fighter.Foe : null, false); // who leaps at somebody keeps the turn
        if (match.IsDecided && !fighter.IsFlying)
            return;
        if (fighter.IsFlying)
            _flight.Step();
        else if (
            fighter.Unit is { dead: false, moveSpeed: > 0 }
            && Now >= _listensUntil
            && !match.Things.Buffs.Has(fighter, BuffRows.Dizzy)
        )
        {
            if (!IsOn || !Array.Exists(_behaviours, behaviour => behaviour.Act(this, seconds)))
                _idle.Act(this, seconds);
            if (_standsFirm)
                fighter.Recoil = default;
            else
                _spacing.Keep(seconds, fighter.Position - before);
            _chatter.Step();
        }
        if (seconds > 0)
            fighter.Velocity = (fighter.Position - before) with { Y = 0 } / seconds;
        if (Now >= _tellsAt)
            TellMove(command: 0);
    }

    /// <summary>Goes on towards a place, round all that is in the way.</summary>
    /// <returns>False when the bot is there, or as near as others let it.</returns>
    public bool WalkTo(Vector3 position, float seconds)
    {
        if (Now >= _looksAt)
        {
            _looksAt = Now + SecondsBetweenLooks * (0.75 + ServerRandom.Current.NextDouble() / 2);
            _way.LeadTo(position);
        }
        var isNear = Vector3.Distance(position, fighter.Position) < DistanceToGoStraight && match.Plan.IsOpen(fighter.Position, position);
        var next = isNear ? position with { Y = fighter.Position.Y } : _way.Next(fighter.Position); // an aim that jumps lifts nobody
        var way = (next - fighter.Position) with { Y = 0 };
        if (way.Length() < DistanceOnSpot || _spacing.IsTaken(position))
            return false;
        var step = Math.Min(_quickness * BlocksPerSecond * fighter.Unit.moveSpeed / 1000 * seconds, way.Length());
        way = Vector3.Normalize(way);
        fighter.PutAt((fighter.Position + way * step) with { Y = next.Y }, way);
        return true;
    }

    public bool Reaches(Fighter foe) => Reaches(fighter.Position, foe.Position, Reach + fighter.GirthWith(foe));

    /// <summary>A bot gets near enough to that place to strike there, without a leap.</summary>
    public static bool CanWalkUpTo(Vector3 position, WalkPlan plan) =>
        plan.Free.Any(free => Reaches(free, position, Reach - DistanceOnSpot));

    private static bool Reaches(Vector3 from, Vector3 to, float distance) =>
        Vector3.Distance(from, to) < distance && MathF.Abs(to.Y - from.Y) < StepHeight;

    /// <summary>Swings at a foe, and meets it if that is still in reach.</summary>
    public void Strike(Fighter foe)
    {
        if (Reaches(foe))
        {
            Strike(foe.Unit);
            return;
        }
        fighter.TurnTo(foe.Position);
        Swing();
    }

    /// <summary>Strikes at somebody or something that is in reach.</summary>
    public void Strike(TUnit target)
    {
        fighter.TurnTo(Fighter.PositionOf(target));
        Swing();
        match.Combat.Strike(fighter, new UnitAttacked { targetID = target.id });
    }

    /// <summary>Leaps to where no way leads, strikes there, and leaps back; who has missed and is dizzy stays there for so long.</summary>
    public void LeapAt(Vector3 position, double seconds, Action strike)
    {
        var start = fighter.Position;
        _flight.Begin(position - fighter.WayTo(position) * DistanceBeside, seconds, () =>
        {
            if (!fighter.Unit.dead)
                strike();
            var isDizzy = match.Things.Buffs.Has(fighter, BuffRows.Dizzy);
            if (isDizzy)
                fighter.PutAt(position, default); // beside it there may be no ground
            _flight.Begin(start, seconds, static () => { }, isDizzy ? Fight.SecondsDizzy : 0);
        });
    }

    /// <summary>Somebody has thrown the bot so far in that direction.</summary>
    public void Throw(Vector3 way) => _flight.Begin(way);

    /// <summary>In this step the bot makes room for nobody, and no blow moves it.</summary>
    public void StandFirm() => _standsFirm = true;

    /// <summary>Shows everybody a blow, whether it hits or not.</summary>
    public void Swing() => TellMove(Match.StrikeCommand);

    /// <summary>Growls and trembles, as before a leap.</summary>
    public void Crouch(double seconds)
    {
        _tremblesUntil = Now + seconds;
        TellMove(GrowlCommand);
    }

    /// <summary>A bot who is near enough to the speaker turns round and says something back.</summary>
    public void Answer(Fighter speaker)
    {
        if (Vector3.Distance(speaker.Position, fighter.Position) > DistanceToHear || match.IsPlaying)
            return;
        fighter.TurnTo(speaker.Position);
        _listensUntil = Now + 3;
        _chatter.Answer();
    }

    /// <summary>Stops the bot, which only looks on from now on.</summary>
    public void Halt()
    {
        foreach (var behaviour in _behaviours)
            behaviour.Halt(this);
        fighter.Velocity = default;
        TellMove(command: 0);
    }

    private void TellMove(int command)
    {
        _tellsAt = Now + SecondsBetweenMoves;
        var unit = fighter.Unit;
        (_move.unitID, _move.timestamp, _move.command) = (unit.id, Now, command);
        _move.state = Now < _tremblesUntil ? ChargingState : 0;
        (_move.posX, _move.posY, _move.posZ) = (unit.posX, unit.posY, unit.posZ);
        (_move.velX, _move.velY, _move.velZ) = (fighter.Velocity.X, fighter.Velocity.Y, fighter.Velocity.Z);
        (_move.dirX, _move.dirZ) = (unit.dirX, unit.dirZ);
        match.Tell(_move);
    }
}

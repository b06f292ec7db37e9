using System.Numerics;
using network;

namespace Hubbub.LocalServer.Bots;

/// <summary>
/// A bot. What it is after it asks the rules; how it gets there, whom it strikes on the way and what it says is its
/// own business. Players are a little faster: who runs well gets away.
/// </summary>
internal sealed class MatchBot(Fighter fighter, Match match) : IBot
{
    /// <summary>Of a unit with the usual speed. Players are a little faster.</summary>
    private const float BlocksPerSecond = 5;

    // In blocks
    private const float DistanceToStrike = 2,
        DistanceToFlee = 9,
        DistanceToHear = 8,
        DistanceAfterLeap = 1.7f,
        LongestLeap = 1.6f,
        LongestLeapIntoGap = 3,
        StepHeight = 1.5f;

    private const float SecondsBetweenMoves = 0.1f,
        SecondsBetweenStrikes = 1.2f;
    private const double SecondsPerBalloon = 4.5,
        SecondsToFirstWords = 60,
        LongestDelay = 2;

    // What clients show with a move
    private const int GrowlCommand = 5,
        ChargingState = 512;

    private const int RefugesToChooseFrom = 8,
        StepsBesideGap = 1;

    // Quick words: for a quiet moment, for danger, and a zombie's
    private static readonly string[] SmallTalk = ["/macro 1", "/macro 5", "/macro 6"];
    private static readonly string[] Cries = ["/macro 2", "/macro 3"];
    private static readonly string[] Groans = [.. Enumerable.Range(1, 6).Select(static number => $"/zmacro {number}")];

    private static readonly string[] Emotions = ["/e 4701", "/e 4702", "/e 4703", "/e 4704"];

    /// <summary>For when nothing is going on.</summary>
    private static readonly Text[] Gossip = [.. Text.StartingWith("Server_Gossip_")];

    /// <summary>Some are quicker than others.</summary>
    private readonly float _ease = 0.74f + ServerRandom.Current.NextSingle() * 0.14f;

    // Searched anew whenever the bot thinks
    private readonly WalkPlan.Distances _toAim = new(match.Plan),
        _toDanger = new(match.Plan);

    private readonly Elbowroom _elbowroom = new(fighter, match);
    private readonly UnitMove _move = new();
    private WalkPlan.Distances? _way;

    /// <summary>The player whom the bot is about to leap at.</summary>
    private Fighter? _victim;

    private int _hitsBefore;
    private double _leapsAt,
        _crouchesUntil,
        _thinksAt,
        _tellsAt,
        _strikesAt,
        _speaksAt = match.Now + ServerRandom.Current.NextDouble() * SecondsToFirstWords;

    private TUnit Unit => fighter.Unit;
    private Melee Melee => field ??= new Melee(fighter, match, _elbowroom);

    /// <summary>Seconds, on average. During a match there is more to do than to talk.</summary>
    private double ChatPause => match.Rules.Settings.IsGame ? 100 : 30;

    public void Step(float seconds)
    {
        if (Unit.dead || !match.IsPlaying)
            _victim = null;
        if (Unit.dead)
            fighter.Velocity = default;
        else if (_victim != null)
            WindUp(_victim, seconds);
        else if (!match.Former!.Steer(fighter, seconds))
        {
            if (match.Now >= _thinksAt)
                Think();
            var before = fighter.Place;
            if (!match.IsPlaying || !Melee.Move(StrideIn(seconds)))
                Walk(seconds);
            _elbowroom.Keep(seconds, fighter.Place - before);
            if (seconds > 0)
                fighter.Velocity = (fighter.Place - before) with { Y = 0 } / seconds;
            if (match.IsPlaying)
                Fight();
            if (match.Now >= _speaksAt)
                Speak();
        }
        if (match.Now >= _tellsAt)
            TellMove(command: 0);
    }

    /// <summary>A bot who is near enough to the speaker turns round and says something back.</summary>
    public void Answer(Fighter speaker)
    {
        if (Vector3.Distance(speaker.Place, fighter.Place) > DistanceToHear)
            return;
        _way = null;
        fighter.TurnTo(speaker.Place);
        _thinksAt = match.Now + 3;
        _speaksAt = match.Now + 0.8 + ServerRandom.Current.NextDouble();
    }

    /// <summary>A groan takes the place of what the bot has promised as a human.</summary>
    public void HandleInfected()
    {
        if (match.Talk.IsSpeaking(fighter))
            match.Talk.Say(fighter, ServerRandom.Pick(Groans));
    }

    /// <summary>Everybody sees it, whether it hits or not.</summary>
    public void Swing() => TellMove(Match.StrikeCommand);

    /// <summary>Growls and trembles, as before a leap.</summary>
    public void Crouch(double seconds)
    {
        _crouchesUntil = match.Now + seconds;
        TellMove(GrowlCommand);
    }

    private void Think()
    {
        _thinksAt = match.Now + 0.4 + ServerRandom.Current.NextDouble() * 0.4;
        var rules = match.Former!;
        if (match.IsPlaying && Melee.ChooseFoe() is { } foe)
            _way = _toAim.LeadTo(rules.ApproachTo(fighter, foe));
        else if (match.IsPlaying && rules.HunterOf(fighter) is { } hunter && Vector3.Distance(hunter.Place, fighter.Place) < DistanceToFlee)
            _way = _toAim.LeadTo(FindRefuge(hunter.Place));
        else if ((match.IsPlaying || !rules.IsGame) && rules.AimOf(fighter) is { } aim)
            _way = _toAim.LeadTo(aim);
        else if (_way == null || ServerRandom.Current.Next(8) == 0 || match.IsPlaying && _way.StepsFrom(fighter.Place) == 0)
            _way = ServerRandom.Current.Next(3) == 0 ? null : _toAim.LeadTo(ServerRandom.Pick(match.Plan.Free)); // has a look around
    }

    private float StrideIn(float seconds) => BlocksPerSecond * _ease * Unit.moveSpeed / 1000 * seconds;

    private void Walk(float seconds)
    {
        if (_way == null)
            return;
        var next = _way.Next(fighter.Place);
        var way = (next - fighter.Place) with { Y = 0 };
        if (way.Length() < 0.1f || _elbowroom.IsBlocked(way, _way.StepsFrom(fighter.Place)))
            return;
        var step = Math.Min(StrideIn(seconds), way.Length());
        way = Vector3.Normalize(way);
        fighter.PutAt((fighter.Place + way * step) with { Y = next.Y }, way);
    }

    private void Fight()
    {
        if (match.Now < _strikesAt || match.Now < fighter.ReadyAt || !IsOtherTeamInReach())
            return;
        if ((fighter.Foe ?? match.Former!.HunterOf(fighter)) is not { Unit.dead: false } foe || !IsInReach(foe) || !Melee.HasPlace(foe))
        {
            _strikesAt = match.Now + 0.1; // the rules search long, and who gets away stays away for longer than a step
            return;
        }
        if (Melee.WarningFor(foe) is > 0 and var warning)
        {
            (_victim, _hitsBefore, _leapsAt) = (foe, fighter.Score.HitsTaken, match.Now + warning);
            fighter.TurnTo(foe.Place);
            TellMove(Melee.IsAtBack(foe) ? GrowlCommand : 0);
            return;
        }
        Strike(foe);
    }

    private void Strike(Fighter foe)
    {
        _strikesAt = match.Now + SecondsBetweenStrikes + ServerRandom.Current.NextDouble();
        Melee.StepBack();
        fighter.TurnTo(foe.Place);
        Swing();
        if (IsInReach(foe))
            match.Strike(fighter, new UnitAttacked { targetID = foe.Unit.id });
    }

    /// <summary>
    /// Trembles on the spot, and then leaps, but not while another one's blow still hurts. A target that steps aside meanwhile is missed,
    /// and one that strikes the bot is spared, as is one that another has felled.
    /// </summary>
    private void WindUp(Fighter victim, float seconds)
    {
        fighter.Velocity = default;
        _elbowroom.Keep(seconds, stride: default);
        if (
            victim.Unit.dead
            || match.Now < fighter.ReadyAt
            || fighter.Score.HitsTaken > _hitsBefore && victim.Foe == fighter && match.Former!.Flinches(fighter)
        )
        {
            _victim = null;
            _strikesAt = match.Now + SecondsBetweenStrikes;
        }
        if (_victim == null || match.Now < Math.Max(_leapsAt, _victim.SparedUntil))
            return;
        _victim = null;
        var way = (victim.Place - fighter.Place) with { Y = 0 };
        var isInGap = IsInGap(victim);
        var longest = isInGap ? LongestLeapIntoGap : LongestLeap;
        var place = fighter.Place + way * Math.Clamp(1 - DistanceAfterLeap / way.Length(), 0, longest / way.Length());
        if (way != default && (isInGap || match.Plan.IsLevel(fighter.Place, place)))
            fighter.PutAt(place, default);
        Strike(victim);
    }

    /// <summary>Only looks on from now on.</summary>
    public void Halt()
    {
        _victim = null;
        fighter.Velocity = default;
        TellMove(command: 0);
    }

    private void Speak()
    {
        if (!match.Rules.Settings.IsGame && match.Now > _speaksAt + LongestDelay)
        {
            // The town stood still without players, and now all would speak at once.
            _speaksAt = match.Now + ServerRandom.Current.NextDouble() * SecondsToFirstWords;
            return;
        }
        if (!match.IsPlaying && match.Rules.Settings.IsGame && match.Now < match.Talk.BotSpeaksUntil)
        {
            // In a waiting room they stand so close that one balloon would cover the other.
            _speaksAt = match.Talk.BotSpeaksUntil + ServerRandom.Current.NextDouble() * SecondsPerBalloon;
            return;
        }
        _speaksAt = match.Now + ChatPause * (0.5 + ServerRandom.Current.NextDouble());
        if (!fighter.IsPerson || !match.IsIdle && (match.Rules.Settings.IsQuiet || fighter.Foe is { Unit.dead: false }))
            return;
        match.Talk.BotSpeaksUntil = match.Now + SecondsPerBalloon;
        if (match.IsIdle && ServerRandom.Current.Next(3) > 0)
            match.Talk.Remark(fighter, Gossip);
        else
            match.Talk.Remark(fighter, ChooseLines());
    }

    private string[] ChooseLines()
    {
        if (fighter.IsZombie)
            return Groans;
        if (
            match.IsPlaying
            && match.Former!.HunterOf(fighter) is { } hunter
            && Vector3.Distance(hunter.Place, fighter.Place) < DistanceToFlee
        )
            return Cries;
        return ServerRandom.Current.Next(3) == 0 ? Emotions : SmallTalk;
    }

    /// <summary>Mostly not, and then the rules need not search for a foe.</summary>
    private bool IsOtherTeamInReach()
    {
        foreach (var other in match.Fighters)
            if (other.Unit.teamTag != Unit.teamTag && !other.Unit.dead && IsInReach(other))
                return true;
        return false;
    }

    private bool IsInReach(Fighter foe) =>
        Vector3.Distance(foe.Place, fighter.Place) < DistanceToStrike + fighter.GirthWith(foe) + LeapTo(foe)
        && MathF.Abs(foe.Place.Y - fighter.Place.Y) < StepHeight;

    /// <summary>How much farther away a blow begins: one that does not follow the player may come from there.</summary>
    private float LeapTo(Fighter foe) => IsInGap(foe) ? LongestLeapIntoGap : 0;

    /// <summary>
    /// The bot's foe stands where no way leads, such as between a bench and a fence. From beside it, the bot leaps over what is between.
    /// </summary>
    private bool IsInGap(Fighter foe) =>
        foe == fighter.Foe && !match.Plan.IsFree(foe.Place.X, foe.Place.Z) && _way?.StepsFrom(fighter.Place) <= StepsBesideGap;

    /// <summary>A place that the bot reaches long before the danger does.</summary>
    private Vector3 FindRefuge(Vector3 danger)
    {
        var (mine, others) = (_toAim.LeadTo(fighter.Place), _toDanger.LeadTo(danger));
        return Enumerable
            .Range(0, RefugesToChooseFrom)
            .Select(_ => ServerRandom.Pick(match.Plan.Free))
            .MaxBy(place => others.StepsFrom(place) - mine.StepsFrom(place));
    }

    private void TellMove(int command)
    {
        _tellsAt = match.Now + SecondsBetweenMoves;
        _move.unitID = Unit.id;
        _move.timestamp = match.Now;
        _move.command = command;
        _move.state = _victim == null && match.Now >= _crouchesUntil ? 0 : ChargingState;
        (_move.posX, _move.posY, _move.posZ) = (Unit.posX, Unit.posY, Unit.posZ);
        (_move.velX, _move.velY, _move.velZ) = (fighter.Velocity.X, fighter.Velocity.Y, fighter.Velocity.Z);
        (_move.dirX, _move.dirZ) = (Unit.dirX, Unit.dirZ);
        match.Tell(_move);
    }
}

using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Two teams want to stand on top of the same temple. Blows hurt nobody, but push, and players who fall off have to climb again. The side
/// that has more people up there gets a point for each second.
/// </summary>
internal sealed class Temple(Match match) : Rules(match)
{
    private const int PointsToWin = 60, // one for each second with more on top than the others
        PointsOfEnd = 10;

    /// <summary>Before the extra time counts, so that it is not over at once.</summary>
    private const int SecondsToGather = 5;

    /// <summary>The item of the caps that tell the teams apart.</summary>
    private const int CapRow = 51099;

    // The temple, in blocks
    public const float LowestOfTop = 2.2f;
    private const float HalfWidthOfTop = 8.2f, // with the blocks beside the stairs, and half of who stands on their rim
        LastRowOfTop = 6, // of the plan
        HighestOfGround = 0.4f,
        HeightOfStep = 0.6f,
        HalfWidthOfStairs = 2,
        DistanceToStairs = 10; // from the middle to their lowest step

    private const float DistanceBetweenRunners = 2;

    /// <summary>Who begins beside the stairs stands so much farther back, and so gets round their walls.</summary>
    private const float DistanceBehindOthers = 2;

    /// <summary>From a bot's spot up there to those whom it fights.</summary>
    private const float DistanceToDefend = 4.5f;

    /// <summary>So near to a player who needs help, a bot with nobody to fight goes for an attacker.</summary>
    private const float DistanceToHelp = 7;

    /// <summary>A bot walks so much farther to another stair when an enemy stands so near to this one.</summary>
    private const float DistanceToGuard = 4,
        DetourRoundGuard = 12;

    /// <summary>Seconds from a push to the ground, and those that a bot lies there.</summary>
    private const double SecondsToFall = 2,
        SecondsDown = 2;

    /// <summary>How much it counts there who is ahead: for a push, which is never less than a part of the usual one, and on the ground.</summary>
    private const float WeightOfPush = 0.7f,
        LeastPush = 0.5f, // or a blow would look like a miss
        WeightOfFall = 1.8f;

    /// <summary>
    /// How much each point ahead counts besides a side's pride, and each second in a row in which it held the top. It is less when no player is
    /// against that side up there, or who only watches would not lose.
    /// </summary>
    private const float EasePerPoint = 0.12f,
        EasePerSecondOnTop = 0.05f,
        WeightOfPride = 1,
        MostEase = 1,
        EaseOfUnchallenged = 0.45f;

    /// <summary>For so long after a fall a player is still on the way back up, and the friends hold out a little better than else.</summary>
    private const double SecondsToComeBack = 30;
    private const float EaseOfLeftAlone = -0.2f;

    /// <summary>Who is down there for longer than it takes to run up again is shown the way.</summary>
    private const double SecondsToFindStairs = 1.5;

    private const float DizzySeconds = 0.8f;

    /// <summary>
    /// A player who stays on a spot up there for so long has so many bots at a time to deal with. A single one never gets past the blows of
    /// somebody who only holds the button.
    /// </summary>
    private const double SecondsToSettle = 4;
    private const int RivalsOfSettled = 3;

    /// <summary>
    /// Each time that somebody has been up there for so long, whatever the way of fighting, another bot comes: sooner while ahead, later
    /// while behind.
    /// </summary>
    private const double SecondsToRule = 7,
        SecondsToRulePerPoint = 0.5,
        FewestSecondsToRule = 4,
        MostSecondsToRule = 20;

    /// <summary>
    /// How much such a player is pushed outwards, beside the blow's own direction. With an equal weight the two could cancel each other.
    /// </summary>
    private const float WeightOfEdge = 1.2f;

    /// <summary>For so long after a push it is not the player's own legs that move it.</summary>
    private const double SecondsOfSlide = 1;

    /// <summary>For so long nobody pushes a bot that has landed on the ground, or it would never get back to the stairs.</summary>
    private const float SecondsSafeOnGround = 2.5f;

    // How a bot flies, in blocks and seconds
    private const float Gravity = 20,
        RiseOfPush = 6.5f,
        SpeedOfPlayerPush = 10, // from the middle of the top just over its edge
        SpeedOfBotPush = 9,
        SpeedDownStairs = 6,
        SecondsOfFlight = 2 * RiseOfPush / Gravity, // on level ground
        DistanceToWall = 2.4f; // a little farther than from anywhere in the corners, or who is pushed there would hang on the rim

    /// <summary>Bots whose side is far behind slip so far aside from the edge when a bot or a player pushes them, and others less.</summary>
    private const float DegreesPastBot = 60,
        DegreesPastPlayer = 150;

    private static readonly float[] DegreesPastWall = [0, 30, -30, 60, -60, 90, -90];
    private static readonly float[] DistancesOfFlight = [1, 2, 3];

    /// <summary>What a client adds to its player's speed in each frame, and for how long. The player slides nearly three blocks.</summary>
    private const float SpeedPerFrame = 3.3f,
        SecondsOfDrive = 0.05f;

    /// <summary>So much more for each further bot that comes: the slide gets a block longer.</summary>
    private const float SpeedPerRival = 0.5f;

    public static readonly Vector3 Top = new(0, 2.5f, 0);
    private static readonly Vector3[] Posts = [new(4, 0, 3.5f), new(-4, 0, -3.5f), new(-4, 0, 3.5f), new(4, 0, -3.5f)];

    /// <summary>Near the upper ends of the stairs.</summary>
    private static readonly Vector3[] Stairs = [new(7, 2, 0), new(-7, 2, 0), new(0, 2, 7), new(0, 2, -7)];

    /// <summary>Places before two of the stairs, where the teams begin.</summary>
    private static readonly Vector3[] Feet = [new(13.5f, 0, 0), new(-13.5f, 0, 0)];

    private static readonly Text Final = new("Server_End_Score");
    private static readonly Text LastPoint = new("Server_End_Temple_Point");
    private static readonly Text Gather = new("Server_Temple_Level");
    private static readonly Text Standing = new("Server_Goal_Temple");
    private static readonly Text Climb = new("Server_Goal_Temple_Climb");
    private static readonly Text Push = new("Server_Goal_Temple_Push");
    private static readonly Text Keep = new("Server_Goal_Temple_Hold");
    private static readonly Text NearlyWon = new("Server_Temple_NearlyWon");
    private static readonly Text NearlyLost = new("Server_Temple_NearlyLost");
    private static readonly Text Pushed = new("Server_Temple_Pushed");
    private static readonly Text Fallen = new("Server_Temple_Fallen");
    private static readonly Text Together = new("Server_Temple_Together");
    private static readonly Text[] Welcomes = [new("Server_Temple_Blue"), new("Server_Temple_Red")];
    private static readonly Text[] Arrivals = [new("Server_Temple_JoinsBlue"), new("Server_Temple_JoinsRed")];
    private static readonly string[] TextColors = ["#7FB8FF", "#FF8A70"];
    private static readonly uint[] Colors = [0xFF2F7FE0, 0xFFE9362B];

    /// <summary>Friends who have a room for themselves are on one side, but for those who choose the other one before it begins.</summary>
    private readonly HashSet<Fighter> _others = [];

    /// <summary>Elsewhere players are against each other in every other round.</summary>
    private bool _areTogether;

    private readonly int[] _scores = new int[2];
    private readonly int[] _onTop = new int[2];

    /// <summary>Who was pushed up there a moment ago, by whom and when.</summary>
    private readonly Dictionary<Fighter, (Fighter By, double At)> _pushed = [];

    /// <summary>Bots that were pushed off, until they lie on the ground.</summary>
    private readonly HashSet<Fighter> _falling = [];

    /// <summary>How fast bots fly who were pushed.</summary>
    private readonly Dictionary<Fighter, Vector3> _flights = [];

    /// <summary>When each player came up.</summary>
    private readonly Dictionary<Fighter, double> _cameUp = [];

    /// <summary>When each player was up there last.</summary>
    private readonly Dictionary<Fighter, double> _lastUp = [];

    /// <summary>Players who know that more than one may come at a time.</summary>
    private readonly HashSet<Fighter> _warned = [];

    private readonly Standstills _standstills = new(match);
    private readonly Pride _pride = new();
    private readonly Waymarks _waymarks = new(match);

    private double _scoresAt,
        _pausesUntil;

    /// <summary>For how many seconds in a row the humans' side has held the top; below 0 for the other one.</summary>
    private int _reign;

    public override bool IsRace => true;

    public override int WinnerAtTheEnd => Leader(_scores[0], _scores[1]);

    public override int LeadOf(int team) => _scores[team - 1] - _scores[2 - team];

    /// <summary>The table lists first who has pushed off the most, so that is worth the most.</summary>
    protected override int KillWorth => 20;

    protected override int ProgressWorth => 1;

    /// <summary>Only there do clients offer it.</summary>
    private bool HasChoice => Match.Record.secret != "";

    /// <summary>Up the nearest stairs: whoever only runs ahead gets to the top, also from beside them.</summary>
    public override Vector3 FacingAt(Vector3 start)
    {
        var isEastOrWest = MathF.Abs(start.X) > MathF.Abs(start.Z);
        var away = isEastOrWest ? Vector3.UnitX * MathF.Sign(start.X) : Vector3.UnitZ * MathF.Sign(start.Z);
        var isBeforeStairs = MathF.Abs(isEastOrWest ? start.Z : start.X) <= HalfWidthOfStairs;
        return isBeforeStairs ? -away : Vector3.Normalize((away * DistanceToStairs - start) with { Y = 0 });
    }

    public override void TakeOver(Rules last)
    {
        _others.UnionWith(((Temple)last)._others);
        _areTogether = ((Temple)last)._areTogether;
    }

    public override void Prepare()
    {
        _areTogether = HasChoice || !_areTogether;
        // In each round with others, so that nobody loses again with the same ones
        ShareOut([.. Match.People.OrderBy(static person => person.Owner == null).ThenBy(static _ => ServerRandom.Current.Next())], SideOf);
        _others.IntersectWith(Match.People); // the others keep their side until they change it
        foreach (var fighter in Match.People.ToArray())
            Join(fighter, fighter.Game.team);
        List(static player => player.game?.team ?? 0); // each team together
    }

    /// <summary>Friends who choose their teams see each other without scrolling past the bots.</summary>
    public override void CleanUp()
    {
        base.CleanUp();
        List(static player => BotRoster.IsBot(player.id) ? 1 : 0);
    }

    private void List(Func<TPlayer, int> placeOf)
    {
        var players = Match.Record.players.OrderBy(placeOf).ToArray();
        Match.Record.players.Clear();
        Match.Record.players.AddRange(players);
    }

    /// <summary>Where players choose, the bots have no side until it begins.</summary>
    protected override int ChosenSideOf(Fighter fighter) =>
        _others.Contains(fighter) ? Zombies
        : HasChoice && fighter.Owner == null ? 0
        : Humans;

    private int? SideOf(Fighter fighter) =>
        _others.Contains(fighter) ? Zombies
        : _areTogether && fighter.Owner != null ? Humans
        : null;

    /// <summary>The result has a place for weapons only beside the second team's names.</summary>
    public override void HandleResult() => HideWeapons();

    public override bool HasEqualSides => true;

    public override int DamageOf(Fighter attacker) => 0;

    public override void ChangeTeam(Fighter fighter)
    {
        if (!Match.IsIdle || !HasChoice)
            return;
        if (!_others.Remove(fighter))
            _others.Add(fighter);
        fighter.Game.team = ChosenSideOf(fighter);
        Match.TellScore();
        foreach (var reader in Match.People)
            if (reader == fighter)
                Match.Talk.Announce(Welcomes[fighter.Game.team - 1], reader);
            else
                Match.Talk.Announce(Arrivals[fighter.Game.team - 1], reader, fighter.Name);
    }

    public override void HandleJoined(Fighter fighter)
    {
        if (Match.IsOn)
            Join(fighter, SideFor(fighter));
        else if (Match.IsIdle && HasChoice && fighter.Owner != null)
            Match.TellScore(); // the others see on which side the newcomer is
    }

    public override void Step(float seconds)
    {
        foreach (var person in Match.People)
            if (person.Owner != null)
                NoteStand(person);
        foreach (var (fighter, (pusher, at)) in _pushed.ToArray())
            if (!IsOnTop(fighter))
                FallOff(fighter, pusher);
            else if (Match.Now > at + SecondsToFall)
                _pushed.Remove(fighter);
        foreach (var fighter in _falling.Where(fighter => !_flights.ContainsKey(fighter)).ToArray())
            LieDown(fighter);
        CountOnTop();
        if (Match.Now < _scoresAt)
            return;
        _scoresAt = Match.Now + 1;
        if (Match.Now >= _pausesUntil && Leader(_onTop[0], _onTop[1]) is var holders and not 0)
        {
            if (++_scores[holders - 1] == PointsToWin - PointsOfEnd)
                foreach (var person in Match.People)
                    Match.Talk.Announce(person.Game.team == holders ? NearlyWon : NearlyLost, "danger", person, PointsOfEnd);
            _reign = holders == Humans ? Math.Max(_reign, 0) + 1 : Math.Min(_reign, 0) - 1;
        }
        foreach (var person in Match.People.Where(static person => !person.Unit.dead && IsOnTop(person)))
            person.Score.Progress++;
        _pride.Note(LeadOf(Humans));
        Match.TellScore();
    }

    /// <summary>Players read at once that somebody is up there or off, above all themselves.</summary>
    private void CountOnTop()
    {
        var (humans, others) = (Living(Humans).Count(IsOnTop), Living(Zombies).Count(IsOnTop));
        if (_onTop[0] == humans && _onTop[1] == others)
            return;
        (_onTop[0], _onTop[1]) = (humans, others);
        Match.TellScore();
    }

    public override void BeginExtraTime()
    {
        _pausesUntil = Match.Now + SecondsToGather;
        Match.ProclaimExtraTime(Gather, SecondsToGather);
    }

    /// <summary>Who flies still lands; all others are held.</summary>
    public override void StepEnding(float seconds)
    {
        foreach (var person in Match.People)
            if (person.Owner == null)
                Match.BotOf(person).Step(seconds);
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        var ours = reader.Game.team - 1;
        var theirs = 1 - ours;
        var task =
            !IsOnTop(reader) ? Climb
            : _onTop[theirs] > 0 ? Push
            : Keep;
        goal.Headline(
            Standing,
            Match.IsExtraTime ? _scores[ours] + 1 : PointsToWin,
            _scores[ours],
            _scores[theirs],
            TextColors[ours],
            TextColors[theirs],
            goal.Read(task, _onTop[ours], _onTop[theirs])
        );
    }

    public override void HandleReturned(Fighter fighter) => _waymarks.Forget(fighter);

    public override void HandleDecided(int winnerTeam)
    {
        foreach (var person in Match.People.Where(static person => person.Owner != null))
            _waymarks.Lead(person, aim: null);
    }

    public override void HandleResultShown() => RecallReason();

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        Final.In(language, [_scores[reader.Game.team - 1], _scores[2 - reader.Game.team]]);

    public override string WhatDecided(Fighter reader, string language) => Match.IsExtraTime ? LastPoint.In(language) : "";

    public override (int, int, int) ColumnsOf(Fighter fighter, int side) =>
        (fighter.Score.Kills, fighter.Score.Falls, fighter.Score.Progress);

    public override int? FindWinner() => _scores.Max() >= PointsToWin ? WinnerAtTheEnd : null;

    /// <summary>
    /// Bots let everybody climb up, or the first would stay alone. Up there one fights each player, and the others those who want
    /// their spot. A player who does not move from the spot has more of them to fight.
    /// </summary>
    public override bool Hunts(Fighter fighter, Fighter foe) =>
        IsOnTop(fighter)
        && IsOnTop(foe)
        && (
            foe.Owner != null
                ? IsRival(fighter, foe, IsOnTop, StrikersOf(foe))
                : (Vector3.Distance(foe.Place, SpotOf(fighter)) < DistanceToDefend || HelpsAgainst(fighter, foe))
                    && !IsAfterSettled(fighter)
        );

    private bool HelpsAgainst(Fighter bot, Fighter foe) =>
        foe.Foe is { Owner: not null } player
        && player.Game.team == bot.Game.team
        && !HoldsOut(player)
        && Vector3.Distance(player.Place, bot.Place) < DistanceToHelp
        && IsRival(bot, foe, mayFight: other => IsOnTop(other) && (other.Foe == null || other.Foe == foe));

    /// <summary>
    /// Nobody is hurt here: a player needs help who slides from a push, or whom several are after. While ahead, friends leave those to the
    /// player.
    /// </summary>
    public override bool HoldsOut(Fighter player) =>
        !_pushed.ContainsKey(player) && (LeadOf(player.Game.team) > 0 || Living(3 - player.Game.team).Count(foe => foe.Foe == player) < 2);

    /// <summary>Such a player comes before the bots around.</summary>
    private bool IsAfterSettled(Fighter bot) =>
        Living(3 - bot.Game.team).Any(foe => foe.Owner != null && StrikersOf(foe) > 1 && IsRival(bot, foe, IsOnTop, StrikersOf(foe)));

    /// <summary>A blow at a player who has been up there for long falls even when the player strikes first.</summary>
    public override bool Flinches(Fighter fighter) => fighter.Foe is not { } foe || StrikersOf(foe) == 1;

    /// <summary>Several may come at a time, and whom nobody saw would push the player off.</summary>
    public override bool KeepsFoesInView => true;

    public override int StrikersOf(Fighter player)
    {
        if (_standstills.SecondsOf(player) > SecondsToSettle)
            return RivalsOfSettled;
        var seconds = SecondsToRule - SecondsToRulePerPoint * LeadOf(player.Game.team);
        return 1 + Math.Min((int)(SecondsOnTop(player) / Math.Clamp(seconds, FewestSecondsToRule, MostSecondsToRule)), RivalsOfSettled - 1);
    }

    private double SecondsOnTop(Fighter player) => _cameUp.TryGetValue(player, out var at) ? Match.Now - at : 0;

    private void NoteStand(Fighter player)
    {
        if (IsOnTop(player))
        {
            Match.Talk.TakeBackPassing(player);
            _cameUp.TryAdd(player, Match.Now);
            _lastUp[player] = Match.Now;
            _standstills.Note(player, isCarried: _pushed.TryGetValue(player, out var push) && Match.Now < push.At + SecondsOfSlide);
            if (StrikersOf(player) > 1 && _onTop[2 - player.Game.team] > 1 && _warned.Add(player))
                Match.Talk.Announce(Together, only: player);
        }
        else
        {
            _cameUp.Remove(player);
            _standstills.Forget(player);
        }
        _waymarks.Lead(player, SecondsSinceUp(player) > SecondsToFindStairs ? Top : null);
    }

    /// <summary>Without end for who has not been up there yet.</summary>
    private double SecondsSinceUp(Fighter player) => Match.Now - _lastUp.GetValueOrDefault(player, double.NegativeInfinity);

    /// <summary>Who flies already flies no farther.</summary>
    public override bool CanReach(Fighter attacker, Fighter target, int skill) =>
        !_flights.ContainsKey(target) && base.CanReach(attacker, target, skill);

    /// <summary>A player pushes farther than a bot, and in the direction of the view.</summary>
    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (IsOnTop(target) || target.Owner == null && target.Place.Y > HighestOfGround) // a bot rolls down from any step
            _pushed[target] = (attacker, Match.Now);
        var way = attacker.Owner == null ? attacker.WayTo(target.Place) : Vector3.Normalize(attacker.WayTo(target.Place) + attacker.View);
        if (target.Owner != null && StrikersOf(target) > 1)
            way = Vector3.Normalize(way + WeightOfEdge * Vector3.Normalize((target.Place - Top) with { Y = 0 } + way * 0.01f));
        if (target.Owner == null)
        {
            var speed = attacker.Owner == null ? SpeedOfBotPush : SpeedOfPlayerPush;
            speed *= Math.Max(LeastPush, CarelessnessOf(target, WeightOfPush));
            way = TurnFromWalls(target.Place, way);
            var degrees = (attacker.Owner == null ? DegreesPastBot : DegreesPastPlayer) * (1 - CarelessnessOf(target, weight: 1));
            way = TurnFromEdge(target.Place, way, speed * SecondsOfFlight, degrees);
            _flights[target] = way * speed + Vector3.UnitY * RiseOfPush;
        }
        else
        {
            var speed = SpeedPerFrame + SpeedPerRival * (StrikersOf(target) - 1);
            target.Edge?.Send(
                new UnitKnockbacked3D
                {
                    unitID = target.Unit.id,
                    velX = way.X * speed,
                    velZ = way.Z * speed,
                    duration = SecondsOfDrive,
                }
            );
        }
    }

    /// <summary>
    /// How much farther a bot flies, and how much longer it lies there: the more, the farther its team is ahead and the longer it has held the
    /// top. That keeps it close, and nobody stays up there for long.
    /// </summary>
    private float CarelessnessOf(Fighter bot, float weight)
    {
        var reign = bot.Game.team == Humans ? _reign : -_reign;
        var ease = LeadOf(bot.Game.team) * EasePerPoint + reign * EasePerSecondOnTop + WeightOfPride * _pride.Of(bot.Game.team);
        if (IsLeftAlone(bot.Game.team))
            ease = Math.Min(ease, 0) + EaseOfLeftAlone; // or all would fall together
        var leaders = ease > 0 ? bot.Game.team : 3 - bot.Game.team;
        return 1 + weight * Math.Clamp(ease, -MostEase, MostEase) * (IsChallenged(leaders) ? 1 : EaseOfUnchallenged);
    }

    /// <summary>Players lead that team, or fight it up there.</summary>
    private bool IsChallenged(int team) =>
        Match.People.Any(person => person.Owner != null && (person.Game.team == team || SecondsSinceUp(person) < SecondsToComeBack));

    /// <summary>A player of that side has fallen off and is on the way back.</summary>
    private bool IsLeftAlone(int team) =>
        Match.People.Any(person =>
            person.Owner != null && person.Game.team == team && !IsOnTop(person) && SecondsSinceUp(person) < SecondsToComeBack
        );

    private void FallOff(Fighter fallen, Fighter pusher)
    {
        _pushed.Remove(fallen);
        pusher.Score.Kills++;
        fallen.Score.Falls++;
        Match.Talk.Report(pusher, fallen);
        Match.Talk.Announce(Pushed, pusher, fallen.Name);
        if (fallen.Owner == null)
            _falling.Add(fallen);
        else
        {
            Match.Talk.Announce(Fallen, "place_lost", fallen, pusher.Name);
            Match.Talk.NotePassing(fallen);
        }
    }

    private void LieDown(Fighter bot)
    {
        _falling.Remove(bot);
        Match.KnockOut(bot, SecondsDown * CarelessnessOf(bot, WeightOfFall));
        Match.Update(bot);
    }

    /// <summary>Nobody climbs before the start, and who flies at the end still lands.</summary>
    public override bool Steer(Fighter fighter, float seconds)
    {
        if (_flights.ContainsKey(fighter))
        {
            Fly(fighter, seconds);
            return true;
        }
        if (!Match.IsPlaying)
            return !Match.IsIdle && Hold(fighter);
        if (Match.Things.Buffs.Has(fighter, BuffRows.Dizzy))
            return Hold(fighter);
        if (IsOnTop(fighter))
            LookOut(fighter, Living(3 - fighter.Game.team).Where(IsOnTop));
        return false;
    }

    private void Fly(Fighter bot, float seconds)
    {
        bot.Velocity = _flights[bot] -= Vector3.UnitY * (Gravity * seconds);
        var place = bot.Place + bot.Velocity * seconds;
        var floor = FloorAt(place);
        var isStopped = IsWall(place, floor, bot.Place.Y);
        if (isStopped)
            (place, floor) = (bot.Place with { Y = place.Y }, FloorAt(bot.Place));
        bot.PutAt(place with { Y = Math.Max(place.Y, floor.Y) }, default);
        if (place.Y > floor.Y)
            return;
        var isInside = !IsOnTop(bot) && !Match.Plan.IsFree(place.X, place.Z); // of a statue, or of a block beside the stairs
        if (isInside || !isStopped && !IsOnTop(bot) && floor.Y > HighestOfGround)
        {
            // Nobody stops there, nor on the steps
            _flights[bot] = SpeedDownStairs * (isInside ? Vector3.Normalize((floor - place) with { Y = 0 }) : WayDown(place));
            return;
        }
        _flights.Remove(bot);
        Match.Things.Buffs.Give(bot, BuffRows.Dizzy, DizzySeconds);
        if (place.Y < HighestOfGround)
            Match.Things.Snacks.Protect(bot, SecondsSafeOnGround);
        Match.Update(bot);
    }

    private static Vector3 WayDown(Vector3 place) =>
        MathF.Abs(place.X) > MathF.Abs(place.Z) ? Vector3.UnitX * MathF.Sign(place.X) : Vector3.UnitZ * MathF.Sign(place.Z);

    /// <summary>A column behind a bot would keep it on top for ever, however often it is pushed there.</summary>
    private Vector3 TurnFromWalls(Vector3 from, Vector3 way)
    {
        foreach (var degrees in DegreesPastWall)
        {
            var turned = Turn(way, degrees);
            if (
                Array.TrueForAll(DistancesOfFlight, distance =>
                    !IsWall(from + turned * distance, FloorAt(from + turned * distance), from.Y)
                )
            )
                return turned;
        }
        return way;
    }

    /// <summary>Along the edge instead of over it, if that is no more than so far aside.</summary>
    private Vector3 TurnFromEdge(Vector3 from, Vector3 way, float distance, float mostDegrees)
    {
        foreach (var degrees in DegreesPastWall)
            if (MathF.Abs(degrees) <= mostDegrees && Turn(way, degrees) is var turned && IsOnTop(FloorAt(from + turned * distance)))
                return turned;
        return way;
    }

    private static Vector3 Turn(Vector3 way, float degrees) =>
        Vector3.Transform(way, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees)));

    private static bool IsWall(Vector3 place, Vector3 floor, float height) =>
        floor.Y > height + HeightOfStep || Vector3.Distance(floor, place with { Y = floor.Y }) > DistanceToWall;

    private Vector3 FloorAt(Vector3 place) =>
        Match.Plan.Free.MinBy(free => Vector3.DistanceSquared(free with { Y = 0 }, place with { Y = 0 }));

    public override Fighter? HunterOf(Fighter fighter) => null;

    /// <summary>
    /// Each bot defends a spot of its own, which one of the other team wants too. That keeps them from fighting in a heap.
    /// </summary>
    public override Vector3? AimOf(Fighter fighter) =>
        fighter.Place.Y < HighestOfGround
            ? Stairs.MinBy(stair => Vector3.Distance(stair, fighter.Place) + (IsGuarded(stair, fighter.Game.team) ? DetourRoundGuard : 0))
            : KeepOnTop(SpotOf(fighter));

    public override Vector3 ApproachTo(Fighter fighter, Fighter foe) => KeepOnTop(foe.Place);

    /// <summary>
    /// As they stand at the start, so that nobody crosses. Who has no bot to fight there goes to the nearest foe instead, or would stand
    /// in a corner until the end. While that bot is away or after a player, the others' foes are near enough, but for those that a player
    /// deals with.
    /// </summary>
    private Vector3 SpotOf(Fighter bot)
    {
        var number = NumberOf(bot);
        var opposite = Match.People.Where(person => person.Game.team != bot.Game.team).ElementAtOrDefault(number ^ 1);
        var foes = Living(3 - bot.Game.team).Where(IsOnTop);
        if (opposite is not { Owner: null })
            return Match.Nearest(foes, bot.Place)?.Place ?? Top;
        var foe =
            IsOnTop(opposite) && opposite.Foe?.Owner == null
                ? null
                : Match.Nearest(foes.Where(static foe => foe.Foe?.Owner == null), bot.Place);
        return foe?.Place ?? Top + Posts[number % Posts.Length] * (bot.Game.team == Humans ? 1 : -1);
    }

    /// <summary>A player of the other team waits up there.</summary>
    private bool IsGuarded(Vector3 stair, int team) =>
        Match.People.Any(person =>
            person.Owner != null && person.Game.team != team && IsOnTop(person) && Vector3.Distance(person.Place, stair) < DistanceToGuard
        );

    private int NumberOf(Fighter fighter) =>
        Match.People.TakeWhile(person => person != fighter).Count(person => person.Game.team == fighter.Game.team);

    public static bool IsOnTop(Fighter fighter) => IsOnTop(fighter.Place);

    /// <summary>Whoever looks so: also on the rim, with the feet beside it, and on the blocks beside the stairs.</summary>
    public static bool IsOnTop(Vector3 place) =>
        place.Y > LowestOfTop && MathF.Abs(place.X - Top.X) < HalfWidthOfTop && MathF.Abs(place.Z - Top.Z) < HalfWidthOfTop;

    /// <summary>Where a bot can stand nearest to somebody on top. On the plan, who stands on the rim is at the foot of the temple.</summary>
    private static Vector3 KeepOnTop(Vector3 place) =>
        new(Math.Clamp(place.X, -LastRowOfTop, LastRowOfTop), Top.Y, Math.Clamp(place.Z, -LastRowOfTop, LastRowOfTop));

    /// <summary>Each team wears caps of its colour.</summary>
    private void Join(Fighter fighter, int team)
    {
        fighter.Unit.hp = fighter.Unit.maxHP = 1; // nobody is hurt here, and so little needs no bar
        fighter.Unit.teamTag = (uint)team;
        fighter.Game.team = team;
        fighter
            .Unit
            .clothes
            ?.hat = new TItem
            {
                dataID = CapRow,
                color1 = Colors[team - 1],
                color2 = Colors[team - 1],
            };
        PutBefore(fighter, Feet[team - 1]);
    }

    private void PutBefore(Fighter fighter, Vector3 foot)
    {
        var number = NumberOf(fighter);
        // Abreast, so that nobody stands before a camera
        var aside = (number + 1) / 2 * (number % 2 == 0 ? DistanceBetweenRunners : -DistanceBetweenRunners);
        var back = MathF.Abs(aside) > HalfWidthOfStairs ? DistanceBehindOthers : 0;
        var ahead = FacingAt(foot);
        var place = Match.Places.FindRoomNear(foot + Vector3.Cross(Vector3.UnitY, ahead) * aside - ahead * back);
        fighter.PutAt(place, FacingAt(place));
    }
}

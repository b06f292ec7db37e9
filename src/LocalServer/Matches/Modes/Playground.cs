using System.Numerics;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Humans against zombies, evenly matched, and nobody is infected. The side that first knocks out enough of the other wins.
/// </summary>
internal sealed class Playground(Match match) : Rules(match)
{
    /// <summary>The health of a fighter who lies there. Clients draw an empty bar for 0, and none for less.</summary>
    private const int NoBar = -1;

    private const int KnockoutsToWin = 25;

    private const int DamageOfBlow = 12, // with 20 bots fell one another within five seconds
        DamageOfPlayer = 10, // who strikes much faster than bots
        DamageFromBehind = 16,
        DamageToDizzy = 30,
        DamageToPlayers = 34, // three blows
        DamageForDesertion = 10; // on top, for a bot whose foes have a player who does not help them

    /// <summary>So long it is anybody's. All duels begin at once, and the weaker side would lie there after the first.</summary>
    private const double SecondsOfFirstClash = 20;

    /// <summary>
    /// The bots of the side that is behind strike harder, whoever plays on it. With much more than that a good player could not win: the
    /// friends would lose whatever he gains.
    /// </summary>
    private const int DamagePerLead = 2,
        MostDamageForLead = 10,
        DamageForPride = 10;

    /// <summary>A player who has struck nobody for so long leaves the fight to the others.</summary>
    private const double SecondsToDesert = 15;

    /// <summary>A player who has stood on one spot for so long has a second one to deal with.</summary>
    private const double SecondsToIdle = 6;

    /// <summary>A bot whose opponent has not come for so long helps a friend.</summary>
    private const double SecondsToWait = 2;

    /// <summary>A player who knocks out so many more, for each own fall, has to do with one more foe at a time.</summary>
    private const int KnockoutsPerRival = 3,
        KnockoutsPerFall = 2,
        MostRivals = 3;

    /// <summary>Blows longer ago have no share in a knockout: whoever got away is well again.</summary>
    private const double SecondsToShare = 8;

    // Per second, to all whom no foe is near, and to players who had to run for it
    private const int HealthPerRest = 5,
        HealthPerRetreat = 10;

    /// <summary>After a blow of a player's own. Whoever stood still and struck would be well again before the next foe came.</summary>
    private const double SecondsBeforeRest = 2;

    /// <summary>After a blow that a player has got away from: long enough for two or three in return.</summary>
    private const float SecondsDizzy = 1.3f;

    /// <summary>Of the angle to where somebody looks. From there on a blow comes from behind.</summary>
    private const float CosineOfBack = -0.2f;

    /// <summary>For a player who wins a fight.</summary>
    private const int HealthPerKnockout = 25;

    private const int MostScenes = 4;

    // In blocks
    private const float DistanceOfCamp = 12,
        WidthOfFront = 8,
        DistanceToDefend = 2,
        DistanceBetweenScenes = 7.5f,
        HalfWidthOfScene = 4.5f,
        DistanceToHelp = 18,
        DistanceToRest = 6,
        DistanceOfRetreat = 3.5f; // whoever fights there has others to fight

    /// <summary>Of a fight that a bot watches: between the two, and from there to the bot.</summary>
    private const float LengthOfFight = 4,
        DistanceToWatch = 4,
        DistanceToCheer = 7;

    /// <summary>Whoever watches cheers once in so many seconds, on average.</summary>
    private const int SecondsBetweenCheers = 4;
    private const string Cheers = "/e 4701";

    private const float SpeedOfRetreat = 1;

    // Of a bot's health
    private const float PartToFlee = 0.3f,
        PartToReturn = 0.6f;

    private static readonly Text Aim = new("Server_Goal_Playground");
    private static readonly Text LastAim = new("Server_Goal_Playground_Last");
    private static readonly Text StandingForHumans = new("Server_Goal_Playground_Score");
    private static readonly Text StandingForZombies = new("Server_Goal_Playground_ScoreOfZombies");
    private static readonly Text IsZombie = new("Server_Playground_Zombie");
    private static readonly Text DecidedByYou = new("Server_End_Playground_You");
    private static readonly Text DecidedBy = new("Server_End_Playground_Other");
    private static readonly Text StepBack = new("Server_Playground_Rest");
    private static readonly Text KnockedOut = new("Server_Playground_Out");
    private static readonly Text MostlyYours = new("Server_Playground_Mostly");
    private static readonly Text StepAside = new("Server_Playground_Dodge");

    private readonly int[] _scores = new int[2];

    /// <summary>Whose the last knockout is, and who fell.</summary>
    private Fighter? _victor,
        _fallen;

    /// <summary>When players last were against each other. The next time others have their turn.</summary>
    private readonly HashSet<Fighter> _humans = [];

    /// <summary>Players who share a room are friends as a rule: they begin on one side, and are against each other in every other round.</summary>
    private bool _areTogether;

    /// <summary>How often a fighter was struck by whom since it last got up, and until when that counts.</summary>
    private readonly Dictionary<(Fighter Target, Fighter By), (int Count, double Until)> _blows = [];

    private readonly HashSet<(Fighter Player, Text Advice)> _advised = [];

    /// <summary>Players who have run from a fight that went badly. Nobody goes after them until they strike, or are well again.</summary>
    private readonly HashSet<Fighter> _retreating = [];
    private readonly Dictionary<Fighter, double> _restsAt = [];

    /// <summary>Bots that a player has nearly felled. They run, and come back when they are well: one has to go after them.</summary>
    private readonly HashSet<Fighter> _fleeing = [];

    /// <summary>Each is the scene of a duel.</summary>
    private readonly List<Vector3> _scenes = [];

    /// <summary>Bots that have changed places: each with the one whose duel it has taken over.</summary>
    private readonly Dictionary<Fighter, Fighter> _roles = [];

    private readonly Standstills _standstills = new(match);
    private readonly Pride _pride = new();
    private double _healsAt;

    public override float Seconds => 180;

    public override bool HasEqualSides => true;

    /// <summary>Between the rounds it is a place to meet.</summary>
    public override bool IsPublic => true;

    public override int WinnerAtTheEnd => Leader(_scores[0], _scores[1]);

    public override int LeadOf(int team) => _scores[team - 1] - _scores[2 - team];

    public override void TakeOver(Rules last)
    {
        _humans.UnionWith(((Playground)last)._humans);
        _areTogether = ((Playground)last)._areTogether;
    }

    public override void Prepare()
    {
        ChooseScenes();
        var people = Match.People.OrderBy(static person => person.Owner == null).ThenBy(_humans.Contains).ToArray();
        _areTogether = !_areTogether;
        int? lonely = people.Count(static person => person.Owner != null) == 1 ? Zombies : null; // in every other round
        ShareOut(people, fighter => fighter.Owner == null ? null
            : _areTogether ? Humans
            : lonely);
        if (!_areTogether)
        {
            _humans.Clear();
            _humans.UnionWith(people.Where(static person => person.Game.team == Humans));
        }
        foreach (var fighter in people)
            Join(fighter, fighter.Game.team);
    }

    public override void HandleJoined(Fighter fighter)
    {
        _roles.Clear();
        if (Match.IsOn)
            Join(fighter, SideFor(fighter));
    }

    public override void Remind(Fighter fighter)
    {
        if (Match.IsPlaying)
            TellZombie(fighter);
    }

    public override void Begin()
    {
        foreach (var fighter in Match.People)
            TellZombie(fighter);
    }

    private void TellZombie(Fighter fighter)
    {
        if (fighter.Game.team == Zombies)
            Match.Talk.Impress(IsZombie, fighter);
    }

    /// <summary>Players who get away from the fight get well again, and are told so when they need it.</summary>
    public override void Step(float seconds)
    {
        if (Match.Now < _healsAt)
            return;
        _healsAt = Match.Now + 1;
        _pride.Note(LeadOf(Humans));
        foreach (var person in Match.People)
            if (person.Unit.dead)
                _standstills.Forget(person);
            else
                _standstills.Note(person, isCarried: false);
        PairUp();
        foreach (var fighter in Match.People.Where(static person => !person.Unit.dead))
            Match.Things.Buffs.Switch(fighter, BuffRows.Stench, isOn: true);
        foreach (var human in Living(Humans)) // maps show all zombies anyway
            Match.Things.Buffs.Switch(human, BuffRows.Scent, HasPlayers(Zombies) && !HasPlayers(Humans)); // who would see it on friends, too
        foreach (var bot in Match.People.Where(IsWatching).ToArray())
            if (ServerRandom.Current.Next(SecondsBetweenCheers) == 0)
                Match.Talk.Say(bot, Cheers);
        _retreating.RemoveWhere(static player => player.Unit.dead || player.Unit.hp >= player.Unit.maxHP);
        _fleeing.RemoveWhere(static bot => bot.Unit.dead || bot.Unit.hp >= bot.Unit.maxHP * PartToReturn);
        foreach (var fighter in Match.People.Where(static person => !person.Unit.dead && person.Unit.hp < person.Unit.maxHP).ToArray())
        {
            var foe = Match.Nearest(Living(3 - fighter.Game.team), fighter.Place);
            var isWeak = fighter.Owner != null && fighter.Unit.hp <= fighter.Unit.maxHP / 2;
            if (isWeak && foe != null && Vector3.Dot(fighter.Velocity, foe.WayTo(fighter.Place)) > SpeedOfRetreat)
                _retreating.Add(fighter);
            if (
                foe == null
                || Vector3.Distance(foe.Place, fighter.Place) > (_retreating.Contains(fighter) ? DistanceOfRetreat : DistanceToRest)
            )
                Rest(fighter);
            else if (isWeak)
                Advise(fighter, StepBack);
        }
    }

    /// <summary>Once in a match.</summary>
    private void Advise(Fighter player, Text advice)
    {
        if (_advised.Add((player, advice)))
            Match.Talk.Announce(advice, only: player);
    }

    public override void HandleRisen(Fighter fighter)
    {
        if (fighter.Owner == null)
            PutInCamp(fighter);
        else
            base.HandleRisen(fighter);
    }

    /// <summary>So that a match of ten takes two minutes and more.</summary>
    public override int DamageOf(Fighter attacker)
    {
        if (attacker.Owner != null)
            return attacker.Foe is { } foe ? DamageTo(foe, attacker) : DamageOfPlayer;
        return attacker.Foe?.Owner != null ? DamageToPlayers : DamageOfBlow + HelpFor(attacker.Game.team);
    }

    private int DamageTo(Fighter foe, Fighter player)
    {
        if (Match.Things.Buffs.Has(foe, BuffRows.Dizzy))
            return DamageToDizzy;
        return Vector3.Dot(foe.Facing, foe.WayTo(player.Place)) < CosineOfBack ? DamageFromBehind : DamageOfPlayer;
    }

    /// <summary>
    /// A player who stands about or strikes nobody costs the own side the match. Otherwise bots strike harder while they are behind, but not
    /// while their foes miss a player who lies there: those would fall in a row. In extra time it would decide the match.
    /// </summary>
    private int HelpFor(int team)
    {
        if (Match.SecondsPlayed >= SecondsOfFirstClash && (IsDeserted(Humans) || IsDeserted(Zombies)))
            return IsDeserted(3 - team) ? DamageForDesertion : 0;
        if (Match.IsExtraTime || Match.People.Any(person => person is { Owner: not null, Unit.dead: true } && person.Game.team != team))
            return 0;
        return Math.Clamp(-DamagePerLead * LeadOf(team), 0, MostDamageForLead) + (int)(DamageForPride * _pride.Of(3 - team));
    }

    private bool IsDeserted(int team) =>
        Match.PlayersIn(team).Any(player => IsIdle(player) || Match.Now >= _restsAt.GetValueOrDefault(player) + SecondsToDesert);

    /// <summary>Striking without a pause is no defence; stepping aside is.</summary>
    public override bool Flinches(Fighter fighter) => false;

    public override Spot CircleOfBlows => Spot.Small;

    /// <summary>That is the moment to strike back.</summary>
    public override void HandleEvaded(Fighter bot)
    {
        Match.Things.Buffs.Give(bot, BuffRows.Dizzy, SecondsDizzy);
        Match.Update(bot);
    }

    /// <summary>Nobody leaves camp before the start.</summary>
    public override bool Steer(Fighter fighter, float seconds)
    {
        if (!Match.IsPlaying)
            return !Match.IsIdle && Hold(fighter);
        if (Match.Things.Buffs.Has(fighter, BuffRows.Dizzy))
            return Hold(fighter);
        LookOut(fighter, Living(3 - fighter.Game.team));
        return false;
    }

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        base.HandleHit(attacker, target);
        _blows[(target, attacker)] = (BlowsAt(target, attacker) + 1, Match.Now + SecondsToShare);
        if (attacker.Owner != null)
        {
            _restsAt[attacker] = Match.Now + SecondsBeforeRest;
            _retreating.Remove(attacker);
        }
        else if (target.Owner != null)
            Advise(target, StepAside);
        if (attacker.Owner != null && target.Owner == null && target.Unit.hp < target.Unit.maxHP * PartToFlee)
            _fleeing.Add(target);
        if (!target.Unit.dead)
            return;
        if (attacker.Owner != null)
        {
            Match.Heal(attacker, HealthPerKnockout);
            Match.Talk.Announce(KnockedOut, attacker, target.Name);
        }
        _scores[attacker.Game.team - 1]++;
        target.Unit.hp = NoBar;
        (_victor, _fallen) = (FindHelper(attacker, target) ?? attacker, target);
        if (_victor != attacker)
        {
            (attacker.Score.Kills, _victor.Score.Kills) = (attacker.Score.Kills - 1, _victor.Score.Kills + 1);
            Match.Talk.Announce(MostlyYours, _victor, target.Name);
        }
        foreach (var blow in _blows.Keys.Where(blow => blow.Target == target).ToArray())
            _blows.Remove(blow);
    }

    private int BlowsAt(Fighter target, Fighter by) =>
        _blows.TryGetValue((target, by), out var blows) && Match.Now < blows.Until ? blows.Count : 0;

    /// <summary>The knockout is a player's who struck the fallen more often than the bot that struck last.</summary>
    private Fighter? FindHelper(Fighter last, Fighter fallen)
    {
        var helper = last.Owner != null ? null : Match.PlayersIn(last.Game.team).MaxBy(friend => BlowsAt(fallen, friend));
        return helper != null && BlowsAt(fallen, helper) > BlowsAt(fallen, last) ? helper : null;
    }

    /// <summary>All stand and are well, so that nobody wins before the others have read what it is about.</summary>
    public override void BeginExtraTime()
    {
        _blows.Clear();
        foreach (var person in Match.People.ToArray())
            if (!Match.RiseEarly(person))
                Match.Heal(person, person.Unit.maxHP);
        Match.ProclaimExtraTime(LastAim);
    }

    public override void HandleResultShown() => RecallReason();

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        StandingFor(reader).In(language, [_scores[0], _scores[1]]);

    public override string WhatDecided(Fighter reader, string language) =>
        _victor == reader ? DecidedByYou.In(language, [_fallen!.Name]) : DecidedBy.In(language, [_victor!.Name, _fallen!.Name]);

    public override (int, int, int) ColumnsOf(Fighter fighter, int side) => (fighter.Score.Kills, fighter.Score.Falls, fighter.Score.Hits);

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        goal.Headline(Match.IsExtraTime ? LastAim : Aim, KnockoutsToWin);
        goal.Objective(isDone: false, StandingFor(reader), _scores[0], _scores[1]);
    }

    /// <summary>The humans' number stands on the left, as in the count of those who are up.</summary>
    private static Text StandingFor(Fighter reader) => reader.Game.team == Humans ? StandingForHumans : StandingForZombies;

    public override int? FindWinner() => _scores.Max() >= KnockoutsToWin ? WinnerAtTheEnd : null;

    /// <summary>
    /// One comes for each player, wherever that player is, and more for one who fights well. All others fight one another, each pair at a
    /// place of its own. A bot whose opponent lies there, flees or has gone for a player stands by a player of its side meanwhile.
    /// </summary>
    public override bool Hunts(Fighter fighter, Fighter foe) =>
        !_fleeing.Contains(fighter)
        && (
            foe.Owner != null
                ? IsRivalOf(fighter, foe) && !_retreating.Contains(foe)
                : Vector3.Distance(foe.Place, fighter.Place) < DistanceToDefend
                    || !IsAfterPlayer(fighter)
                        && (
                            Vector3.Distance(foe.Place, SceneOf(fighter)) < HalfWidthOfScene
                            || IsAfterPlayer(foe) && IsLeftAlone(fighter)
                            || HelpsAgainst(fighter, foe)
                        )
        );

    /// <summary>Who has waited for an opponent for more than a moment helps a friend nearby until that fight is over.</summary>
    private bool HelpsAgainst(Fighter fighter, Fighter foe) =>
        (foe == fighter.Foe || _standstills.SecondsOf(fighter) > SecondsToWait)
        && Vector3.Distance(foe.Place, fighter.Place) < DistanceToHelp
        && IsFighting(foe);

    /// <summary>
    /// Whose opponent lies there watches the nearest fight of a friend meanwhile, from the side of the own scene: so each has another place.
    /// </summary>
    public override Vector3? AimOf(Fighter fighter)
    {
        var scene = SceneOf(fighter);
        if (!IsLeftAlone(fighter) || FindFight(fighter) is not { } friend)
            return scene;
        var way = (scene - friend.Place) with { Y = 0 };
        return friend.Place + way * Math.Min(1, DistanceToWatch / way.Length());
    }

    private bool IsWatching(Fighter fighter) =>
        fighter is { Owner: null, Unit.dead: false }
        && IsWaiting(fighter)
        && FindFight(fighter) is { } friend
        && Vector3.Distance(friend.Place, fighter.Place) < DistanceToCheer;

    /// <summary>The nearest friend who fights.</summary>
    private Fighter? FindFight(Fighter fighter) => Match.Nearest(Living(fighter.Game.team).Where(IsFighting), fighter.Place);

    private static bool IsFighting(Fighter fighter) =>
        fighter.Foe is { Unit.dead: false } foe && Vector3.Distance(foe.Place, fighter.Place) < LengthOfFight;

    public override Fighter? HunterOf(Fighter fighter) =>
        _fleeing.Contains(fighter) ? Match.Nearest(Living(3 - fighter.Game.team), fighter.Place) : null;

    /// <summary>Around the middle, which is left to the players, and away from one another and from the camps.</summary>
    private void ChooseScenes()
    {
        var (red, blue) = Camps;
        var middle = (red + blue) / 2;
        _scenes.Clear();
        foreach (var place in Match.Plan.FindClearings(atLeast: 1).OrderBy(place => Vector3.DistanceSquared(place, middle)))
            if (
                _scenes.Count < MostScenes
                && _scenes.Append(middle).Append(red).Append(blue).All(other => Vector3.Distance(other, place) > DistanceBetweenScenes)
            )
                _scenes.Add(place);
        if (_scenes.Count == 0)
            _scenes.Add(middle);
    }

    /// <summary>
    /// The last bots of a side have nobody to fight but players. A bot that has become a player's rival in place of one of them leaves that
    /// one the duel, or a friend would stand at its scene alone.
    /// </summary>
    private void PairUp()
    {
        var busy = new HashSet<Fighter>();
        foreach (var player in Match.People.Where(static person => person is { Owner: not null, Unit.dead: false }))
        {
            Fighter[] bots = [.. Match.People.Where(person => person.Owner == null && person.Game.team == 3 - player.Game.team)];
            if (Array.Find(bots, bot => !bot.Unit.dead && IsRival(bot, player)) is not { } rival || !busy.Add(rival))
                continue;
            var spare = bots[^(1 + busy.Count(other => other != rival && other.Game.team == rival.Game.team))];
            if (Array.Find(bots, bot => RoleOf(bot) == spare) is { } idle)
                (_roles[rival], _roles[idle]) = (spare, RoleOf(rival));
        }
        KeepChanceMeetings();
    }

    /// <summary>
    /// Two who run into each other on the way to their duels fight there and then. So that nobody waits for them elsewhere, that becomes
    /// their duel, and the two others have one another.
    /// </summary>
    private void KeepChanceMeetings()
    {
        Fighter[] zombies = [.. Match.People.Where(static person => person is { Owner: null, Game.team: Zombies })];
        foreach (var zombie in zombies)
            if (
                zombie.Foe is { Owner: null, Unit.dead: false } human
                && SceneOf(human) != SceneOf(zombie)
                && !IsAfterPlayer(zombie)
                && !IsAfterPlayer(human)
                && Array.Find(zombies, other => SceneOf(other) == SceneOf(human) && !IsAfterPlayer(other)) is { } other
            )
                (_roles[zombie], _roles[other]) = (RoleOf(other), RoleOf(zombie));
    }

    private bool IsAfterPlayer(Fighter bot) => Living(3 - bot.Game.team).Any(player => player.Owner != null && IsRivalOf(bot, player));

    private bool IsRivalOf(Fighter bot, Fighter player) =>
        IsRival(bot, player, mayFight: other => !_fleeing.Contains(other), rivals: StrikersOf(player));

    public override int StrikersOf(Fighter player) =>
        1
        + Math.Clamp(
            (player.Score.Kills - KnockoutsPerFall * player.Score.Falls) / KnockoutsPerRival,
            IsIdle(player) ? 1 : 0,
            MostRivals - 1
        );

    private bool IsIdle(Fighter player) => _standstills.SecondsOf(player) > SecondsToIdle;

    /// <summary>Nobody is about to come to its scene.</summary>
    private bool IsLeftAlone(Fighter bot) =>
        !Living(3 - bot.Game.team)
            .Any(other => other.Owner == null && SceneOf(other) == SceneOf(bot) && !IsAfterPlayer(other) && !_fleeing.Contains(other));

    private bool HasPlayers(int team) => Match.People.Any(person => person.Owner != null && person.Game.team == team);

    private bool CanRest(Fighter fighter) => Match.Now >= _restsAt.GetValueOrDefault(fighter);

    private void Rest(Fighter fighter)
    {
        if (!CanRest(fighter))
            return;
        Match.Things.Buffs.Give(fighter, BuffRows.Tea, 1.5f);
        Match.Heal(fighter, _retreating.Contains(fighter) ? HealthPerRetreat : HealthPerRest);
    }

    private Fighter RoleOf(Fighter bot) => _roles.GetValueOrDefault(bot, bot);

    private void Join(Fighter fighter, int team)
    {
        if (team == Zombies)
            fighter.Become(ZombieOf(fighter));
        fighter.Unit.teamTag = (uint)team;
        fighter.Game.team = team;
        PutInCamp(fighter);
    }

    /// <summary>The humans' is at the red flags of a map that has some.</summary>
    private (Vector3 Humans, Vector3 Zombies) Camps
    {
        get
        {
            var middle = Match.Plan.Starts.Aggregate(Vector3.Add) / Match.Plan.Starts.Count;
            var (red, blue) = Match.Plan.Camps is var (ours, theirs)
                ? (ours.Middle, theirs.Middle)
                : (middle - Vector3.UnitX, middle + Vector3.UnitX);
            var half = (blue - red) with { Y = 0 } / 2;
            half = Vector3.Normalize(half) * Math.Max(DistanceOfCamp, half.Length());
            return ((red + blue) / 2 - half, (red + blue) / 2 + half);
        }
    }

    /// <summary>A bot begins on the side of its duel, and a player at a flag, also at one that no bot reaches.</summary>
    private void PutInCamp(Fighter fighter)
    {
        var (ours, theirs) = fighter.Game.team == Humans ? Camps : (Camps.Zombies, Camps.Humans);
        var ahead = Vector3.Normalize(theirs - ours);
        var side = new Vector3(-ahead.Z, 0, ahead.X);
        var along = fighter.Owner == null ? Math.Clamp(Vector3.Dot(SceneOf(fighter) - ours, side), -WidthOfFront, WidthOfFront) : 0;
        var place =
            fighter.Owner != null && Match.Plan.Camps is var (red, blue)
                ? Match.Places.PickStart(isForPlayer: true, (fighter.Game.team == Humans ? red : blue).Starts)
                : Match.Places.FindRoomNear(ours + side * along);
        fighter.PutAt(place, ahead);
    }

    private Vector3 SceneOf(Fighter bot) =>
        _scenes[
            Match
                .People.TakeWhile(person => person != RoleOf(bot))
                .Count(person => person.Owner == null && person.Game.team == bot.Game.team) % _scenes.Count
        ];
}

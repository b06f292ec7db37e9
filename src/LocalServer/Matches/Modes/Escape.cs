using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// The gate has lost its gears and its keys, and they lie all over the place. One fetches them one by one, and a few others come along. At
/// night zombies keep out of the lamplight.
/// </summary>
internal sealed class Escape(Match match) : WayOut(match)
{
    /// <summary>What the marks of gears and keys call them.</summary>
    private const string Find = "find";

    private const int Gears = 6,
        Keys = 3;

    /// <summary>So many finds lie there at a time: one for the players, one for the bots.</summary>
    private const int FindsAtOnce = 2;

    /// <summary>So many bots stay with the players at their find, and so many go for the other. The rest keep the zombies busy.</summary>
    private const int Companions = 2,
        Fetchers = 2;

    private const int FindsPerChaser = 2,
        GuardsAtFind = 3,
        GuardsAtOpenGate = 2,
        GuardsWithPlayers = 3;
    private const float DistanceAroundFind = 3.8f,
        DistanceOfTry = 6,
        DistanceToOffer = 9,
        DistanceToDefend = 5,
        DistanceToTurn = 4,
        DistanceToHinder = 5,
        DistanceToHinderBots = 2.5f, // they have to fight first, too, but get on without a player
        DistanceToWatch = 14,
        DistanceOfWatch = 2.4f,
        DistanceAhead = 2,
        DistanceAside = 3,
        SpeedOfRetreat = 4;

    /// <summary>From one that a bot has fetched until they set out for the next.</summary>
    private const double SecondsBetweenFetches = 22,
        HasteWithoutPlayers = 8;

    /// <summary>From one key to the next: quick players have to hold out in between.</summary>
    private const double SecondsBetweenKeys = 30;

    /// <summary>For which a zombie steps back that a friend has kept off a player with busy hands.</summary>
    private const double SecondsKeptOff = 2.5;

    private const double SecondsToRead = 3,
        SecondsToShy = 0.8,
        SecondsToLoosen = 1.5,
        SecondsOfWork = 4,
        SecondsOfHaste = 1.5,
        SecondsToAccept = 10,
        SecondsToHelp = 30,
        SecondsPerTry = 2.5;

    /// <summary>What each find gives back to players, and each second in the light to everybody.</summary>
    private const int HealthPerFind = 5,
        HealthPerSecondInLight = 5;

    private static readonly Text FetchGear = new("Server_Goal_Escape_Gear");
    private static readonly Text FetchKey = new("Server_Goal_Escape_Key");
    private static readonly Text AwaitKey = new("Server_Goal_Escape_Wait");
    private static readonly Text RunOut = new("Server_Goal_Escape_Open");
    private static readonly Text OutAndWon = new("Server_Goal_Escape_Out");
    private static readonly Text HoldOut = new("Server_Goal_Escape_Last");
    private static readonly Text GotGear = new("Server_Escape_GotGear");
    private static readonly Text GotKey = new("Server_Escape_GotKey");
    private static readonly Text MateGotGear = new("Server_Escape_MateGotGear");
    private static readonly Text MateGotKey = new("Server_Escape_MateGotKey");
    private static readonly Text AnotherKey = new("Server_Escape_AnotherKey");
    private static readonly Text FoundByYou = new("Server_End_Escape_FoundByYou");
    private static readonly Text ZombieNear = new("Server_Find_ZombieNear");
    private static readonly Text Hurt = new("Server_Escape_Hurt");
    private static readonly Text HurtAtNight = new("Server_Escape_Hurt_Night");
    private static readonly Text InLight = new("Server_Escape_InLight");
    private static readonly Text IsLoose = new("Server_Escape_Loose");
    private static readonly Text[] TakeIt = [.. Text.StartingWith("Server_Escape_TakeIt_")];
    private static readonly Text[] Fetches = [.. Text.StartingWith("Server_Escape_Fetches_")];
    private static readonly Text[] TakesOver = [.. Text.StartingWith("Server_Escape_TakesOver_")];

    private readonly Finds _gears = new(match, UnitRows.Gear, botPause: SecondsBetweenFetches, sparesLast: false, HasteWithoutPlayers);
    private readonly Finds _keys = new(match, UnitRows.Key, botPause: SecondsBetweenFetches, sparesLast: false, HasteWithoutPlayers);
    private readonly BusyHands _hands = new(match);
    private readonly Toils _toils = new(match);
    private readonly WalkPlan.Distances _wayToTask = new(match.Plan);
    private readonly HashSet<Fighter> _hurt = [];

    /// <summary>When each player last heard that nobody is bitten in the light.</summary>
    private readonly Dictionary<Fighter, double> _dazzled = [];
    private readonly Dictionary<Fighter, (Vector3 Lamp, double Until)> _shies = [];
    private readonly Lamplight _lamplight = new(match);
    private int _foundGears,
        _foundKeys;
    private double _restsAt;

    /// <summary>When a player last worked at a find.</summary>
    private double _helpedAt;

    /// <summary>The finds of which a bot has said already whose they are.</summary>
    private Vector3? _offered,
        _fetched;

    private double _offeredAt;

    /// <summary>Who has offered the last one to a player, and promised to keep watch meanwhile.</summary>
    private (Fighter Guard, Fighter Player)? _promise;

    protected override Vector3? Task => _gears.Next ?? _keys.Next;

    /// <summary>Two finds are worth more than a catch, also for somebody who is bitten later.</summary>
    protected override int ProgressWorth => 40;

    /// <summary>
    /// When only bots run to the open gate, six bites catch one. Before that the pack holds back until the players in it have a catch, and
    /// no longer, or the last humans would stand about in it unhurt.
    /// </summary>
    protected override HuntNumbers Numbers
    {
        get
        {
            var numbers = HuntNumbers.Escape(Found, isKeys: _foundGears == Gears, IsNight);
            return IsLeftToBots ? numbers with { SecondsPerCatch = null, Appetite = 0, LeastBite = 18 }
                : !HasHumanPlayer && Players.All(HasEarnedIt) ? numbers with { LeastBite = 2 }
                : numbers;
        }
    }

    /// <summary>Players who are zombies now have time to get there, or all would be out before they have seen anybody run.</summary>
    protected override int SecondsToOpen => HasHumanPlayer ? 0 : 6;

    /// <summary>Friends have promised to keep zombies off a player who does not fight back.</summary>
    public override bool IsLeftTo(Fighter player, Fighter foe) => player.Foe == foe && HoldsOut(player);

    public override bool HoldsOut(Fighter player) => !NeedsCover(player) && !IsGuarded(player) && base.HoldsOut(player);

    /// <summary>Its hands are busy.</summary>
    public override bool NeedsCover(Fighter player) => _hands.IsWorking(player);

    /// <summary>On both sides of the door, not in it.</summary>
    protected override float DistanceToWaitAtGate => 3;

    /// <summary>No player runs to the open gate any more, and for those who are zombies now it is not lost yet.</summary>
    private bool IsLeftToBots => IsOpen && !HasHumanPlayer;

    private bool IsNight => Match.Plan.Lamps.Count > 0;

    private int Found => _foundGears + _foundKeys;

    /// <summary>
    /// With more of them at a find, the fight for the last key would have no end. By day some run to the open gate, too, or the last stretch
    /// would be a stroll. Bots who search alone get on, or players who are zombies now would have nobody to stop.
    /// </summary>
    protected override int Guards =>
        IsLeftToBots ? GuardsWithPlayers
        : IsOpen ? (IsNight ? 0 : GuardsAtOpenGate)
        : !HasHumanPlayer || IsLeftToFetchers ? 1
        : Math.Min(1 + Found / 2, GuardsAtFind);

    /// <summary>The head start is for those who search at once.</summary>
    public override void Begin()
    {
        base.Begin();
        _helpedAt = Match.Now;
        _gears.Scatter(Gears, FindsAtOnce);
        _lamplight.Begin();
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        if (IsOpen)
            _lamplight.End(GatePlace); // those who wait there would all get out
        if (Match.Now >= _restsAt)
        {
            _restsAt = Match.Now + 1;
            _lamplight.Step([.. Living(Humans)]);
            foreach (var human in Living(Humans).Where(Rests))
                Match.Heal(human, HealthPerSecondInLight);
            foreach (var player in Match.PlayersIn(Humans).Where(static player => player.Foe is { Unit.dead: true }))
                player.Foe = null; // when it has risen, it is the guards' business, too
            foreach (var player in Match.PlayersIn(Humans))
                TellWhereToRecover(player);
            KeepWatch();
            if (!IsOpen && _keys.SecondsToNext != null)
                Match.TellScore(); // counts down
        }
        if (_keys.Step())
        {
            AnnounceToBoth(AnotherKey, NewFindForZombies);
            Match.TellScore();
        }
    }

    /// <summary>
    /// With a zombie a few steps away, a click is a blow and nothing else, also while the button is held for the next one. It gets at a player
    /// between a bench and a wall, too.
    /// </summary>
    public override Text? FindObstacle(Fighter fighter, string name) =>
        name == Find
        && fighter.Unit.teamTag == Humans
        && Living(Zombies)
            .Any(zombie =>
                Vector3.Distance(zombie.Place, fighter.Place) < DistanceToHinder && Match.Plan.LeadsStraight(fighter.Place, zombie.Place)
            )
            ? ZombieNear
            : null;

    /// <summary>A player who would work at it in vain hears so at once.</summary>
    public override bool MayTouch(Fighter fighter, string name)
    {
        base.MayTouch(fighter, name);
        if (name != Find || !Match.IsPlaying)
            return true;
        _helpedAt = Match.Now;
        fighter.Foe = null; // with busy hands nobody fights alone
        _hands.HandleWork(fighter);
        return (_gears.Left > 0 ? _gears : _keys).MayTakeNearest(fighter);
    }

    /// <summary>What is done already is not lost.</summary>
    public override void HandleBrokenOff(Fighter fighter, string name)
    {
        if (
            fighter.Unit.teamTag == Humans
            && _hands.SecondsOfWorkBy(fighter) >= SecondsToLoosen
            && (_gears.Change(fighter, UnitRows.LooseGear) || _keys.Change(fighter, UnitRows.LooseKey))
        )
            Match.Talk.Announce(IsLoose, only: fighter);
        _hands.HandleBrokenOff(fighter);
    }

    /// <summary>
    /// A player who strikes a zombie lets go of the find: clients show no blow of busy hands. What friends promise a player who works, they
    /// keep: their blows drive zombies back.
    /// </summary>
    public override void HandleHit(Fighter attacker, Fighter target)
    {
        base.HandleHit(attacker, target);
        if (_hands.IsWorking(attacker))
            attacker.Edge?.Send(new ObjectTouchBlocked());
        if (attacker.Owner == null && target is { Owner: null, Unit.teamTag: Zombies } && IsAtWorker(target))
            target.ReadyAt = Math.Max(target.ReadyAt, Match.Now + SecondsKeptOff);
    }

    /// <summary>Players have to work at it, and until then nobody may hurt them.</summary>
    public override void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        if (touched.name != Find || !Match.IsPlaying || fighter.Unit is not { teamTag: Humans, dead: false })
            return;
        if (_gears.TakeNearest(fighter) || _keys.TakeNearest(fighter))
            HandleFound(fighter);
    }

    /// <summary>
    /// Zombies wait until somebody comes out of the light. Humans who have no player to help only fight at their find, or they would never get on.
    /// </summary>
    public override bool Hunts(Fighter fighter, Fighter foe)
    {
        if (fighter.Unit.teamTag == Humans)
        {
            var way = Vector3.Distance(foe.Place, fighter.Place);
            return IsAtPlayer(foe) && way < (GoesAlong(fighter) ? DistanceToOffer : DistanceToDefend)
                || (HasHumanPlayer || IsAtFindToFetch(foe)) && GoesAlong(fighter) && way < DistanceToDefend
                || IsOpen && foe.Owner != null && WaitsOnSpot(foe) && way < DistanceToDefend // a player who only bars the way to the gate
                || base.Hunts(fighter, foe);
        }
        if (IsOpen && foe.Owner == null && HasHumanPlayer && Match.People.Count(static person => person.Game.team == Humans) <= Winners)
            return false; // they have run so far with the players
        if (Rests(foe) || NeedsCover(foe) && IsKeptFrom(fighter, foe))
            return false;
        if (foe.Owner != null && Match.SecondsPlayed >= Numbers.HeadStart + SecondsOfPeace && IsBeside(fighter, foe))
            return true; // none walks past a player any more
        return base.Hunts(fighter, foe) || foe.Owner != null && AimOf(fighter) == null && MayChase(fighter, foe);
    }

    /// <summary>Who helps a player runs from nobody, and who searches alone only from players.</summary>
    protected override Fighter? FindHunterOf(Fighter fighter) =>
        base.FindHunterOf(fighter) is { } hunter && (!GoesAlong(fighter) || !HasHumanPlayer && hunter.Owner != null) ? hunter : null;

    /// <summary>No bite reaches anybody in the light, and a player who tries hears why.</summary>
    public override bool CanReach(Fighter attacker, Fighter target, int skill)
    {
        if (!base.CanReach(attacker, target, skill))
            return false;
        if (target.Unit.teamTag != Humans || !IsLit(target))
            return true;
        if (attacker.Owner != null && Match.Now >= _dazzled.GetValueOrDefault(attacker) + SecondsToRead)
        {
            _dazzled[attacker] = Match.Now;
            Match.Talk.Announce(InLight, only: attacker);
        }
        return false;
    }

    /// <summary>Zombies shy at the light that a human stands in, and try again.</summary>
    public override bool Steer(Fighter fighter, float seconds)
    {
        if (fighter.Unit.teamTag != Zombies)
            return Works(fighter) && Hold(fighter);
        if (_lamplight.At(fighter.Place) is { } near && Living(Humans).Any(human => _lamplight.At(human.Place) == near))
            _shies[fighter] = (near, Match.Now + SecondsToShy);
        if (!_shies.TryGetValue(fighter, out var shies) || Match.Now >= shies.Until)
            return false;
        var lamp = shies.Lamp;
        var away = -fighter.WayTo(lamp);
        var round = new Vector3(away.Z, 0, -away.X) * (fighter.Unit.id % 2 == 0 ? 1 : -1);
        foreach (var way in (ReadOnlySpan<Vector3>)[away + round, away - round])
        {
            var place = fighter.Place + way * (SpeedOfRetreat * seconds);
            if (!Match.Plan.IsLevel(fighter.Place, place))
                continue;
            fighter.PutAt(place, default);
            return true;
        }
        return false;
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Unit.teamTag != Humans)
            WriteGoalOfZombie(reader, goal);
        else if (IsOut(reader))
            goal.Headline(OutAndWon);
        else if (IsOpen)
            goal.Headline(RunOut);
        else if (reader == LastHuman)
            goal.Headline(HoldOut); // nobody is left to fetch the rest with
        else if (_foundGears < Gears)
            goal.Headline(FetchGear);
        else if (_keys.SecondsToNext is { } wait)
            goal.Headline(AwaitKey, wait);
        else
            goal.Headline(FetchKey);
    }

    protected override string TellFinds(Fighter reader, string language) => FoundByYou.In(language, [reader.Score.Progress, Gears + Keys]);

    protected override bool IsDone() => _foundKeys == Keys;

    /// <summary>A player who has just changed sides has time for a catch before the gate opens.</summary>
    protected override void HandleInfected(Fighter fighter)
    {
        Match.TellScore(); // one less still runs, and the victim has another goal
        if (fighter.Owner == null)
            return;
        _gears.HoldBots();
        _keys.HoldBots();
    }

    /// <summary>Once, until the player is well again.</summary>
    private void TellWhereToRecover(Fighter player)
    {
        if (player.Unit.hp > player.Unit.maxHP / 2)
            _hurt.Remove(player);
        else if (player.Unit.hp < player.Unit.maxHP / 3 && !IsLit(player) && _hurt.Add(player))
            Match.Talk.Announce(IsNight ? HurtAtNight : Hurt, only: player);
    }

    /// <summary>Bots who keep a find for the players look out for zombies, and one of them says whose it is.</summary>
    private void KeepWatch()
    {
        if (FindToFetch is { } other && other != Task && other != _fetched && Living(Humans).FirstOrDefault(IsFetching) is { } fetcher)
        {
            _fetched = other;
            if (Match.HasRunningPlayer)
                Match.Talk.Remark(fetcher, Fetches);
        }
        if (Task is not { } task)
            return;
        foreach (var guard in Living(Humans).Where(GoesAlong))
        {
            if (
                guard.Foe is { Unit.dead: false }
                || _toils.IsAtWork(guard)
                || Vector3.Distance(guard.Place, task) > DistanceAroundFind + 0.5f
            )
                continue;
            guard.TurnTo(
                Match.Nearest(Living(Zombies), guard.Place) is { } zombie && Vector3.Distance(zombie.Place, guard.Place) < DistanceToWatch
                    ? zombie.Place
                    : guard.Place + guard.Place - task
            );
            if (
                _offered == task
                || !IsCompanion(guard)
                || Match.Nearest(AwakePlayers, task) is not { } player
                || Vector3.Distance(player.Place, task) > DistanceToOffer
            )
                continue;
            (_offered, _offeredAt, _promise) = (task, Match.Now, (guard, player));
            Match.Talk.Remark(guard, TakeIt);
        }
    }

    private void HandleFound(Fighter finder)
    {
        if (_foundGears < Gears)
        {
            Praise(finder, GotGear, MateGotGear, ++_foundGears, Gears);
            if (_foundGears == Gears)
                _keys.Scatter(Keys, atOnce: 1, finder.Place, GatePlace, rest: SecondsBetweenKeys);
        }
        else
            Praise(finder, GotKey, MateGotKey, ++_foundKeys, Keys);
        foreach (var human in Living(Humans).Where(static human => human.Owner != null))
            Match.Heal(human, HealthPerFind);
        Match.Record.objectiveParam2 = _foundGears;
        Match.Record.objectiveParam1 = (1 << _foundKeys) - 1; // a bit for each
        Match.TellScore();
    }

    private void Praise(Fighter finder, Text mine, Text others, int count, int of)
    {
        foreach (var reader in Match.People)
            if (reader == finder) // who has heard it already, and reads it while the zombies are still counted down
                Match.Talk.Hint(mine, reader, count, of);
            else
                Match.Talk.Announce(others, Finds.Sound, reader, count, of, finder.Name);
    }

    /// <summary>Some stand around the players' find and keep it for them, while others fetch the next. In between they stay together.</summary>
    protected override Vector3? WorkFor(Fighter fighter) =>
        IsFetching(fighter) ? PlaceOfFetcher(fighter)
        : !IsCompanion(fighter) ? null
        : Task is { } task ? PlaceOfCompanion(fighter, task)
        : Match.Nearest(AwakePlayers, fighter.Place) is { } player && Vector3.Distance(player.Place, fighter.Place) > DistanceToDefend
            ? player.Place
        : null;

    /// <summary>Where a player who is a zombie keeps the find, they run from side to side round it until there is a gap.</summary>
    private Vector3? PlaceOfFetcher(Fighter fighter) =>
        FindToFetch is { } find
        && Living(Zombies).Any(zombie => zombie.Owner != null && Vector3.Distance(zombie.Place, find) < DistanceAroundFind)
            ? PlaceAround(find, fighter.Unit.id + (int)(Match.SecondsPlayed / SecondsPerTry), DistanceOfTry)
            : FindToFetch;

    /// <summary>
    /// At the player's side on the way there, so that they show it, and then around the find. While the player works there, each stands
    /// before another zombie.
    /// </summary>
    private Vector3 PlaceOfCompanion(Fighter fighter, Vector3 task)
    {
        if (Match.Nearest(AwakePlayers, task) is not { } player)
            return Beside(task, fighter, DistanceAroundFind);
        if (FindFor(fighter) != null)
            return task;
        if (NeedsCover(player) && ZombieFor(fighter, player) is { } zombie)
            return player.Place + player.WayTo(zombie.Place) * DistanceOfWatch;
        if (Vector3.Distance(player.Place, task) < DistanceToOffer)
            return Beside(task, fighter, DistanceAroundFind);
        var ahead = player.WayTo(_wayToTask.LeadTo(task).Next(player.Place));
        var aside = new Vector3(ahead.Z, 0, -ahead.X);
        var side = Vector3.Dot(fighter.Place - player.Place, aside) < 0 ? -1 : 1;
        return player.Place + ahead * DistanceAhead + aside * (side * DistanceAside);
    }

    /// <summary>A friend stands in its way, and it has to deal with that one first. More zombies than friends get past.</summary>
    private bool IsKeptFrom(Fighter zombie, Fighter worker)
    {
        var way = Vector3.Distance(zombie.Place, worker.Place);
        return Living(Humans).Any(guard => IsCompanion(guard) && Vector3.Distance(guard.Place, zombie.Place) < way)
            && Living(Zombies).Count(other => Vector3.Distance(other.Place, worker.Place) < way) < Companions;
    }

    /// <summary>A bot at a find gets it off like a player, and a zombie beside it ends that.</summary>
    private bool Works(Fighter mate)
    {
        if (
            FindFor(mate) is not { } find
            || !_toils.Reaches(mate, find)
            || Living(Zombies).Any(zombie => IsBeside(zombie, mate, DistanceToHinderBots))
        )
        {
            _toils.Leave(mate);
            return false;
        }
        if (!_toils.IsAtWork(mate) && IsCompanion(mate))
            Match.Talk.Remark(mate, TakesOver);
        if (
            _toils.GoOn(mate, find, HasHumanPlayer && !IsLeftToFetchers ? SecondsOfWork : SecondsOfHaste)
            && (_gears.TakeNearest(mate) || _keys.TakeNearest(mate))
        )
            HandleFound(mate);
        return true;
    }

    /// <summary>Whoever keeps one for a player does not do so for ever.</summary>
    private Vector3? FindFor(Fighter mate) =>
        IsFetching(mate) ? FindToFetch
        : Task is { } task && _offered == task && Match.Now >= _offeredAt + SecondsToAccept && !Players.Any(NeedsCover) && IsCompanion(mate)
            ? task
        : null;

    /// <summary>Of those who are nearest to the player.</summary>
    private Fighter? ZombieFor(Fighter guard, Fighter player) =>
        Living(Zombies)
            .Where(zombie => Vector3.Distance(zombie.Place, player.Place) < DistanceToWatch)
            .OrderBy(zombie => Vector3.Distance(zombie.Place, player.Place))
            .Take(Companions)
            .MinBy(zombie => Vector3.Distance(zombie.Place, guard.Place));

    /// <summary>A player who runs about there has to be lured away.</summary>
    private bool IsAtFindToFetch(Fighter zombie) =>
        (zombie.Owner == null || WaitsOnSpot(zombie))
        && FindToFetch is { } find
        && Vector3.Distance(zombie.Place, find) < DistanceAroundFind;

    /// <summary>No player has worked at anything for a while, and the bots had better hurry.</summary>
    private bool IsLeftToFetchers => FindToFetch != null && Match.Now >= _helpedAt + SecondsToHelp;

    private Vector3? FindToFetch => _gears.NextForBots ?? _keys.NextForBots;

    /// <summary>
    /// The nearer the players are to their goal, the more zombies run after one. By day only while they wait for a key: the wait would be dull.
    /// </summary>
    private bool MayChase(Fighter zombie, Fighter player)
    {
        var way = Vector3.Distance(zombie.Place, player.Place);
        var most = IsNight || Task == null ? Found / FindsPerChaser : 0;
        return Living(Zombies).Count(other => Vector3.Distance(other.Place, player.Place) < way) < most;
    }

    private bool IsBeside(Fighter zombie, Fighter human, float distance = DistanceToTurn) =>
        Vector3.Distance(zombie.Place, human.Place) < distance && Match.Plan.IsOpen(zombie.Place, human.Place);

    private bool IsAtWorker(Fighter zombie) =>
        Match.PlayersIn(Humans).Any(player => (NeedsCover(player) || IsGuarded(player)) && IsBeside(zombie, player));

    private bool IsAtPlayer(Fighter zombie) =>
        Match.PlayersIn(Humans).Any(player => (!Sleeps(player) || IsGuarded(player)) && IsBeside(zombie, player));

    private IEnumerable<Fighter> AwakePlayers => Match.PlayersIn(Humans).Where(player => !Sleeps(player));

    /// <summary>To run through the light does not shake anybody off.</summary>
    private bool Rests(Fighter human) => IsLit(human) && human.Velocity.LengthSquared() < 1;

    private bool IsLit(Fighter fighter) => _lamplight.At(fighter.Place) != null;

    protected override bool StandsFast(Fighter human) => HasHumanPlayer && GoesAlong(human);

    private bool GoesAlong(Fighter human) => IsFetching(human) || IsCompanion(human);

    /// <summary>Until the player has taken it or leaves, whatever becomes of the guard.</summary>
    private bool KeepsPromise(Fighter human) => _promise is var (guard, player) && guard == human && IsGuarded(player);

    private bool IsGuarded(Fighter player) =>
        _promise is var (guard, ward)
        && ward == player
        && Task is { } task
        && task == _offered
        && player.Unit is { dead: false, teamTag: Humans }
        && guard.Unit is { dead: false, teamTag: Humans }
        && Vector3.Distance(player.Place, task) < DistanceToOffer;

    private bool IsFetching(Fighter human) =>
        !KeepsPromise(human) && FindToFetch is { } find && IsAmongNearest(human, find, IsLeftToFetchers ? Fetchers + Companions : Fetchers);

    /// <summary>Those who fetch something do not wait for it beside the players. Without one to help, nobody stands there for the zombies.</summary>
    private bool IsCompanion(Fighter human) =>
        KeepsPromise(human)
        || HasHumanPlayer
            && (Match.Nearest(AwakePlayers, Task ?? human.Place)?.Place ?? Task) is { } place
            && IsAmongNearest(human, place, Companions)
            && !IsFetching(human);

    /// <summary>Bots who are hurt go nowhere.</summary>
    private bool IsAmongNearest(Fighter human, Vector3 place, int most)
    {
        if (human.Unit.teamTag != Humans || human.Owner != null || human.Unit.hp < human.Unit.maxHP / 3)
            return false;
        var way = Vector3.Distance(human.Place, place);
        return Living(Humans).Count(other => other.Owner == null && Vector3.Distance(other.Place, place) < way) < most;
    }
}

using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// After a head start a few become zombies and infect those whom they bite often enough. It ends when nobody is left to bite. Each wins
/// alone: a human by getting through or by staying human longest, a zombie with a catch, and who has found most of what there is in any case.
/// </summary>
internal abstract class Hunt(Match match) : FormerRules(match)
{
    /// <summary>What the list of players shows of a human in an escape; 0 for one who still runs.</summary>
    protected const int Bitten = 1,
        Away = 2;

    /// <summary>No bot stands up to more of them.</summary>
    private const int MostZombiesToFight = 2;

    /// <summary>So many strike at a player who does not move, from both sides.</summary>
    private const int StrikersOnSpot = 2;

    /// <summary>Of a turn, from one place around something to the next: however many there are, none comes close to another.</summary>
    private const float RadiansToNextPlace = 2.39996f;

    /// <summary>A guard goes from place to place around what it guards, and has a look about at each.</summary>
    private const float DistanceOfBeat = 2.5f;
    private const double SecondsPerLook = 2.5;

    private const float DistanceToBeNear = 4,
        DistanceToDefend = 6,
        DistanceInSight = 7;

    /// <summary>Zombies who prowl round a human are nearer than that.</summary>
    protected const float DistanceToMind = 5.5f;

    /// <summary>No bot strikes at a player who has just got up as a zombie, or has turned into one.</summary>
    private const double SecondsToGetAway = 2;

    private const double SecondsBetweenHealings = 3,
        SecondsToTurn = 4,
        SecondsOnSpot = 3,
        SecondsToSurround = 6,
        SecondsToOverrun = 12,
        SecondsToStir = 4,
        SecondsToShare = 6,
        SecondsToMind = 3,
        SecondsToDefy = 15,
        SecondsPerRushAtIdle = 2.5,
        SecondsPerScent = 2,
        SecondsToOutlast = 5, // with less on the clock it is no news any more
        SecondsOfFrenzy = 60;

    /// <summary>A bot that was bitten runs or strikes back for so long, whatever else there is to do.</summary>
    private const double SecondsOfFright = 5;

    /// <summary>A bot runs for its life from a zombie that is so near, and then not again for a while.</summary>
    private const float DistanceToSprint = 5,
        SecondsOfSprint = 3;
    private const double SecondsBetweenSprints = 12,
        SecondsBetweenSprintsFromPlayer = 5;

    // A small task for each side, and the state of one that is done
    private const int TaskToCatch = 4,
        TaskToLast = 51,
        Reached = 2;

    /// <summary>
    /// A player who was bitten so short a time before has a claim to the last human: for as long from then on nobody else can catch that one.
    /// </summary>
    private const int SecondsOfClaim = 20;

    /// <summary>Somebody who is bitten so late reads in the end how near it was.</summary>
    private const double SecondsOfRegret = 20;

    private const int SecondsToLast = 90,
        RewardPerTask = 30,
        RewardForHumans = 100;

    /// <summary>
    /// Humans strike a zombie that has just bitten a player, or a player who has just bitten somebody, within that, and do not wait until it
    /// can bite again.
    /// </summary>
    private const float DistanceToAvenge = 7;
    private const double SecondsToAvenge = 5;

    private static readonly Text Run = new("Server_Hunt_Run");
    private static readonly Text Hungry = new("Server_Hunt_Hungry");
    private static readonly Text IsYou = new("Server_Hunt_IsYou");
    private static readonly Text Faster = new("Server_Hunt_Faster");
    private static readonly Text FasterForZombies = new("Server_Hunt_Faster_Zombie");
    protected static readonly Text NewFindForZombies = new("Server_Hunt_NewFind_Zombie");
    private static readonly Text Saved = new("Server_Hunt_Saved");
    private static readonly Text Caught = new("Server_Hunt_Caught");
    private static readonly Text CaughtFirst = new("Server_Hunt_CaughtFirst");
    private static readonly Text LastBite = new("Server_End_Hunt_LastBite");
    private static readonly Text CaughtNobody = new("Server_End_Hunt_CaughtNobody");
    private static readonly Text NobodyToCatch = new("Server_End_Hunt_Over");
    private static readonly Text NoneLeft = new("Server_End_Hunt_NoneLeft");
    private static readonly Text CaughtOne = new("Server_End_Hunt_Caught");
    private static readonly Text CaughtByYou = new("Server_End_Hunt_CaughtByYou");
    private static readonly Text WasBitten = new("Server_End_Hunt_Bitten");
    private static readonly Text TwoLeft = new("Server_Hunt_TwoLeft");
    private static readonly Text YouAreLast = new("Server_Hunt_YouAreLast");
    private static readonly Text GetTheLast = new("Server_Hunt_GetTheLast");
    private static readonly Text IsLeftToYou = new("Server_Hunt_LeftToYou");
    private static readonly Text HeldOut = new("Server_End_Hunt_HeldOut");
    private static readonly Text CaughtLast = new("Server_End_Hunt_CaughtLast");
    private static readonly Text LastWins = new("Server_End_Hunt_LastWins");
    private static readonly Text Catch = new("Server_Goal_Hunt_Zombie");
    private static readonly Text CatchMore = new("Server_Goal_Hunt_Zombie_Won");
    private static readonly Text NearlyOver = new("Server_Goal_Hunt_Zombie_Won_Last");
    private static readonly Text IsSafe = new("Server_Hunt_IsSafe");
    private static readonly Text IsYouAllTheSame = new("Server_Hunt_IsYou_Won");
    protected static readonly Text DoneEnough = new("Server_End_Hunt_DoneEnough");

    private readonly Dictionary<Fighter, Bites> _bitten = [];

    /// <summary>When a zombie last bit so that it brought the victim's friends.</summary>
    private readonly Dictionary<Fighter, double> _angeredAt = [];

    /// <summary>Whom a bot runs from or strikes back at, and until when.</summary>
    private readonly Dictionary<Fighter, (Fighter Zombie, double Until)> _frights = [];

    /// <summary>A bot does not sprint again before that.</summary>
    private readonly Dictionary<Fighter, double> _restsUntil = [];

    /// <summary>Where a player finds somebody to bite, and until when that is good enough.</summary>
    private readonly Dictionary<Fighter, (Vector3? Place, double Until)> _scents = [];

    /// <summary>They have heard that they have won.</summary>
    private readonly HashSet<Fighter> _safe = [];

    private readonly Liveliness _liveliness = new(match);
    private readonly Waymarks _waymarks = new(match);
    private readonly Pack _pack = new(match);
    private bool _hasBegun,
        _isFrenzied;
    private double _healsAt;

    /// <summary>When somebody last became a zombie.</summary>
    private double _fedAt;

    /// <summary>Of the head start.</summary>
    private int _toldSeconds;

    /// <summary>For so many seconds all humans have stayed so.</summary>
    private int _lasted;

    /// <summary>So few humans were left when the last ones were told.</summary>
    private int _toldLeft = int.MaxValue;
    private double _toldOfLastAt = double.PositiveInfinity;

    /// <summary>Who bites how hard at the moment.</summary>
    protected abstract HuntNumbers Numbers { get; }

    /// <summary>A human who has found or lit so much has won, whatever comes after it. In an escape nobody has before the way out.</summary>
    protected virtual int FindsToWin => int.MaxValue;

    private Rushes Rushes => field ??= new Rushes(Match, SecondsPerRushAt);

    /// <summary>A catch is what the zombies are after, and all that the list of them is about.</summary>
    protected override int KillWorth => 30;

    public override int StrikersPerPlayer => Numbers.Strikers;

    /// <summary>A player who was bitten has only one human at a time to deal with.</summary>
    public override int StrikersOf(Fighter player) =>
        player.Unit.teamTag == Zombies ? 1
        : Surrounds(player) ? Math.Max(StrikersOnSpot, StrikersPerPlayer)
        : StrikersPerPlayer;

    /// <summary>With two zombies, striking without a pause is no defence any more; stepping aside is.</summary>
    public override bool Flinches(Fighter fighter) =>
        fighter.Unit.teamTag == Humans || Numbers.Strikers == 1 && !(fighter.Foe is { } foe && Surrounds(foe));

    /// <summary>A human who has not taken a step for a while, and only strikes.</summary>
    public override bool Surrounds(Fighter player) =>
        player is { Owner: not null, Unit.teamTag: Humans } && IsRooted(player, SecondsToSurround);

    /// <summary>Whoever has come close bites, steps back to come again, or keeps away.</summary>
    public override bool Prowls(Fighter fighter) => fighter.Unit.teamTag == Zombies;

    public override bool Spares(Fighter player) => player.Unit.teamTag == Humans && _hasBegun && !IsFairGame(player);

    public override bool HoldsOut(Fighter player) => !NeedsHelp(player) && base.HoldsOut(player);

    public override bool IsLeftTo(Fighter player, Fighter foe) => !NeedsHelp(player) && base.IsLeftTo(player, foe);

    public override void Prepare()
    {
        foreach (var person in Match.People)
            Equip(person);
    }

    /// <summary>Gives a human tasks and skills.</summary>
    protected virtual void Equip(Fighter human) =>
        human.Game.achievements.Add(new TAchievement { id = TaskToLast, completeParam1 = SecondsToLast });

    public override void HandleJoined(Fighter fighter)
    {
        if (Match.IsPlaying && _hasBegun)
            Infect(fighter); // who comes late has missed the head start
        else if (Match.IsOn)
            Equip(fighter);
    }

    public override void HandleReturned(Fighter fighter) => _waymarks.Forget(fighter);

    public override void Step(float seconds)
    {
        foreach (var human in Living(Humans))
            if (human.Owner == null && Match.Now >= _restsUntil.GetValueOrDefault(human))
                SprintIfNeeded(human);
        foreach (var player in Players)
        {
            if (HasFoundPlenty(player) && _safe.Add(player))
                Match.Talk.Impress(IsSafe, player);
            _pack.Watch(player, seconds);
            _waymarks.Lead(
                player,
                player.Unit.dead || Match.SkillOffers.Occupies(player) ? null
                    : player.Unit.teamTag == Humans ? Spot
                    : ScentFor(player)
            );
            _liveliness.Watch(player, isAlone: !IsBeset(player, DistanceToMind));
        }
        if (!_hasBegun && Match.SecondsPlayed >= Numbers.HeadStart)
            WakeZombies();
        else if (!_hasBegun && (int)Math.Ceiling(Numbers.HeadStart - Match.SecondsPlayed) is var left && left != _toldSeconds)
            Match.Talk.Announce(Run, only: null, _toldSeconds = left);
        if (_hasBegun)
            TellLastHumans();
        if (!_isFrenzied && IsLate)
        {
            AnnounceToBoth(Faster, FasterForZombies);
            Match.Tell(new PlaySound { soundID = "danger" });
            Enrage();
        }
        if ((int)Match.SecondsPlayed != _lasted)
        {
            _lasted = (int)Match.SecondsPlayed;
            foreach (var human in Living(Humans))
                Progress(human, TaskToLast, _lasted);
        }
        if (Match.Now < _healsAt)
            return;
        _healsAt = Match.Now + SecondsBetweenHealings;
        foreach (var human in Living(Humans))
        {
            Heal(human);
            ShowHealth(human);
        }
        SpreadScent();
    }

    /// <summary>Zombies go for bots at first, and never for a player with the whole pack. Humans help one another.</summary>
    public override bool Hunts(Fighter fighter, Fighter foe) =>
        fighter.Unit.teamTag == Humans
            ? Avenges(fighter, foe) || DaresToFight(fighter, foe) || StandsFast(fighter) && BiterOf(fighter) == foe
        : GuardedBy(fighter) is { } spot ? Vector3.Distance(foe.Place, spot) < DistanceToGuard
        : MayChase(fighter, foe);

    public sealed override Fighter? HunterOf(Fighter fighter) => (StandsFast(fighter) ? null : BiterOf(fighter)) ?? FindHunterOf(fighter);

    /// <summary>That bot has something to do that is worth a fight, and strikes back where others run.</summary>
    protected virtual bool StandsFast(Fighter human) => false;

    /// <summary>The same for who was not bitten lately.</summary>
    protected virtual Fighter? FindHunterOf(Fighter fighter) => base.HunterOf(fighter);

    public override Vector3? AimOf(Fighter fighter) =>
        fighter.Unit.teamTag == Zombies && GuardedBy(fighter) is { } spot ? PostAt(spot, fighter) : null;

    public override Vector3 ApproachTo(Fighter fighter, Fighter foe) =>
        fighter.Unit.teamTag == Zombies ? _pack.ApproachTo(fighter, foe) : foe.Place;

    public override bool Steer(Fighter fighter, float seconds) =>
        Numbers.SecondsPerRush != null && fighter.Unit.teamTag == Zombies && Rushes.Steer(fighter, seconds);

    /// <summary>How hard the bots among them bite: ever harder as long as there is no catch.</summary>
    protected double Hunger => Numbers.SecondsPerCatch is { } usual ? (Match.Now - _fedAt) / usual : 1;

    /// <summary>The end is near, and the zombies run faster.</summary>
    protected virtual bool IsLate => Match.Record.stateTimer < SecondsOfFrenzy;

    /// <summary>Where the humans have to go next, if zombies wait for them there.</summary>
    protected virtual Vector3? Spot => null;

    /// <summary>So many zombies wait there for them: ever more, the nearer they are to their goal.</summary>
    protected virtual int Guards => 0;

    /// <summary>Those who wait there go for a human who is so near to it.</summary>
    protected virtual float DistanceToGuard => 5;

    /// <summary>Where one of them waits: they walk up and down there.</summary>
    protected virtual Vector3 PostAt(Vector3 spot, Fighter guard) =>
        PlaceAround(spot, guard.Unit.id + (int)(Match.SecondsPlayed / SecondsPerLook), DistanceOfBeat);

    protected static Vector3 PlaceAround(Vector3 middle, long number, float distance)
    {
        var (sin, cos) = MathF.SinCos(number * RadiansToNextPlace);
        return middle + new Vector3(sin, 0, cos) * distance;
    }

    /// <summary>Those who are no bots, on both sides.</summary>
    protected IEnumerable<Fighter> Players => Match.People.Where(static person => person.Owner != null);

    /// <summary>The head start is over.</summary>
    protected bool HasBegun => _hasBegun;

    /// <summary>False once all players were bitten. One who got away still counts.</summary>
    protected bool HasHumanPlayer => Match.People.Any(static person => person.Owner != null && person.Game.team == Humans);

    /// <summary>The same news is good for one side and bad for the other.</summary>
    protected void AnnounceToBoth(Text forHumans, Text forZombies, params object[] values)
    {
        foreach (var person in Match.People)
            Match.Talk.Impress(person.Game.team == Zombies ? forZombies : forHumans, person, values);
    }

    /// <summary>The head start is over.</summary>
    protected virtual void HandleHunger() { }

    /// <summary>Somebody has just become a zombie, and nobody has been told yet.</summary>
    protected virtual void HandleInfected(Fighter fighter) { }

    public override int? FindWinner() => _hasBegun && !Living(Humans).Any() ? Zombies : null;

    /// <summary>Bots bite ever harder, so that the pack is small in the beginning and a threat in the end.</summary>
    public override int DamageOf(Fighter attacker)
    {
        if (attacker.Unit.teamTag == Humans)
            return attacker.Owner == null
                ? HuntNumbers.BlowOfBots
                : HuntNumbers.BlowOfPlayers + (int)Armoury.GainOf(attacker.Unit.clothes?.weapon);
        if (attacker.Owner != null)
            return WaitsOnSpot(attacker) ? HuntNumbers.BiteFromSpot : Numbers.BiteOfPlayer;
        var share = Living(Humans).Count() > Numbers.LastHumans ? Numbers.Appetite / Math.Max(1, Living(Zombies).Count()) : 0;
        return (int)Math.Round((Math.Max(Numbers.LeastBite, share) + Match.SecondsPlayed / Numbers.SecondsPerBitePoint) * Hunger);
    }

    public override int Soften(Fighter target, int damage) =>
        target.Unit.teamTag != Humans || target.Owner == null ? damage
        : IsEasyPrey(target) ? Numbers.BiteOnEasyPrey!.Value
        : Numbers.BiteOnPlayers;

    public override void HandleSwing(Fighter fighter) => HandleWork(fighter);

    /// <summary>Busy hands are no sleepy ones.</summary>
    public override bool MayTouch(Fighter fighter, string name)
    {
        HandleWork(fighter);
        return true;
    }

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        HandleWork(attacker);
        if (attacker.Unit.teamTag == Zombies && Angers(attacker, target))
            _angeredAt[attacker] = Match.Now;
        if (attacker.Unit.teamTag == Zombies)
            HandleBite(attacker, target);
        else
            HandleBlow(attacker, target);
    }

    public override void HandleRisen(Fighter fighter)
    {
        base.HandleRisen(fighter);
        if (fighter.Unit.teamTag != Zombies)
            return;
        Match.Things.Buffs.Give(fighter, BuffRows.Stench);
        if (fighter.Owner != null)
            fighter.SparedUntil = Match.Now + SecondsToGetAway;
    }

    /// <summary>
    /// A zombie wins with a catch, whatever becomes of the others. The last human was better than all of them. To search pays, whatever comes
    /// after it.
    /// </summary>
    public override void HandleDecided(int winnerTeam)
    {
        LastHuman?.Game.endGameState = Won;
        foreach (var zombie in Match.People.Where(static person => person.Game.team == Zombies))
            zombie.Game.endGameState = HasEarnedIt(zombie) ? Won : Lost;
        foreach (var finder in Match.People.Where(HasFoundPlenty))
            finder.Game.endGameState = Won;
        foreach (var player in Players)
            _waymarks.Lead(player, aim: null);
        foreach (var person in Match.People)
            ShowHearts(person, 0);
    }

    /// <summary>
    /// Zombies read what they have done themselves, also who had no time left for a catch. The bite that ended it is the last thing that its
    /// zombie has done, and the end hides what was said of it.
    /// </summary>
    public override string WhyEnded(Fighter reader, int winnerTeam, string language)
    {
        if (reader == LastHuman)
            return IsCaught(reader) ? AddWhyEarly(CaughtLast.In(language), language) : HeldOut.In(language);
        if (reader.Unit.teamTag != Zombies)
            return base.WhyEnded(reader, winnerTeam, language);
        var areAllCaught = Match.People.All(person => person.Game.team == Zombies || IsCaught(person));
        var last = Match.People.Where(IsCaught).MaxBy(person => _bitten[person].At);
        if (areAllCaught && last != null && _bitten[last].Catcher == reader)
            return LastBite.In(language, [last.Name]);
        return HasCaught(reader)
            ? AddWhyEarly(CaughtOne.In(language), language)
            : AddLateBite(
                AddWhyEarly(
                    HasFoundPlenty(reader) ? DoneEnough.In(language)
                        : areAllCaught && LastHuman is { } best ? NoneLeft.In(language, [best.Name])
                        : CaughtNobody.In(language),
                    language
                ),
                reader,
                language
            );
    }

    protected override string ExplainTables(Fighter reader, string language) =>
        LastHuman is { } last && last != reader && IsCaught(last) ? LastWins.In(language) : "";

    /// <summary>For who reads something else first: with time on the clock, it is a riddle why the match is over.</summary>
    protected string AddWhyEarly(string reason, string language) => Match.IsTimeUp ? reason : $"{reason}\n{WhyEarly(language)}";

    protected virtual string WhyEarly(string language) => NobodyToCatch.In(language);

    public override int WinnerFor(Fighter reader, int winnerTeam) => SideOfWinners(reader, winnerTeam);

    /// <summary>Who got through, held out longest or found so much. Otherwise it would pay to be bitten on purpose.</summary>
    public override bool ComesBeforeZombies(Fighter fighter) => fighter is { HasWon: true, Game.team: Humans } || HasFoundPlenty(fighter);

    public bool HasFoundPlenty(Fighter fighter) => fighter.Score.Progress >= FindsToWin;

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        base.Reward(fighter, winnerTeam);
        var reward = RewardPerTask * fighter.Game.achievements.Count(task => task.state == Reached);
        if (fighter is { HasWon: true, Game.team: Humans })
            reward += RewardForHumans;
        fighter.Game.gotEXP += reward;
        fighter.Game.gotGameMoney += reward;
    }

    /// <summary>On both sides.</summary>
    public sealed override IEnumerable<string> TellDeeds(Fighter reader, string language)
    {
        if (reader.Score.Progress > 0)
            yield return TellFinds(reader, language);
        if (reader.Score.Kills > 0)
            yield return CaughtByYou.In(language, [reader.Score.Kills]);
    }

    /// <summary>What the reader has found or lit.</summary>
    protected abstract string TellFinds(Fighter reader, string language);

    /// <summary>A player who does not go after anybody.</summary>
    protected bool WaitsOnSpot(Fighter player) => IsRooted(player, SecondsOnSpot);

    protected bool IsRooted(Fighter player, double seconds) => _liveliness.IsRooted(player, seconds);

    /// <summary>Who only stands there, or only runs, soon has to look out for the next one.</summary>
    private double SecondsPerRushAt(Fighter human) =>
        Surrounds(human) || human.Owner != null && _liveliness.IsIdle(human, SecondsToDefy)
            ? SecondsPerRushAtIdle
            : Numbers.SecondsPerRush ?? double.PositiveInfinity;

    /// <summary>A player who does nothing at all about the zombies nearby. They do not hold back then.</summary>
    private bool IsEasyPrey(Fighter human) =>
        (Sleeps(human) || Surrounds(human) && IsRooted(human, SecondsToOverrun)) && _liveliness.HasCompany(human, SecondsToMind);

    /// <summary>A player who has not moved a finger for a while. Nobody fights for one.</summary>
    protected bool Sleeps(Fighter fighter) =>
        Numbers.BiteOnEasyPrey != null && fighter.Owner != null && _liveliness.IsStill(fighter, SecondsToStir);

    protected void HandleWork(Fighter worker) => _liveliness.HandleWork(worker);

    /// <summary>The only one who has not become a zombie, and never will: there would be nobody left to catch.</summary>
    protected Fighter? LastHuman =>
        Match.People.Where(static person => person.Game.team == Humans).Take(2).ToArray() is [var last] ? last : null;

    protected bool IsCaught(Fighter fighter) => _bitten.GetValueOrDefault(fighter)?.Catcher != null;

    /// <summary>Each of the last two still has to outlast the other. Then everybody is after one of them, who had better know it.</summary>
    private void TellLastHumans()
    {
        var humans = Match.People.Where(static person => person.Game.team == Humans).ToArray();
        if (
            humans.Length > 2
            || humans.Length >= _toldLeft
            || Match.Record.stateTimer < SecondsToOutlast
            || humans.Any(static human => human.Unit.dead)
        )
            return;
        _toldLeft = humans.Length;
        if (humans.Length == 1)
            _toldOfLastAt = Match.Now;
        foreach (var person in Match.People)
            if (humans.Length == 1 && person != humans[0])
                Match.Talk.Impress(HasClaim(person) ? IsLeftToYou : GetTheLast, person, humans[0].Name, SecondsOfClaim);
            else if (humans.Contains(person))
            {
                Match.Talk.Impress(humans.Length == 1 ? YouAreLast : TwoLeft, person);
                person.Edge?.Send(new PlaySound { soundID = "danger" });
            }
    }

    protected bool IsBeset(Fighter human, float distance) =>
        Living(Zombies).Any(zombie => Vector3.Distance(zombie.Place, human.Place) < distance);

    protected void WriteGoalOfZombie(Fighter reader, Goal goal)
    {
        var left = Living(Humans).Count();
        goal.Headline(
            !HasEarnedIt(reader) ? Catch
                : left > 1 ? CatchMore
                : NearlyOver,
            left
        );
    }

    /// <summary>A zombie who has won, whatever becomes of the others.</summary>
    protected bool HasEarnedIt(Fighter zombie) => HasCaught(zombie) || HasFoundPlenty(zombie);

    /// <summary>Who has held out so long would otherwise lose to all who were bitten sooner, and had time for a catch.</summary>
    private bool HasClaim(Fighter zombie) =>
        zombie.Owner != null
        && Match.Now < _toldOfLastAt + SecondsOfClaim
        && WasBittenSince(zombie, Math.Min(Match.Now, _toldOfLastAt) - SecondsOfClaim)
        && !HasEarnedIt(zombie);

    private static bool HasCaught(Fighter zombie) => zombie.Score.Kills > 0;

    protected static void Count(Fighter fighter, TAchievement task, int count)
    {
        task.param1 = count;
        task.state = count >= task.completeParam1 ? Reached : 0;
        fighter.Edge?.Send(new ModeAchievementUpdated { achievement = task });
    }

    /// <summary>Nobody can bite that one any more, however soon that is.</summary>
    protected static void CountAsLasting(Fighter human) => Progress(human, TaskToLast, SecondsToLast);

    private static void Progress(Fighter fighter, int id, int count)
    {
        if (fighter.Game.achievements.Find(task => task.id == id && task.state != Reached) is { } task)
            Count(fighter, task, count);
    }

    /// <summary>Players want to run first: the first zombies are bots, as long as there are enough of them.</summary>
    private void WakeZombies()
    {
        _hasBegun = true;
        Match.Talk.Announce(Hungry, "danger");
        var first = Match
            .People.OrderBy(fighter => fighter.Owner != null)
            .ThenBy(_ => ServerRandom.Current.Next())
            .Take(Math.Max(1, Match.People.Count() / Numbers.ForEachZombie))
            .ToArray();
        foreach (var fighter in first)
        {
            Infect(fighter);
            // The humans beside a new zombie would have it down before it is awake
            Match.Things.Snacks.Protect(fighter, (float)SecondsToTurn);
            Match.Update(fighter);
        }
        HandleHunger();
        Match.TellScore();
    }

    /// <summary>From now on they run faster.</summary>
    protected void Enrage()
    {
        _isFrenzied = true;
        foreach (var zombie in Match.People.Where(static person => person.Unit.teamTag == Zombies).ToArray())
        {
            Match.Things.Buffs.Give(zombie, BuffRows.Frenzy);
            Match.Update(zombie);
        }
    }

    /// <summary>Where the nearest human was a moment ago, if it is not in sight: arrows that follow each step could not be read.</summary>
    private Vector3? ScentFor(Fighter zombie)
    {
        if (_scents.TryGetValue(zombie, out var scent) && Match.Now < scent.Until)
            return scent.Place;
        Vector3? place =
            Match.Nearest(Living(Humans), zombie.Place) is { } human && Vector3.Distance(human.Place, zombie.Place) > DistanceInSight
                ? human.Place
                : null;
        _scents[zombie] = (place, Match.Now + SecondsPerScent);
        return place;
    }

    /// <summary>
    /// As long as a player hunts, the map shows the humans. While another player is one of them only a line does: by their scent that one
    /// would see friends outlined like foes.
    /// </summary>
    private void SpreadScent()
    {
        var (isHunted, isAmongThem) = (Match.PlayersIn(Zombies).Any(), Match.PlayersIn(Humans).Any());
        foreach (var human in Living(Humans))
        {
            Match.Things.Buffs.Switch(human, BuffRows.Scent, isHunted && !isAmongThem);
            Match.Things.Buffs.Switch(human, BuffRows.Stench, isHunted && isAmongThem);
        }
    }

    /// <summary>A bot stands by a player whom a zombie comes close to, unless there are too many of them.</summary>
    private bool DaresToFight(Fighter human, Fighter zombie) =>
        Match.Now >= zombie.ReadyAt
        && human.Unit.hp > human.Unit.maxHP / 2
        && Vector3.Distance(zombie.Place, human.Place) < DistanceToDefend
        && Living(Humans)
            .Any(friend => friend.Owner != null && !Sleeps(friend) && Vector3.Distance(friend.Place, zombie.Place) < DistanceToDefend)
        && Living(Zombies).Count(other => Vector3.Distance(other.Place, zombie.Place) < DistanceToBeNear) <= MostZombiesToFight;

    /// <summary>That bite brings the victim's friends, who leave whatever they do.</summary>
    private bool Angers(Fighter zombie, Fighter victim) => zombie.Owner == null ? victim.Owner != null : !WaitsOnSpot(zombie);

    /// <summary>It was bitten a moment ago, and its friends do not leave the fight to it.</summary>
    protected bool NeedsHelp(Fighter player) => _bitten.TryGetValue(player, out var bitten) && Match.Now < bitten.At + SecondsToAvenge;

    private bool Avenges(Fighter human, Fighter zombie) =>
        BiterOf(human) == null
        && _angeredAt.TryGetValue(zombie, out var angeredAt)
        && Match.Now < angeredAt + SecondsToAvenge
        && Vector3.Distance(human.Place, zombie.Place) < DistanceToAvenge;

    private Fighter? BiterOf(Fighter human) =>
        !IsCaught(human) && _frights.TryGetValue(human, out var fright) && !fright.Zombie.Unit.dead && Match.Now < fright.Until
            ? fright.Zombie
            : null;

    /// <summary>A player who has had time to look around.</summary>
    protected bool IsFairGame(Fighter player) => Match.SecondsPlayed >= Numbers.HeadStart + Numbers.Grace;

    private bool MayChase(Fighter zombie, Fighter human)
    {
        if (human.Owner == null)
            return true;
        if (!IsFairGame(human))
            return false;
        var way = Vector3.Distance(zombie.Place, human.Place);
        var most = IsEasyPrey(human)
            ? Numbers.MostChasers
            : Math.Min(Numbers.MostChasers, 1 + (int)(Match.SecondsPlayed / HuntNumbers.SecondsPerChaser));
        return Living(Zombies).Count(other => Vector3.Distance(other.Place, human.Place) < way) < most;
    }

    /// <summary>Those who are nearest to it stay there, but never more than half of them, and nobody while the last human runs.</summary>
    private Vector3? GuardedBy(Fighter zombie)
    {
        if (Spot is not { } spot || !Living(Humans).Skip(1).Any())
            return null;
        var way = Vector3.Distance(zombie.Place, spot);
        var most = Math.Min(Guards, (Living(Zombies).Count() + 1) / 2);
        return Living(Zombies).Count(other => Vector3.Distance(other.Place, spot) < way) < most ? spot : null;
    }

    /// <summary>Who gets away does.</summary>
    protected virtual bool Recovers(Fighter human) => !IsBeset(human, DistanceToBeNear);

    private void Heal(Fighter human)
    {
        if (human.Unit.hp < human.Unit.maxHP && !IsEasyPrey(human) && Recovers(human))
            Match.Heal(human, HasHumanPlayer ? Numbers.HealthPerHealing : HuntNumbers.HealthPerHealingOfHunted);
    }

    private void HandleBite(Fighter attacker, Fighter target)
    {
        attacker.Score.Bites++;
        if (target.Unit.hp <= 0 && Living(Humans).Count() == 1 && !HasClaim(attacker) && Players.Any(HasClaim))
            target.Unit.hp = 1;
        ShowHealth(target);
        if (!_bitten.TryGetValue(target, out var bitten))
            _bitten[target] = bitten = new Bites();
        bitten.At = Match.Now;
        var pause =
            target.Unit.hp <= 0 ? HuntNumbers.SecondsAfterCatch
            : attacker.Owner != null ? HuntNumbers.SecondsToChew
            : IsEasyPrey(target) ? HuntNumbers.SecondsAfterBiteOfEasyPrey
            : target.Owner != null ? Numbers.SecondsAfterBiteOfPlayer
            : Numbers.SecondsAfterBite;
        attacker.ReadyAt = Match.Now + pause * (1 - attacker.Unit.decAttackCool);
        if (attacker.Owner != null)
        {
            Match.Things.Buffs.Give(attacker, BuffRows.Unarmed, (float)(attacker.ReadyAt - Match.Now));
            Match.Update(attacker);
        }
        if (target.Unit.hp > 0)
        {
            if (attacker.Owner != null && !WaitsOnSpot(attacker))
                bitten.Share = (attacker, Match.Now + SecondsToShare);
            if (target.Owner == null && (attacker.Owner != null || IsAlone(target)))
                Frighten(target, attacker);
            return;
        }
        CountCatch(attacker, target);
        bitten.Helper = bitten.Share is ({ } player, var until) && player != attacker && Match.Now < until ? player : null;
        if (bitten.Helper != null)
            CountCatch(bitten.Helper, target);
        bitten.Catcher = attacker;
        if (target == LastHuman)
        {
            Match.KnockOut(target);
            return;
        }
        Infect(target);
        if (target.Owner != null)
            target.SparedUntil = target.ReadyAt + SecondsToGetAway; // the humans do not fell a player who cannot bite yet
        Match.Talk.Impress(HasFoundPlenty(target) ? IsYouAllTheSame : IsYou, target);
        Match.TellScore(); // clients count at once who is left, and the goal says the same
    }

    private void CountCatch(Fighter zombie, Fighter target)
    {
        Match.Talk.Report(zombie, target);
        Match.Talk.Impress(HasEarnedIt(zombie) || target == LastHuman ? Caught : CaughtFirst, "well_done", zombie, target.Name);
        zombie.Score.Kills++;
        Progress(zombie, TaskToCatch, zombie.Score.Kills);
        Achievements.Count(zombie.Owner, AchievementAction.INFECT);
    }

    /// <summary>Bots run faster when that one comes near.</summary>
    protected virtual bool SprintsFrom(Fighter zombie) => zombie.Owner != null;

    private void SprintIfNeeded(Fighter human)
    {
        if (
            Match.Nearest(Living(Zombies).Where(SprintsFrom), human.Place) is not { } zombie
            || Vector3.Distance(zombie.Place, human.Place) > DistanceToSprint
        )
            return;
        _restsUntil[human] = Match.Now + (zombie.Owner != null ? SecondsBetweenSprintsFromPlayer : SecondsBetweenSprints);
        Match.Things.Buffs.Give(human, BuffRows.Fast, SecondsOfSprint);
        Match.Update(human);
    }

    private bool IsAlone(Fighter human) =>
        Living(Humans).All(friend => friend == human || Vector3.Distance(friend.Place, human.Place) > DistanceToDefend);

    /// <summary>None stands there and takes one bite after the other.</summary>
    private void Frighten(Fighter human, Fighter zombie)
    {
        _frights[human] = (zombie, Match.Now + SecondsOfFright);
        if (zombie.Owner != null)
            Match.Things.Buffs.Give(human, BuffRows.Fast, SecondsOfSprint);
    }

    private void HandleBlow(Fighter attacker, Fighter target)
    {
        ShowHealth(target);
        if (target.Unit.hp > 0)
            return;
        attacker.Score.Defences++;
        Match.Talk.Report(attacker, target);
        var friend = PreyOf(target);
        Match.KnockOut(
            target,
            target.Owner != null ? SecondsToTurn
                : attacker.Owner != null ? Numbers.SecondsKnockedOutByPlayer
                : Numbers.SecondsKnockedOut
        );
        if (friend == null || friend == attacker)
            return;
        attacker.Score.Rescues++;
        Achievements.Count(attacker.Owner, AchievementAction.RESCUE);
        if (!IsBeset(friend, DistanceToBeNear)) // the next one may have it in a moment
            Match.Talk.Announce(Saved, attacker, friend.Name);
    }

    /// <summary>The foes see a heart for each third that is left, and none while nothing is missing: a zombie falls after three blows.</summary>
    private void ShowHealth(Fighter fighter) => ShowHearts(fighter, (int)MathF.Ceiling(3f * fighter.Unit.hp / fighter.Unit.maxHP));

    private void ShowHearts(Fighter fighter, int hearts)
    {
        Match.Things.Buffs.Switch(fighter, BuffRows.OneHeart, hearts == 1);
        Match.Things.Buffs.Switch(fighter, BuffRows.TwoHearts, hearts == 2);
    }

    /// <summary>Whom that zombie was about to bite.</summary>
    private Fighter? PreyOf(Fighter zombie) =>
        (zombie.Foe ?? Match.Nearest(Living(Humans), zombie.Place)) is { Unit.dead: false } prey
        && Vector3.Distance(prey.Place, zombie.Place) < DistanceToBeNear
            ? prey
            : null;

    /// <summary>
    /// Adds who bit the reader, and how long before the end; only for those who were human until shortly before it. All are named to whom the
    /// catch counts: each of them has read that it did.
    /// </summary>
    private string AddLateBite(string reason, Fighter reader, string language) =>
        WasBittenSince(reader, Math.Min(Match.Now - SecondsOfRegret, RegretsSince))
        && _bitten[reader] is { Catcher: { } zombie, Helper: var helper, At: var at }
            ? $"{reason}\n{WasBitten.In(language, [
                helper == null ? zombie.Name : $"{helper.Name} & {zombie.Name}",
                (int)Math.Max(1, Math.Ceiling(Match.Now - at)),
            ])}"
            : reason;

    /// <summary>From then on a bite is a late one, however long the match still lasts.</summary>
    protected virtual double RegretsSince => double.PositiveInfinity;

    protected bool WasBittenSince(Fighter fighter, double time) => IsCaught(fighter) && _bitten[fighter].At >= time;

    private void Infect(Fighter fighter)
    {
        var unit = fighter.Unit;
        _fedAt = Match.Now;
        Match.Things.Buffs.End(fighter, BuffRows.Scent);
        fighter.Become(ZombieOf(fighter));
        unit.teamTag = Zombies;
        unit.hp = unit.maxHP = ZombieHealth;
        ShowHealth(fighter);
        fighter.SetSpeed(ZombieSpeed);
        Match.Things.Buffs.Give(fighter, BuffRows.Stench);
        if (_isFrenzied)
            Match.Things.Buffs.Give(fighter, BuffRows.Frenzy);
        fighter.Game.team = Zombies;
        fighter.Game.modeState1 = Bitten;
        fighter.Game.achievements.RemoveAll(static task => task.state != Reached); // only humans can finish them
        fighter.Game.achievements.Insert(0, new TAchievement { id = TaskToCatch, completeParam1 = 1 });
        Match.SkillOffers.Withdraw(fighter);
        fighter.Game.equipSkills.Clear();
        fighter.Game.equipSkills.Add(Dashes);
        HandleInfected(fighter);
        fighter.ReadyAt = Match.Now + SecondsToTurn; // the humans beside the victim can run first
        Match.Things.Buffs.Give(fighter, BuffRows.Unarmed, (float)SecondsToTurn);
        Match.Update(fighter);
        Match.Tell(new RoomPlayerUpdated { player = fighter.Player });
        if (fighter.Owner == null)
            (Match.BotOf(fighter) as MatchBot)?.HandleInfected();
    }

    /// <summary>What a human has had of the zombies.</summary>
    private sealed class Bites
    {
        /// <summary>The last time.</summary>
        public double At { get; set; }

        /// <summary>Whose bite it was that made a zombie of the human.</summary>
        public Fighter? Catcher { get; set; }

        /// <summary>The player to whom the catch counts as well.</summary>
        public Fighter? Helper { get; set; }

        /// <summary>The player who has bitten last has a share in the catch.</summary>
        public (Fighter? Player, double Until) Share { get; set; }
    }
}

using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Wave after wave of kitchen things comes at the players, each with a trick of its own, and their boss last. Hot grease keeps the players
/// on the move, and monsters that follow them into it fall.
/// </summary>
/// <param name="level">From 0. Two make a chapter, which has its own monsters.</param>
/// <param name="strength">1 is easy.</param>
/// <param name="worth">Times the reward of the first level.</param>
/// <param name="isHard">Each wave keeps the trick of the last one, and the boss strikes twice from the start.</param>
internal sealed class KitchenWars(Match match, int level, float strength, float worth, bool isHard) : MonsterFight(match)
{
    /// <summary>What is new about a wave.</summary>
    private enum Twist
    {
        None,

        /// <summary>Players learn whom else the grease strikes.</summary>
        Lure,

        /// <summary>Blows do little to them, but the grease fells them.</summary>
        Tough,

        /// <summary>They come two at a time.</summary>
        Pairs,

        /// <summary>The grease also comes down to both sides.</summary>
        Shower,

        /// <summary>They run, and fall easily.</summary>
        Quick,

        /// <summary>Where one falls it bursts a moment later.</summary>
        Bursts,

        /// <summary>Every other time the grease comes down all round a player, who had better stay there.</summary>
        Rings,

        /// <summary>The grease comes down right across the room.</summary>
        Rows,

        /// <summary>It comes down again at once, where the player has gone.</summary>
        Twice,
    }

    private static readonly Twist[][] Twists =
    [
        [Twist.Lure, Twist.Quick, Twist.Bursts, Twist.Pairs],
        [Twist.Shower, Twist.Twice, Twist.Quick, Twist.Bursts],
        [Twist.Shower, Twist.Rows, Twist.Pairs, Twist.Bursts],
        [Twist.Quick, Twist.Tough, Twist.Rows, Twist.Shower],
        [Twist.Quick, Twist.Rings, Twist.Bursts, Twist.Rows],
        [Twist.Pairs, Twist.Bursts, Twist.Tough, Twist.Rings],
        [Twist.Bursts, Twist.Pairs, Twist.Rows, Twist.Rings],
        [Twist.Shower, Twist.Tough, Twist.Rings, Twist.Quick],
        [Twist.Rows, Twist.Rings, Twist.Quick, Twist.Bursts],
        [Twist.Tough, Twist.Bursts, Twist.Rows, Twist.Rings],
    ];

    private const int Stages = 5,
        Chapters = 5;

    private const int FewestMonsters = 3,
        MonstersPerStage = 3,
        MonstersAtOnce = 2,
        HelpersOfBoss = 4;

    private const int MonsterHealthInWaves = 150, // with 190 the hard chapters are too much for what one brings
        BossHealth = 6000, // with 3600 it falls before it has shown its tricks
        QuickMonsterSpeed = 1000; // as fast as players

    private const int MonsterDamagePerStage = 4; // players learn to keep away from them before it matters

    // In the first waves of the first level newcomers learn to keep out of the grease, and little is left of all damage
    private const int GentleStages = 2;
    private const float GentleFactor = 0.35f,
        GentleFactorLater = 0.8f;

    /// <summary>Who is hit more often has much to learn, and what comes down takes less. Hard levels forgive nothing.</summary>
    private const int HitsBeforeMercy = 9;
    private const float MercyFactor = 0.5f;

    /// <summary>Each time that the grease meets a player on the same spot it hurts more, at all levels, or one could stand still and fight.</summary>
    private const int PercentPerStay = 3,
        MostStays = 4;

    // What blows do: little to foes that the grease is to fell and to a boss that strikes, and most to one that stands there dizzy
    private const int ToughFoeDivisor = 2,
        StrikingBossDivisor = 3,
        DizzyBossFactor = 4;

    /// <summary>That makes up for little strength, but does not fell a boss the first time that it is dizzy.</summary>
    private const float MostOfBossPerBlow = 0.025f;

    /// <summary>What a player gets back for each wave: who was careless feels it in the next one.</summary>
    private const float PartHealedPerStage = 0.5f;

    // In percent of the health
    private const int GreasePercent = 6,
        GreasePercentPerStage = 4,
        BossSplashPercent = 25; // the same at all strengths: no equipment helps against it

    // The gauge that lets the player turn into a zombie
    private const int FullGauge = 100,
        GaugePerStage = 50,
        DamageAsZombie = 25;
    private const float SecondsAsZombie = 15;

    /// <summary>Longer than any circle warns, so that a dash always helps.</summary>
    private const float SecondsSafeAfterDash = 1.5f;

    // Where the grease comes down, in blocks
    private const int SpotsPerRing = 7,
        SpotsPerRowSide = 3;
    private const float ShowerRadius = 3.4f,
        RingRadius = 4,
        DistanceBetweenSpots = 3,
        MarginToPour = 1.5f,
        DistanceOfStay = 1;

    /// <summary>From the player, in blocks, and in blocks a second.</summary>
    private const float DistanceOfHelpers = 6.5f,
        SpeedOfHelpers = 6;

    private const double SecondsBetweenMonsters = 0.8,
        SecondsBetweenSplashes = 2.8, // with 4 one can stand still and fight
        SecondsToSecondSplash = 0.9,
        SecondsBetweenRushes = 5,
        SecondsBetweenStages = 3,
        SecondsToDareAgain = 1.5, // all come back together
        SecondsBeforeSplash = 1,
        SecondsHeldAtATime = 1,
        SecondsSparedAfterBurn = 2.2,
        SecondsBeforeOffer = 2.2; // the loot and a new level are shown by then: the offer stops the picture

    /// <summary>Each fills its part of the player's bar.</summary>
    private const int StagesPerLevel = 2;

    /// <summary>The first wave waits no longer for a player who reads how to play.</summary>
    private const float SecondsToRead = 45;

    /// <summary>In blocks. Who has walked so far reads no more.</summary>
    private const float WayOfFirstSteps = 3;

    // What the result of a lost match shows as reached, or still to be reached
    private const int TaskToMeetBoss = 60,
        TaskToBeatBoss = 61,
        Reached = 2;

    private static readonly Text TakeSteps = new("Server_Goal_KitchenWars_Steps");
    private static readonly Text Remaining = new("Server_Goal_KitchenWars_Left");
    private static readonly Text BeatBoss = new("Server_Goal_KitchenWars_Boss");
    private static readonly Text BossIsDizzy = new("Server_Goal_KitchenWars_Dizzy");
    private static readonly Text CanTransform = new("Server_Goal_KitchenWars_Angry");
    private static readonly Text BossComes = new("Server_KitchenWars_Boss");
    private static readonly Text HardBossComes = new("Server_KitchenWars_Boss_Hard");
    private static readonly Text BossIsAngry = new("Server_KitchenWars_Angry");
    private static readonly Text BossGetsHelp = new("Server_KitchenWars_Help");
    private static readonly Text GotToWave = new("Server_End_KitchenWars_Wave");
    private static readonly Text BossHadLeft = new("Server_End_KitchenWars_Boss");
    private static readonly Text QuickAndTough = new("Server_KitchenWars_QuickTough");
    private static readonly Text NextStage = new("Server_KitchenWars_Next");
    private static readonly Text WayToNext = new("Server_KitchenWars_Way");
    private static readonly Text Cleared = new("Server_KitchenWars_Cleared");
    private static readonly Text Burnt = new("Server_KitchenWars_Burnt");
    private static readonly Text BurntAgain = new("Server_KitchenWars_Burnt_Again");
    private static readonly Text Crushed = new("Server_KitchenWars_Crushed");
    private static readonly Text SafeByDash = new("Server_KitchenWars_Dash");
    private static readonly int[] NoOffer = [-1, -1, -1];

    private readonly Dictionary<Fighter, (int Human, double Until, float Seconds)> _transformed = [];

    /// <summary>Until when more grease does nothing to a player: monsters that fall together burst together.</summary>
    private readonly Dictionary<Fighter, double> _spared = [];

    /// <summary>How often something came down on a player.</summary>
    private readonly Dictionary<Fighter, int> _hits = [];

    /// <summary>Where the grease has met a player, and how often again since then.</summary>
    private readonly Dictionary<Fighter, (Vector3 Place, int Stays)> _burns = [];

    private readonly Splashes _splashes = new(match, sparesMonsters: false);
    private readonly Rushes _rushes = new(match, static _ => SecondsBetweenRushes);
    private Fighter? _boss;
    private int _stage,
        _toCome;
    private bool _isNew,
        _isRing,
        _isSecond,
        _isToldDizzy,
        _hasHelp,
        _opensNext;
    private Vector3 _walkedTo;
    private float _walked;
    private double _comesAt,
        _splashesAt,
        _offersAt = double.PositiveInfinity,
        _readsUntil;

    /// <summary>A full one lets a player turn into a zombie. It grows with each wave.</summary>
    public int ZombieGauge { get; set; }

    /// <summary>For the player's first steps.</summary>
    public bool AwaitsSteps { get; private set; } = true;

    public override float Seconds => 600;
    public override bool StartsByItself => true;

    /// <summary>Bots would clear the kitchen while the player looks on.</summary>
    public override bool HasBots => false;

    public override string Explanation => isHard ? "Briefing_Kitchen_Hard" : "Briefing_Kitchen";

    /// <summary>Newcomers read the list of keys first.</summary>
    public override float SecondsOfExplanation => SecondsToRead;

    private int BossPercent => _boss == null ? 100 : (int)MathF.Ceiling(_boss.Unit.hp * 100f / _boss.Unit.maxHP);
    private bool IsBossDizzy => _boss != null && Trick.IsDizzy(_boss);
    private int Chapter => level / 2;
    private int BossKind => KindOf(Chapter) + 1;

    /// <summary>In every other wave of a chapter's second level, monsters of the next chapter come to help.</summary>
    private int Kind => KindOf(level % 2 == 1 && _stage % 2 == 0 ? (Chapter + 1) % Chapters : Chapter);
    private BossTrick Trick =>
        field ??= level % 4 == 0 ? new Jumps(Match, _splashes) : new Charges(Match, _splashes, jumps: level % 2 == 1);

    private float Gentleness =>
        level > 0 || isHard ? 1
        : _stage <= GentleStages ? GentleFactor
        : GentleFactorLater;

    private Twist New => _stage < Stages ? Twists[level][_stage - 1] : Twist.None;

    private bool IsTough => Has(Twist.Lure) || Has(Twist.Tough);

    private bool Has(Twist twist) => New == twist || isHard && _stage is > 1 and < Stages && Twists[level][_stage - 2] == twist;

    /// <summary>The player is alone here, so the match is lost with the first fall.</summary>
    protected override double Nap => double.PositiveInfinity;

    /// <summary>Some walk off before the match begins.</summary>
    public override void Prepare() => _walkedTo = Match.People.First().Place;

    public override void Begin()
    {
        base.Begin();
        _readsUntil = Match.Now + SecondsToRead;
        BeginStage();
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        if (AwaitsSteps)
            WaitForSteps();
        if (Match.Now >= _offersAt)
            OfferBonuses();
        if (PveBonuses.IsChoosing)
            HoldWave(SecondsHeldAtATime); // the client does not stay paused, and the offer covers the view. Nobody else waits here
        foreach (var (fighter, power) in _transformed.ToArray())
            if (Match.Now >= power.Until)
                EndTransform(fighter, power.Human);
        Splash();
        if (_toCome > 0)
        {
            if (Match.Now >= _comesAt && Monsters.Count() < MonstersAtOnce + _stage)
                Come();
        }
        else if (!Monsters.Any() && Living(Humans).Any()) // the last monster may have taken the player along
        {
            _splashes.Clear();
            if (_stage < Stages)
                ClearStage();
        }
    }

    public override void Remind(Fighter fighter)
    {
        if (fighter.Score.Progress > 0)
            TellProgress(fighter, PveBonuses.OpenOffer(fighter) ?? NoOffer, isLevelUp: false);
        fighter.Edge?.Send(new StartStage { stage = _stage });
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (AwaitsSteps)
            goal.Headline(TakeSteps);
        else if (_stage == Stages)
            goal.Headline(IsBossDizzy ? BossIsDizzy : BeatBoss, BossPercent);
        else
            goal.Headline(Remaining, _stage, Stages, _toCome + Monsters.Count());
        if (ZombieGauge >= FullGauge && !_isNew) // between two waves its time would pass with nobody to bite
            goal.Objective(isDone: false, CanTransform);
    }

    public override int? FindWinner()
    {
        if (!Living(Humans).Any())
            return Zombies;
        return _boss is { Unit.dead: true } ? Humans : null;
    }

    public override int DamageOf(Fighter attacker) =>
        attacker.IsPerson
            ? PveBonuses.Sharpen(attacker, attacker.IsZombie ? DamageAsZombie : Armoury.AttackOf(attacker.Weapon))
            : (int)MathF.Ceiling(MonsterDamagePerStage * _stage * strength * Gentleness);

    public override int Soften(Fighter target, int damage)
    {
        damage = base.Soften(target, damage);
        if (target.IsPerson)
            return damage;
        if (IsTough)
            return damage / ToughFoeDivisor;
        return Trick.IsDizzy(target) ? Math.Max(damage, Math.Min(damage * DizzyBossFactor, (int)(MostOfBossPerBlow * target.Unit.maxHP)))
            : Trick.IsStriking(target) ? damage / StrikingBossDivisor
            : damage;
    }

    public override bool Steer(Fighter fighter, float seconds) =>
        fighter.Unit.dataID == BossKind ? Trick.Steer(fighter)
        : IsBossDizzy ? DrawBack(fighter, seconds)
        : _rushes.Steer(fighter, seconds);

    /// <summary>The number that flies up says it already.</summary>
    public override bool ShowsHits => false;

    /// <summary>Seen from above, two are not too many.</summary>
    public override int StrikersPerPlayer => 2;

    /// <summary>Players strike without a pause here, and would be safe in the thick of it.</summary>
    public override bool Flinches(Fighter monster) => monster.Unit.dataID == BossKind;

    /// <summary>The camera always looks the same way here.</summary>
    public override Vector3 ViewOf(Fighter player) => Vector3.UnitZ;

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        base.HandleHit(attacker, target);
        if (target.IsPerson)
            return;
        if (target.Unit.dead && target == _boss)
            EndFight();
        else if (target.Unit.dead && Has(Twist.Bursts))
            _splashes.AimAt(target.Place, Spot.Small);
        else if (target.Unit.dataID == BossKind && !_hasHelp && target.Unit.hp * 2 < target.Unit.maxHP)
            Enrage();
    }

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        game.endGameState = winnerTeam == Humans ? Won : Lost;
        game.gotEXP = ExperienceOf(fighter);
        game.gotGameMoney = GoldOf(fighter);
        _opensNext = fighter.HasWon && !isHard && fighter.Owner?.Data.game!.modeState1 <= level; // this win does not count there yet
        if (fighter.HasWon)
            return; // the prize has its place there
        game.achievements.Add(new TAchievement { id = TaskToMeetBoss, state = _stage == Stages ? Reached : 0 });
        game.achievements.Add(new TAchievement { id = TaskToBeatBoss });
    }

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        winnerTeam == Humans && FindNext(reader) is { } next ? NextStage.In(language, [NameOf(next)])
        : winnerTeam == Humans ? base.WhyEnded(reader, winnerTeam, language)
        : _boss != null ? BossHadLeft.In(language, [BossPercent])
        : GotToWave.In(language, [_stage, Stages]);

    /// <summary>Who has won wants the next stage rather than the same again.</summary>
    public override void HandleResultShown()
    {
        foreach (var winner in Match.People.Where(static person => person is { HasWon: true, Owner: not null }))
            if (FindNext(winner) is { } next)
            {
                winner.Owner!.NextStage = next;
                Match.Talk.Recount(winner, (_opensNext ? WayToNext : NextStage, [NameOf(next).In(winner.Owner.Language)]));
            }
    }

    /// <summary>Auto faces the nearest foe, so a dash out of standing leads right to it.</summary>
    public override void HandleSkill(Fighter fighter, int skill)
    {
        if (skill != Dashes || fighter.Unit.dead)
            return;
        Match.Things.Snacks.Protect(fighter, SecondsSafeAfterDash);
        Match.Update(fighter);
    }

    /// <summary>A player with a full gauge becomes a zombie for a while, and bites back.</summary>
    public ZombieTransforms.Result Transform(Fighter fighter)
    {
        if (ZombieGauge < FullGauge || fighter.Unit.dead || fighter.IsZombie)
            return new ZombieTransforms.Result { zombieGauge = ZombieGauge };
        ZombieGauge = 0;
        var seconds = PveBonuses.Prolong(fighter, SecondsAsZombie);
        _transformed[fighter] = (fighter.Unit.dataID, Match.Now + seconds, seconds);
        fighter.Become(ZombieOf(fighter));
        Match.Update(fighter);
        Match.TellScore();
        return new ZombieTransforms.Result { success = true, duration = seconds };
    }

    /// <summary>The stage after this one. A hard one also wants its easy form to be won.</summary>
    private int? FindNext(Fighter winner)
    {
        var next = Match.Record.mode + 1;
        var isOpen = !isHard || winner.Owner?.Data.game!.modeState1 >= next - RoomMode.PVE_HARD_BASE;
        return isOpen && Mode.Find(next) != null ? next : null;
    }

    private static Text NameOf(int stage) => new($"Map_{stage}_Name");

    /// <summary>They come from the left and from the right in turn, and not from where the camera is.</summary>
    protected override float SurpriseAt(Vector3 place)
    {
        var side = _toCome % 2 == 0 ? 1 : -1;
        return Match.People.Max(person => 2 * (Math.Max(0, person.Place.Z - place.Z) + Math.Max(0, side * (person.Place.X - place.X))));
    }

    protected override void Fell(Fighter person)
    {
        base.Fell(person);
        Match.Talk.Brief("Briefing_Kitchen_Lost");
    }

    /// <summary>The player may be reading how to play, which hides the room. The first wave comes a moment after the first steps.</summary>
    private void WaitForSteps()
    {
        foreach (var person in Match.People)
        {
            _walked += Vector3.Distance(_walkedTo, person.Place);
            _walkedTo = person.Place;
        }
        HoldWave(SecondsBetweenStages);
        AwaitsSteps = _walked < WayOfFirstSteps && Match.Now < _readsUntil;
        if (!AwaitsSteps)
            Match.TellScore();
    }

    private void EndTransform(Fighter fighter, int human)
    {
        _transformed.Remove(fighter);
        fighter.Become(human);
        Match.Update(fighter);
    }

    /// <summary>Between two waves there is nobody to bite. What is left of a zombie's time goes back into the gauge.</summary>
    private void SavePower()
    {
        foreach (var (fighter, (human, until, seconds)) in _transformed.ToArray())
        {
            ZombieGauge += (int)(FullGauge * (until - Match.Now) / seconds);
            EndTransform(fighter, human);
        }
    }

    /// <summary>Who fights by himself strikes the nearest foe. While the boss is dizzy its helpers leave it to be that one.</summary>
    private bool DrawBack(Fighter helper, float seconds)
    {
        (helper.Velocity, helper.ReadyAt) = (default, Match.Now + SecondsToDareAgain);
        if (Match.Nearest(Match.People, helper.Place) is not { } player || Vector3.Distance(player.Place, helper.Place) > DistanceOfHelpers)
            return true;
        var away = -helper.WayTo(player.Place);
        var aside = new Vector3(away.Z, 0, -away.X);
        foreach (var way in (ReadOnlySpan<Vector3>)[away, Vector3.Normalize(away + aside), Vector3.Normalize(away - aside), aside, -aside])
        {
            var place = helper.Place + way * (SpeedOfHelpers * seconds);
            if (!Match.Plan.IsLevel(helper.Place, place))
                continue;
            helper.Velocity = way * SpeedOfHelpers;
            helper.PutAt(place, way);
            break;
        }
        return true;
    }

    /// <summary>The boss has lost half of its health. From now on it strikes twice, and gets help.</summary>
    private void Enrage()
    {
        Match.Talk.Announce(Trick.IsAngry ? BossGetsHelp : BossIsAngry, "danger");
        Trick.IsAngry = _hasHelp = true;
        _toCome += HelpersOfBoss;
    }

    /// <summary>The other monsters fall with the boss. All lie there in the last picture, with their faces to the camera.</summary>
    private void EndFight()
    {
        _toCome = 0;
        _splashes.Clear();
        foreach (var monster in Match.Fighters.Where(static fighter => !fighter.IsPerson).ToArray())
        {
            monster.Unit.hp = 0;
            Match.KnockOut(monster, double.PositiveInfinity);
            monster.PutAt(monster.Place, -ViewOf(monster));
            Match.Update(monster, isCarried: true);
        }
    }

    private void Splash()
    {
        if (Match.Now >= _splashesAt && _stage < Stages && !IsBursting) // the boss is enough to look out for
        {
            _isSecond = Has(Twist.Twice) && !_isSecond;
            _splashesAt += _isSecond ? SecondsToSecondSplash : SecondsBetweenSplashes;
            _isRing = Has(Twist.Rings) && !_isRing;
            foreach (var person in Living(Humans))
                Pour(person.Place);
        }
        foreach (var (victim, isStruck) in _splashes.Land())
        {
            if (Match.Things.Snacks.Protects(victim))
            {
                Advise(victim, SafeByDash);
                continue;
            }
            if (isStruck)
                Trick.HandleHit();
            if (victim.IsPerson)
                Hurt(victim, isStruck);
            else if (Match.Nearest(Match.People, victim.Place) is { } lure)
            {
                Match.Hurt(victim, victim.Unit.maxHP, lure);
                HandleHit(lure, victim);
                Match.Update(victim);
            }
        }
        Trick.ShowStars();
        if (_isToldDizzy != IsBossDizzy)
        {
            _isToldDizzy = IsBossDizzy;
            Match.TellScore();
        }
    }

    /// <summary>Something comes down beside a player already. The grease waits for that, but not for what comes next.</summary>
    private bool IsBursting =>
        Match.Now < _splashesAt + Splashes.SecondsOfWarning && Living(Humans).Any(person => _splashes.Threaten(person.Place, MarginToPour));

    private void Hurt(Fighter person, bool isStruck)
    {
        if (!isStruck && Match.Now < _spared.GetValueOrDefault(person))
            return;
        if (!isStruck)
            _spared[person] = Match.Now + SecondsSparedAfterBurn;
        var hits = _hits[person] = _hits.GetValueOrDefault(person) + 1;
        var percent = isStruck ? BossSplashPercent : GreasePercent + GreasePercentPerStage * _stage;
        var mercy = hits > HitsBeforeMercy && !isHard ? MercyFactor : 1;
        var stays = isStruck ? 0 : CountStays(person);
        Crush(
            person,
            percent * Gentleness * mercy + PercentPerStay * stays,
            isStruck ? Crushed
                : stays > 0 ? BurntAgain
                : Burnt
        );
    }

    private int CountStays(Fighter person)
    {
        var (place, stays) = _burns.GetValueOrDefault(person, (person.Place, -1));
        stays = Vector3.Distance(place, person.Place) < DistanceOfStay ? Math.Min(stays + 1, MostStays) : 0;
        _burns[person] = (person.Place, stays);
        return stays;
    }

    private void Pour(Vector3 place)
    {
        if (!_isRing)
            _splashes.AimAt(place, Spot.Small);
        foreach (var way in WaysToOthers())
            if (Match.Plan.IsLevel(place, place + way))
                _splashes.AimAt(place + way, Spot.Small);
    }

    /// <summary>From a player to the other places where grease comes down.</summary>
    private IEnumerable<Vector3> WaysToOthers()
    {
        var turn = ServerRandom.Current.NextSingle() * MathF.Tau;
        if (_isRing)
            return Enumerable.Range(0, SpotsPerRing).Select(i => Way(turn + i * MathF.Tau / SpotsPerRing, RingRadius));
        List<Vector3> ways = [];
        if (Has(Twist.Shower))
            ways.AddRange([Way(turn, ShowerRadius), Way(turn, -ShowerRadius)]);
        if (Has(Twist.Rows))
            for (var i = 1; i <= SpotsPerRowSide; i++)
                ways.AddRange([Vector3.UnitX * i * DistanceBetweenSpots, -Vector3.UnitX * i * DistanceBetweenSpots]);
        return ways;

        static Vector3 Way(float turn, float length) => new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn)) * length;
    }

    private void BeginStage()
    {
        _stage++;
        _isNew = true;
        _toCome = _stage == Stages ? 1 : FewestMonsters + MonstersPerStage * _stage;
        HoldWave(SecondsBetweenStages);
        Match.Tell(new StartStage { stage = _stage });
        Match.TellScore();
    }

    private void HoldWave(double seconds)
    {
        _comesAt = Match.Now + seconds;
        _splashesAt = _comesAt + SecondsBeforeSplash;
    }

    private void Come()
    {
        if (_isNew && _stage == Stages)
            Match.Talk.Announce(isHard ? HardBossComes : BossComes, "danger");
        else if (_isNew && New != Twist.None)
            Match.Talk.Announce(New == Twist.Quick && IsTough ? QuickAndTough : new Text($"Server_KitchenWars_{New}"));
        _comesAt = Match.Now + (Has(Twist.Pairs) && _toCome % 2 == 0 ? 0 : SecondsBetweenMonsters);
        if (_stage == Stages && _isNew)
        {
            _boss = Spawn(BossKind, (int)(BossHealth * strength), BossSpeed);
            Trick.IsAngry = isHard;
        }
        else if (Has(Twist.Quick))
            Equip(Spawn(Kind, (int)(MonsterHealthInWaves * strength / 2), QuickMonsterSpeed));
        else
            Equip(Spawn(Kind, (int)(MonsterHealthInWaves * strength)));
        _toCome--;
        if (!_isNew)
            return;
        _isNew = false;
        if (_stage == 1)
            Match.Talk.TakeBackBriefing(); // it told how to play, and nothing may cover them
        Match.TellScore();
    }

    /// <summary>One look tells what a monster can do.</summary>
    private void Equip(Fighter monster)
    {
        if (IsTough)
            Match.Things.Buffs.Give(monster, BuffRows.Tough);
        if (Has(Twist.Quick))
            Match.Things.Buffs.Give(monster, BuffRows.Quick);
        if (Has(Twist.Bursts))
            Match.Things.Buffs.Give(monster, BuffRows.Fuse);
        Match.Update(monster);
    }

    private void ClearStage()
    {
        Match.Talk.Announce(Cleared, "well_done");
        SavePower();
        ZombieGauge = Math.Min(FullGauge, ZombieGauge + GaugePerStage);
        foreach (var person in Match.People)
        {
            Refresh(person, PartHealedPerStage);
            person.Score.Progress++;
            TellProgress(person, NoOffer, isLevelUp: person.Score.Progress % StagesPerLevel == 0);
        }
        _offersAt = Match.Now + SecondsBeforeOffer;
        BeginStage();
    }

    /// <summary>In a message of its own: an offer that comes with a new level keeps players waiting.</summary>
    private void OfferBonuses()
    {
        _offersAt = double.PositiveInfinity;
        foreach (var person in Match.People)
            TellProgress(person, PveBonuses.Offer(person), isLevelUp: false);
    }

    private void TellProgress(Fighter person, int[] buffs, bool isLevelUp) =>
        person.Edge?.Send(
            new ClearStage
            {
                level = 1 + person.Score.Progress / StagesPerLevel,
                exp = 100 * (person.Score.Progress % StagesPerLevel) / StagesPerLevel,
                isLevelUp = isLevelUp,
                zombieGauge = ZombieGauge,
                buff_1 = buffs[0],
                buff_2 = buffs[1],
                buff_3 = buffs[2],
                reward_1 = person.Score.Progress,
                reward_2 = GoldOf(person),
                reward_3 = ExperienceOf(person),
            }
        );

    private static int KindOf(int chapter) => FirstPveMonster + 2 * chapter;

    /// <summary>What the waves so far are worth, also to a player who loses to the next one.</summary>
    private int ExperienceOf(Fighter fighter) => (int)(worth * (30 + 40 * fighter.Score.Progress + (fighter.HasWon ? 70 : 0)));

    private int GoldOf(Fighter fighter) => PveBonuses.Enrich(fighter, 2 * ExperienceOf(fighter));
}

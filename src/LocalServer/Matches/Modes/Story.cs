using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Somebody asks the players for help, and leads them through the chapters of an episode while zombies get in their way.</summary>
/// <param name="strength">1 is easy.</param>
internal sealed partial class Story(Match match, Episode episode, float strength) : MonsterFight(match)
{
    private const int StoryPointsForVictory = 40;

    private const int BossHealth = 2500,
        BossHealthPerEpisode = 400,
        ZombieDamage = 11;

    // In percent of a player's health
    private const int BossSplashPercent = 16,
        BurstPercent = 12;

    /// <summary>A dizzy boss takes so many times the damage, any other boss and all bots that part of it.</summary>
    private const int DizzyBossFactor = 2,
        BossDivisor = 3,
        BotDivisor = 2;

    private const int StraysAtOnce = 2,
        ZombiesAtOnceInFight = 4;

    /// <summary>How often the bots help a fallen player up.</summary>
    private const int HelpsPerChapter = 3,
        HelpsPerHardChapter = 2;

    // In blocks
    private const int ClearingAroundHost = 4;
    private const float DistanceToTalk = 4.5f,
        DistanceToHost = 6,
        WalkToHost = 13,
        PointerAboveBoss = 1.5f;

    /// <summary>How much of their health the players get back with each chapter.</summary>
    private const float HealthPartPerChapter = 0.5f;

    private const double SecondsPerLine = 5.5,
        SecondsBeforeTalk = 2,
        SecondsBeforeFirstZombie = 3,
        SecondsBetweenStrays = 5,
        SecondsBetweenZombiesInFight = 1.2,
        SecondsUntilBossStrikesFromAfar = 5,
        SecondsToPay = 12;

    private static readonly Text AllDown = new("Server_Story_AllDown");
    private static readonly Text TooOften = new("Server_Story_TooOften");
    private static readonly Text Souls = new("Server_Story_Souls");

    private static readonly Text DodgeHim = new("Server_Story_Dodge");
    private static readonly Text MindTheMarks = new("Server_Story_Marks");
    private static readonly Text HeIsDizzy = new("Server_Story_Dizzy");

    private readonly Splashes _splashes = new(match);
    private TUnit _host = new();
    private Finds? _finds;
    private Fighter? _boss;
    private bool _hasBeenDizzy,
        _hasBurst;
    private Text? _toldAdvice;
    private TUnit? _pointer;
    private int _introLine,
        _chapter,
        _done,
        _helpsLeft,
        _toldSecond;
    private double _goesOnAt,
        _comesAt,
        _beganAt;

    public override float Seconds => 600;
    public override bool SellsRevivals => true;

    /// <summary>Small talk would drown the host's lines.</summary>
    public override bool IsQuiet => true;

    /// <summary>The host says it himself.</summary>
    public override string? Explanation => null;

    protected override double Nap => 15;

    private BossTrick Trick => field ??= episode.MakeTrick(Match, _splashes, IsHard);
    private bool IsHard => strength > 1;
    private bool IsInIntro => _chapter < 0;
    private bool IsTold => _chapter == episode.Chapters.Length;
    private bool IsLast => _chapter == episode.Chapters.Length - 1;

    /// <summary>Whoever has just been met stands there, and zombies go for him.</summary>
    private bool IsDefence => !IsTold && _chapter > 0 && episode.Chapters[_chapter - 1].Errand == Errand.Meet;
    private Vector3 HostPlace => new(_host.posX, _host.posY, _host.posZ);

    private IEnumerable<Fighter> FallenPlayers => Match.People.Where(static person => person is { Owner: not null, Unit.dead: true });

    /// <summary>When no player stands and nobody comes, they may still think that long about paying to get up.</summary>
    private double SecondsToLoss =>
        FallenPlayers.Select(static person => person.RisesAt).DefaultIfEmpty().Max() - Match.Now - Nap + SecondsToPay;

    private bool IsLost => FallenPlayers.Any() && !Match.HasRunningPlayer && _helper == null && SecondsToLoss <= 0;

    private int BossPercent => _boss is { } boss ? (int)Math.Ceiling(100f * boss.Unit.hp / boss.Unit.maxHP) : 0;

    /// <summary>What to do about the boss at this moment.</summary>
    private Text? Advice
    {
        get
        {
            if (_boss is not { Unit.dead: false })
                return null;
            if (Trick.IsDizzy(_boss))
                return HeIsDizzy;
            return _splashes.AreComing ? MindTheMarks : DodgeHim;
        }
    }

    public override void Prepare()
    {
        _chapter = -1;
        _introLine = 0;
        _hasBurst = false;
        _boss = null;
        _host = new TUnit
        {
            dataID = episode.Host,
            name = episode.HostName,
            teamTag = Humans, // allies are named, and marked on the mini-map
            hp = 1,
            maxHP = 1,
        };
        BringHost(Match.Plan.Starts[0] + Ahead * DistanceToHost, -Ahead);
    }

    public override void Begin()
    {
        base.Begin();
        _goesOnAt = Match.Now;
        Film(Arrival);
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        CountDown();
        HelpUp();
        if (IsInIntro)
            TellIntro();
        else if (!IsTold)
            Play(episode.Chapters[_chapter]);
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Unit.dead)
        {
            if (reader == _fallen)
                goal.Headline(Coming, _helper!.Unit.name, _helpsLeft - 1);
            else if (Match.HasRunningPlayer)
                goal.Headline(Match.KnockedOut, SecondsIn(reader.RisesAt - Match.Now));
            else
                goal.Headline(AllDown, SecondsIn(SecondsToLoss));
            goal.Objective(isDone: false, Souls, reader.Owner!.Balance(CurrencyType.RED_SOUL));
            return;
        }
        goal.Headline(Advice ?? episode.Aim);
        if (IsInIntro || IsTold)
            return;
        var chapter = episode.Chapters[_chapter];
        goal.Objective(isDone: false, episode.TaskOf(_chapter), chapter.Errand == Errand.Boss ? BossPercent : _done, chapter.Count);
    }

    /// <summary>The last line is heard out first.</summary>
    public override int? FindWinner()
    {
        if (IsTold)
            return _scene == null || Match.Now >= _goesOnAt ? Humans : null;
        return IsLost ? Zombies : null;
    }

    /// <summary>The bots may still stand.</summary>
    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        winnerTeam == Zombies && !Match.IsTimeUp ? TooOften.In(language) : base.WhyEnded(reader, winnerTeam, language);

    public override int DamageOf(Fighter attacker)
    {
        if (!attacker.IsPerson)
            return (int)(ZombieDamage * strength);
        if (attacker is { Owner: null, Foe: { } foe } && IsLeftToPlayers(foe))
            return 1;
        return PveBonuses.Sharpen(attacker, Armoury.AttackOf(attacker.Weapon)) / (attacker.Owner == null ? BotDivisor : 1);
    }

    /// <summary>Bots never step back from a fight, so it hurts them less.</summary>
    public override int Soften(Fighter target, int damage)
    {
        damage = base.Soften(target, damage);
        if (target == _boss)
            return Trick.IsDizzy(target) ? damage * DizzyBossFactor : Math.Max(1, damage / BossDivisor);
        return target is { IsPerson: true, Owner: null } ? damage / BotDivisor : damage;
    }

    public override bool Steer(Fighter fighter, float seconds)
    {
        if (_scene is Entrance or Thanks || fighter == _boss && Match.Now < _fightsAt)
            return Hold(fighter);
        if (fighter != _boss)
            return fighter.IsPerson && SteerMate(fighter, seconds);
        fighter.Foe = Quarry;
        return Trick.Steer(fighter, isImpatient: Match.Now > Math.Max(fighter.ReadyAt, _fightsAt) + SecondsUntilBossStrikesFromAfar);
    }

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        base.HandleHit(attacker, target);
        if (!attacker.IsPerson)
        {
            Worry(target);
            return;
        }
        if (Match.Nearest(Living(Humans), target.Place) != attacker)
            attacker.Score.Rescues++;
        if (target == _boss && target.Unit.dead)
            _splashes.Clear(); // he is not to win after his fall
        else if (IsHard && target is { Unit.dead: true, IsPerson: false })
            BurstAt(target.Place);
        if (target.Unit.dead && !IsInIntro && !IsTold && episode.Chapters[_chapter].Errand == Errand.Fight)
            _done++;
    }

    public override void HandleRisen(Fighter fighter)
    {
        base.HandleRisen(fighter);
        Match.TellScore();
    }

    public override (int, int, int) ColumnsOf(Fighter fighter) => (fighter.Score.Kills, fighter.Score.Damage, fighter.Score.Rescues);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        game.endGameState = winnerTeam == Humans ? Won : Lost;
        game.gotEXP = 30 + 40 * Math.Max(0, _chapter) + Math.Min(fighter.Score.Kills, 20) + (fighter.HasWon ? 70 : 0);
        game.gotGameMoney = PveBonuses.Enrich(fighter, 2 * game.gotEXP);
        if (fighter.HasWon)
            game.rewards.Add(new TItem { dataID = ItemIDs.STORY_POINT, count = StoryPointsForVictory });
    }

    protected override void Fell(Fighter person)
    {
        base.Fell(person);
        HelpUp(); // so that he reads at once who comes
        Match.OfferRevival(person);
    }

    /// <summary>A mate says what that means, the first time.</summary>
    private void BurstAt(Vector3 place)
    {
        _splashes.AimAt(place, Spot.Small);
        if (!_hasBurst)
            Chime(Bursts);
        _hasBurst = true;
    }

    /// <summary>The fallen read how much longer they lie there.</summary>
    private void CountDown()
    {
        if ((int)Match.Now == _toldSecond || !FallenPlayers.Any())
            return;
        _toldSecond = (int)Match.Now;
        Match.TellScore();
    }

    private static int SecondsIn(double seconds) => (int)Math.Ceiling(Math.Max(0, seconds));

    private void TellIntro()
    {
        var isSkipped = _scene == null;
        if (Match.Now < _goesOnAt && !isSkipped)
            return;
        if (_introLine < Episode.IntroLines)
        {
            _introLine = isSkipped ? Episode.IntroLines : _introLine + 1; // the last line says what to do
            Speak($"Intro_{_introLine}");
            return;
        }
        if (!isSkipped)
            EndCutScene();
        BeginChapter();
    }

    /// <param name="view">Where he looks.</param>
    private void BringHost(Vector3 wish, Vector3 view)
    {
        var place = Match.Plan.Free.MinBy(free => Vector3.DistanceSquared(free, wish));
        (_host.posX, _host.posY, _host.posZ) = (place.X, place.Y, place.Z);
        (_host.dirX, _host.dirZ) = (view.X, view.Z);
        Match.Put(_host);
    }

    /// <summary>So far from all players that they have to go there.</summary>
    private Vector3 FindWaitingPlace()
    {
        var players = Match.People.Where(static person => person.Owner != null).Select(static person => person.Place).ToArray();
        return Match
            .Plan.FindClearings(1, ClearingAroundHost)
            .MinBy(place => MathF.Abs(players.Min(player => Vector3.Distance(player, place)) - WalkToHost));
    }

    /// <summary>Has an arrow hang over that place, and over no other.</summary>
    private void Point(Vector3? place)
    {
        if (_pointer != null)
            Match.TakeAway(_pointer);
        _pointer = place == null ? null : Match.Put(UnitRows.Pointer, place.Value);
    }

    private void Speak(string line)
    {
        Match.Brief(episode.Line(line), episode.Portrait);
        _goesOnAt = Match.Now + SecondsPerLine;
    }

    private void BeginChapter()
    {
        _chapter++;
        _done = 0;
        _boss = null;
        _helpsLeft = IsHard ? HelpsPerHardChapter : HelpsPerChapter;
        _splashes.Clear();
        _stones.Clear();
        (_beganAt, _comesAt) = (Match.Now, Match.Now + SecondsBeforeFirstZombie);
        Point(null);
        if (!IsDefence)
            Match.TakeAway(_host); // he would be in the way
        if (IsTold)
            GiveThanks();
        else
            SetUp(episode.Chapters[_chapter]);
        Match.TellScore();
    }

    private void SetUp(Chapter chapter)
    {
        switch (chapter.Errand)
        {
            case Errand.Meet:
                var place = FindWaitingPlace();
                if (IsLast && LeaderNear(place) is { } winner)
                    place = winner.Place + winner.View * DistanceToHost; // who has beaten the boss does not look for an errand
                BringHost(place, (LeaderNear(place)?.Place ?? default) - place);
                Point(HostPlace);
                break;
            case Errand.Collect:
                _finds = new Finds(Match, chapter.Thing, botPause: double.PositiveInfinity);
                _finds.Scatter(chapter.Count, chapter.AtOnce);
                break;
            case Errand.Fight:
                Chime(Ready);
                break;
            case Errand.Boss:
                BringBoss();
                break;
        }
    }

    private void Play(Chapter chapter)
    {
        if (_scene != null)
        {
            if (Match.Now >= _goesOnAt)
                EndCutScene();
            return;
        }
        BringZombies(chapter);
        StrikeWithBoss();
        if (HasAdvanced(chapter.Errand))
        {
            _done++;
            Match.TellScore();
        }
        if (_done < chapter.Count)
            return;
        Speak($"Chapter_{_chapter + 1}");
        foreach (var person in Match.People)
            Refresh(person, HealthPartPerChapter);
        BeginChapter();
    }

    /// <summary>Bots do not dodge, so it hurts them less, and he is not content with hitting them.</summary>
    private void StrikeWithBoss()
    {
        foreach (var person in _splashes.Land().Keys)
        {
            if (person.Owner != null)
                Trick.HandleHit();
            Crush(person, (_boss == null ? BurstPercent : BossSplashPercent * strength) / (person.Owner == null ? BotDivisor : 1));
        }
        if (_boss == null)
            return;
        _stones.Step();
        if (!Trick.IsAngry && BossPercent is > 0 and <= 50)
        {
            Trick.IsAngry = true;
            Match.Say(_boss, "", episode.BossCry);
        }
        if (Trick.IsDizzy(_boss) != (_pointer != null))
            Point(_pointer == null ? _boss.Place + Vector3.UnitY * PointerAboveBoss : null);
        if (Trick.ShowStars() && !_hasBeenDizzy)
        {
            _hasBeenDizzy = true;
            Chime(HitHim);
        }
        if (Advice == _toldAdvice)
            return;
        _toldAdvice = Advice;
        Match.TellScore();
    }

    private bool HasAdvanced(Errand errand) =>
        errand switch
        {
            Errand.Collect => _finds!.Take(Living(Humans)) != null,
            Errand.Boss => !Match.Fighters.Contains(_boss!), // he has faded away
            Errand.Meet when IsLast && Match.Now >= _beganAt + SecondsPerLine => true,
            Errand.Meet => Match.Now >= _beganAt + SecondsBeforeTalk
                && Living(Humans).Any(person => person.Owner != null && Vector3.Distance(person.Place, HostPlace) < DistanceToTalk),
            _ => false, // a fight advances with each zombie that falls
        };

    private void BringZombies(Chapter chapter)
    {
        if (Match.Now < _comesAt)
            return;
        var isHorde = chapter.Errand == Errand.Fight;
        _comesAt = Match.Now + (isHorde ? SecondsBetweenZombiesInFight : SecondsBetweenStrays);
        if (Monsters.Count() < Math.Min(CrowdOf(chapter.Errand), isHorde ? chapter.Count - _done : StraysAtOnce))
            Spawn(PickKind(), MonsterHealth);
    }

    private int PickKind()
    {
        var kind = FirstZombie + ServerRandom.Current.Next(ZombieKinds);
        return kind == episode.Double ? FirstZombie + ZombieKinds : kind;
    }

    /// <summary>How many zombies are kept about. A boss comes alone, or he is lost in the heap; the way to the host is a breather.</summary>
    private static int CrowdOf(Errand errand) =>
        errand switch
        {
            Errand.Fight => ZombiesAtOnceInFight,
            Errand.Collect => StraysAtOnce,
            _ => 0,
        };
}

using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>The host asks the players for help, and leads them through the chapters of an episode while zombies get in their way.</summary>
internal sealed partial class Story : MonsterFight
{
    private const int StoryPointsForVictory = 40;

    /// <summary>Of experience, for zombies beaten and for damage, most of which a boss takes.</summary>
    private const int DamagePerPoint = 100,
        MostPointsForDeeds = 40;

    private const int ZombieDamage = 11; // a tenth of a player's health in a hard story

    // In percent of a player's health
    private const int BossSplashPercent = 16,
        BurstPercent = 12;

    /// <summary>A dizzy boss takes so many times the damage, any other boss and all bots that part of it.</summary>
    private const int DizzyBossFactor = 2,
        BossDivisor = 3,
        BotDivisor = 2;

    /// <summary>How often the bots help a fallen player up.</summary>
    private const int HelpsPerChapter = 3,
        HelpsPerHardChapter = 2;

    // In blocks
    private const int ClearingAroundHost = 4;
    private const float DistanceToTalk = 4.5f, // with 3, players who stand before the host are not heard
        WalkToHost = 13,
        LastWalkToHost = 20, // with the prize, and nobody in the way any more
        DetourToBeSeen = 2,
        DetourToClearing = 6,
        DetourRoundThings = 6,
        DistanceToDefendHost = 3,
        DistanceToLeaveHost = 10,
        GapAroundHost = 2;

    /// <summary>How much of their health the players get back with each chapter.</summary>
    private const float HealthPartPerChapter = 0.5f;

    private const double SecondsPerLine = 5.5,
        SecondsBeforeTalk = 2,
        SecondsToBringPrize = 30, // then the host has fetched it
        SecondsToPay = 12;

    private static readonly Text AllDown = new("Server_Story_AllDown");
    private static readonly Text TooOften = new("Server_Story_TooOften");
    private static readonly Text NextEpisode = new("Server_Story_Next");
    private static readonly Text Souls = new("Server_Story_Souls");

    private static readonly Text Coming = new("Server_Story_Coming");
    private static readonly Text FriendIsThere = new("Server_Story_FriendIsThere");
    private static readonly Text HelpUp = new("Server_Story_HelpUp");
    private static readonly Text Ready = new("Server_Story_Mate_Ready");
    private static readonly Text Bursts = new("Server_Story_Mate_Bursts");
    private static readonly Text HitBoss = new("Server_Story_Mate_HitBoss");

    private readonly Episode _episode;

    /// <summary>1 is easy.</summary>
    private readonly float _strength;

    private readonly Splashes _splashes;
    private readonly Pointer _pointer;
    private readonly CutScenes _scenes;
    private readonly StoryBoss _boss;
    private readonly StoryMates _mates;
    private readonly StoryZombies _zombies;
    private readonly StoryStage _stage;
    private StoryHost _host;
    private Finds? _finds;
    private bool _hasBurst;
    private int _introLine,
        _chapter,
        _done,
        _toldSecond;
    private double _goesOnAt,
        _beganAt;

    public Story(Match match, Episode episode, float strength)
        : base(match)
    {
        (_episode, _strength) = (episode, strength);
        _splashes = new Splashes(match);
        _pointer = new Pointer(match);
        _scenes = new CutScenes(match, episode.Portrait);
        _boss = new StoryBoss(match, episode, _splashes, _pointer, IsHard);
        _mates = new StoryMates(match, _splashes, _boss);
        _zombies = new StoryZombies(match, episode, _mates);
        _stage = new StoryStage(match, _boss);
        _host = new StoryHost(match, episode);
    }

    public override float Seconds => 600;
    public override bool SellsRevivals => true;

    /// <summary>The clock runs on while the host gives thanks.</summary>
    public override int WinnerAtTheEnd => IsTold ? Humans : base.WinnerAtTheEnd;

    /// <summary>Small talk would drown the host's lines.</summary>
    public override bool IsQuiet => true;

    /// <summary>The host's own lines explain it.</summary>
    public override string? Explanation => null;

    protected override double Nap => 15;

    private bool IsHard => _strength > 1;
    private bool IsInIntro => _chapter < 0;
    private bool IsTold => _chapter == _episode.Chapters.Length;
    private bool IsLast => _chapter == _episode.Chapters.Length - 1;

    /// <summary>The host has just been met and stands there, and zombies attack.</summary>
    private bool IsDefence => !IsTold && _chapter > 0 && _episode.Chapters[_chapter - 1].Errand == Errand.Meet;

    /// <summary>The friends of a player who walks off go on defending the host.</summary>
    private bool IsHostLeft =>
        IsDefence && _mates.LeaderNear(_host.Place) is { } player && Vector3.Distance(player.Place, _host.Place) > DistanceToLeaveHost;

    /// <summary>Without those who get up just now.</summary>
    private IEnumerable<Fighter> FallenPlayers =>
        Match.People.Where(person => person is { Owner: not null, Unit.dead: true } && person.RisesAt > Match.Now);

    /// <summary>When nobody gets up in time and no bot comes to help, they may still think that long about paying to get up.</summary>
    private double SecondsToLoss =>
        FallenPlayers.Select(static person => person.RisesAt).DefaultIfEmpty().Max() - Match.Now - Nap + SecondsToPay;

    /// <summary>
    /// A bot that helps one player up saves them all, also one that has yet to get up itself; and so does a player who gets up before they lose.
    /// </summary>
    private bool IsHopeless =>
        FallenPlayers.Any()
        && !Match.HasRunningPlayer
        && _mates.Helper == null
        && !Match.People.Any(person =>
            person.Unit.dead && (person.Owner != null || _mates.HelpsLeft > 0) && person.RisesAt < Match.Now + SecondsToLoss
        );

    private bool IsLost => IsHopeless && SecondsToLoss <= 0;

    public override void Prepare()
    {
        foreach (var mate in Match.People)
            if (mate.Owner == null && mate.Unit.clothes is { } clothes && clothes.hat?.dataID == _episode.StolenHat)
                clothes.hat = null; // there is only one of it
        _chapter = -1;
        _introLine = 0;
        _hasBurst = false;
        _boss.Clear();
        _host = new StoryHost(Match, _episode);
        _stage.Welcome(_host);
    }

    public override void Begin()
    {
        base.Begin();
        _goesOnAt = Match.Now;
        _stage.Gather(_host);
        _scenes.Begin(Arrival);
    }

    public override void Remind(Fighter fighter) => _scenes.Remind(fighter);

    public override void Step(float seconds)
    {
        base.Step(seconds);
        CountDown();
        _mates.HelpUp(FallenPlayers);
        if (IsInIntro)
            TellIntro();
        else if (!IsTold)
            Play(_episode.Chapters[_chapter]);
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Unit.dead)
        {
            if (reader == _mates.Fallen && _mates.Friend is { } friend)
                goal.Headline(FriendIsThere, friend.Name);
            else if (reader == _mates.Fallen)
                goal.Headline(Coming, _mates.Helper!.Name, _mates.HelpsLeft - 1);
            else if (IsHopeless)
                goal.Headline(AllDown, SecondsIn(SecondsToLoss));
            else
                goal.Headline(Match.KnockedOut, SecondsIn(reader.RisesAt - Match.Now));
            goal.Objective(isDone: false, Souls, reader.Owner!.Balance(CurrencyType.RED_SOUL));
            return;
        }
        if (_mates.Fallen is { Unit.dead: true } fallen)
            goal.Headline(HelpUp, fallen.Name);
        else
            goal.Headline(_boss.Advice ?? _episode.Aim);
        if (IsInIntro || IsTold)
            return;
        var chapter = _episode.Chapters[_chapter];
        goal.Objective(isDone: false, _episode.TaskOf(_chapter), chapter.Errand == Errand.Boss ? _boss.Percent : _done, chapter.Count);
    }

    /// <summary>The last line is heard out first.</summary>
    public override int? FindWinner()
    {
        if (IsTold)
            return _scenes.Camera == null || Match.Now >= _goesOnAt ? Humans : null;
        return IsLost ? Zombies : null;
    }

    /// <summary>The bots may still stand.</summary>
    public override string WhyEnded(Fighter reader, int winnerTeam, string language)
    {
        if (winnerTeam == Zombies)
            return Match.IsTimeUp ? base.WhyEnded(reader, winnerTeam, language) : TooOften.In(language);
        return !IsHard && Text.Find($"Map_{Match.Record.mode + 1}_Name") is { } next ? NextEpisode.In(language, [next]) : "";
    }

    public override void HandleResultShown() => RecallReason();

    public override int DamageOf(Fighter attacker)
    {
        if (!attacker.IsPerson)
            return (int)(ZombieDamage * _strength);
        if (attacker is { Owner: null, Foe: { } foe } && foe != _boss.Fighter && _zombies.IsLeftToPlayers(foe))
            return 1;
        return PveBonuses.Sharpen(attacker, Armoury.AttackOf(attacker.Weapon)) / (attacker.Owner == null ? BotDivisor : 1);
    }

    /// <summary>Bots never step back from a fight, so it hurts them less.</summary>
    public override int Soften(Fighter target, int damage)
    {
        damage = base.Soften(target, damage);
        if (target == _boss.Fighter)
            return _boss.IsDizzy ? damage * DizzyBossFactor : Math.Max(1, damage / BossDivisor);
        return target is { IsPerson: true, Owner: null } ? damage / BotDivisor : damage;
    }

    /// <summary>
    /// Half of the zombies go for the players, and the others for the bots or for a host who is to be defended.
    /// </summary>
    public override bool Hunts(Fighter fighter, Fighter foe)
    {
        if (fighter == _boss.Fighter)
            return foe == _boss.Prey;
        if (fighter.IsPerson)
            return _mates.Hunts(fighter, foe) || IsHostLeft && fighter != _mates.Helper;
        if (IsDefence && !StoryZombies.IsAfterPlayers(fighter))
            return Vector3.Distance(foe.Place, fighter.Place) < DistanceToDefendHost;
        return foe.Owner != null || !StoryZombies.IsAfterPlayers(fighter) || _mates.LeaderNear(fighter.Place) == null;
    }

    /// <summary>Zombies without a foe stand round the host.</summary>
    public override Vector3? AimOf(Fighter fighter) =>
        fighter.IsPerson ? _mates.AimOf(fighter) : _host.Place - fighter.WayTo(_host.Place) * GapAroundHost;

    public override bool Steer(Fighter fighter, float seconds)
    {
        if (_scenes.Camera != null || fighter == _boss.Fighter && _boss.IsWaiting)
            return Hold(fighter);
        if (fighter == _boss.Fighter)
            return _boss.Steer();
        return fighter.IsPerson && _mates.Steer(fighter, seconds);
    }

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        base.HandleHit(attacker, target);
        if (!attacker.IsPerson)
        {
            _mates.Worry(target);
            return;
        }
        if (target is { Unit.dead: true, Foe: { } prey } && prey != attacker)
            attacker.Score.Rescues++;
        if (target == _boss.Fighter && target.Unit.dead)
            _splashes.Clear(); // the boss is not to win after its fall
        else if (IsHard && target is { Unit.dead: true, IsPerson: false })
            BurstAt(target.Place);
        if (target.Unit.dead && !IsInIntro && !IsTold && _episode.Chapters[_chapter].Errand == Errand.Fight)
            _done++;
    }

    /// <summary>Stays where somebody has helped, also with the fight out of view.</summary>
    public override void HandleRisen(Fighter fighter) => Match.TellScore();

    /// <summary>Clients show what a companion has done only beside a crown.</summary>
    public override bool SharesCrown => true;

    public override (int, int, int) ColumnsOf(Fighter fighter, int side) =>
        (fighter.Score.Kills, fighter.Score.Damage, fighter.Score.Rescues);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        game.endGameState = winnerTeam == Humans ? Won : Lost;
        game.gotEXP =
            30
            + 40 * Math.Max(0, _chapter)
            + Math.Min(fighter.Score.Kills + fighter.Score.Damage / DamagePerPoint, MostPointsForDeeds)
            + (fighter.HasWon ? 70 : 0);
        game.gotGameMoney = PveBonuses.Enrich(fighter, 2 * game.gotEXP);
        if (fighter.HasWon)
            game.rewards.Add(new TItem { dataID = ItemIDs.STORY_POINT, count = StoryPointsForVictory });
    }

    protected override void Fell(Fighter person)
    {
        base.Fell(person);
        if (person.Owner != null && Match.People.Any(friend => friend.Owner != null && friend != person))
            person.Unit.rescueDelay = StoryMates.SecondsToHelp;
        _mates.HelpUp(FallenPlayers); // so that the player reads at once who comes
        Match.OfferRevival(person);
    }

    /// <summary>A mate says what that means, the first time.</summary>
    private void BurstAt(Vector3 place)
    {
        _splashes.AimAt(place, Spot.Small);
        if (!_hasBurst)
            _mates.Chime(Bursts);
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
        var isSkipped = _scenes.Camera == null;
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

    /// <summary>
    /// So far from all players that they have to go there, before their eyes, with room around and nothing in between, if there is such a place.
    /// </summary>
    private Vector3 FindWaitingPlace()
    {
        var players = Match.People.Where(static person => person.Owner != null).ToArray();
        var walk = IsLast ? LastWalkToHost : WalkToHost;
        var clearings = Match.Plan.FindClearings(1, ClearingAroundHost).ToHashSet();
        return Match.Plan.Free.MinBy(place =>
            MathF.Abs(players.Min(player => Vector3.Distance(player.Place, place)) - walk)
            - DetourToBeSeen * players.Max(player => Vector3.Dot(player.View, player.WayTo(place)))
            - (clearings.Contains(place) ? DetourToClearing : 0)
            - (Array.TrueForAll(players, player => Match.Plan.IsOpen(player.Place, place)) ? DetourRoundThings : 0)
        );
    }

    private void Speak(string line)
    {
        Match.Talk.Brief(_episode.Line(line), _episode.Portrait);
        _goesOnAt = Match.Now + SecondsPerLine;
    }

    private void BeginChapter()
    {
        _chapter++;
        _done = 0;
        _boss.Clear();
        _mates.HelpsLeft = IsHard ? HelpsPerHardChapter : HelpsPerChapter;
        _splashes.Clear();
        _beganAt = Match.Now;
        _zombies.Wait();
        _pointer.Hide();
        if (!IsDefence)
            _host.Leave(); // players would run into the host
        if (IsLast && _episode.StolenHat > 0)
            PutOnLeader(new TItem { dataID = _episode.StolenHat });
        if (IsTold)
            GiveThanks();
        else
            SetUp(_episode.Chapters[_chapter]);
        Match.TellScore();
    }

    /// <summary>The players bring the stolen hat back on the head of one of them.</summary>
    private void PutOnLeader(TItem? hat)
    {
        if (Match.People.FirstOrDefault(static person => person.Owner != null) is not { } leader)
            return;
        leader.Unit.clothes?.hat = hat ?? leader.Hat;
        Match.Update(leader);
    }

    private void SetUp(Chapter chapter)
    {
        switch (chapter.Errand)
        {
            case Errand.Meet:
                var place = FindWaitingPlace();
                _host.Come(place, (_mates.LeaderNear(place)?.Place ?? default) - place);
                _pointer.Show(_host.Place);
                break;
            case Errand.Collect:
                _finds = new Finds(Match, chapter.Thing, botPause: double.PositiveInfinity);
                _finds.Scatter(chapter.Count, chapter.AtOnce);
                break;
            case Errand.Fight:
                _mates.Chime(Ready);
                break;
            case Errand.Boss:
                BringBoss();
                break;
        }
    }

    private void Play(Chapter chapter)
    {
        if (_scenes.Camera != null)
        {
            if (Match.Now >= _goesOnAt)
                EndCutScene();
            return;
        }
        if (_zombies.Next(chapter.Errand, chapter.Count - _done, Monsters.Count()) is { } kind)
            Spawn(kind, MonsterHealth);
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

    /// <summary>A boss is not content with hitting bots.</summary>
    private void StrikeWithBoss()
    {
        foreach (var person in _splashes.Land().Keys)
        {
            if (person.Owner != null)
                _boss.Trick.HandleHit();
            Crush(person, PercentFor(isBot: person.Owner == null));
        }
        if (_boss.Step())
            _mates.Chime(HitBoss);
    }

    /// <summary>Of the health. A hard boss would soon have no bots left.</summary>
    private float PercentFor(bool isBot) =>
        _boss.Fighter == null ? BurstPercent / (isBot ? BotDivisor : 1f) : BossSplashPercent * (isBot ? 1 : _strength);

    private bool HasAdvanced(Errand errand) =>
        errand switch
        {
            Errand.Collect => _finds!.Take(Living(Humans)) != null,
            Errand.Boss => !Match.Fighters.Contains(_boss.Fighter!), // it has faded away
            Errand.Meet when IsLast && Match.Now >= _beganAt + SecondsToBringPrize => true,
            Errand.Meet => Match.Now >= _beganAt + SecondsBeforeTalk
                && Living(Humans).Any(person => person.Owner != null && Vector3.Distance(person.Place, _host.Place) < DistanceToTalk),
            _ => false, // a fight advances with each zombie that falls
        };
}

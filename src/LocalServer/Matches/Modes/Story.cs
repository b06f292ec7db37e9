using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Somebody asks the players for help, and leads them through the chapters of an episode while zombies get in their way.</summary>
/// <param name="strength">1 is easy.</param>
internal sealed class Story(Match match, Episode episode, float strength) : MonsterFight(match)
{
    private const int StoryPoints = 40,
        BossHealth = 550,
        Bite = 5,
        BossBlow = 9,
        DizzyWeakness = 3,
        BotWeakness = 3,
        Strays = 3,
        Horde = 5;
    private const float TalkingDistance = 4.5f,
        HostDistance = 6,
        Flank = 3.5f,
        Gap = 2,
        Elbowroom = 2.5f,
        Guarding = 7;
    private const double LineSeconds = 5.5,
        StrayPause = 5,
        HordePause = 1.2,
        SecondsToPay = 12;

    /// <summary>The map's cut scene, which runs during the first lines.</summary>
    private const string Arrival = "Arrival";

    private static readonly Text AllDown = new("Server_Story_AllDown");
    private static readonly Text Souls = new("Server_Story_Souls");

    private static readonly Text Struck = new("Server_Story_Struck");

    private readonly HashSet<Fighter> _watching = [];
    private readonly Splashes _splashes = new(match);
    private TUnit _host = new();
    private Finds? _finds;
    private Fighter? _boss;
    private int _introLine,
        _chapter,
        _done,
        _toldSecond;
    private double _goesOnAt,
        _comesAt;

    public override float Seconds => 600;
    public override bool SellsRevivals => true;

    /// <summary>Small talk would drown the host's lines.</summary>
    public override bool IsQuiet => true;

    /// <summary>The host says it himself.</summary>
    public override string? Explanation => null;

    protected override double Nap => 15;

    private BossTrick Trick => field ??= episode.MakeTrick(Match, _splashes);
    private bool IsInIntro => _chapter < 0;
    private bool IsTold => _chapter == episode.Chapters.Length;
    private IEnumerable<Fighter> Bots => Living(Humans).Where(static person => person.Owner == null);
    private Vector3 HostPlace => new(_host.posX, _host.posY, _host.posZ);

    private IEnumerable<Fighter> FallenPlayers => Match.People.Where(static person => person is { Owner: not null, Unit.dead: true });

    /// <summary>When everybody lies there, the players may still think that long about paying to get up.</summary>
    private double SecondsToLoss =>
        FallenPlayers.Select(static person => person.RisesAt).DefaultIfEmpty().Max() - Match.Now - Nap + SecondsToPay;

    private bool IsLost => !Living(Humans).Any() && SecondsToLoss <= 0;

    public override void Prepare()
    {
        _chapter = -1;
        _introLine = 0;
        var start = Match.Plan.Starts[0];
        var wish = start + FacingAt(start) * HostDistance;
        var place = Match.Plan.Free.MinBy(free => Vector3.DistanceSquared(free, wish));
        _host = Match.Put(
            new TUnit
            {
                dataID = episode.Host,
                name = episode.HostName,
                teamTag = Humans, // allies are named, and marked on the mini-map
                posX = place.X,
                posY = place.Y,
                posZ = place.Z,
                dirX = start.X - place.X,
                dirZ = start.Z - place.Z,
                hp = 1,
                maxHP = 1,
            }
        );
    }

    public override void Begin()
    {
        base.Begin();
        _goesOnAt = Match.Now;
        _watching.UnionWith(Match.People.Where(static person => person.Owner != null));
        Match.Tell(new SetCamera { freeze = true, camera = Arrival });
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        CountDown();
        if (IsInIntro)
            TellIntro();
        else if (!IsTold)
            Play(episode.Chapters[_chapter]);
    }

    /// <summary>A player asks to skip the cut scene. It ends when all of them have.</summary>
    public override void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        if (touched.name != Arrival || !_watching.Remove(fighter))
            return;
        if (_watching.Count > 0)
            Match.Brief("System_Skip_Waiting", episode.Portrait, only: fighter);
        else
            EndCutScene();
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (reader.Unit.dead)
        {
            if (Living(Humans).Any())
                goal.Headline(Match.KnockedOut, SecondsIn(reader.RisesAt - Match.Now));
            else
                goal.Headline(AllDown, SecondsIn(SecondsToLoss));
            goal.Objective(isDone: false, Souls, reader.Owner!.Balance(CurrencyType.RED_SOUL));
            return;
        }
        goal.Headline(new Text($"Server_Story_{episode.Number}"));
        for (var i = Math.Max(0, _chapter - 1); i <= Math.Min(_chapter, episode.Chapters.Length - 1); i++)
        {
            var count = episode.Chapters[i].Count;
            goal.Objective(i < _chapter, episode.TaskOf(i), i < _chapter ? count : _done, count);
        }
    }

    /// <summary>The last line is heard out first.</summary>
    public override int? FindWinner()
    {
        if (IsTold)
            return Match.Now >= _goesOnAt ? Humans : null;
        return IsLost ? Zombies : null;
    }

    public override int DamageOf(Fighter attacker)
    {
        if (attacker.IsPerson)
            return PveBonuses.Sharpen(attacker, Armoury.AttackOf(attacker.Weapon)) / (attacker.Owner == null ? BotWeakness : 1);
        return (int)(Bite * strength * strength); // who plays the hard ones has far more health
    }

    public override int Soften(Fighter target, int damage) => base.Soften(target, damage) * (Trick.IsDizzy(target) ? DizzyWeakness : 1);

    public override bool Steer(Fighter fighter, float seconds) => fighter == _boss && Trick.Steer(fighter, PreyOf(fighter));

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        base.HandleHit(attacker, target);
        if (!attacker.IsPerson)
            return;
        if (Match.Nearest(Living(Humans), target.Place) != attacker)
            attacker.Score.Rescues++;
        if (target.Unit.dead && !IsInIntro && !IsTold && episode.Chapters[_chapter].Errand == Errand.Fight)
            _done++;
    }

    /// <summary>
    /// Half of the zombies go for the players, who fight them themselves: bots would only stand in their way. They deal with the others,
    /// each with his own. The boss goes for the players too, and all the bots help.
    /// </summary>
    public override Fighter? PreyOf(Fighter fighter)
    {
        if (!fighter.IsPerson)
            return (IsAfterPlayers(fighter) ? LeaderOf(fighter) : null) ?? base.PreyOf(fighter);
        if (LeaderOf(fighter) is not { } leader)
            return base.PreyOf(fighter);
        var others = Living(Zombies)
            .Where(foe => Vector3.Distance(foe.Place, leader.Place) < Guarding)
            .Where(foe => foe == _boss || !IsAfterPlayers(foe) && Match.Nearest(Bots, foe.Place) == fighter);
        return Match.Nearest(others, fighter.Place);
    }

    /// <summary>Bots walk to the left and right of their player: behind him they would stand before his camera. They stay while he only turns.</summary>
    public override Vector3? AimOf(Fighter fighter)
    {
        if (LeaderOf(fighter) is not { } leader)
            return null;
        if (Vector3.Distance(leader.Place, fighter.Place) is > Elbowroom and < Guarding)
            return fighter.Place;
        var number = Match.People.TakeWhile(person => person != fighter).Count(static person => person.Owner == null);
        var ahead = new Vector3(leader.Unit.dirX, 0, leader.Unit.dirZ);
        var side = new Vector3(ahead.Z, 0, -ahead.X) * (number % 2 == 0 ? 1 : -1);
        return leader.Place + side * (Flank + number / 2 * Gap) + ahead;
    }

    public override void HandleRisen(Fighter fighter) => Match.TellScore();

    public override (int, int, int) ColumnsOf(Fighter fighter) => (fighter.Score.Kills, fighter.Score.Damage, fighter.Score.Rescues);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        game.endGameState = winnerTeam == Humans ? Won : Lost;
        game.gotEXP = 30 + 40 * Math.Max(0, _chapter) + Math.Min(fighter.Score.Kills, 20) + (fighter.HasWon ? 70 : 0);
        game.gotGameMoney = PveBonuses.Enrich(fighter, 2 * game.gotEXP);
        if (fighter.HasWon)
            game.rewards.Add(new TItem { dataID = ItemIDs.STORY_POINT, count = StoryPoints });
    }

    protected override void Fell(Fighter person)
    {
        base.Fell(person);
        Match.OfferRevival(person);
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

    private Fighter? LeaderOf(Fighter fighter) => Match.Nearest(Living(Humans).Where(static person => person.Owner != null), fighter.Place);

    private bool IsAfterPlayers(Fighter zombie) => zombie == _boss || zombie.Unit.id % 2 == 0;

    private void TellIntro()
    {
        var isSkipped = _watching.Count == 0;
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

    private void EndCutScene()
    {
        _watching.Clear();
        Match.Tell(new SetCamera());
    }

    private void Speak(string line)
    {
        Match.Brief(episode.Line(line), episode.Portrait);
        _goesOnAt = Match.Now + LineSeconds;
    }

    private void BeginChapter()
    {
        _chapter++;
        _done = 0;
        _boss = null;
        _splashes.Clear();
        _comesAt = Match.Now + LineSeconds;
        if (IsTold || CrowdOf(episode.Chapters[_chapter].Errand) == 0)
            foreach (var monster in Monsters.ToArray())
                Match.Remove(monster);
        else if (episode.Chapters[_chapter] is { Errand: Errand.Collect } chapter)
        {
            _finds = new Finds(Match, chapter.Thing, botPause: double.PositiveInfinity);
            _finds.Scatter(chapter.Count);
        }
        Match.TellScore();
    }

    private void Play(Chapter chapter)
    {
        BringZombies(chapter.Errand);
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
            Refresh(person);
        BeginChapter();
    }

    /// <summary>Bots do not dodge, so it hurts them less, and he is not content with hitting them.</summary>
    private void StrikeWithBoss()
    {
        foreach (var person in _splashes.Land().Keys)
        {
            if (person.Owner != null)
                Trick.HandleHit();
            Crush(person, BossBlow * strength / (person.Owner == null ? BotWeakness : 1), Struck);
        }
        Trick.ShowStars();
    }

    private bool HasAdvanced(Errand errand) =>
        errand switch
        {
            Errand.Collect => _finds!.Take(Living(Humans)) != null,
            Errand.Boss => _boss is { Unit.dead: true },
            Errand.Meet => Match.Now >= _goesOnAt
                && Living(Humans).Any(person => person.Owner != null && Vector3.Distance(person.Place, HostPlace) < TalkingDistance),
            _ => false, // a fight advances with each zombie that falls
        };

    private void BringZombies(Errand errand)
    {
        var isHorde = errand == Errand.Fight;
        if (Match.Now < _comesAt)
            return;
        _comesAt = Match.Now + (isHorde ? HordePause : StrayPause);
        if (errand == Errand.Boss && _boss == null)
            _boss = Spawn(episode.Boss, (int)(BossHealth * strength), BossSpeed);
        else if (Monsters.Count() < CrowdOf(errand))
            Spawn(FirstZombie + ServerRandom.Current.Next(ZombieKinds), (int)(MonsterHealth * strength));
    }

    /// <summary>How many zombies are kept about. A boss comes alone, or he is lost in the heap; the way to the host is a breather.</summary>
    private static int CrowdOf(Errand errand) =>
        errand switch
        {
            Errand.Fight => Horde,
            Errand.Collect => Strays,
            _ => 0,
        };
}

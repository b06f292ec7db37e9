using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Do what the host asks, and beat the boss. If you fall, your friends help you up three times in each chapter.</summary>
internal sealed class Story : Rules, IWorkRules
{
    // In blocks
    private const float DistanceToTalk = 4.5f, // with 3, players who stand before the host are not heard
        WalkToHost = 13,
        LastWalkToHost = 20, // with the prize, and nobody in the way any more
        DistanceToFight = 9;

    private const double SecondsBeforeTalk = 2,
        SecondsToBringPrize = 30; // then the host has fetched it

    private const float PartHealedPerChapter = 0.5f;

    private const int MonsterHealth = 50,
        MonsterSpeed = 600,
        MonsterDamage = 11, // a tenth of a player's health in a hard story
        BossHealth = 2500,
        BossSpeed = 500;

    // In percent of a player's health
    private const int BossPercent = 16,
        BurstPercent = 12;

    // Bots never step back from a fight, so it hurts them less. They help, but it is the players who beat the boss
    private const int BotDivisor = 2,
        BlowOfBotDivisor = 5;

    private const int StoryPointsForVictory = 40,
        DamagePerPoint = 100, // of experience, for zombies beaten and for damage, most of which a boss takes
        MaxPointsForDeeds = 40;

    private readonly Episode _episode;

    /// <summary>How strong the monsters are; 1 is easy.</summary>
    private readonly float _strength;

    private readonly PveBonuses _bonuses;
    private readonly Splashes _splashes;
    private readonly Pointer _pointer;
    private readonly Rescue _rescue;
    private readonly StoryHost _host;
    private readonly StoryScenes _scenes;
    private readonly BossFight _bossFight;
    private Fighter? _boss;
    private Collectibles? _finds;
    private int _chapter = -1,
        _done;
    private double _beganAt,
        _comesAt;

    public Story(Match match, Episode episode, float strength)
        : base(match)
    {
        (_episode, _strength) = (episode, strength);
        _bonuses = new PveBonuses(match);
        _splashes = new Splashes(match, Splash);
        _pointer = new Pointer(match);
        _rescue = new Rescue(match);
        _host = new StoryHost(match, episode);
        _scenes = new StoryScenes(match, episode, _host);
        _bossFight = new BossFight(_splashes, episode.Blows, isAngry: IsHard);
    }

    public override MatchSettings Settings { get; } =
        new()
        {
            Seconds = 600,
            SellsRevivals = true,
            IsQuiet = true, // small talk would drown the host's lines
            Explanation = "", // the host's lines explain it
            SharesCrown = true, // clients show what a companion has done only beside one
        };

    /// <summary>While the host gives thanks the players have won, even if the time runs out.</summary>
    public override int WinnerAtTheEnd => IsTold ? Humans : Zombies;

    /// <summary>Zombies burst where they fall, and the boss is angry from the start.</summary>
    private bool IsHard => _strength > 1;
    private bool IsTold => _chapter == _episode.Chapters.Length;
    private bool IsLast => _chapter == _episode.Chapters.Length - 1;

    /// <summary>The chapter that is played; null during the introduction and in the end.</summary>
    private Chapter? Chapter => _episode.Chapters.ElementAtOrDefault(_chapter);

    private Fighter[] Players => [.. Match.People.Where(static person => person.IsPlayer)];

    public override Behaviour[] BehavioursOf(Fighter bot)
    {
        var wait = new Wait(() => _scenes.IsOn);
        return bot == _boss ? [wait, _bossFight]
            : !bot.IsPerson ? [wait, new Chase()]
            :
            [
                wait,
                new Dodge(_splashes),
                new HelpUp(_rescue.FallenFor, _rescue.HelpUp),
                new Chase(DistanceToFight),
                new KeepCompany(max: 3),
            ];
    }

    // ---- The course of a story

    public override void Prepare() => _scenes.Prepare();

    public override void HandleJoined(Fighter fighter)
    {
        _bonuses.Strengthen(fighter);
        _bonuses.Quicken(fighter);
    }

    public override void Begin() => _scenes.Arrive();

    public override void Remind(Fighter fighter) => _scenes.Remind(fighter);

    public override void Step(float seconds)
    {
        _bonuses.Heal(seconds);
        _splashes.Step();
        if (_chapter < 0)
        {
            if (!_scenes.TellIntro())
                BeginChapter();
        }
        else if (Chapter is { } chapter && _scenes.IsOver)
        {
            _scenes.End();
            Play(chapter);
        }
    }

    public override void HandleSecond(int second)
    {
        if (Array.Exists(Players, static player => player.Unit.dead))
            Match.TellScore(); // the goal counts down
    }

    private void BeginChapter()
    {
        if (Chapter?.Errand != Errand.Meet)
            _host.Leave(); // players would run into the host
        _chapter++;
        (_done, _beganAt, _comesAt) = (0, Match.Now, Match.Now + 3);
        _rescue.Begin();
        _splashes.Clear();
        _pointer.Hide();
        if (IsLast)
            _scenes.GiveHat();
        switch (Chapter?.Errand)
        {
            case Errand.Meet:
                _host.WaitFor(Players, IsLast ? LastWalkToHost : WalkToHost);
                _pointer.Show(_host.Position);
                break;
            case Errand.Collect:
                _finds = new Collectibles(Match, Chapter.Thing, botPause: double.PositiveInfinity);
                _finds.Scatter(Chapter.Count, Chapter.AtOnce);
                break;
            case Errand.Boss:
                _boss = _scenes.BringBoss((int)(BossHealth * MathF.Sqrt(_strength)), BossSpeed);
                break;
            case null:
                _scenes.GiveThanks();
                break;
        }
        Match.TellScore();
    }

    private void Play(Chapter chapter)
    {
        var (atOnce, pause) = chapter.Errand switch
        {
            Errand.Fight => (Math.Min(4, chapter.Count - _done), 1.2),
            Errand.Collect => (2, 5),
            _ => (0, 0), // the way to the host is a breather, and a boss comes alone, or it is lost in the heap
        };
        if (Match.Now >= _comesAt && Living(Zombies).Count() < atOnce)
        {
            _comesAt = Match.Now + pause;
            BringZombie();
        }
        if (HasAdvanced(chapter.Errand))
        {
            _done++;
            Match.TellScore();
        }
        if (_done < chapter.Count)
            return;
        _scenes.Speak($"Chapter_{_chapter + 1}");
        foreach (var person in Match.People)
            Match.Combat.Heal(person, (int)(person.Unit.maxHP * PartHealedPerChapter));
        BeginChapter();
    }

    private void BringZombie()
    {
        var kind = FirstZombie + ServerRandom.Current.Next(ZombieKinds);
        if (kind == _episode.Double)
            kind = FirstZombie + ZombieKinds;
        var zombie = Match.AddMonster(kind, Match.Places.PickForMonster(), MonsterHealth, MonsterSpeed);
        Match.Things.Buffs.Switch(zombie, BuffRows.Fuse, IsHard); // one sees that it bursts
    }

    private bool HasAdvanced(Errand errand) =>
        errand switch
        {
            Errand.Collect => _finds!.Take(Living(Humans)) != null,
            Errand.Boss => !Match.Fighters.Contains(_boss!), // it has faded away
            Errand.Meet when IsLast && Match.Now >= _beganAt + SecondsToBringPrize => true,
            Errand.Meet => Match.Now >= _beganAt + SecondsBeforeTalk
                && Match.PlayersIn(Humans).Any(player => Vector3.Distance(player.Position, _host.Position) < DistanceToTalk),
            _ => false, // a fight advances with each zombie that falls
        };

    /// <summary>A player asks to skip a cut scene.</summary>
    public void HandleTouched(Fighter fighter, ObjectTouched touched) => _scenes.Skip(fighter, touched.name);

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        var isBoss = Chapter?.Errand == Errand.Boss;
        if (_rescue.WriteGoal(reader, goal))
            return;
        if (isBoss)
            goal.Headline(new(_bossFight.IsDizzy ? "Server_Goal_Boss_Dizzy" : "Server_Goal_Boss"));
        else
            goal.Headline(_episode.Aim);
        if (Chapter is { } chapter)
            goal.Objective(
                _episode.TaskOf(_chapter).With(isBoss ? _boss!.HealthPercent : _done, isBoss ? _episode.BossName : chapter.Count)
            );
    }

    // ---- Blows

    public override bool CanReach(Fighter attacker, Fighter target, int skill) =>
        base.CanReach(attacker, target, skill) && !_bonuses.Dodges(target);

    public override (double Pause, int Repeats) PaceOf(Fighter attacker) => PveBonuses.PaceOf(attacker);

    public override int DamageOf(Fighter attacker, Fighter target, int skill)
    {
        if (!attacker.IsPerson)
            return _bonuses.Soften(target, (int)(MonsterDamage * _strength)) / (!target.IsPlayer ? BotDivisor : 1);
        var damage = _bonuses.DamageOf(attacker, skill) / (!attacker.IsPlayer ? BlowOfBotDivisor : 1);
        return target == _boss ? _bossFight.Soften(damage) : damage;
    }

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (target == _boss && _bossFight.Enrage(target))
            _scenes.Cry(target);
        if (target.Unit.hp > 0)
            return;
        attacker.Score.Kills++;
        if (target.IsPerson)
        {
            _rescue.Fell(target);
            return;
        }
        if (target.Foe is { } prey && prey != attacker)
        {
            attacker.Score.Rescues++;
            Achievements.Count(attacker.Owner, AchievementAction.RESCUE);
        }
        Match.Combat.KnockOut(target, seconds: 1);
        if (target == _boss)
            _splashes.Clear(); // it is not to win after its fall
        else if (IsHard)
            _splashes.AimAt(target.Position, Spot.Small);
        if (Chapter?.Errand == Errand.Fight)
            _done++;
    }

    private void Splash(Fighter victim, Spot spot)
    {
        if (!victim.IsPerson)
            return;
        var percent = (spot == Spot.Small ? BurstPercent : BossPercent) * (!victim.IsPlayer ? 1f / BotDivisor : _strength);
        Match.Combat.Hurt(victim, _bonuses.Soften(victim, victim.Unit.maxHP * percent / 100));
        if (victim.Unit.hp == 0)
            _rescue.Fell(victim);
        Match.Update(victim);
    }

    /// <summary>Whoever gets up stays where somebody has helped, also with the fight out of view.</summary>
    public override void HandleRisen(Fighter fighter) => Match.TellScore();

    // ---- The result

    public override int? FindWinner() =>
        IsTold && _scenes.IsOver ? Humans
        : _rescue.IsLost ? Zombies
        : null;

    public override void HandleDecided(int winnerTeam) => _scenes.HandleDecided();

    public override (int, int, int) ColumnsOf(Fighter fighter, int side) =>
        (fighter.Score.Kills, fighter.Score.Damage, fighter.Score.Rescues);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        var (game, score) = (fighter.Game, fighter.Score);
        game.endGameState = winnerTeam == Humans ? Won : Lost;
        var deeds = Math.Min(score.Kills + score.Damage / DamagePerPoint, MaxPointsForDeeds);
        game.gotEXP = 30 + 40 * Math.Max(0, _chapter) + deeds + (fighter.HasWon ? 70 : 0);
        game.gotGameMoney = _bonuses.RaiseGold(fighter, 2 * game.gotEXP);
        if (fighter.HasWon)
            game.rewards.Add(new TItem { dataID = ItemIDs.STORY_POINT, count = StoryPointsForVictory });
    }

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        winnerTeam == Humans
            ? Sequel.Tell(Match, reader, language)
            : new Text(Match.IsTimeUp ? "Server_End_TimeUp" : "Server_Story_TooOften").In(language);

    public override void HandleResultShown()
    {
        _scenes.End();
        base.HandleResultShown();
        Sequel.Open(Match);
    }
}

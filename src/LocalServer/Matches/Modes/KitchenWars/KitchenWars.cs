using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Beat 5 waves. Stand still to attack, but get out of the red circles!</summary>
/// <param name="level">From 0. Two make a chapter, which has its own monsters.</param>
/// <param name="strength">1 is easy.</param>
/// <param name="worth">Times the reward of the first level.</param>
/// <param name="isHard">Each wave keeps the twist of the last one, and the boss is angry from the start.</param>
internal sealed class KitchenWars(Match match, int level, float strength, float worth, bool isHard) : Rules(match), IActionRules
{
    private const int FirstMonster = 301, // a row for the monsters of each chapter, and the next one for their boss
        MonsterHealth = 150,
        MonsterSpeed = 600,
        QuickMonsterSpeed = 1000, // as fast as players
        BossHealth = 5600,
        BossSpeed = 500;

    private const double SecondsBetweenMonsters = 0.8,
        SecondsBetweenWaves = 3;

    // In percent of the player's health
    private const int GreasePercent = 6,
        GreasePercentPerWave = 4,
        BossPercent = 18;
    private const int MonsterDamagePerWave = 4;

    /// <summary>
    /// The part of all damage that counts in the first level, where newcomers learn to keep out of the grease. Who does not even move is
    /// not spared.
    /// </summary>
    private const float HarmInFirstLevel = 0.5f;

    /// <summary>The part of the player's health that comes back after each wave: who was careless feels it in the next one.</summary>
    private const float PartHealedPerWave = 0.5f;

    /// <summary>Longer than any circle warns, so that a dash always helps.</summary>
    private const float SecondsSafeAfterDash = 1.5f;

    /// <summary>The first wave waits for a few steps, but not for ever: a newcomer reads the list of keys first, which hides the room.</summary>
    private const float BlocksOfFirstSteps = 3,
        SecondsToRead = 45;

    // What the result of a lost match shows as reached, or still to be reached
    private const int TaskToMeetBoss = 60,
        TaskToBeatBoss = 61,
        Reached = 2;

    private readonly HashSet<string> _advice = [];
    private Wave _wave = new(0);
    private Fighter? _boss;
    private Vector3 _start;
    private int _toCome;
    private double _comesAt;

    /// <summary>What the player brings along, and takes on the way.</summary>
    public PveBonuses PveBonuses { get; } = new(match);

    public ZombiePower Power => field ??= new ZombiePower(Match, PveBonuses);

    /// <summary>The first wave waits until the player has taken a few steps.</summary>
    public bool AwaitsSteps { get; private set; } = true;

    public override MatchSettings Settings { get; } =
        new()
        {
            Seconds = 600,
            StartsByItself = true,
            HasBots = false, // they would clear the kitchen while the player looks on
            ShowsHits = false, // the number that flies up says it already
            View = Vector3.UnitZ,
            ChasersPerPlayer = int.MaxValue,
            StrikersPerPlayer = 2, // seen from above, two are not too many
            Explanation = "Briefing_Kitchen",
            SecondsOfExplanation = SecondsToRead,
        };

    public override int WinnerAtTheEnd => Zombies;

    /// <summary>A stage is played alone.</summary>
    private Fighter Player => Match.People.First();

    private int MonstersLeft => _toCome + Living(Zombies).Count();
    private int MonsterRow => FirstMonster + 2 * (level / 2);
    private float Harm => level == 0 && !isHard && !Match.Targets.StaysOnSpot(Player) ? HarmInFirstLevel : 1;
    private Loot Loot => field ??= new Loot(Match, PveBonuses, Power, worth);
    private Splashes Splashes => field ??= new Splashes(Match, Splash);
    private Grease Grease => field ??= new Grease(Match, Splashes);
    private BossFight BossFight =>
        field ??= new BossFight(Splashes, level % 4 < 2 ? [Blow.Stomp, Blow.Pounce] : [Blow.Charge, Blow.Stomp], isAngry: isHard);

    public override Behaviour[] BehavioursOf(Fighter bot) =>
        bot == _boss ? [BossFight]
        : _wave.Has(Twist.Quick) ? [new Lunge(pause: 8), new Chase()]
        : [new Chase()];

    // ---- The course of a match

    public override void Prepare() => _start = Player.Position; // some walk off before the match begins

    public override void HandleJoined(Fighter fighter) => PveBonuses.Strengthen(fighter);

    public override void Begin() => BeginWave();

    public override void Step(float seconds)
    {
        PveBonuses.Heal(seconds);
        if (AwaitsSteps)
            WaitForSteps();
        Loot.Step(Player);
        if (AwaitsSteps || PveBonuses.IsChoosing)
            Wait(SecondsBetweenWaves / 2);
        Splashes.Step();
        if (MonstersLeft > _toCome)
        {
            Power.Step(Player, seconds);
            if (!_wave.IsBoss) // the boss is enough to look out for
                Grease.Step(Player.Position, _wave);
        }
        if (Match.Now < _comesAt || Player.Unit.dead)
            return;
        if (MonstersLeft == 0 && !_wave.IsBoss)
            ClearWave();
        else if (_toCome > 0 && MonstersLeft - _toCome < _wave.AtOnce)
            Come();
    }

    private void WaitForSteps()
    {
        AwaitsSteps = Vector3.Distance(_start, Player.Position) < BlocksOfFirstSteps && Match.SecondsPlayed < SecondsToRead;
        if (AwaitsSteps)
            return;
        Match.Talk.HideBriefing(); // nothing may cover the first monsters
        Match.TellScore();
    }

    private void Wait(double seconds) => _comesAt = Math.Max(_comesAt, Match.Now + seconds);

    private void BeginWave()
    {
        _wave = Wave.At(level, _wave.Number + 1, keepsLast: isHard);
        _toCome = _wave.Monsters;
        Wait(SecondsBetweenWaves);
        Match.Tell(new StartStage { stage = _wave.Number });
        Match.TellScore();
    }

    private void Come()
    {
        if (_toCome == _wave.Monsters && !_wave.IsBoss)
            Tell([Player], new($"Server_KitchenWars_{_wave.News}"), "danger");
        _toCome--;
        var position = Match.Places.PickForMonster();
        if (_wave.IsBoss)
        {
            _boss = Match.AddMonster(MonsterRow + 1, position, (int)(BossHealth * strength), BossSpeed);
            Match.Tell(new PlaySound { soundID = "danger" });
            return;
        }
        Wait(SecondsBetweenMonsters);
        var (isQuick, isTough) = (_wave.Has(Twist.Quick), _wave.Has(Twist.Tough));
        var health = MonsterHealth * strength * (isQuick ? 0.5f : 1) * (isTough ? 2 : 1);
        var monster = Match.AddMonster(MonsterRow, position, (int)health, isQuick ? QuickMonsterSpeed : MonsterSpeed);
        // One look tells what it can do
        Match.Things.Buffs.Switch(monster, BuffRows.Tough, isTough);
        Match.Things.Buffs.Switch(monster, BuffRows.Quick, isQuick);
        Match.Things.Buffs.Switch(monster, BuffRows.Fuse, _wave.Has(Twist.Bursts));
    }

    private void ClearWave()
    {
        Tell([Player], new("Server_KitchenWars_Cleared"), "well_done");
        Splashes.Clear();
        Power.Grow();
        Match.Combat.Heal(Player, (int)(Player.Unit.maxHP * PartHealedPerWave));
        Loot.HandleCleared(Player);
        BeginWave();
    }

    public override void Remind(Fighter fighter)
    {
        Loot.Remind(fighter);
        fighter.Edge?.Send(new StartStage { stage = Math.Max(1, _wave.Number) });
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        if (AwaitsSteps)
            goal.Headline(new("Server_Goal_KitchenWars_Steps"));
        else if (_wave.IsBoss)
            goal.Headline(new(BossFight.IsDizzy ? "Server_Goal_Boss_Dizzy" : "Server_Goal_Boss"));
        else
            goal.Headline(new("Server_Goal_KitchenWars_Left", _wave.Number, Wave.Last, MonstersLeft));
        if (Power.IsReady)
            goal.Objective(new Text("Server_Goal_KitchenWars_Angry"));
    }

    // ---- Blows, and what comes down

    public override bool CanReach(Fighter attacker, Fighter target, int skill) =>
        base.CanReach(attacker, target, skill) && !PveBonuses.Dodges(target);

    public override (double Pause, int Repeats) PaceOf(Fighter attacker) => PveBonuses.PaceOf(attacker);

    public override int DamageOf(Fighter attacker, Fighter target, int skill) =>
        !attacker.IsPerson ? PveBonuses.Soften(target, (int)MathF.Ceiling(MonsterDamagePerWave * _wave.Number * strength * Harm))
        : target == _boss ? BossFight.Soften(PveBonuses.DamageOf(attacker, skill))
        : PveBonuses.DamageOf(attacker, skill);

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (target == _boss && BossFight.Enrage(target))
            Tell([Player], new("Server_KitchenWars_Angry"), "danger");
        if (target.Unit.hp > 0)
            return;
        attacker.Score.Kills++;
        if (!target.IsPerson && _wave.Has(Twist.Bursts))
            Splashes.AimAt(target.Position, Spot.Small);
        Match.Combat.KnockOut(target, target == _boss || target.IsPerson ? double.PositiveInfinity : 1); // the last picture shows who fell last
    }

    /// <summary>The grease fells every monster. A player who has just been hurt has a moment to get out of it.</summary>
    private void Splash(Fighter victim, Spot spot)
    {
        if (!victim.IsPerson)
            Hurt(victim, victim.Unit.maxHP, author: Player);
        else if (Match.Things.Buffs.IsInvulnerable(victim))
            Advise("Server_KitchenWars_Dash");
        else if (spot != Spot.Small || Match.Now >= victim.SafeFromBotsUntil)
        {
            var percent = spot == Spot.Small ? GreasePercent + GreasePercentPerWave * _wave.Number : BossPercent;
            Hurt(victim, PveBonuses.Soften(victim, victim.Unit.maxHP * percent * Harm / 100), author: null);
            Advise("Server_KitchenWars_Burnt");
        }
    }

    private void Hurt(Fighter victim, int damage, Fighter? author)
    {
        Match.Combat.Hurt(victim, damage, author);
        HandleHit(Player, victim);
        Match.Update(victim);
    }

    /// <summary>Gives a hint, but only once in a match: it would hide the ground that it is about.</summary>
    private void Advise(string key)
    {
        if (_advice.Add(key))
            Match.Talk.ShowCaption(new Text(key), Priority.News, Player); // it waits until what is new about the wave has been read
    }

    /// <summary>
    /// A dash makes the player safe for a moment. Aim is taken at the nearest foe, so a dash out of standing leads right to it.
    /// </summary>
    public void HandleSkill(Fighter fighter, int skill)
    {
        if (skill != Dashes || fighter.Unit.dead)
            return;
        Match.Things.Buffs.MakeInvulnerable(fighter, SecondsSafeAfterDash);
        Match.Update(fighter);
    }

    // ---- The result

    public override int? FindWinner() =>
        Player.Unit.dead ? Zombies
        : _boss is { Unit.dead: true } ? Humans
        : null;

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        game.endGameState = winnerTeam == Humans ? Won : Lost;
        game.gotEXP = Loot.ExperienceOf(fighter);
        game.gotGameMoney = Loot.GoldOf(fighter);
        if (fighter.HasWon)
            return; // the prize stands in its place
        game.achievements.Add(new TAchievement { id = TaskToMeetBoss, state = _wave.IsBoss ? Reached : 0 });
        game.achievements.Add(new TAchievement { id = TaskToBeatBoss });
    }

    public override string WhyEnded(Fighter reader, int winnerTeam, string language) =>
        winnerTeam == Humans ? Sequel.Tell(Match, reader, language)
        : _boss != null ? new Text("Server_End_KitchenWars_Boss", _boss.HealthPercent).In(language)
        : new Text("Server_End_KitchenWars_Wave", _wave.Number, Wave.Last).In(language);

    /// <summary>Opens the next stage: who has won wants that rather than the same again.</summary>
    public override void HandleResultShown()
    {
        base.HandleResultShown();
        Sequel.Open(Match);
    }
}

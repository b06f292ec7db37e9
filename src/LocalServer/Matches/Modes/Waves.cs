using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Stage after stage comes at the players, each with more of them, and their boss comes last.</summary>
/// <param name="kind">A row of the small ones.</param>
/// <param name="boss">A row of the last one.</param>
/// <param name="strength">1 is easy.</param>
internal sealed class Waves(Match match, int kind, int boss, float strength) : Rules(match)
{
    private const int Stages = 5,
        StoryPoints = 40,
        First = 5,
        MoreEachStage = 2,
        FewestAtOnce = 3,
        Health = 50,
        BossHealth = 900,
        MonsterSpeed = 560,
        BossSpeed = 480;
    private const int FullAnger = 100,
        StageAnger = 50,
        AngryBite = 70;
    private const float AngrySeconds = 15;
    private const int Blow = 25,
        Bite = 3,
        BossBite = 18;
    private const float Far = 9;
    private const string Arrival = "Arrival";
    private const double LookSeconds = 5,
        ComePause = 0.9,
        Rest = 5,
        NapSeconds = 8,
        LongNapSeconds = 20,
        SecondsToPay = 12;

    private static readonly Text Survive = new("Server_Goal_Waves");
    private static readonly Text Remaining = new("Server_Goal_Waves_Left");
    private static readonly Text BeatBoss = new("Server_Goal_Waves_Boss");
    private static readonly Text Boss = new("Server_Waves_Boss");
    private static readonly Text Cleared = new("Server_Waves_Cleared");

    /// <summary>What the players bring along, and what they take on the way.</summary>
    public PveBonuses PveBonuses { get; } = new(match);

    private readonly Dictionary<Fighter, (int Human, double Until)> _angry = [];
    private readonly HashSet<Fighter> _lookAround = [];
    private int _stage,
        _toCome,
        _anger;
    private double _comesAt;

    public override float Seconds => 420;
    public override int WinnerAtTheEnd => Zombies;

    /// <summary>Before a story one chooses a weapon.</summary>
    public override bool StartsByItself => !IsStory;

    public override bool SellsRevivals => IsStory;

    private bool IsStory => Match.Record.mode >= RoomMode.STORY1;

    /// <summary>Everybody lies there, and nobody is still thinking about paying to get up.</summary>
    private bool IsLost =>
        !Living(Humans).Any()
        && !(
            SellsRevivals && Match.People.Any(person => person.Owner != null && person.RisesAt - Match.Now > LongNapSeconds - SecondsToPay)
        );

    private IEnumerable<Fighter> Monsters => Match.Fighters.Where(fighter => !fighter.IsPerson);

    public override void Begin()
    {
        (_stage, _anger) = (0, 0);
        _angry.Clear();
        PveBonuses.Begin();
        BeginStage();
        if (!IsStory)
            return;
        _comesAt += LookSeconds;
        _lookAround.UnionWith(Match.People);
        Match.Tell(new SetCamera { freeze = true, camera = Arrival });
    }

    public override void Step(float seconds)
    {
        if (Match.SecondsPlayed >= LookSeconds)
            foreach (var fighter in _lookAround.ToArray())
                GoOn(fighter);
        CalmDown();
        PveBonuses.Heal(seconds);
        if (_toCome > 0)
        {
            if (Match.Now >= _comesAt && Monsters.Count() < FewestAtOnce + _stage)
                Come();
        }
        else if (!Monsters.Any() && _stage < Stages)
            ClearStage();
    }

    /// <summary>A player skips the scene.</summary>
    public override void HandleTouched(Fighter fighter, ObjectTouched touched)
    {
        if (touched.name == Arrival)
            GoOn(fighter);
    }

    private void GoOn(Fighter fighter)
    {
        if (_lookAround.Remove(fighter))
            fighter.Owner?.Edge?.Send(new SetCamera());
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        goal.Headline(Survive, Stages);
        var left = _toCome + Monsters.Count(static monster => !monster.Unit.dead);
        goal.Objective(left == 0, _stage == Stages ? BeatBoss : Remaining, _stage, left);
    }

    public override int? FindWinner() =>
        IsLost ? Zombies
        : _stage == Stages && _toCome == 0 && !Monsters.Any() ? Humans
        : null;

    public override int DamageOf(Fighter attacker) =>
        attacker.IsPerson
            ? PveBonuses.Sharpen(attacker, attacker.IsZombie ? AngryBite : Blow)
            : (int)((attacker.Unit.dataID == boss ? BossBite : Bite + _stage) * strength);

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (attacker.IsPerson && Match.Nearest(Living(Humans), target.Place) != attacker)
            attacker.Score.Rescues++;
        if (target.Unit.hp > 0)
            return;
        attacker.Score.Kills++;
        target.Score.Falls++;
        Match.KnockOut(
            target,
            !target.IsPerson ? 1
                : SellsRevivals ? LongNapSeconds
                : NapSeconds
        );
        if (SellsRevivals)
            Match.OfferRevival(target);
    }

    /// <summary>Who is quick enough is somewhere else already.</summary>
    public override bool CanReach(Fighter attacker, Fighter target, int skill)
    {
        if (!base.CanReach(attacker, target, skill))
            return false;
        if (!PveBonuses.Dodges(target))
            return true;
        attacker.ReadyAt = Match.Now + StrikePause;
        return false;
    }

    public override Fighter? PreyOf(Fighter fighter) => Match.Nearest(Living(fighter.IsPerson ? Zombies : Humans), fighter.Place);

    public override Fighter? HunterOf(Fighter fighter) => null;

    public override (int, int, int) ColumnsOf(Fighter fighter) =>
        IsStory ? (fighter.Score.Kills, fighter.Score.Damage, fighter.Score.Rescues) : base.ColumnsOf(fighter);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        var hasWon = winnerTeam == Humans;
        game.endGameState = hasWon ? Won : Lost;
        game.gotEXP = 30 + 40 * fighter.Score.Progress + (hasWon ? 70 : 0);
        game.gotGameMoney = PveBonuses.Enrich(fighter, 2 * game.gotEXP);
        if (IsStory && hasWon)
            game.rewards.Add(new TItem { dataID = ItemIDs.STORY_POINT, count = StoryPoints });
    }

    /// <summary>Whoever is angry enough becomes a zombie himself for a while, and bites back.</summary>
    public ZombieTransforms.Result Transform(Fighter fighter)
    {
        if (_anger < FullAnger || fighter.Unit.dead || fighter.IsZombie)
            return new ZombieTransforms.Result { zombieGauge = _anger };
        _anger = 0;
        _angry[fighter] = (fighter.Unit.dataID, Match.Now + AngrySeconds);
        fighter.Become(FirstZombie);
        Match.Update(fighter);
        return new ZombieTransforms.Result { success = true, duration = AngrySeconds };
    }

    private void CalmDown()
    {
        foreach (var (fighter, (human, until)) in _angry.ToArray())
            if (Match.Now >= until)
            {
                _angry.Remove(fighter);
                fighter.Become(human);
                Match.Update(fighter);
            }
    }

    private void BeginStage()
    {
        _stage++;
        _toCome = _stage == Stages ? 1 + First : First + MoreEachStage * _stage;
        _comesAt = Match.Now + Rest;
        Match.Tell(new StartStage { stage = _stage });
        Match.TellScore();
        if (_stage == Stages)
            Match.Announce(Boss);
    }

    /// <summary>Spawns where nobody stands.</summary>
    private void Come()
    {
        _comesAt = Match.Now + ComePause;
        var place = Enumerable
            .Range(0, 6)
            .Select(_ => Match.Pick(Match.Plan.Free))
            .MaxBy(place => Match.People.Min(person => Vector3.Distance(person.Place, place)) is var way && way > Far ? -way : way);
        var isBoss = _stage == Stages && _toCome == 1 + First;
        if (isBoss)
            Match.AddMonster(boss, place, (int)(BossHealth * strength), BossSpeed);
        else
            Match.AddMonster(kind, place, (int)(Health * strength), MonsterSpeed);
        _toCome--;
    }

    private void ClearStage()
    {
        Match.Announce(Cleared);
        _anger = Math.Min(FullAnger, _anger + StageAnger);
        foreach (var person in Match.People)
        {
            person.Unit.hp = person.Unit.maxHP;
            person.RisesAt = Match.Now;
            person.Score.Progress++;
            Match.Update(person);
            if (IsStory)
                continue; // levels and their choices belong to PvE
            var buffs = PveBonuses.Offer(person);
            person.Owner?.Edge?.Send(
                new ClearStage
                {
                    level = _stage,
                    isLevelUp = true,
                    zombieGauge = _anger,
                    buff_1 = buffs[0],
                    buff_2 = buffs[1],
                    buff_3 = buffs[2],
                    reward_1 = _stage,
                    reward_2 = Match.People.Sum(each => each.Score.Kills),
                    reward_3 = Match.People.Sum(each => each.Score.Hits) / 10,
                }
            );
        }
        BeginStage();
    }
}

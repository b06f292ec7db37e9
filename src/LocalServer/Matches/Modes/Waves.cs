/*
 * Runs a fight of five stages against monsters while hot splashes are aimed at the players. Begin
 * starts the first stage; from then on Step ends transformations, holds the wave back while
 * somebody reads or chooses, lets splashes land and sends the next monster. Once none is to come
 * and none is left, ClearStage hands out offers and calls BeginStage, which raises _stage. The
 * last stage does not go through ClearStage: FindWinner finds it empty and reports the win. The
 * pauses are kept as points in time on the clock of Match.Now.
 */
using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// Wave after wave of kitchen things comes at the players, each with a trick of its own, and their boss last. Hot grease keeps the players
/// on the move.
/// </summary>
/// <param name="kind">A row of the small ones.</param>
/// <param name="boss">A row of the last one.</param>
/// <param name="strength">1 is easy.</param>
internal sealed class Waves(Match match, int kind, int boss, float strength) : MonsterFight(match)
{
    /// <summary>
    /// Stages 1 to 4 bring First + MoreEachStage * stage monsters: 6, 8, 10 and 12. The last brings
    /// the boss and First small ones. FewestAtOnce plus the stage limits how many are there at a
    /// time: 3 in the first, 7 in the last.
    /// </summary>
    private const int Stages = 5,
        First = 4,
        MoreEachStage = 2,
        FewestAtOnce = 2,
        BossHealth = 1500;
    /// <summary>
    /// The players share one gauge: two cleared stages fill it, and one transformation empties it.
    /// </summary>
    private const int FullAnger = 100,
        StageAnger = 50,
        AngryBite = 50;
    private const float AngrySeconds = 15;
    private const int Bite = 4;

    // In percent of the health
    private const int Burn = 10,
        BurnEachStage = 2,
        Fall = 24;

    // The waves that bring something new
    private const int Pairs = 2,
        Shower = 3,
        Quick = 4;
    private const int QuickSpeed = 1000;
    private const float ShowerWidth = 3.4f;

    private const double ComePause = 0.9,
        SplashPause = 4,
        BossSplashPause = 8,
        Rest = 5,
        Breath = 2,
        LongestChoice = 45,
        LongestReading = 25;

    private static readonly Text Survive = new("Server_Goal_Waves");
    private static readonly Text Remaining = new("Server_Goal_Waves_Left");
    private static readonly Text BeatBoss = new("Server_Goal_Waves_Boss");
    private static readonly Text AngryEnough = new("Server_Goal_Waves_Angry");
    private static readonly Dictionary<int, Text> Warnings = new()
    {
        [Pairs] = new("Server_Waves_Pairs"),
        [Shower] = new("Server_Waves_Shower"),
        [Quick] = new("Server_Waves_Quick"),
        [Stages] = new("Server_Waves_Boss"),
    };
    private static readonly Text Cleared = new("Server_Waves_Cleared");
    private static readonly Text Burnt = new("Server_Waves_Burnt");
    private static readonly Text Crushed = new("Server_Waves_Crushed");
    private static readonly int[] NoOffer = [-1, -1, -1];

    private readonly Dictionary<Fighter, (int Human, double Until)> _angry = [];
    private readonly Splashes _splashes = new(match);
    /// <summary>
    /// _toCome counts only monsters not yet spawned. Those alive are counted by Monsters, so a
    /// stage is over when both are zero.
    /// </summary>
    private int _stage,
        _toCome,
        _anger;
    /// <summary>
    /// True until the first monster of a stage has come: the warning and the boss depend on it.
    /// </summary>
    private bool _isNew;
    private double _comesAt,
        _splashesAt,
        _waitsUntil,
        _readsUntil;

    public override float Seconds => 600;
    public override bool StartsByItself => true;

    /// <summary>Bots would clear the kitchen while the player looks on.</summary>
    public override bool HasBots => false;

    public override string Explanation => "Briefing_Kitchen";

    /// <summary>
    /// Built on first use, since an initializer could not refer to _splashes.
    /// </summary>
    private Jumps Jumps => field ??= new Jumps(Match, _splashes);

    /// <summary>The player is alone here: when he falls, the match is lost.</summary>
    protected override double Nap => double.PositiveInfinity;

    public override void Begin()
    {
        base.Begin();
        if (Match.People.Any(static person => person.Player.@public?.level == 1))
            _readsUntil = Match.Now + LongestReading;
        BeginStage();
    }

    public override void Step(float seconds)
    {
        base.Step(seconds);
        CalmDown();
        WaitForNewcomer();
        // Renewed in each step, so the wave comes Breath seconds after the last answer, even where
        // Rest would have been longer. After LongestChoice it comes without an answer.
        if (PveBonuses.IsChoosing && Match.Now < _waitsUntil)
            HoldWave(Breath); // his client does not stay paused, and the offer covers his view
        Splash();
        if (_toCome > 0)
        {
            if (Match.Now >= _comesAt && Monsters.Count() < FewestAtOnce + _stage)
                Come();
        }
        else if (!Monsters.Any())
        {
            _splashes.Clear();
            if (_stage < Stages)
                ClearStage();
        }
    }

    public override void Remind(Fighter fighter)
    {
        // NoOffer makes the loop run once even if no offer is open, so that level and gauge are
        // sent again. As in play, ClearStage goes out before StartStage.
        if (fighter.Score.Progress > 0)
            foreach (var offer in PveBonuses.OpenOffers(fighter).DefaultIfEmpty(NoOffer))
                TellProgress(fighter, offer, isLevelUp: false);
        fighter.Owner?.Edge?.Send(new StartStage { stage = _stage });
    }

    public override void WriteGoal(Fighter reader, Goal goal)
    {
        goal.Headline(Survive, Stages);
        var left = _toCome + Monsters.Count();
        goal.Objective(left == 0, _stage == Stages ? BeatBoss : Remaining, _stage, left);
        if (_anger >= FullAnger)
            goal.Objective(isDone: false, AngryEnough, (int)AngrySeconds);
    }

    public override int? FindWinner()
    {
        // Asked first: if the last player and the last monster fall together, the match is lost.
        if (!Living(Humans).Any())
            return Zombies;
        return _stage == Stages && _toCome == 0 && !Monsters.Any() ? Humans : null;
    }

    /// <summary>
    /// A monster's bite grows with the stage, and the fraction is cut off: in stage 3 at strength
    /// 1.5 it is (4 + 3) * 1.5 = 10.5, so 10.
    /// </summary>
    public override int DamageOf(Fighter attacker) =>
        attacker.IsPerson
            ? PveBonuses.Sharpen(attacker, attacker.IsZombie ? AngryBite : Armoury.AttackOf(attacker.Weapon))
            : (int)((Bite + _stage) * strength);

    public override int Soften(Fighter target, int damage) => base.Soften(target, damage) * (Jumps.IsDizzy(target) ? 4 : 1);

    public override bool Steer(Fighter fighter, float seconds) => fighter.Unit.dataID == boss && Jumps.Steer(fighter);

    public override void Reward(Fighter fighter, int winnerTeam)
    {
        var game = fighter.Game;
        game.endGameState = winnerTeam == Humans ? Won : Lost;
        // With a Progress of 4 and a win this is 30 + 160 + 70 = 260, and the money 520 before
        // Enrich.
        game.gotEXP = 30 + 40 * fighter.Score.Progress + (fighter.HasWon ? 70 : 0);
        game.gotGameMoney = PveBonuses.Enrich(fighter, 2 * game.gotEXP);
    }

    /// <summary>Whoever is angry enough becomes a zombie himself for a while, and bites back.</summary>
    public ZombieTransforms.Result Transform(Fighter fighter)
    {
        // A zombie is refused too: otherwise his zombie unit would be stored as the human one, and
        // CalmDown could not turn him back.
        if (_anger < FullAnger || fighter.Unit.dead || fighter.IsZombie)
            return new ZombieTransforms.Result { zombieGauge = _anger };
        _anger = 0;
        var seconds = PveBonuses.Prolong(fighter, AngrySeconds);
        _angry[fighter] = (fighter.Unit.dataID, Match.Now + seconds);
        fighter.Become(FirstZombie);
        Match.Update(fighter);
        Match.TellScore();
        return new ZombieTransforms.Result { success = true, duration = seconds };
    }

    protected override void Fell(Fighter person)
    {
        base.Fell(person);
        Match.Brief("Briefing_Kitchen_Lost");
    }

    /// <summary>A newcomer is reading how to play. The first wave comes when he takes a step.</summary>
    private void WaitForNewcomer()
    {
        // _readsUntil stays 0 unless Begin found a player of level 1. While he stands still, the
        // first Rest runs down from 5 seconds to 2 and is held there.
        if (Match.Now >= _readsUntil)
            return;
        if (Match.People.Any(static person => person.Velocity.X != 0 || person.Velocity.Z != 0))
            _readsUntil = 0;
        else if (_comesAt < Match.Now + Breath)
            HoldWave(Breath);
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

    private void Splash()
    {
        if (Match.Now >= _splashesAt && Match.Now >= Jumps.LandsAt) // one thing at a time
        {
            _splashesAt = Match.Now + (_stage == Stages ? BossSplashPause : SplashPause); // the boss is enough to look out for
            foreach (var person in Living(Humans))
                Pour(person.Place);
        }
        foreach (var (person, isCrushed) in _splashes.Land())
        {
            if (isCrushed)
                Jumps.HandleHit();
            // Burns grow with the stage, whatever the strength: 12 percent in the first, 20 in the
            // last. Being crushed takes 24 percent times the strength.
            Crush(person, isCrushed ? Fall * strength : Burn + BurnEachStage * _stage, isCrushed ? Crushed : Burnt);
        }
        Jumps.ShowStars();
    }

    /// <summary>In the shower one has to look where one steps.</summary>
    private void Pour(Vector3 place)
    {
        _splashes.AimAt(place, Spot.Small);
        if (_stage != Shower)
            return;
        // A random direction on the ground: the two extra spots lie opposite each other, with the
        // player between them.
        var (sin, cos) = MathF.SinCos(ServerRandom.Current.NextSingle() * MathF.Tau);
        var aside = new Vector3(sin, 0, cos) * ShowerWidth;
        foreach (var other in new[] { place + aside, place - aside })
            if (Match.Plan.IsLevel(place, other))
                _splashes.AimAt(other, Spot.Small);
    }

    private void BeginStage()
    {
        _stage++;
        _isNew = true;
        _toCome = _stage == Stages ? 1 + First : First + MoreEachStage * _stage;
        HoldWave(Rest);
        Match.Tell(new StartStage { stage = _stage });
        Match.TellScore();
    }

    /// <summary>
    /// Moves the grease along with the monsters: after BeginStage the next one may come in 5
    /// seconds, and new grease is aimed after 5 + 4 = 9.
    /// </summary>
    private void HoldWave(double seconds)
    {
        _comesAt = Match.Now + seconds;
        _splashesAt = _comesAt + SplashPause;
    }

    private void Come()
    {
        if (_isNew && Warnings.TryGetValue(_stage, out var warning))
            Match.Announce(warning);
        // Among pairs, an even count lets the next monster follow without a pause: after the one
        // at 8 comes that at 7, then ComePause passes before 6.
        _comesAt = Match.Now + (_stage == Pairs && _toCome % 2 == 0 ? 0 : ComePause);
        if (_stage == Stages && _isNew)
            Spawn(boss, (int)(BossHealth * strength), BossSpeed);
        else if (_stage == Quick)
            Spawn(kind, (int)(MonsterHealth * strength / 2), QuickSpeed);
        else
            Spawn(kind, (int)(MonsterHealth * strength));
        _isNew = false;
        _toCome--;
    }

    private void ClearStage()
    {
        _waitsUntil = Match.Now + LongestChoice;
        Match.Announce(Cleared);
        // Anger and Progress rise before TellProgress, which sends both. BeginStage comes last, so
        // clients hear of the cleared stage before the new one.
        _anger = Math.Min(FullAnger, _anger + StageAnger);
        foreach (var person in Match.People)
        {
            Refresh(person);
            person.Score.Progress++;
            TellProgress(person, PveBonuses.Offer(person), isLevelUp: true);
        }
        BeginStage();
    }

    /// <summary>
    /// Expects at least three buffs. Level and first reward are the player's own; kills and hits
    /// are summed over all people.
    /// </summary>
    private void TellProgress(Fighter person, int[] buffs, bool isLevelUp) =>
        person.Owner?.Edge?.Send(
            new ClearStage
            {
                level = person.Score.Progress,
                isLevelUp = isLevelUp,
                zombieGauge = _anger,
                buff_1 = buffs[0],
                buff_2 = buffs[1],
                buff_3 = buffs[2],
                reward_1 = person.Score.Progress,
                reward_2 = Match.People.Sum(each => each.Score.Kills),
                reward_3 = Match.People.Sum(each => each.Score.Hits),
            }
        );
}

using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>All players against the server's monsters. It is lost when all of them are down, or when time is up.</summary>
internal abstract class MonsterFight(Match match) : FormerRules(match)
{
    protected const int MonsterHealth = 50;

    protected const int MonsterSpeed = 600,
        BossSpeed = 500;

    /// <summary>With more, all would come from the one best place.</summary>
    private const int PlacesToChooseFrom = 8;

    /// <summary>In blocks, where a monster comes: players see it, and have time to turn to it.</summary>
    private const float DistanceToPlayers = 9,
        WeightOfNearness = 6; // rather out of view than on top of a player who stands at a wall

    private const double SecondsToFade = 1,
        ShortestPause = 0.1,
        SecondsBetweenAdvice = 15; // without a pause it would hide the ground that it is about

    private readonly Dictionary<(Fighter, Text), double> _advisedAt = [];

    /// <summary>What the players bring along, and what they take on the way.</summary>
    public PveBonuses PveBonuses { get; } = new(match);

    public override int WinnerAtTheEnd => Zombies;

    protected IEnumerable<Fighter> Monsters => Match.Fighters.Where(static fighter => !fighter.IsPerson && !fighter.Unit.dead);

    /// <summary>Seconds that a fallen player lies there.</summary>
    protected abstract double Nap { get; }

    public override void Begin() => PveBonuses.Begin();

    public override void HandleJoined(Fighter fighter)
    {
        if (Match.IsPlaying)
            PveBonuses.Strengthen(fighter);
    }

    public override void Step(float seconds) => PveBonuses.Heal(seconds);

    public override int SkillDamageOf(Fighter attacker) =>
        attacker.IsPerson ? PveBonuses.Empower(attacker, DamageOf(attacker)) : DamageOf(attacker);

    public override int Soften(Fighter target, int damage) => target.IsPerson ? PveBonuses.Soften(target, damage) : damage;

    /// <summary>Players can raise their attack speed far beyond that of other modes.</summary>
    public override double PauseOf(Fighter attacker) => attacker.Owner == null ? StrikePause : ShortestPause;

    public override int RepeatsOf(Fighter attacker) => PveBonuses.ShotsOf(attacker);

    public override void HandleHit(Fighter attacker, Fighter target)
    {
        if (target.Unit.hp > 0)
            return;
        attacker.Score.Kills++;
        if (target.IsPerson)
            Fell(target);
        else
            Match.KnockOut(target, SecondsToFade);
    }

    /// <summary>Who is quick enough is somewhere else already.</summary>
    public override bool CanReach(Fighter attacker, Fighter target, int skill) =>
        base.CanReach(attacker, target, skill) && !PveBonuses.Dodges(target);

    public override bool Hunts(Fighter fighter, Fighter foe) => true;

    public override Fighter? HunterOf(Fighter fighter) => null;

    protected virtual void Fell(Fighter person)
    {
        person.Score.Falls++;
        Match.KnockOut(person, Nap);
    }

    /// <summary>Something has come down on a player or a bot.</summary>
    /// <param name="percent">Of the full health, so that nobody outgrows it.</param>
    protected void Crush(Fighter person, float percent, Text? advice = null)
    {
        Match.Hurt(person, (int)(person.Unit.maxHP * percent / 100));
        if (advice != null)
            Advise(person, advice);
        if (person.Unit.hp == 0)
            Fell(person);
        Match.Update(person);
    }

    protected void Advise(Fighter person, Text advice)
    {
        if (Match.Now < _advisedAt.GetValueOrDefault((person, advice)))
            return;
        _advisedAt[(person, advice)] = Match.Now + SecondsBetweenAdvice;
        Match.Talk.Announce(advice, only: person);
    }

    /// <summary>Brings one in near the players, but not on top of them.</summary>
    protected Fighter Spawn(int kind, int health, int speed = MonsterSpeed)
    {
        var place = Enumerable
            .Range(0, PlacesToChooseFrom)
            .Select(_ => ServerRandom.Pick(Match.Plan.Free))
            .MinBy(place => MisfitOf(Match.People.Min(person => Vector3.Distance(person.Place, place))) + SurpriseAt(place));
        return Match.AddMonster(kind, place, health, speed);

        static float MisfitOf(float distance) =>
            distance < DistanceToPlayers ? WeightOfNearness * (DistanceToPlayers - distance) : distance - DistanceToPlayers;
    }

    /// <summary>How far out of the players' view something would come there.</summary>
    protected virtual float SurpriseAt(Vector3 place) => 0;

    /// <summary>Gets the fallen up, and heals them.</summary>
    /// <param name="part">How much of the full health.</param>
    protected void Refresh(Fighter person, float part = 1)
    {
        person.RisesAt = Match.Now;
        Match.Heal(person, (int)(person.Unit.maxHP * part));
    }
}

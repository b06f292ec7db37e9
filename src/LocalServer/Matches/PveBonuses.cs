using System.Xml.Linq;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// What makes players strong in PvE: the stats that they bring, and the buffs that they pick after each stage. In Kitchen Wars attack
/// speed, cool times and shots are up to their clients; this is the rest.
/// </summary>
internal sealed class PveBonuses(Match match)
{
    private const int Offers = 3;

    /// <summary>How many levels a stat rises with one pick, so that the next wave feels it. Other buffs rise by one.</summary>
    private const int LevelsOfStats = 2;

    private const int AttackOfTeeth = 25;
    private const double ShortestPause = 0.1;

    /// <summary>Regeneration is a share of the health in so many seconds.</summary>
    private const float HealingSeconds = 10,
        SecondsOfHearts = 1.5f; // players see why they have more

    // What everybody starts with, in percent
    private const int BaseCriticalChance = 10,
        BaseCriticalDamage = 150;

    // What each level of a buff adds, in percent
    private const int AttackShare = 10,
        CriticalChance = 5,
        CriticalDamage = 10,
        HealthShare = 10,
        HealingShare = 10,
        EvasionChance = 5;

    /// <summary>How many times stronger a player attacks as a zombie, by the grade of the pursuer.</summary>
    private static readonly Lazy<float[]> ZombieAttacks = new(static () =>
        [.. Table.Read("PVEPlayerData").Descendants("Attack").Elements().Select(static value => (float)value)]
    );

    private static readonly Lazy<int[]> All = new(static () =>
        [.. Table.Read("PVEPlayerData").Descendants("Buff").Select(static buff => buff.Number("ID"))]
    );

    /// <summary>
    /// The buffs that players have yet to choose from. The next wave waits for that, so each player has one offer at most.
    /// </summary>
    private readonly Dictionary<Fighter, int[]> _offers = [];

    private readonly HashSet<Fighter> _hasAskedForOthers = [];
    private readonly Dictionary<Fighter, PveStats> _stats = [];
    private float _untilHealing;

    /// <summary>Gives a player the health and speed that the own stats bring.</summary>
    public void Strengthen(Fighter fighter)
    {
        var stats = StatsOf(fighter);
        fighter.Unit.hp = fighter.Unit.maxHP = stats.Health;
        fighter.Unit.moveSpeed += (int)(fighter.Unit.moveSpeed * stats[StatKind.ADD_MOVE_SPEED_PERCENT] / 100);
    }

    /// <summary>Shortens the player's pauses between attacks and between skills, which clients do by themselves only in Kitchen Wars.</summary>
    public void Quicken(Fighter fighter)
    {
        var stats = StatsOf(fighter);
        fighter.Unit.decAttackCool = stats[StatKind.DEC_ATTACK_COOL_PERCENT] / 100;
        fighter.Unit.decSkillCool = stats[StatKind.DEC_SKILL_COOL_PERCENT] / 100;
    }

    /// <summary>A player has not answered an offer yet.</summary>
    public bool IsChoosing => _offers.Count > 0;

    /// <summary>Offers a player three buffs to choose from.</summary>
    public int[] Offer(Fighter fighter) => _offers[fighter] = Draw(fighter);

    /// <summary>The offer that the player has not answered yet.</summary>
    public int[]? OpenOffer(Fighter fighter) => _offers.GetValueOrDefault(fighter);

    /// <summary>Offers three others instead of the first ones, once; null without an offer.</summary>
    public int[]? OfferOthers(Fighter fighter) => OpenOffer(fighter) != null && _hasAskedForOthers.Add(fighter) ? Offer(fighter) : null;

    /// <summary>Gives a player one of the buffs that were offered. If the player has it already, it gets better.</summary>
    public void Take(Fighter fighter, int buff)
    {
        if (OpenOffer(fighter)?.Contains(buff) != true)
            return;
        _offers.Remove(fighter);
        var buffs = (fighter.Unit.buffs ??= new TUnitBuffs()).buffs;
        var levels = buff < BuffIDs.PVE_PENETRATESHOT ? LevelsOfStats : 1;
        if (buffs.Find(taken => taken.dataID == buff) is { } known)
            known.level += levels;
        else
            buffs.Add(
                new TBuff
                {
                    dataID = buff,
                    level = levels - 1,
                    untilAt = uint.MaxValue,
                }
            ); // for the rest of the match
        if (buff == BuffIDs.PVE_MAXHP_UP)
            fighter.Unit.hp = fighter.Unit.maxHP += fighter.Unit.maxHP * levels * HealthShare / 100;
        match.Update(fighter);
    }

    /// <summary>What a blow does: the player's attack and that of the weapon, raised by buffs and perhaps critical.</summary>
    /// <param name="skill">0 for a weapon or bare hands.</param>
    public int DamageOf(Fighter fighter, int skill)
    {
        var stats = StatsOf(fighter);
        var attack = fighter.IsZombie
            ? stats.Attack * ZombieAttackOf(fighter) + AttackOfTeeth
            : stats.Attack + Armoury.AttackOf(fighter.Weapon);
        var damage = attack * (1 + Level(fighter, BuffIDs.PVE_ATTACK_UP) * AttackShare / 100f);
        var critical = Level(fighter, BuffIDs.PVE_CRITICAL_UP);
        if (Happens(BaseCriticalChance + stats[StatKind.CRIT_PROB_PERCENT] + critical * CriticalChance))
            damage *= (BaseCriticalDamage + stats[StatKind.ADD_CRIT_AMOUNT_PERCENT] + critical * CriticalDamage) / 100;
        return Round(skill == 0 ? damage : damage * (1 + stats[StatKind.ADD_SKILL_DAMAGE_PERCENT] / 100));
    }

    /// <summary>Players can raise their attack speed far beyond that of other modes, and hit the same foe with several shots of one attack.</summary>
    public static (double Pause, int Repeats) PaceOf(Fighter fighter) =>
        (
            !fighter.IsPlayer ? Rules.StrikePause : ShortestPause,
            (1 + Level(fighter, BuffIDs.PVE_DOUBLESHOT) + 2 * Level(fighter, BuffIDs.PVE_OBLIQUESHOT))
                * (1 + Level(fighter, BuffIDs.PVE_MULTISHOT))
        );

    public int Soften(Fighter fighter, float damage) =>
        Math.Max(1, Round(damage * (1 - StatsOf(fighter)[StatKind.DAMAGE_REDUCTION] / 100)));

    public bool Dodges(Fighter fighter) =>
        fighter.IsPerson && Happens(StatsOf(fighter)[StatKind.EVASION] + Level(fighter, BuffIDs.PVE_EVASION) * EvasionChance);

    public int RaiseGold(Fighter fighter, int gold) => (int)(gold * (1 + StatsOf(fighter)[StatKind.GOLD_GETLUP] / 100));

    /// <summary>How long the player stays a zombie.</summary>
    public float RaiseZombieTime(Fighter fighter, float seconds) =>
        seconds * (1 + StatsOf(fighter)[StatKind.DEC_CHANGE_COOL_PERCENT] / 100);

    public void Heal(float seconds)
    {
        _untilHealing -= seconds;
        if (_untilHealing > 0)
            return;
        _untilHealing = HealingSeconds;
        foreach (var fighter in match.People.Where(static fighter => !fighter.Unit.dead && fighter.Unit.hp < fighter.Unit.maxHP))
        {
            var percent = StatsOf(fighter)[StatKind.HP_REGEN] + Level(fighter, BuffIDs.PVE_HPREGEN_UP) * HealingShare;
            if (percent <= 0)
                continue;
            match.Things.Buffs.Give(fighter, BuffRows.Tea, SecondsOfHearts);
            match.Combat.Heal(fighter, (int)MathF.Ceiling(fighter.Unit.maxHP * percent / 100));
        }
    }

    /// <summary>Draws three buffs, each of some use with the player's weapon.</summary>
    private static int[] Draw(Fighter fighter)
    {
        var ids = Array.FindAll(All.Value, id => id < BuffIDs.PVE_PENETRATESHOT || Armoury.Shoots(fighter));
        ServerRandom.Current.Shuffle(ids);
        return ids[..Offers];
    }

    private PveStats StatsOf(Fighter fighter) =>
        _stats.GetValueOrDefault(fighter) ?? (_stats[fighter] = new PveStats(fighter.RoomRecord, fighter.Owner?.BagAtEdge ?? []));

    private static float ZombieAttackOf(Fighter fighter) =>
        ZombieAttacks.Value[Item.Find(fighter.RoomRecord.@public?.zombieAvatar?.dataID ?? 0)?.Grade ?? 0];

    /// <summary>Up as often as the rest says: a few percent of a small number would otherwise never count.</summary>
    private static int Round(float damage) => (int)(damage + ServerRandom.Current.NextSingle());

    private static bool Happens(float percent) => ServerRandom.Current.NextSingle() * 100 < percent;

    private static int Level(Fighter fighter, int buff) =>
        fighter.Unit.buffs?.buffs.Find(taken => taken.dataID == buff) is { } taken ? taken.level + 1 : 0;
}

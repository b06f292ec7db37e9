/*
 * Adds up the player's PvE figures in two stages and writes them out as text. On opening,
 * Refresh_BaseState gathers what traits and worn equipment give, once. Each Refresh then lays the
 * unit's current buff levels over those base fields in Refresh_State, and Refresh_UI prints the
 * result. The base has to be computed first, since Refresh_State only reads it. Maximum health and
 * the two speeds skip the first stage and come straight from the unit.
 */
using Hubbub.Engine.UI;
using static Hubbub.Game.Inventory.Inventory_Character_Stat;

namespace Hubbub.Game.Matches;

/// <summary>The stat sheet of a PvE match: the player's traits and equipment, and the buffs picked so far.</summary>
[PopupFolder("InGame")]
public sealed class Popup_PlayerInfoPVE : UIPopup_Base
{
    public Text textAttack = null!;
    public Text textHP = null!;
    public Text textHealingRegen = null!;
    public Text textCriticalPercent = null!;
    public Text textCriticalDamage = null!;
    public Text textMoveSpeed = null!;
    public Text textAttackSpeed = null!;
    public Text textSkillCoolTime = null!;
    public Text textZombiePoint = null!;
    public Text textEvasion = null!;
    public Text textDamageReduction = null!;

    /// <summary>
    /// Has to be initialised before Worn reads from it, which Refresh_BaseState does first.
    /// </summary>
    private readonly MyPlayerPVEItemStat myPlayerPVEItemStat = new();

    // Without buffs; fixed while the sheet is open. Health and the two speeds are read from the unit.
    private int baseAttack;
    private float baseHealingRegen;
    private float baseCriticalPercent;
    private float baseCriticalDamage;
    private float baseSkillCoolTime;
    private float baseZombiePoint;
    private float baseEvasion;
    private float baseDamageReduction;

    // As shown
    private int attack;
    private int HP;
    private float healingRegen;
    private float criticalPercent;
    private float criticalDamage;
    private float moveSpeed;
    private float attackSpeed;
    private float skillCoolTime;
    private float zombiePoint;
    private float evasion;
    private float damageReduction;

    private static MyPlayerUnit? PlayerUnit => MyPlayerUnit.Get();

    public override void Initialize()
    {
        base.Initialize();
        Refresh_BaseState();
        Refresh();
    }

    public override void Refresh()
    {
        // Without a unit there are no buff levels to read, so the texts stay as they are.
        if (PlayerUnit is not { } unit)
            return;
        Refresh_State(unit);
        Refresh_UI();
    }

    private static float GetTraitValue(int itemDataId) => MyPlayerPVEItemStat.GetTraitValue(itemDataId);

    /// <summary>By the grade of the player's pursuer; 1 where the table has no entry.</summary>
    private static float GetZombieMultiplier()
    {
        // A missing link anywhere in the chain counts as grade 0, which is still looked up in the
        // table.
        var grade = MyPlayer.Get()?.@public.zombieAvatar?.GetData()?.grade ?? 0;
        return ResourcePVEPlayerData.Get()?.playerZombieDatas.attacks.values.GetSafe(grade, 1) ?? 1;
    }

    private float Worn(ZimoStatType stat) => myPlayerPVEItemStat.GetStats(stat);

    private void Refresh_BaseState()
    {
        myPlayerPVEItemStat.Init();
        baseAttack = (int)GetTraitValue(ItemIDs.PVE_ATTACKUP) + (int)Worn(ZimoStatType.ATTACK);
        // The percentage applies to trait and equipment together, and the fraction is dropped.
        // With 100 from the trait, 50 worn and 15 percent, 150 grows by 22 (from 22.5) to 172.
        baseAttack += (int)(Worn(ZimoStatType.ADD_ATTACK_PERCENT) * baseAttack * 0.01);
        baseHealingRegen = GetTraitValue(ItemIDs.PVE_HPREGEN);
        baseCriticalPercent = Worn(ZimoStatType.CRIT_PROB_PERCENT);
        baseCriticalDamage = Worn(ZimoStatType.ADD_CRIT_AMOUNT_PERCENT);
        baseSkillCoolTime = GetTraitValue(ItemIDs.PVE_SKILLCOOLDOWN) + Worn(ZimoStatType.DEC_SKILL_COOL_PERCENT);
        baseZombiePoint = GetTraitValue(ItemIDs.PVE_CHANGEZOMBIE);
        baseEvasion = GetTraitValue(ItemIDs.PVE_EVASION) + Worn(ZimoStatType.EVASION);
        baseDamageReduction = Worn(ZimoStatType.DAMAGE_REDUCTION);
    }

    private void Refresh_State(MyPlayerUnit unit)
    {
        // Each buff level adds a tenth of the base, not of the already raised value: at level 3 a
        // base of 172 gives 223.6, cut to 223.
        attack = (int)(unit.GetBuffLevel(Tag.PVE_ATTACK_UP, BuffIDs.PVE_ATTACK_UP) * 0.1 * baseAttack + baseAttack);
        // Comes after the buff, so it multiplies the raised and already truncated attack: 1.5
        // times 223 gives 334.
        if (unit.isZombie)
            attack = (int)(GetZombieMultiplier() * attack);
        HP = unit.tunit.maxHP;
        healingRegen = baseHealingRegen + 10 * unit.GetBuffLevel(Tag.PVE_HPREGEN_UP, BuffIDs.PVE_HPREGEN_UP);
        var critical = unit.GetBuffLevel(Tag.PVE_CRITICAL_UP, BuffIDs.PVE_CRITICAL_UP);
        // One buff feeds both critical figures: level 2 adds 10 to the chance here and 20 to the
        // damage below.
        criticalPercent = baseCriticalPercent + BaseCriticalChance + 5 * critical;
        criticalDamage = baseCriticalDamage + 10 * critical + BaseCriticalDamage;
        moveSpeed = unit.GetMoveSpeed();
        attackSpeed = unit.GetFireSpeed();
        skillCoolTime = baseSkillCoolTime + 5 * unit.GetBuffLevel(Tag.PVE_SKILLCOOL_TIME, BuffIDs.PVE_SKILLCOOL_TIME);
        zombiePoint = baseZombiePoint + 5 * unit.GetBuffLevel(Tag.PVE_CHANGESKILLCOOL_TIME, BuffIDs.PVE_CHANGESKILLCOOL_TIME);
        evasion = baseEvasion + 5 * unit.GetBuffLevel(Tag.PVE_EVASION, BuffIDs.PVE_EVASION);
        // No buff is added here; the figure depends on equipment alone.
        damageReduction = baseDamageReduction;
    }

    private void Refresh_UI()
    {
        textAttack.Text = Utility.ToMoneyNum((long)attack);
        textHP.Text = Utility.ToMoneyNum((long)HP);
        textCriticalPercent.Text = Percent(criticalPercent);
        textCriticalDamage.Text = Utility.ToMoneyNum(criticalDamage) + "%";
        // Both speeds are rounded to whole numbers before formatting, whereas attack is truncated.
        textMoveSpeed.Text = Percent((int)MathF.Round(moveSpeed));
        textAttackSpeed.Text = Percent((int)MathF.Round(attackSpeed));
        textEvasion.Text = Percent(evasion);
        textHealingRegen.Text = Bonus(healingRegen);
        textSkillCoolTime.Text = Bonus(skillCoolTime);
        textZombiePoint.Text = Bonus(zombiePoint);
        textDamageReduction.Text = Bonus(damageReduction);
    }
}

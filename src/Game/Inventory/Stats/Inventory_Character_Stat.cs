/*
 * Init builds the sheet in three steps whose order matters. ApplyTrait overwrites fields with the
 * trait values, ApplyPvEItemStat adds what the worn items give, and SetTexts writes the totals.
 * Because each field is assigned before anything is added to it, Init can run again without piling
 * up earlier values. The critical and damage reduction fields take nothing from traits and are
 * assigned in the second step.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>The stat sheet: what the player's character has in PvE with all its traits and all that it wears.</summary>
[Rectangle]
public sealed class Inventory_Character_Stat : Component
{
    // What every character starts with, in percent.
    public const float BaseCriticalChance = 10;
    public const float BaseCriticalDamage = 150;
    private const float BaseSpeed = 100;

    /// <summary>
    /// SetText skips a text that is null, so a layout may leave some of these out.
    /// </summary>
    public Text? txt_defaultAttack;
    public Text? txt_defaultHP;
    public Text? txt_attack;
    public Text? txt_HP;
    public Text? txt_attackSpeed;
    public Text? txt_MoveSpeed;
    public Text? txt_criticalPercent;
    public Text? txt_criticalAmountPercent;
    public Text? txt_Evaison;
    public Text? txt_damageReduction;
    public Text? txt_skillCoolTime;
    public Text? txt_zmobiePoint;
    public Text? txt_HealingRegen;
    public Text? txt_enchant;
    public Text? txt_getGold;

    private readonly MyPlayerPVEItemStat myPlayerPVEItemStat = new();
    private int playerAttack;
    private int playerHp;
    private float baseHealingRegen;
    private float baseEvasion;
    private float baseZombiePoint;
    private float baseGetGold;
    private float baseEnchant;
    private float baseMoveSpeed;
    private float baseAttackCoolPercent;
    private float baseAddCriticalAmountPercent;
    private float baseCriticalPercent;
    private float baseDECSkillCoolPercent;
    private float baseDamageReduction;

    /// <summary>
    /// Only a value above zero gets a sign: 5 gives "+", while 0 and -5 give an empty string, so a
    /// minus has to come from the number's own text.
    /// </summary>
    public static string IsPlusOrMinus(float value) => value > 0 ? "+" : "";

    public static string Percent(float value) => StatTexts.Number(value) + "%";

    /// <summary>With a sign when it is a gain.</summary>
    public static string Bonus(float value) => IsPlusOrMinus(value) + Percent(value);

    public void Init()
    {
        ApplyTrait();
        ApplyPvEItemStat();
        SetTexts();
    }

    private static float GetTraitValue(int itemDataId) => MyPlayerPVEItemStat.GetTraitValue(itemDataId);

    private static void SetText(Text? text, string value) => text?.Text = value;

    private void ApplyTrait()
    {
        // These are assignments, not additions, so they drop the totals of the previous Init.
        // Attack and health lose their fractions here, before the items are added.
        playerAttack = (int)GetTraitValue(ItemIDs.PVE_ATTACKUP);
        playerHp = (int)GetTraitValue(ItemIDs.PVE_HPUP);
        baseHealingRegen = GetTraitValue(ItemIDs.PVE_HPREGEN);
        baseAttackCoolPercent = GetTraitValue(ItemIDs.PVE_ATTACKSPEED);
        baseMoveSpeed = GetTraitValue(ItemIDs.PVE_MOVESPEED);
        baseDECSkillCoolPercent = GetTraitValue(ItemIDs.PVE_SKILLCOOLDOWN);
        baseEvasion = GetTraitValue(ItemIDs.PVE_EVASION);
        baseEnchant = GetTraitValue(ItemIDs.PVE_ENCHANT);
        baseZombiePoint = GetTraitValue(ItemIDs.PVE_CHANGEZOMBIE);
        baseGetGold = GetTraitValue(ItemIDs.PVE_GETGOLD);
    }

    private void ApplyPvEItemStat()
    {
        myPlayerPVEItemStat.Init();
        playerAttack += (int)Worn(ZimoStatType.ATTACK);
        // The percentage covers traits and flat item attack together, so it must follow the line
        // above. With 100 from traits and 57 from items, 10 percent of 157 is 15.7; the cast adds
        // 15 and the total is 172.
        playerAttack += (int)(Worn(ZimoStatType.ADD_ATTACK_PERCENT) * playerAttack * 0.01);
        playerHp += (int)Worn(ZimoStatType.HP);
        playerHp += (int)(Worn(ZimoStatType.ADD_HP_PERCENT) * playerHp * 0.01);
        baseMoveSpeed += Worn(ZimoStatType.ADD_MOVE_SPEED_PERCENT) - Worn(ZimoStatType.DEC_MOVE_SPEED_PERCENT);
        // A shorter cooldown means faster attacks, so here DEC adds and ADD subtracts, the reverse
        // of move speed. A trait of 5, a DEC of 10 and an ADD of 3 give 12, shown as 112%.
        baseAttackCoolPercent += Worn(ZimoStatType.DEC_ATTACK_COOL_PERCENT) - Worn(ZimoStatType.ADD_ATTACK_COOL_PERCENT);
        baseEvasion += Worn(ZimoStatType.EVASION);
        baseAddCriticalAmountPercent = Worn(ZimoStatType.ADD_CRIT_AMOUNT_PERCENT);
        baseCriticalPercent = Worn(ZimoStatType.CRIT_PROB_PERCENT);
        baseDECSkillCoolPercent += Worn(ZimoStatType.DEC_SKILL_COOL_PERCENT);
        baseDamageReduction = Worn(ZimoStatType.DAMAGE_REDUCTION);
    }

    private float Worn(ZimoStatType stat) => myPlayerPVEItemStat.GetStats(stat);

    private void SetTexts()
    {
        SetText(txt_attack, Utility.ToMoneyNum(playerAttack));
        SetText(txt_HP, Utility.ToMoneyNum(playerHp));
        // The same totals as in the two texts above, traits and items included, but as plain
        // numbers.
        SetText(txt_defaultAttack, $"{playerAttack}");
        SetText(txt_defaultHP, $"{playerHp}");
        SetText(txt_attackSpeed, Percent(BaseSpeed + baseAttackCoolPercent));
        SetText(txt_MoveSpeed, Percent(BaseSpeed + baseMoveSpeed));
        SetText(txt_Evaison, Percent(baseEvasion));
        SetText(txt_criticalPercent, Percent(BaseCriticalChance + baseCriticalPercent));
        SetText(txt_criticalAmountPercent, Percent(BaseCriticalDamage + baseAddCriticalAmountPercent));
        // These values are gains without a base, so they carry a plus when positive; the ones
        // above are shown as totals.
        SetText(txt_HealingRegen, Bonus(baseHealingRegen));
        SetText(txt_skillCoolTime, Bonus(baseDECSkillCoolPercent));
        SetText(txt_enchant, Bonus(baseEnchant));
        SetText(txt_zmobiePoint, Bonus(baseZombiePoint));
        SetText(txt_getGold, Bonus(baseGetGold));
        SetText(txt_damageReduction, Bonus(baseDamageReduction));
    }
}

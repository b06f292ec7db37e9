/*
 * Fixes the numbers of currencies, item stats, improvement actions and option kinds. The first two
 * are enums, which the compiler keeps apart, while the last two are plain int constants, so one
 * can be passed where the other is meant without an error. ItemPrice takes its currency from here:
 * RED_SOUL or GOLD.
 */
namespace Hubbub.Shared;

/// <summary>What players pay with. The negative ones lie in the player's record, not in the wallet's list.</summary>
public enum CurrencyType
{
    CHRISTMAS_COIN = -13,
    BLACKDAY_COIN = -12,
    HALLOWEEN_COIN = -11,
    SUMMER_COIN = -10,
    TRAIT_POINT = -3,
    BLUE_SOUL = -2,
    GOLD = -1,
    NONE = 0,
    RED_SOUL = 1,
    SUMMON_CHARACTER = 2,
    SUMMON_GEAR = 3,
    SUMMON_DECORATION = 4,
    STORY_POINT = 5,
}

/// <summary>What an item changes about its wearer.</summary>
public enum ZimoStatType
{
    /// <summary>
    /// Counting goes up by one from here to DAMAGE_REDUCTION, which is 37; a stat inserted in
    /// between shifts the number of every later one.
    /// </summary>
    ATTACK = 0,
    DEFENSE,
    MAGIC_ATTACK,
    MAGIC_DEFENSE,
    AGILITY,
    LUCKY,
    HP,
    MP,
    MOVE_SPEED,
    ADD_MOVE_SPEED_RATIO,
    FURNITURE_ATTACK,
    CRIT_AMOUNT,
    CRIT_PROB_PERCENT,
    DEC_ATTACK_COOL_PERCENT,
    DEC_SKILL_COOL_PERCENT,
    ADD_MOVE_SPEED_PERCENT,
    ATTACK_BOSS_DAMAGE,
    STONE_BIGGER_PERCENT,
    ATTACK_DISTANCE_PERCENT,
    HEALER_SKILL_TIME_UP,
    ATTACK_DOUBLE_STONE_PERCENT,
    ATTACK_MONSTER_AVOID_PERCENT,
    SELF_TREATMENT,
    BOMBER_SKILL_DAMAGE_UP,
    PUPPETEER_SKILL_TIME_UP,
    BEATER_SKILL_HP_UP,
    ADD_SKILL_DAMAGE_PERCENT,
    ADD_ATTACK_PERCENT,
    ADD_HP_PERCENT,
    ADD_CRIT_AMOUNT_PERCENT,
    HP_REGEN,
    EVASION,
    ENCHANT,
    DEC_CHANGE_COOL_PERCENT,
    GOLD_GETLUP,
    ADD_ATTACK_COOL_PERCENT,
    DEC_MOVE_SPEED_PERCENT,
    DAMAGE_REDUCTION,
    UNKNOWN = 128,
    /// <summary>
    /// An array of this length has places 0 to 127, so it has none for UNKNOWN itself.
    /// </summary>
    COUNT = UNKNOWN,
}

/// <summary>What is done to an item that is improved.</summary>
public static class UpgradeItemType
{
    public const int NORMAL = 0;
    public const int UPGRADE_ACCESSORY = 1;
    public const int OPTION_ACCESSORY = 2;
    public const int DYE_ACCESSORY = 3;
    public const int BADGE_EQUIP = 4;
    public const int BADGE_UNEQUIP = 5;
    public const int BADGE_MERGER = 6;
    public const int PROMOTION = 7;
    public const int CHANGE_AVATAR_JOB = 8;
    public const int CHARACATER_LEVELUP = 9;
}

/// <summary>How an item's option counts.</summary>
public static class ZimoItemOptionType
{
    public const int NONE = 0;
    /// <summary>
    /// Shares 0 with NONE, so a stored 0 cannot tell the two apart.
    /// </summary>
    public const int ADD_STAT = 0;
    public const int ADD_PERCENT_STAT = 1;
    public const int ADD_ITEM_PLUS_STAT = 2;
    public const int ADD_ITEM_PERCENT_STAT = 3;
}

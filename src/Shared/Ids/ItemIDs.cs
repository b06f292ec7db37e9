/*
 * Names item numbers for code that has to treat particular items specially. Goods, currencies,
 * counters, workbench slots and traits share one number space, so a single int can mean any of
 * them, and a new entry needs a number that is still free in the whole list. Some groups are
 * numbered in step with their names, others have gaps. The values are constants and get copied
 * into the code that uses them, so other assemblies must be compiled again after a change.
 */
namespace Hubbub.Shared;

/// <summary>Items that the code knows by name. The negative ones stand for currencies and counters.</summary>
public static class ItemIDs
{
    // Currencies and counters
    public const int PVE_TRAITS_COUNT = -100;
    /// <summary>
    /// The negative ids have gaps: -17, -11 and -8 to -6 have no name here, so a loop from -21 to
    /// -1 would meet numbers without a meaning in this list.
    /// </summary>
    public const int SUMMON_CHARACTER = -21;
    public const int SUMMON_GEAR = -20;
    public const int SUMMON_DECORATION = -19;
    public const int STAMINA = -18;
    public const int CHRISTMAS_COIN = -16;
    public const int BLACKDAY_COIN = -15;
    public const int HALLOWEEN_COIN = -14;
    public const int SUMMER_COIN = -13;
    public const int BADGE_GUESTBOOK = -12;
    public const int GET_HOTTIME_REWARD = -10;
    public const int EVENT_DAY_LOGINED = -9;
    public const int STORY_POINT = -5;
    public const int RED_SOUL = -4;
    public const int TRAIT_MONEY = -3;
    public const int RUBY = -2;
    public const int COIN = -1;

    // What every player starts with, and names
    public const int HAND = 1;

    public const int AUTO_ATTACK = 7;
    public const int DAILY_BUY_ITEM_STAMINA = 10;
    public const int AVATAR_1 = 100;
    public const int AVATAR_NURSE = 106;
    public const int ZOMBIE_AVATAR_1 = 2001;
    public const int STONE = 3001;
    public const int KEY_1 = 3003;
    public const int PART_BOX = 3010;
    public const int DEFAULT_STONE_AVATAR = 3101;
    public const int DEFAULT_NAMETAG = 4000;
    public const int DEFAULT_CHAT_BALLOON = 4501;
    public const int CHANGE_NAME = 5000;
    public const int MONTHLY_PASS = 5003;
    public const int CHANGE_CLAN_NAME = 5004;
    public const int BIGGER_STONE = 5005;
    public const int NAME_COLOR_0 = 6000;

    // Events
    public const int BLACKDAY_UNIQUE = 7222;
    public const int EVENT_ATTENDANCE = 9001;
    public const int EVENT_RECOMMEND = 9002;
    public const int ATTENDANCE_REPEATABLE_7 = 9005;
    public const int ATTENDANCE_REPEATABLE_7_AD = 9006;
    public const int AD_FREEGOLDS = 9008;

    // The workbench
    public const int CRAFT_SLOT_1 = 30001;
    /// <summary>
    /// Slot n is 30000 + n, which holds for 1 to 4 only.
    /// </summary>
    public const int CRAFT_SLOT_2 = 30002;
    public const int CRAFT_SLOT_3 = 30003;
    public const int CRAFT_SLOT_4 = 30004;
    public const int CRAFT_SHOP = 31000;
    /// <summary>
    /// Shop item n is CRAFT_SHOP + n, so item 10 is 31010; n = 0 would give the id of the shop
    /// itself.
    /// </summary>
    public const int CRAFT_SHOP_ITEM_1 = 31001;
    public const int CRAFT_SHOP_ITEM_2 = 31002;
    public const int CRAFT_SHOP_ITEM_3 = 31003;
    public const int CRAFT_SHOP_ITEM_4 = 31004;
    public const int CRAFT_SHOP_ITEM_5 = 31005;
    public const int CRAFT_SHOP_ITEM_6 = 31006;
    public const int CRAFT_SHOP_ITEM_7 = 31007;
    public const int CRAFT_SHOP_ITEM_8 = 31008;
    public const int CRAFT_SHOP_ITEM_9 = 31009;
    public const int CRAFT_SHOP_ITEM_10 = 31010;

    // Weapons and what improves things
    public const int UPGRADE_MATERIAL = 32000;
    /// <summary>
    /// Weapon n is UPGRADE_MATERIAL + n, from 32001 to 32006. The material itself sits just below
    /// the first weapon, so a range check must start at WEAPON_1.
    /// </summary>
    public const int WEAPON_1 = 32001;
    public const int WEAPON_2 = 32002;
    public const int WEAPON_3 = 32003;
    public const int WEAPON_4 = 32004;
    public const int WEAPON_5 = 32005;
    public const int WEAPON_6 = 32006;
    public const int VACCINE_TRIAL = 32999;
    public const int VACCINE = 33000;

    // What gets the fallen up again: one player in an easy story, one anywhere else, everybody
    public const int EMERGENCY_RECOVERY = 33006;
    /// <summary>
    /// The recovery ids are not in one run: 33008 has no name here, so test for each of the three
    /// rather than for a range.
    /// </summary>
    public const int EMERGENCY_RECOVERY_HARD = 33007;
    public const int TEAM_RECOVERY = 33009;

    public const int PUMKIN_MASK = 51047;
    public const int SQUID_GAME_HARD_TICKET = 57000;
    public const int SCROLL_DYE = 58000;
    public const int SCROLL_OPTION = 59000;

    // Clans
    public const int CLAN_DONATE = 69996;
    /// <summary>
    /// The clan's ids are positive, unlike the currencies at the top: a test for id &lt; 0 misses
    /// them.
    /// </summary>
    public const int CLAN_POINT = 69997;
    public const int CLAN_MONEY = 69998;
    public const int CLAN_CONTRIBUTION = 69999;

    // Traits of the modes in PvE
    public const int PVE_ATTACKUP = 80001;
    /// <summary>
    /// These are item ids, not buff ids, though the numbers overlap: 80002 is PVE_HPUP here and
    /// PVE_ATTACKSPEED_UP in BuffIDs.
    /// </summary>
    public const int PVE_HPUP = 80002;
    public const int PVE_HPREGEN = 80003;
    public const int PVE_ATTACKSPEED = 80004;
    public const int PVE_MOVESPEED = 80005;
    public const int PVE_SKILLCOOLDOWN = 80006;
    public const int PVE_EVASION = 80007;
    public const int PVE_ENCHANT = 80008;
    public const int PVE_CHANGEZOMBIE = 80009;
    public const int PVE_GETGOLD = 80010;

    // What each character's levels give
    public const int CHARACTER_LEVEL_OPTION_DOROTHY = 101001;
    public const int CHARACTER_LEVEL_OPTION_ELIOT = 101002;
    public const int CHARACTER_LEVEL_OPTION_ELLE = 101003;
    public const int CHARACTER_LEVEL_OPTION_RALPH = 101004;
    public const int CHARACTER_LEVEL_OPTION_CHARLOTTE = 101005;
}

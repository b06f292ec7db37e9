/*
 * Numbers the modes of a room and sorts them into families by range. Each PvE and story family
 * runs from its BASE to its MAX, both included, so a number in that span belongs to it even if no
 * constant names it. The methods only compare against these bounds and keep no state;
 * ResultHeadings uses isStoryMode to choose its columns.
 */
namespace Hubbub.Shared;

/// <summary>The modes of a room. Players' own maps count on from <see cref="CUSTOM"/>.</summary>
public static class RoomMode
{
    public const int ZOMBIE_INFECTION = 1;
    public const int ESCAPE = 6;
    public const int ESCAPE_EASY = 7;
    public const int TOWN = 8;
    public const int TEMPLE = 9;
    public const int CLAN_HOME = 10;
    public const int NEW_ESCAPE = 11;
    public const int NO_RULE = 12;
    public const int SQUIDGAME = 14;
    public const int SQUIDGAME_HARD = 15;
    public const int JUMP = 16;
    public const int HIDEANDSEEK = 20;

    // PvE: five chapters of two stages
    public const int PVE_BASE = 500;
    /// <summary>
    /// Two stages per chapter: chapter 3, stage 2 is 500 + 2 * 2 + 2 = 506, and its hard form is
    /// 100 higher, 606.
    /// </summary>
    public const int PVE_01_1 = 501;
    public const int PVE_01_2 = 502;
    public const int PVE_02_1 = 503;
    public const int PVE_02_2 = 504;
    public const int PVE_03_1 = 505;
    public const int PVE_03_2 = 506;
    public const int PVE_04_1 = 507;
    public const int PVE_04_2 = 508;
    public const int PVE_05_1 = 509;
    public const int PVE_05_2 = 510;
    public const int PVE_MAX = 599;

    public const int PVE_HARD_BASE = 600;
    public const int PVE_HARD_01_1 = 601;
    public const int PVE_HARD_01_2 = 602;
    public const int PVE_HARD_02_1 = 603;
    public const int PVE_HARD_02_2 = 604;
    public const int PVE_HARD_03_1 = 605;
    public const int PVE_HARD_03_2 = 606;
    public const int PVE_HARD_04_1 = 607;
    public const int PVE_HARD_04_2 = 608;
    public const int PVE_HARD_05_1 = 609;
    public const int PVE_HARD_05_2 = 610;
    public const int PVE_HARD_MAX = 699;

    // Stories
    public const int STORY_BASE = 1000;
    public const int STORY1 = 1001;
    public const int STORY2 = 1002;
    public const int STORY3 = 1003;
    public const int STORY_MAX = 1999;
    public const int STORY_HARD_BASE = 2000;
    public const int STORY1_HARD = 2001;
    public const int STORY2_HARD = 2002;
    public const int STORY3_HARD = 2003;
    public const int STORY_HARD_MAX = 2999;

    public const int WORLD = 10000;
    public const int CUSTOM = 10000;
    public const int TUTORIAL = 10001;

    public static bool isStoryEasyMode(int mode) => mode is >= STORY_BASE and <= STORY_MAX;

    public static bool isStoryHardMode(int mode) => mode is >= STORY_HARD_BASE and <= STORY_HARD_MAX;

    /// <summary>
    /// Covers both difficulties with one range because STORY_HARD_BASE follows STORY_MAX directly:
    /// 1001 and 2001 pass, 3000 does not.
    /// </summary>
    public static bool isStoryMode(int mode) => mode is >= STORY_BASE and <= STORY_HARD_MAX;

    public static bool isPVENormalMode(int mode) => mode is >= PVE_BASE and <= PVE_MAX;

    public static bool isPVEHardMode(int mode) => mode is >= PVE_HARD_BASE and <= PVE_HARD_MAX;

    /// <summary>
    /// Relies on the hard range starting right after PVE_MAX; a mode placed between the two would
    /// count as PvE as well.
    /// </summary>
    public static bool isPVEMode(int mode) => mode is >= PVE_BASE and <= PVE_HARD_MAX;

    /// <summary>
    /// Has no upper end, so WORLD, which equals CUSTOM, and TUTORIAL, 10001, pass too.
    /// </summary>
    public static bool isCustomMode(int mode) => mode >= CUSTOM;
}

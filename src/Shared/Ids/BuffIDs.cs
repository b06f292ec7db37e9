/*
 * Gives names to buff numbers, so that other code can compare an id without writing the number
 * out. There is no state and no logic here; the one rule between the values is the range from
 * PVE_BUFFSLOTBASE to PVE_BUFFSLOTMAX. As constants they are copied into the code that uses them,
 * so a changed value reaches another assembly only when that is compiled again.
 */
namespace Hubbub.Shared;

/// <summary>Buffs that the code knows by name.</summary>
public static class BuffIDs
{
    /// <summary>
    /// 4 and 8 are plain ids, not bits to combine: compare for equality.
    /// </summary>
    public const int DRIVER = 4;
    public const int PRISONED = 8;
    public const int MOVE_DIE = 40206;
    public const int HIDEANDSEEK_FREEZE = 40207;
    public const int TOWN_NOTCHANGEOBJECT = 40301;
    public const int TOWN_TRANSFORMING_OBJECT = 40302;

    // PvE: everything from BASE to MAX has a slot on the screen.
    public const int PVE_BUFFSLOTBASE = 80000;
    public const int PVE_BUFFSLOTMAX = 80200;

    /// <summary>
    /// Item ids use these numbers too: 80007 is PVE_SKILLCOOL_TIME here but PVE_EVASION in ItemIDs,
    /// whereas the buff PVE_EVASION is 80010. Never pass one kind for the other.
    /// </summary>
    public const int PVE_ANGRY_POWERUP = 80001;
    public const int PVE_ATTACKSPEED_UP = 80002;
    public const int PVE_ATTACK_UP = 80003;
    public const int PVE_CRITICAL_UP = 80004;
    public const int PVE_MAXHP_UP = 80005;
    public const int PVE_HPREGEN_UP = 80006;
    public const int PVE_SKILLCOOL_TIME = 80007;
    public const int PVE_CHANGESKILLCOOL_TIME = 80008;
    public const int PVE_INVINCIBLE_TIME = 80009;
    public const int PVE_EVASION = 80010;
    public const int PVE_REVIVE = 80011;
    public const int PVE_INVINCIBLE = 80012;

    public const int PVE_PENETRATESHOT = 80101;
    public const int PVE_WALLREBOUND = 80102;
    public const int PVE_ENEMYREBOUND = 80103;
    public const int PVE_BOMBSHOT = 80104;
    public const int PVE_POSIONSHOT = 80105;
    public const int PVE_STURNSHOT = 80106;
    public const int PVE_DUMMYSHOT = 80107;
    public const int PVE_HEALINGSHOT = 80108;
    public const int PVE_DOUBLESHOT = 80109;
    public const int PVE_MULTISHOT = 80110;
    public const int PVE_OBLIQUESHOT = 80111;

    /// <summary>
    /// From here on the ids lie above PVE_BUFFSLOTMAX (80401 &gt; 80200), outside the slot range.
    /// </summary>
    public const int PVE_PLAYER_POSITION = 80401;
    public const int PVE_PLAYER_ATTACK_POSITION = 80402;
    public const int PVE_LEVEL_UP = 80403;
    public const int PVE_FURIY_SMALL = 80404;
    public const int PVE_FURIY_LARGE = 80405;
    public const int PVE_MONSTER_SPAWN = 80406;
    public const int PVE_MONSTER_DEAD = 80407;
    public const int PVE_MONSTER_POSITION = 80408;
    public const int PVE_HIT_ZOMBIE = 80409;
    public const int PVE_ARROW_MONSTER_POSITION = 80410;
    public const int PVE_EXPLOSION = 80411;
    public const int PVE_HIT_HUMAN = 80412;
}

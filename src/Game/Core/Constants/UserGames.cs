namespace Hubbub.Game.Core;

// What the records of games made by players mean by their numbers.

public static class ZimoItemType
{
    public const int HAT = 0;
    public const int ARMOR = 1;
    public const int WEAPON = 2;
    public const int SHIELD = 3;
    public const int SHOES = 4;
    public const int RING = 5;
    public const int ACC = 6;
    public const int WING = 7;
    public const int POTION = 8;
    public const int MATERIAL = 9;
    public const int CONSUMABLE = 10;
    public const int TILE = 11;
}

public static class ZimoEquipSlot
{
    public const int HAT = 0;
    public const int ARMOR = 1;
    public const int WEAPON = 2;
    public const int SHIELD = 3;
    public const int SHOES = 4;
    public const int RING1 = 5;
    public const int RING2 = 6;
    public const int ACC1 = 7;
    public const int ACC2 = 8;
    public const int WING = 9;
    public const int FACE = 10;
    public const int BACK = 11;
    public const int TRAIL = 12;
    public const int COUNT = 13;
}

/// <summary>What a skill is paid with.</summary>
public static class ZimoSkillType
{
    public const int HP = 0;
    public const int MP = 1;
}

public static class ZimoGameGenre
{
    public const int RPG = 1;
    public const int PUZZLE = 13;
    public const int FIRST = RPG;
    public const int LAST = PUZZLE;
}

/// <summary>What the controls of a page are.</summary>
public static class ZimoControlType
{
    public const int Panel = 0;
    public const int Text = 1;
    public const int Button = 2;
    public const int Image = 3;
    public const int InputField = 4;
    public const int ScrollPanel = 5;
    public const int Slider = 6;
}

/// <summary>The layouts of the direction pad.</summary>
public static class ZimoDpadType
{
    public const int EIGHT = 0;
    public const int QUAD = 1;
    public const int PLATFORMER = 2;
}

/// <summary>Whom an event command means. From 0 on it is a player's own number.</summary>
public static class TargetPlayerSelector
{
    public const int TEAM_4 = -8;
    public const int TEAM_3 = -7;
    public const int TEAM_2 = -6;
    public const int TEAM_1 = -5;
    public const int OTHER_TEAMS = -4;
    public const int SAME_TEAM = -3;
    public const int ALL_PLAYERS = -2;
    public const int CURRENT_PLAYER = -1;
    public const int PLAYER_1 = 0;
}

/// <summary>Comparisons in event commands.</summary>
public static class ZimoCompareType
{
    public new const int Equals = 0;
    public const int NotEquals = 1;
    public const int MoreThanEquals = 2;
    public const int LessThanEquals = 3;
    public const int MoreThan = 4;
    public const int LessThan = 5;

    public static string ToString(int id) => id switch
    {
        Equals => "=",
        NotEquals => "!=",
        MoreThanEquals => ">=",
        LessThanEquals => "<=",
        MoreThan => ">",
        LessThan => "<",
        _ => $"{id}",
    };
}

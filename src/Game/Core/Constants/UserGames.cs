/*
 * Names the numbers in the records of player-made games: items and the slots they are worn in,
 * skill costs, genres, and the controls of pages with their anchors. These are plain int
 * constants, so the compiler does not stop a number of one class from being used as another's.
 */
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

/// <summary>
/// Agrees with ZimoItemType only from 0 to 5. Rings and accessories have two slots each, which
/// moves the rest: an item of type WING is 7, but its slot is 9, and slot 7 is ACC1.
/// </summary>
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
    /// <summary>
    /// One more than the highest slot, TRAIL, so it fits as the length of an array indexed by slot.
    /// </summary>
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
    /// <summary>
    /// FIRST and LAST are both valid genres, so a range check includes both ends; 0 lies outside.
    /// </summary>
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

/// <summary>The point of the parent that a control hangs on.</summary>
public static class ZimoAnchorType
{
    /// <summary>
    /// Counts row by row, three to a row: number / 3 is the row and number % 3 the column.
    /// BottomCenter is 7, so row 2, column 1.
    /// </summary>
    public const int TopLeft = 0;
    public const int TopCenter = 1;
    public const int TopRight = 2;
    public const int MiddleLeft = 3;
    public const int MiddleCenter = 4;
    public const int MiddleRight = 5;
    public const int BottomLeft = 6;
    public const int BottomCenter = 7;
    public const int BottomRight = 8;
}

/// <summary>The layouts of the direction pad.</summary>
public static class ZimoDpadType
{
    public const int EIGHT = 0;
    public const int QUAD = 1;
    public const int PLATFORMER = 2;
}

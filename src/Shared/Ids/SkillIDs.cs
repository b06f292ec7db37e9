/*
 * Holds skill numbers as compile-time constants, usable as case labels; they run from 2 to 52007
 * with wide gaps, so they suit lookup by key, not array positions.
 */
namespace Hubbub.Shared;

/// <summary>Skills that the code knows by name.</summary>
public static class SkillIDs
{
    public const int THROW_STONE = 2;
    public const int INSTALL_TRAP = 1002;
    public const int THROW_STONE_STORY_MODE = 32000;
    public const int PVE_HEALING_STONE = 32027;
    public const int MOVE_DIE = 40151;
    public const int THROW_TOWN_STONE = 40200;
    public const int HIDEANDSEEK_FREEZE = 40207;
    public const int SQUIDGAME_SHOT = 40224;
    public const int PVE_HEALING_BOX = 52006;
    public const int THROW_PVE_STONE = 52007;
}

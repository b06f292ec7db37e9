namespace Hubbub.Shared;

/// <summary>What players are praised for during a match.</summary>
public static class ModeAchievementType
{
    // Survivors
    public const int GOT_PART_ITEM = 0;
    public const int RESCUE_PLAYER = 1;
    public const int ESCAPE_SUCCESS = 2;
    public const int HUMAN_WIN_IN_3_MINUTES = 3;
    public const int CATCH_BY_ZOMBIE = 4;
    public const int GOT_KEY_OR_PART = 5;
    public const int HIT_ZOMBIE = 6;
    public const int HUMAN_WIN = 7;

    // Zombies
    public const int HIT_BY_STONE = 50;
    public const int PREVENT_RESCUE = 51;
    public const int PRISON_HUMAN = 52;
    public const int ZOMBIE_WIN_IN_3_MINUTES = 53;
    public const int PRISON_RESCUING_HUMAN = 54;
    public const int ZOMBIE_WIN = 55;
    public const int HIT_BY_HUMAN = 56;
    public const int HIT_HUMAN_BY_ITEM = 57;

    // Whole events
    public const int HALLOWEEN_EVENT_COMPLETE = 5007;
    public const int CHRISTMAS_COMPLETE = 6030;

    /// <summary>The length of <see cref="MaxScoreLimits"/>; some types lie beyond it.</summary>
    public const int COUNT = 54;

    /// <summary>How often each type counts in one match; 0 for what has no limit.</summary>
    public static readonly IReadOnlyList<int> MaxScoreLimits = [.. Enumerable.Range(0, COUNT).Select(LimitOf)];

    private static int LimitOf(int type) =>
        type switch
        {
            GOT_PART_ITEM or HIT_BY_STONE or PREVENT_RESCUE => 1,
            RESCUE_PLAYER => 2,
            PRISON_HUMAN => 3,
            _ => 0,
        };
}

/// <summary>How a match ends for a player.</summary>
public static class ZimoGameEndType
{
    public const int VICTORY = 1;
    public const int DEFEAT = 2;
    public const int DRAW = 3;
    public const int ESCAPE = 4;
}

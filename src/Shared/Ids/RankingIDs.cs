/*
 * Names the ranking boards by fixed numbers; the WEEK_ ones are even and the ALL_ ones odd, with
 * gaps that a loop over them would meet.
 */
namespace Hubbub.Shared;

/// <summary>The ranking boards.</summary>
public static class RankingIDs
{
    public const int ALL_LEVEL = 1;
    public const int WEEK_LEVEL = 2;
    public const int WEEK_HUMAN = 4;
    public const int WEEK_ZOMBIE = 6;
    public const int WEEK_ESCAPE_MODE = 8;
    public const int ALL_INFECTION = 9;
    public const int WEEK_INFECTION = 10;
    public const int WEEK_FAME = 1000;
    public const int WEEK_STORY_MODE = 2000;
    public const int WEEK_CLAN_CONTRIBUTION = 3000;
}

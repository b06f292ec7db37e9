namespace Hubbub.Game.Shop;

/// <summary>How all screens order the player's tasks, and when they offer a reward.</summary>
public static class AchievementList
{
    /// <summary>First what waits to be collected, last what was. Only what the server has given the player is there.</summary>
    public static List<ResourceAchievement> Of(Func<ResourceAchievement, bool> fits) =>
        [
            .. (MyPlayer.Get()?.achievements ?? [])
                .OrderBy(SortAchievement)
                .ThenBy(static record => record.id)
                .Select(static record => ResourceAchievement.Get(record.id))
                .OfType<ResourceAchievement>()
                .Where(fits),
        ];

    /// <summary>The player may collect the reward. A few tasks are done as soon as they are there.</summary>
    public static bool IsClaimable(ResourceAchievement row) => IsClaimable(row, RecordOf(row));

    /// <inheritdoc cref="IsClaimable(ResourceAchievement)"/>
    public static bool IsClaimable(ResourceAchievement row, TAchievement? record) =>
        record switch
        {
            null => row.initialCompleted,
            { state: ResourceAchievement.State.COMPLETED } => true,
            _ => record.state < ResourceAchievement.State.GOT_REWARD && row.initialCompleted,
        };

    public static bool IsCollected(ResourceAchievement row) => RecordOf(row) is { state: > ResourceAchievement.State.COMPLETED };

    public static TAchievement? RecordOf(ResourceAchievement row) => MyPlayer.Get()?.GetAchievement(row.id);

    /// <summary>The key of the display order.</summary>
    public static int SortAchievement(TAchievement record) =>
        record.state switch
        {
            ResourceAchievement.State.COMPLETED => -1,
            ResourceAchievement.State.GOT_REWARD => 1,
            _ => 0,
        };
}

/*
 * Replaces the player's tasks with one record for each achievement row, then adds two items to the
 * bag. Only the tasks are cleared first.
 */
namespace Hubbub.Game.Shop;

/// <summary>Tasks in all states, without any server.</summary>
internal static class AchievementSamples
{
    private static readonly int[] States =
    [
        ResourceAchievement.State.DOING,
        ResourceAchievement.State.COMPLETED,
        ResourceAchievement.State.GOT_REWARD,
    ];

    /// <param name="player">None when no lobby lies below the screen.</param>
    public static void AddTo(MyPlayer? player)
    {
        if (player == null)
            return;
        player.achievements.Clear();
        // States repeat every 3 rows and progress every 4, so their pairs repeat after 12. At
        // index 5 a goal of 20 gives GOT_REWARD and 20 * 1 / 4 = 5. Progress stays below the goal
        // even for completed tasks.
        foreach (var (i, row) in ResourceManager.Get().achievements.Values.Index())
            player.achievements.Add(
                new TAchievement
                {
                    id = row.id,
                    state = States[i % States.Length],
                    param1 = row.completeParam1 * (i % 4) / 4,
                }
            );
        player.bag.Add(
            new TItem
            {
                id = 109,
                dataID = 109,
                count = 1,
                untilAt = uint.MaxValue,
                param1 = 3,
            }
        );
        player.bag.Add(
            new TItem
            {
                id = 64002,
                dataID = 64002,
                exp = 5,
                param1 = 3,
                param2 = 401,
                param3 = 405,
                param4 = 407,
            }
        );
    }
}

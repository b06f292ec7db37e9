namespace Hubbub.Game.Shop;

/// <summary>
/// How much of a collectable picture the player has. Its pieces are tasks that name it; a season's picture has a number of pieces instead,
/// and the player's own item of it counts them.
/// </summary>
/// <param name="Pieces">1 for each piece that is there, by its number.</param>
/// <param name="Total">How many it has.</param>
/// <param name="Waiting">Pieces that only have to be collected.</param>
/// <param name="IsComplete">A season's picture has to be paid for, too.</param>
public sealed record FrameState(float[] Pieces, int Total, int Waiting, bool IsComplete)
{
    public const int MaxPieces = 25;

    public int Done => (int)Pieces.Sum();

    public static FrameState Of(ResourceItem frame)
    {
        var pieces = new float[MaxPieces];
        if (frame.ContainsTag(Tag.SEASON_FRAME))
        {
            var item = ItemOf(frame);
            var (total, collected) = (Math.Min(frame.param1, MaxPieces), item?.exp ?? 0);
            pieces.AsSpan(0, Math.Clamp(collected, 0, total)).Fill(1);
            return new FrameState(pieces, total, 0, collected >= total && item?.level == 1);
        }
        var tasks = TasksOf(frame);
        for (var i = 0; i < tasks.Count; i++)
            pieces[i] = AchievementList.IsCollected(tasks[i]) ? 1 : 0;
        var waiting = tasks.Count(static task => AchievementList.RecordOf(task) is { state: ResourceAchievement.State.COMPLETED });
        return new FrameState(pieces, tasks.Count, waiting, tasks.TrueForAll(AchievementList.IsCollected));
    }

    public static List<ResourceAchievement> TasksOf(ResourceItem frame) =>
        [.. ResourceManager.Get().achievements.Values.Where(task => task.frameID == frame.id).Take(MaxPieces)];

    public static TItem? ItemOf(ResourceItem frame) => MyPlayer.Get()?.GetItemByDataID(frame.id, checkUntilAt: false, checkCount: false);
}

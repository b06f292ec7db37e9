namespace Hubbub.Game.Lobby;

/// <summary>Pictures of what there is to win on a map.</summary>
internal static class RewardIcons
{
    /// <param name="icons">Those shown so far. They go back to the pool, and the new ones take their place.</param>
    public static void Replace(List<ItemUI> icons, Transform parent, ResourceMap? map)
    {
        foreach (var icon in icons)
            icon.Hide();
        icons.Clear();
        foreach (var id in map?.rewardInfo ?? [])
        {
            if (ItemUI.Spawn(parent) is not { } icon)
                continue;
            var reward = ResourceItem.Get(id);
            icon.Initialize(reward?.sprite, null);
            icon.Hint = reward?.name ?? "";
            icons.Add(icon);
        }
    }
}

namespace Hubbub.Game.Lobby;

/// <summary>Pictures of what there is to win on a map.</summary>
internal static class RewardIcons
{
    /// <param name="icons">Those shown so far. They stay for the new rewards, since the mouse may rest on one that is the same.</param>
    public static void Replace(List<ItemUI> icons, Transform parent, ResourceMap? map)
    {
        var rewards = map?.rewardInfo ?? [];
        for (; icons.Count > rewards.Count; icons.RemoveAt(icons.Count - 1))
            icons[^1].Hide();
        while (icons.Count < rewards.Count && ItemUI.Spawn(parent) is { } icon)
            icons.Add(icon);
        foreach (var (icon, id) in icons.Zip(rewards))
        {
            var reward = ResourceItem.Get(id);
            icon.Initialize(reward?.sprite, null);
            icon.Hint = reward?.name ?? "";
        }
    }
}

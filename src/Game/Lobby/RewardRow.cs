/*
 * Shows an icon for each reward of a map. Each Show hides and forgets the former icons before it
 * spawns new ones, and a null map leaves the row empty.
 */
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>Pictures of what there is to win on a map.</summary>
[Rectangle]
public sealed class RewardRow : Component
{
    private readonly List<ItemUI> _items = [];

    public void Show(ResourceMap? map)
    {
        foreach (var item in _items)
            item.Hide();
        _items.Clear();
        foreach (var id in map?.rewardInfo ?? [])
        {
            if (ItemUI.Spawn(Transform) is not { } item)
                continue;
            item.Initialize(ResourceItem.Get(id)?.sprite, null);
            _items.Add(item);
        }
    }
}

/*
 * Lists the item rows tagged EVENT_INFINITE_AVATAR with the player's progress toward keeping each
 * one for good. The rows come from the resource tables and the progress from the player's bag;
 * ItemOf joins the two, both for the list and for HasNew. Collecting goes through Keep, which
 * sends a request and does not touch the list itself. The list is drawn anew when the tab is
 * enabled, or when MY_PLAYER_UPDATED arrives while it is active.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>People and zombies who stay for good, if the player is one of them often enough while he has them for a week.</summary>
[Rectangle]
public sealed class Tab_Event_InfiniteAvatars : EventBehaviour
{
    public UITableView table = null!;

    /// <summary>One of them wants to stay.</summary>
    public static bool HasNew =>
        Avatars.Exists(static row => ItemOf(row) is { untilAt: > 0 } item && item.param1 >= row.eventInfiniteAvatarDays);

    public static List<ResourceItem> Avatars =>
        [
            .. ResourceManager
                .Get()
                .items.Values.Where(static row => row.ContainsTag(Tag.EVENT_INFINITE_AVATAR))
                .OrderBy(static row => row.eventOrder),
        ];

    public override void Refresh()
    {
        var avatars = Avatars;
        table.Initialize(avatars.Count, (index, cell) =>
        {
            var (row, item) = (avatars[index], ItemOf(avatars[index]));
            // An untilAt of 0 means no end, so such an item with a count is kept and shows the
            // full number, say 5 of 5. A rented one shows its param1, a missing one 0.
            var isKept = item is { untilAt: 0, count: > 0 };
            cell.GetComponent<Cell_Achievement>()!
                .Show(
                    row.sprite,
                    row.name,
                    isKept ? row.eventInfiniteAvatarDays : item?.param1 ?? 0,
                    row.eventInfiniteAvatarDays,
                    isKept,
                    () => Keep(row)
                );
        });
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED && this.IsActive())
            Refresh();
    }

    protected override void OnEnable() => Refresh();

    /// <summary>
    /// Of several copies the one with the smallest untilAt wins, so a permanent copy (0) hides a
    /// rented one and HasNew no longer reports that row. Without a player this is null.
    /// </summary>
    private static TItem? ItemOf(ResourceItem row) =>
        MyPlayer.Get()?.bag.Where(item => item.dataID == row.id).MinBy(static item => item.untilAt);

    private static void Keep(ResourceItem row)
    {
        GameManager.Get().PlayClick_Default();
        WorldClient
            .Get()
            .SendPacket(
                new GetInfiniteAvatarEventReward { dataID = row.id },
                static reply =>
                {
                    if (reply?.Get<GetInfiniteAvatarEventReward.Result>() is { } result)
                        GameManager.Get().HandleCommonStatus(result);
                },
                withLoading: true
            );
    }
}

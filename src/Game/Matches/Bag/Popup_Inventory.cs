/*
 * Keeps the bag panel up to date while the popup is open, closes it when the player's unit dies,
 * and drops things that are dragged out over the background.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What the player carries during a match.</summary>
public sealed class Popup_Inventory : UIPopup
{
    public UITabBar tabBar = null!;
    public Panel_Inventory_Bag panelBag = null!;

    public override void Refresh()
    {
        // Only tab 0 is drawn here; OnCreate ties Refresh to the tab bar, so the bag is redrawn on
        // return.
        if (tabBar.selected == 0)
            panelBag.Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_UNIT_DEAD)
            Hide(null);
        else if (e.type is GameEventType.MY_ROOM_UPDATED or GameEventType.MY_ROOM_PLAYER_UPDATED)
            Refresh();
    }

    public void OnClickToMe()
    {
        GameManager.Get().PlayClick_Default();
        GameManager.Get().ShowPopup<Popup_ItemInfo>();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabBar.onChanged.Add(Refresh);
    }
}

/// <summary>Behind the bag lies the ground: what is let go over it is dropped.</summary>
[Rectangle]
public sealed class Popup_Inventory_Back : Component, IDropTarget
{
    public void OnDrop(PointerEvent pointer)
    {
        // The index counts in the same list that Panel_Inventory_Bag shows. No room, an index past
        // the end or an id of 0 fails the pattern, and nothing is sent.
        if (
            DragObject.draggingObject != null
            && Room.Get()?.myTRoomPlayerItems.ElementAtOrDefault(DragObject.draggingIndex) is { titem.id: > 0 } item
        )
            Panel_Inventory_Bag.Drop(item.titem.id);
    }
}

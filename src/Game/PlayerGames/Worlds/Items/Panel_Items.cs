using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.PlayerGames;

/// <summary>A grid of item slots. Its owner says what clicks do, and what may be dropped on it.</summary>
[Rectangle]
public class Panel_Items : EventBehaviour
{
    private const float TooltipHeight = 32;

    public delegate void Click(int index);
    public delegate void CancelDragging(int index);
    public delegate bool _CanDropItem(DraggingItem item, int index);
    public delegate void DropItem(DraggingItem item, int index);
    public delegate void DropOutItem(DraggingItem item, Panel_Items target, int index);

    [RuntimeState]
    public Click? onClick,
        onDoubleClick;

    [RuntimeState]
    public CancelDragging? onCancelDragging;

    [RuntimeState]
    public _CanDropItem? canDropItem;

    [RuntimeState]
    public DropItem? onDropItem;

    /// <summary>An item of this grid was dropped on another one, there on that slot.</summary>
    [RuntimeState]
    public DropOutItem? onDropOutItem;

    [RuntimeState]
    public bool visible = true;
    public bool allowDrag = true;

    /// <summary>Items may also change their places within this grid.</summary>
    public bool canDragSamePanel;

    public bool canShowTooltip = true;

    /// <summary>What the grid is for; a bag takes what comes from a "Storage".</summary>
    public string tag = "";

    public virtual bool isMine => true;

    public virtual void Show(bool visible) { }

    public virtual void Toggle() => Show(!visible);

    public virtual void ClickItem(int index, TItem? titem) => onClick?.Invoke(index);

    public virtual void DoubleClickItem(int index, TItem? titem) => onDoubleClick?.Invoke(index);

    public virtual bool CanDropItem(DraggingItem draggingItem, int index) =>
        canDragSamePanel && draggingItem.sender == this || canDropItem?.Invoke(draggingItem, index) == true;

    public virtual void OnDropItem(DraggingItem draggingItem, int index)
    {
        onDropItem?.Invoke(draggingItem, index);
        draggingItem.sender.onDropOutItem?.Invoke(draggingItem, this, index);
    }

    /// <summary>Just above the finger, in the space of this grid.</summary>
    public virtual Vector2 GetTooltipPosition(int index) =>
        GameObject.Rectangle!.TryFromScreen(Inputs.MousePosition, out var at) ? at + new Vector2(0, TooltipHeight) : default;

    public virtual void OnDragging(DraggingItem draggingItem) { }

    public virtual void OnEndDragging(int index)
    {
        if (DraggingItem.draggingItem != null)
            onCancelDragging?.Invoke(index);
    }
}

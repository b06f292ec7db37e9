using System.Globalization;
using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>A slot with an item, or without one.</summary>
[Rectangle]
public sealed class Panel_Items_Cell : Component, IHoverable, IDraggable, IDropTarget, IClickable, IFocusable
{
    private const string EmptyHand = "Models/Weapons/Hand";

    public Image imgIcon = null!;

    // Shown while something may be dropped here, on the chosen slot, and where the keyboard is
    public GameObject imgDropBorder = null!,
        imgSelected = null!,
        imgFocused = null!;

    public GameObject content = null!;
    public Text txtLevel = null!,
        txtCount = null!;

    [RuntimeState]
    public bool selected { get; private set; } = true;

    [RuntimeState]
    public bool interactable { get; private set; } = true;

    [RuntimeState]
    public int index { get; set; } = 1;

    [RuntimeState]
    public Panel_Items? panelItems { get; set; }

    [RuntimeState]
    public TItem? titem { get; private set; }

    private bool IsOpenToDrop => DraggingItem.draggingItem is { } item && interactable && panelItems?.CanDropItem(item, index) == true;

    /// <param name="titem">Looks like none when it is used up: the player no longer has it.</param>
    public void Refresh(TItem? titem, bool selected, bool interactable)
    {
        this.titem = titem is { id: > 0 } and ({ dataID: 0 } or { count: > 0 }) ? titem : null;
        this.selected = selected;
        this.interactable = interactable;
        imgIcon.Sprite = this.titem switch
        {
            null => null,
            { dataID: 0 } => Host.Current.Sprites.Find(EmptyHand),
            var item => item.GetSprite(),
        };
        imgSelected.SetActive(selected);
        content.SetActive(this.titem != null);
        txtLevel.Text = this.titem is { level: > 0 } improved ? $"+{improved.level}" : "";
        txtCount.Text = this.titem is { count: > 1 } stack ? stack.count.ToString(CultureInfo.InvariantCulture) : "";
    }

    public void OnPointerClick(PointerEvent pointer) => panelItems?.ClickItem(index, titem);

    public void OnPointerEnter(PointerEvent pointer) => imgDropBorder.SetActive(IsOpenToDrop);

    public void OnPointerExit(PointerEvent pointer) => imgDropBorder.SetActive(false);

    public void OnDrop(PointerEvent pointer)
    {
        imgDropBorder.SetActive(false);
        if (!IsOpenToDrop || DraggingItem.draggingItem is not { } item)
            return;
        panelItems!.OnDropItem(item, index);
        item.Destroy();
    }

    public bool OnDragBegin(PointerEvent pointer)
    {
        if (
            titem == null
            || panelItems is not { allowDrag: true }
            || DraggingItem.draggingItem != null
            || ResourceItem.Get(titem.dataID) == null
        )
            return false;
        DraggingItem.Begin(this);
        OnDrag(pointer);
        return true;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (DraggingItem.draggingItem is not { } item)
            return;
        item.go.Transform.Position = new Vector3(pointer.Position, 0);
        panelItems!.OnDragging(item);
    }

    /// <summary>A drop ends the drag before this; what is still under way was let go somewhere else.</summary>
    public void OnDragEnd(PointerEvent pointer)
    {
        panelItems?.OnEndDragging(index);
        DraggingItem.draggingItem?.Destroy();
    }

    /// <summary>The slots of the bar have keys of their own.</summary>
    bool IFocusable.CanFocus => interactable && panelItems is { canDragSamePanel: true };

    void IFocusable.OnFocus(bool byKey) => imgFocused.SetActive(byKey);

    void IFocusable.OnBlur() => imgFocused.SetActive(false);

    /// <summary>A number puts the item into that slot of the bar, which shows the first ones of the grid. The first is the empty hand.</summary>
    bool IFocusable.OnInput(in InputEvent input)
    {
        if (input is not { Kind: InputKind.KeyDown, Key: >= Key.Digit2 and <= Key.Digit6 } || titem is not { dataID: > 0 })
            return false;
        panelItems!.OnDropItem(new DraggingItem(index, titem, imgIcon.GameObject, panelItems), input.Key - Key.Digit1);
        return true;
    }

    protected override void OnCreate() => imgDropBorder.SetActive(false);

    /// <summary>A panel that closes meanwhile takes the drag along.</summary>
    protected override void OnDisable()
    {
        if (DraggingItem.draggingItem is { } item && item.sender == panelItems && item.index == index)
            item.Destroy();
    }
}

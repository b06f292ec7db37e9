using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A slot of the bag. What is dropped on it changes places with what it holds.</summary>
[Rectangle]
public sealed class DropObject : Component, IDropTarget, IHoverable
{
    public Image imgIcon = null!;

    /// <summary>Shown while something is held over the slot.</summary>
    public GameObject imgDropBorder = null!;

    /// <summary>The slot's place in the bag.</summary>
    [RuntimeState]
    public int index;

    /// <summary>What the slot holds, if anything.</summary>
    public TItem? titem { get; private set; }

    /// <summary>Shows an item; none for an empty slot.</summary>
    public void Refresh(TItem? item)
    {
        var row = item == null ? null : ResourceItem.Get(item.dataID);
        titem = row == null ? null : item;
        imgIcon.Sprite = row?.sprite;
        imgIcon.Enabled = imgIcon.Sprite != null;
        imgIcon.Color = Color.White;
        imgDropBorder.SetActive(false);
    }

    public void OnPointerEnter(PointerEvent pointer) => imgDropBorder.SetActive(DragObject.draggingObject != null);

    public void OnPointerExit(PointerEvent pointer) => imgDropBorder.SetActive(false);

    public void OnDrop(PointerEvent pointer)
    {
        imgDropBorder.SetActive(false);
        var source = DragObject.draggingIndex;
        if (source >= 0 && source != index)
            EdgeClient.Get().SendPacket(new SwapGameItem { srcIndex = source, destIndex = index }, _ => { });
    }

    protected override void OnCreate() => imgDropBorder.SetActive(false);
}

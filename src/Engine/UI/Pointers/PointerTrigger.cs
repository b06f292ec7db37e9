namespace Hubbub.Engine.UI;

/// <summary>Lets a layout or other code hear what pointers do to an object that is no button.</summary>
[Rectangle]
public sealed class PointerTrigger : Component, IPressable, IClickable, IHoverable
{
    public Signal<PointerEvent> Pressed { get; } = new();
    public Signal<PointerEvent> Released { get; } = new();
    public Signal<PointerEvent> Clicked { get; } = new();
    public Signal<PointerEvent> Entered { get; } = new();
    public Signal<PointerEvent> Left { get; } = new();

    public void OnPointerDown(PointerEvent pointer) => Pressed.Invoke(pointer);

    public void OnPointerUp(PointerEvent pointer) => Released.Invoke(pointer);

    public void OnPointerClick(PointerEvent pointer) => Clicked.Invoke(pointer);

    public void OnPointerEnter(PointerEvent pointer) => Entered.Invoke(pointer);

    public void OnPointerExit(PointerEvent pointer) => Left.Invoke(pointer);
}

/// <summary>The same for drags and drops. It takes every drag that begins on it.</summary>
[Rectangle]
public sealed class DragTrigger : Component, IDraggable
{
    public Signal<PointerEvent> Began { get; } = new();
    public Signal<PointerEvent> Dragged { get; } = new();
    public Signal<PointerEvent> Ended { get; } = new();

    public bool OnDragBegin(PointerEvent pointer)
    {
        Began.Invoke(pointer);
        return true;
    }

    public void OnDrag(PointerEvent pointer) => Dragged.Invoke(pointer);

    public void OnDragEnd(PointerEvent pointer) => Ended.Invoke(pointer);
}

/// <summary>Hears what is dropped on an object.</summary>
[Rectangle]
public sealed class DropTrigger : Component, IDropTarget
{
    public Signal<PointerEvent> Dropped { get; } = new();

    public void OnDrop(PointerEvent pointer) => Dropped.Invoke(pointer);
}

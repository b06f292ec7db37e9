using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Lets what lies in a slot be dragged. A copy of its icon follows the finger.</summary>
[Rectangle]
public sealed class DragObject : Component, IDraggable
{
    private static readonly HostLocal<Drag?> Current = new();

    /// <summary>The slot; the one around this object unless another is named.</summary>
    public DropObject? dropObject;

    /// <summary>Where the copy lies, above everything else; the whole screen unless one is named.</summary>
    public RectTransform? canvasTran;

    /// <summary>The copy that follows the finger, if there is one.</summary>
    public static GameObject? draggingObject => Current.Value?.Copy;

    /// <summary>The slot that it comes from; -1 for none.</summary>
    public static int draggingIndex => Current.Value?.Source.Slot.index ?? -1;

    public bool OnDragBegin(PointerEvent pointer)
    {
        if (Slot.titem == null || Current.Value != null || Scrolls(pointer))
            return false;
        Current.Value = new Drag(this, CreateDragObject());
        Slot.imgIcon.Color = new Color(0.6f, 0.6f, 0.6f, 0.6f);
        OnDrag(pointer);
        if (pointer.Target.OrNull()?.GetComponentInParent<DropObject>() is { } under && under != Slot)
            under.OnPointerEnter(pointer); // it came there before the drag
        return true;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (draggingObject is { } copy)
            copy.Transform.Position = new Vector3(pointer.Position, 0);
    }

    public void OnDragEnd(PointerEvent pointer) => End();

    /// <summary>A panel that closes meanwhile takes the drag along.</summary>
    protected override void OnDisable() => End();

    private void End()
    {
        if (Current.Value is not { } drag || drag.Source != this)
            return;
        Current.Value = null;
        drag.Copy.Destroy();
        Slot.imgIcon.Color = Color.White;
    }

    /// <summary>Where there are more slots than fit, a finger that goes up or down moves them all. To the side it takes the thing along.</summary>
    private bool Scrolls(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        return pointer.Finger != InputState.MouseFinger
            && MathF.Abs(way.Y) > MathF.Abs(way.X)
            && GetComponentInParent<ScrollView>() is { CanTurn: true };
    }

    private DropObject Slot =>
        dropObject ??= GetComponentInParent<DropObject>() ?? throw new InvalidOperationException($"{this} belongs to no slot.");

    private GameObject CreateDragObject()
    {
        var copy = GameObject.CreateRectangle("Dragging Object", canvasTran ?? GetComponentInParent<Canvas>()!.Transform);
        var icon = Slot.imgIcon;
        copy.Rectangle!.Size = icon.GameObject.Rectangle!.Size;
        copy.AddComponent<CanvasGroup>().BlocksPointer = false; // what lies below still feels the finger
        var image = copy.AddComponent<Image>();
        (image.Sprite, image.Color, image.KeepsAspect) = (icon.Sprite, icon.Color, true);
        return copy;
    }

    private sealed record Drag(DragObject Source, GameObject Copy);
}

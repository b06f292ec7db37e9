namespace Hubbub.Engine.UI;

/// <summary>One finger's or the mouse's touch, from the press to the release. Positions are screen pixels with y up.</summary>
public sealed class PointerEvent
{
    internal PointerEvent(int finger) => Finger = finger;

    public int Finger { get; }
    public Vector2 Position { get; internal set; }

    /// <summary>How far it moved in this frame.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>What lies under the pointer now.</summary>
    public GameObject? Target { get; internal set; }

    /// <summary>The object that is being dragged.</summary>
    public GameObject? Dragged => IsDragging ? (Drag as Component)?.GameObject : null;

    public bool IsDragging { get; internal set; }

    internal IPressable? Press { get; set; }
    internal IClickable? Click { get; set; }
    internal IDraggable? Drag { get; set; }
    internal bool IsHeld { get; set; }
    internal bool BeganInMenu { get; set; }
}

/// <summary>Feels the press and the release. The release comes wherever the finger is by then.</summary>
public interface IPressable
{
    void OnPointerDown(PointerEvent pointer);
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Was pressed and released without a drag in between.</summary>
public interface IClickable
{
    void OnPointerClick(PointerEvent pointer);
}

public interface IHoverable
{
    void OnPointerEnter(PointerEvent pointer);
    void OnPointerExit(PointerEvent pointer);
}

public interface IDraggable
{
    /// <summary>A finger went down and may become a drag.</summary>
    void OnDragPossible(PointerEvent pointer) { }

    /// <summary>The finger has moved far enough. False leaves the drag to whatever lies around this object.</summary>
    bool OnDragBegin(PointerEvent pointer);

    void OnDrag(PointerEvent pointer);

    /// <summary>The finger is off the screen; a drop target has heard of it before.</summary>
    void OnDragEnd(PointerEvent pointer);
}

public interface IDropTarget
{
    void OnDrop(PointerEvent pointer);
}

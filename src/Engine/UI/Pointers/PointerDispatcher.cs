using Hubbub.Engine.Input;

namespace Hubbub.Engine.UI;

/// <summary>Turns touches into presses, clicks, drags and drops on what lies under them.</summary>
internal sealed class PointerDispatcher(Host host)
{
    /// <summary>A finger that moves less than this many inches has not begun to drag.</summary>
    private const float DragInches = 0.08f;

    /// <summary>From one click to the press that makes it a double one.</summary>
    internal const float DoubleClickSeconds = 0.35f;

    private const float PageNotches = 5,
        NotchesToEnd = 1_000_000;

    private readonly List<PointerEvent> _pointers = [];
    private readonly List<(PointerEvent Pointer, IHoverable Hovered)> _hovered = [];
    private readonly List<IHoverable> _under = [];

    private (IClickable? What, Vector2 Place, double At) _lastClick;

    /// <summary>It has not moved since a finger came, and whoever used it points at nothing with it.</summary>
    private bool _isMouseLeft;

    /// <summary>True while the finger is over something that blocks it, or drags it.</summary>
    public bool IsOverInterface(int finger) => Find(finger) is { } pointer && (pointer.Target != null || pointer.IsDragging);

    /// <summary>
    /// What the mouse is over while no button is down, or what a finger is held on. In a match those press pads, and may still do so when a
    /// menu comes up.
    /// </summary>
    public GameObject? Pointed
    {
        get
        {
            foreach (var pointer in _pointers)
                if (
                    pointer.Finger == InputState.MouseFinger
                        ? !pointer.IsHeld && !_isMouseLeft
                        : pointer is { IsHeld: true, IsDragging: false, BeganInMenu: true } && host.Interface.Focus.FollowsTab
                )
                    return pointer.Target;
            return null;
        }
    }

    public GameObject? ObjectAt(Vector2 pixel) => HitTest.Find(host.Interface.Canvases, pixel)?.GameObject;

    public void Run()
    {
        var input = host.Input;
        if (Time.UnscaledNow >= _lastClick.At + DoubleClickSeconds)
            _lastClick.What = null; // it would keep its scene in memory
        for (var i = -1; i <= input.Touches.Count; i++)
            try
            {
                if (i < 0)
                    Hover();
                else if (i < input.Touches.Count)
                    Follow(input.Touches[i]);
                else if (!input.IsPointerCaught && NotchesOf(input) is var notches && notches != 0)
                    Turn(notches);
            }
            catch (Exception exception) // one failing handler leaves the other fingers alone
            {
                Log.Error("Something in the interface failed on a touch.", exception);
            }
    }

    private void Follow(in Touch touch)
    {
        var pointer = Get(touch.Finger);
        if (touch.Phase == TouchPhase.Began)
            Begin(pointer, touch.Position);
        else if (!pointer.IsHeld)
            return;
        else if (touch.IsDown)
            Move(pointer, touch.Position);
        else
            End(pointer, touch.Position, touch.Phase == TouchPhase.Canceled);
    }

    private void Begin(PointerEvent pointer, Vector2 position)
    {
        (pointer.PressPosition, pointer.Position, pointer.Delta) = (position, position, default);
        (pointer.IsHeld, pointer.IsDragging) = (true, false);
        pointer.BeganInMenu = host.Interface.Focus.FollowsTab;
        _isMouseLeft = pointer.Finger != InputState.MouseFinger;
        var hit = Aim(pointer);
        pointer.Press = HitTest.FindHandler<IPressable>(hit);
        pointer.Click = HitTest.FindHandler<IClickable>(hit);
        pointer.Drag = HitTest.FindHandler<IDraggable>(hit);
        if (pointer.Click != null && IsMeantForLast(pointer))
            (pointer.Press, pointer.Click) = (null, null);
        host.Interface.Focus.OnPressed(hit);
        pointer.Press?.OnPointerDown(pointer);
        for (var drag = pointer.Drag; drag != null; drag = Around(drag))
            drag.OnDragPossible(pointer);
    }

    private void Move(PointerEvent pointer, Vector2 position)
    {
        pointer.Delta = position - pointer.Position;
        if (pointer.Delta == Vector2.Zero && !pointer.IsDragging)
        {
            if (pointer.Target is { ActiveInHierarchy: false })
                Aim(pointer);
            return;
        }
        pointer.Position = position;
        Aim(pointer);
        if (!pointer.IsDragging && pointer.Drag != null && IsFar(position, pointer.PressPosition))
            BeginDrag(pointer);
        if (pointer.IsDragging && pointer.Drag.IsAlive())
            pointer.Drag.OnDrag(pointer);
    }

    private void BeginDrag(PointerEvent pointer)
    {
        while (pointer.Drag != null && !(pointer.Drag.IsAlive() && pointer.Drag.OnDragBegin(pointer)))
            pointer.Drag = Around(pointer.Drag);
        if (pointer.Drag == null)
            return;
        pointer.IsDragging = true;
        if (pointer.Press == pointer.Drag)
            return;
        // A row that is dragged with its list is no longer pressed.
        Release(pointer);
        pointer.Click = null;
    }

    private void End(PointerEvent pointer, Vector2 position, bool isCanceled)
    {
        pointer.IsHeld = false;
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        var hit = Aim(pointer);
        Release(pointer);
        var isClick = !isCanceled && !pointer.IsDragging && pointer.Click.IsAlive();
        if (isClick && HitTest.FindHandler<IClickable>(hit) == pointer.Click)
        {
            _lastClick = (pointer.Click, position, Time.UnscaledNow);
            pointer.Click!.OnPointerClick(pointer);
        }

        if (pointer.IsDragging)
        {
            if (!isCanceled && HitTest.FindHandler<IDropTarget>(hit) is { } target)
                target.OnDrop(pointer);
            if (pointer.Drag.IsAlive())
                pointer.Drag.OnDragEnd(pointer);
        }
        (pointer.IsDragging, pointer.Drag, pointer.Click) = (false, null, null);
        if (pointer.Finger == InputState.MouseFinger)
            return;
        pointer.Target = null; // a finger that is gone is nowhere
        UpdateHovered(pointer, null);
    }

    /// <summary>The second half of a double click presses nothing that the first half has brought there.</summary>
    private bool IsMeantForLast(PointerEvent pointer) =>
        _lastClick.What is { } last && last != pointer.Click && !IsFar(pointer.Position, _lastClick.Place);

    private bool IsFar(Vector2 place, Vector2 from) => (place - from).Length() > DragInches * host.Display.Dpi;

    private static void Release(PointerEvent pointer)
    {
        var press = pointer.Press;
        pointer.Press = null;
        if (press.IsAlive())
            press.OnPointerUp(pointer);
    }

    /// <summary>Where the mouse is while no button is down.</summary>
    private void Hover()
    {
        if (host.Input.TryGetTouch(InputState.MouseFinger, out _))
            return;
        var mouse = Get(InputState.MouseFinger);
        if (host.Input.IsPointerCaught)
        {
            mouse.Target = null;
            UpdateHovered(mouse, null);
            return;
        }
        mouse.Delta = host.Input.MousePosition - mouse.Position;
        mouse.Position = host.Input.MousePosition;
        _isMouseLeft &= mouse.Delta == Vector2.Zero;
        if (mouse.Delta != Vector2.Zero || host.Interface.HasChanged || mouse.Target is { ActiveInHierarchy: false })
            Aim(mouse);
    }

    /// <summary>The keys for pages turn the wheel, too, and those for the ends, unless they move a caret.</summary>
    private float NotchesOf(InputState input) =>
        input.Wheel.Y
        + PageNotches * WayOf(Key.PageUp, Key.PageDown)
        + (host.Interface.Focus.Current is InputField ? 0 : NotchesToEnd * WayOf(Key.Home, Key.End));

    private int WayOf(Key up, Key down) => (host.Input.IsPressed(up) ? 1 : 0) - (host.Input.IsPressed(down) ? 1 : 0);

    /// <summary>
    /// Turns the list under the mouse. The keys turn the one where the keyboard is; where there is none, the one in the middle of the window.
    /// </summary>
    private void Turn(float notches)
    {
        var isByKey = host.Input.Wheel.Y == 0;
        var reached = isByKey && host.Interface.Focus.Home is { } target ? FocusFinder.ListAround(target) : null;
        var toEnd = MathF.Abs(notches) > NotchesToEnd / 2; // also of a list that is all in sight
        if (reached != null && (reached.CanTurn || toEnd))
        {
            if (reached.CanTurn)
                reached.Turn(notches);
            host.Interface.Focus.HandlePageTurned(reached, notches > 0 ? -1 : 1, toEnd);
        }
        else if (!Turn(notches, Get(InputState.MouseFinger).Position) && isByKey)
            Turn(notches, host.Interface.Middle);
    }

    /// <summary>
    /// Of lists within each other the innermost turns, and from its end on the one around it; but one that still moves goes on, whatever it
    /// has brought under the mouse. Those that go to the side turn only where none goes up and down.
    /// </summary>
    /// <returns>False if there is no list with more than it shows.</returns>
    private bool Turn(float notches, Vector2 place)
    {
        var lists = new List<ScrollView>();
        var hit = HitTest.Find(host.Interface.Canvases, place);
        for (
            var list = HitTest.FindHandler<ScrollView>(hit);
            list != null;
            list = HitTest.FindAround<ScrollView>(list.GameObject.Rectangle!)
        )
            if (list.CanTurn)
                lists.Add(list);
        if (lists.Exists(static list => list.Vertical))
            lists.RemoveAll(static list => !list.Vertical);
        var turned = lists.Find(static list => list.IsMoving) ?? lists.Find(list => !list.IsAtEnd(notches));
        turned?.Turn(notches);
        return lists.Count > 0;
    }

    private RectTransform? Aim(PointerEvent pointer)
    {
        var hit = HitTest.Find(host.Interface.Canvases, pointer.Position);
        pointer.Target = hit?.GameObject;
        UpdateHovered(pointer, hit);
        return hit;
    }

    /// <summary>Tells what the pointer left, then what it came over, from the inside out.</summary>
    private void UpdateHovered(PointerEvent pointer, RectTransform? hit)
    {
        _under.Clear();
        for (Transform? above = hit; above != null; above = above.Parent)
        for (var i = 0; i < above.GameObject.Components.Count; i++)
            if (above.GameObject.Components[i] is { IsActiveAndEnabled: true } and IHoverable hovered)
                _under.Add(hovered);
        for (var i = _hovered.Count - 1; i >= 0; i--)
        {
            var (who, left) = _hovered[i];
            if (who != pointer || _under.Remove(left))
                continue;
            _hovered.RemoveAt(i);
            if (left.IsAlive())
                left.OnPointerExit(pointer);
        }
        foreach (var entered in _under)
        {
            _hovered.Add((pointer, entered));
            entered.OnPointerEnter(pointer);
        }
    }

    private static IDraggable? Around(IDraggable drag) =>
        (drag as Component)?.GameObject.Rectangle is { } at ? HitTest.FindAround<IDraggable>(at) : null;

    private PointerEvent? Find(int finger)
    {
        for (var i = 0; i < _pointers.Count; i++)
            if (_pointers[i].Finger == finger)
                return _pointers[i];
        return null;
    }

    private PointerEvent Get(int finger)
    {
        if (Find(finger) is { } known)
            return known;
        var pointer = new PointerEvent(finger);
        _pointers.Add(pointer);
        return pointer;
    }
}

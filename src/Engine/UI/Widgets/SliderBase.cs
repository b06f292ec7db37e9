using Hubbub.Engine.Input;

namespace Hubbub.Engine.UI;

/// <summary>A bar whose value the player moves, with a pointer or the arrows.</summary>
public abstract class SliderBase : Bar, IPressable, IDraggable, IFocusable
{
    /// <summary>The part of the range that an arrow moves it on.</summary>
    private const float Step = 0.05f;

    private bool _interactable = true,
        _isFocused;

    public bool Interactable
    {
        get => _interactable;
        set => Set(ref _interactable, value);
    }

    /// <summary>The player took hold of the knob, and let go of it.</summary>
    public Signal Grabbed { get; } = new();

    public Signal Released { get; } = new();

    /// <summary>Puts a line around the plate when the keyboard has reached the slider.</summary>
    protected Plate Frame(Plate plate)
    {
        if (_isFocused)
            (plate.Halo, plate.HaloGap, plate.HaloColor) = (5, 3, InheritedInk.InkAt(Rectangle));
        return plate;
    }

    void IPressable.OnPointerDown(PointerEvent pointer)
    {
        if (!CanMove)
            return;
        Grabbed.Invoke();
        Follow(pointer);
    }

    void IPressable.OnPointerUp(PointerEvent pointer)
    {
        if (CanMove)
            Released.Invoke();
    }

    // A slider in a list takes sideways drags only; the others move the list.
    bool IDraggable.OnDragBegin(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        return CanMove && MathF.Abs(way.X) >= MathF.Abs(way.Y);
    }

    void IDraggable.OnDrag(PointerEvent pointer) => Follow(pointer);

    void IDraggable.OnDragEnd(PointerEvent pointer) { }

    bool IFocusable.CanFocus => CanMove;

    void IFocusable.OnFocus(bool byKey) => Set(ref _isFocused, byKey);

    void IFocusable.OnBlur() => Set(ref _isFocused, false);

    bool IFocusable.OnInput(in InputEvent input)
    {
        if (input is not { Kind: InputKind.KeyDown, Key: Key.Left or Key.Right })
            return false;
        var way = input.Key == Key.Left ? -1 : 1;
        if (CanMove)
            Value = WholeNumbers ? Value + way : ValueAt(MathF.Round(ShareOf(Value) + way * Step, 4)); // or the steps there and back would not meet
        return true;
    }

    private bool CanMove => Interactable && IsActiveAndEnabled && CanvasGroup.AllowsPress(Rectangle);

    private void Follow(PointerEvent pointer)
    {
        if (CanMove && Rectangle.TryFromScreen(pointer.Position, out var local))
            Value = ValueAt(Math.Clamp(Rectangle.FromTopLeft(local).X / Math.Max(1, Rectangle.Width), 0, 1));
    }

    private float ValueAt(float share) => Min + (Max - Min) * share;
}

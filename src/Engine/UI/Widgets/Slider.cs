using Hubbub.Engine.Input;
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>A bar with a knob that the player moves.</summary>
public sealed class Slider : Bar, IPressable, IDraggable, IFocusable
{
    private bool _interactable = true,
        _isFocused;
    private float _trackHeight = 20,
        _knobSize = 60;
    private Color _knobColor = Maths.Color.White,
        _knobLipColor = Maths.Color.White;
    private Corners _knobCorners = 20;

    public bool Interactable
    {
        get => _interactable;
        set => Set(ref _interactable, value);
    }

    public float TrackHeight
    {
        get => _trackHeight;
        set => Set(ref _trackHeight, value);
    }

    public float KnobSize
    {
        get => _knobSize;
        set => Set(ref _knobSize, value);
    }

    public Color KnobColor
    {
        get => _knobColor;
        set => Set(ref _knobColor, value);
    }

    public Color KnobLipColor
    {
        get => _knobLipColor;
        set => Set(ref _knobLipColor, value);
    }

    public Corners KnobCorners
    {
        get => _knobCorners;
        set => Set(ref _knobCorners, value);
    }

    /// <summary>The player took hold of the knob, and let go of it.</summary>
    public Signal Grabbed { get; } = new();

    public Signal Released { get; } = new();

    protected internal override bool IsTouchable => true;
    protected internal override Edges Bleed => new(KnobSize / 2 + 10, 10);

    /// <summary>At both ends of the track, half of the knob stands out of the rectangle.</summary>
    protected internal override bool IsTouchedAt(Vector2 local)
    {
        var area = Rectangle.Rect;
        var knob = new Vector2(area.X + area.Width * ShownShare, area.Center.Y) - new Vector2(KnobSize / 2);
        return base.IsTouchedAt(local) || new Rect(knob.X, knob.Y, KnobSize, KnobSize).Contains(local);
    }

    protected internal override void Paint(Painter painter)
    {
        var middle = painter.Height / 2;
        PaintTrack(painter, new SKRect(0, middle - TrackHeight / 2, painter.Width, middle + TrackHeight / 2));
        var knob = new Plate
        {
            Color = KnobColor,
            LipColor = KnobLipColor,
            Lip = 7,
            Corners = KnobCorners,
            Shadow = new Shadow(4, 10, 0.35f),
        };
        if (_isFocused)
            (knob.Halo, knob.HaloGap, knob.HaloColor) = (5, 3, Surroundings.InkAt(Rectangle));
        painter.Draw(knob, SKRect.Create(painter.Width * ShownShare - KnobSize / 2, middle - KnobSize / 2, KnobSize, KnobSize), Alpha);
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
        var step = WholeNumbers ? 1 : (Max - Min) / 20;
        if (CanMove)
            Value = MathF.Round(Value + (input.Key == Key.Left ? -step : step), 4); // or the steps there and back would not meet
        return true;
    }

    private bool CanMove => Interactable && IsActiveAndEnabled && CanvasGroup.AllowsPress(Rectangle);

    private void Follow(PointerEvent pointer)
    {
        if (!CanMove || !Rectangle.TryFromScreen(pointer.Position, out var local))
            return;
        Value = Min + (Max - Min) * Math.Clamp(Rectangle.FromTopLeft(local).X / Math.Max(1, Rectangle.Width), 0, 1);
    }
}

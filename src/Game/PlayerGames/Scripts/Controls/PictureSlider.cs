using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>A slider of three plates, each with room for a picture: the track, the part that is filled, and the handle.</summary>
[Rectangle]
public sealed class PictureSlider : Component, IPressable, IDraggable
{
    public Panel background = null!,
        fill = null!,
        handle = null!;

    private float _value;

    [RuntimeState]
    public float Min
    {
        get;
        set
        {
            field = value;
            Value = Value;
        }
    }

    [RuntimeState]
    public float Max
    {
        get;
        set
        {
            field = value;
            Value = Value;
        }
    } = 1;

    [RuntimeState]
    public float Value
    {
        get => _value;
        set
        {
            _value = Math.Clamp(float.IsNaN(value) ? Min : value, Min, Math.Max(Min, Max));
            Arrange();
        }
    }

    /// <summary>The room above the track, and below it.</summary>
    [RuntimeState]
    public Vector2 Insets
    {
        get;
        set
        {
            field = value;
            Arrange();
        }
    }

    public void OnPointerDown(PointerEvent pointer) => Follow(pointer);

    public void OnPointerUp(PointerEvent pointer) { }

    public bool OnDragBegin(PointerEvent pointer) => true;

    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    public void OnDragEnd(PointerEvent pointer) { }

    private RectTransform Rectangle => GameObject.Rectangle!;

    private void Arrange()
    {
        if (GameObject == null)
            return; // still being made
        var share = Max > Min ? (_value - Min) / (Max - Min) : 0;
        background.GameObject.Rectangle!.Stretch(bottom: Insets.Y, top: Insets.X);
        var filled = fill.GameObject.Rectangle!;
        filled.Stretch(bottom: Insets.Y, top: Insets.X);
        filled.AnchorMax = new Vector2(share, 1);
        var knob = handle.GameObject.Rectangle!;
        (knob.AnchorMin, knob.AnchorMax) = (new Vector2(share, 0), new Vector2(share, 1));
    }

    private void Follow(PointerEvent pointer)
    {
        if (CanvasGroup.AllowsPress(Rectangle) && Rectangle.TryFromScreen(pointer.Position, out var at) && Rectangle.Width > 0)
            Value = Min + (Max - Min) * Math.Clamp((at.X - Rectangle.Rect.X) / Rectangle.Width, 0, 1);
    }
}

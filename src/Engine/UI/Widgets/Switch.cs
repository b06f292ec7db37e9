/*
 * Paints a toggle's knob at a place and in a colour that both follow one glide from 0 (off) to 1
 * (on). IsOn changes at once and the glide only catches up: OnSwitched aims it and starts the
 * animation, then Advance moves it and repaints.
 */
namespace Hubbub.Engine.UI;

/// <summary>A toggle whose knob slides from one side to the other.</summary>
public sealed class Switch : Toggle
{
    private const float SlideSeconds = 0.16f;

    private Glide _slide = new(0);
    private float _inset = 6,
        _knobCorner;
    private Color _knobColor,
        _onKnobColor;

    /// <summary>Between the knob and the edge.</summary>
    public float Inset
    {
        get => _inset;
        set => Set(ref _inset, value);
    }

    public float KnobCorner
    {
        get => _knobCorner;
        set => Set(ref _knobCorner, value);
    }

    public Color KnobColor
    {
        get => _knobColor;
        set => Set(ref _knobColor, value);
    }

    public Color OnKnobColor
    {
        get => _onKnobColor;
        set => Set(ref _onKnobColor, value);
    }

    protected internal override void Paint(Painter painter)
    {
        base.Paint(painter);
        var size = painter.Height - Inset * 2;
        // The knob is a square of side size. In 100 by 60 with an inset of 6 it measures 48, and
        // its left edge runs from 6 to 46.
        var left = Inset + (painter.Width - Inset * 2 - size) * _slide.Value;
        var color = Maths.Color.Lerp(KnobColor, OnKnobColor, _slide.Value);
        painter.Fill(new(left, Inset, left + size, Inset + size), KnobCorner, color.WithAlpha(color.A * Alpha));
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        // A new glide already at its end, so nothing slides on enabling and a change made while
        // disabled, which OnSwitched skips, still shows.
        _slide = new Glide(IsOn ? 1 : 0);
    }

    protected override void OnSwitched()
    {
        base.OnSwitched();
        if (!IsActiveAndEnabled)
            return;
        _slide.To(IsOn ? 1 : 0, SlideSeconds);
        Host.Current.Interface.Start(this);
    }

    private protected override bool Advance(float seconds)
    {
        var isSliding = _slide.Advance(seconds);
        if (isSliding)
            Repaint();
        // The base comes first in the condition; after isSliding it would be skipped during a
        // slide.
        return base.Advance(seconds) || isSliding;
    }
}

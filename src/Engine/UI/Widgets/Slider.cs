/*
 * Draws a bar as a track with a knob on it, and makes the knob touchable where it hangs over the
 * ends. Pointer, drag and key handling live in SliderBase, which changes the value; here
 * ShownShare alone decides where the knob is. IsTouchedAt and Paint each work out the knob's
 * square from it, so a change to one has to be made in the other.
 */
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>A bar with a knob.</summary>
public sealed class Slider : SliderBase
{
    private float _trackHeight = 20,
        _knobSize = 60;
    private Color _knobColor = Maths.Color.White,
        _knobLipColor = Maths.Color.White;
    private Corners _knobCorners = 20;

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

    protected internal override bool IsTouchable => true;
    /// <summary>
    /// Grows with the knob: at the default size of 60 the first margin is 40, of which 30 is the
    /// half that hangs over at share 0 or 1.
    /// </summary>
    protected internal override Edges Bleed => new(KnobSize / 2 + 10, 10);

    /// <summary>At both ends of the track, half of the knob stands out of the rectangle.</summary>
    protected internal override bool IsTouchedAt(Vector2 local)
    {
        var area = Rectangle.Rect;
        // Starts from area.X because local coordinates need not begin at 0, whereas Paint counts
        // from the left edge.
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
        // Drawn after the track so that the knob covers it; Frame adds the halo while the keyboard
        // has the slider.
        painter.Draw(
            Frame(knob),
            SKRect.Create(painter.Width * ShownShare - KnobSize / 2, middle - KnobSize / 2, KnobSize, KnobSize),
            Alpha
        );
    }
}

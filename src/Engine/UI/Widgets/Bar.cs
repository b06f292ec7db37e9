/*
 * Draws a track filled in proportion to a value and lets the filled part glide to each new value.
 * The setters for the value, its range and its rounding all end in Change, which limits and stores
 * the value and calls Roll when its share of the range differs from the glide's target. Roll sets
 * the glide going and Advance moves it on with time. Painting reads the glide's share and not the
 * value, so the picture may lag behind, while Changed is invoked without waiting for it.
 */
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>Shows a value between two ends as a filled part of a track.</summary>
public class Bar : Graphic, IMoving
{
    private const float ShineHeight = 4;

    private float _min,
        _max = 1,
        _value;
    private bool _wholeNumbers;
    private Color? _fillColor,
        _gainColor;
    private Corners _corners;
    private float _shine,
        _gainFrom = float.NaN;
    private Glide _shown = new(0);

    public float Min
    {
        get => _min;
        set
        {
            _min = value;
            // Assigning the value to itself brings it into the new range and rolls the fill even
            // if the value stays: 5 of 0 to 10 fills half, and with a Max of 20 a quarter.
            Value = Value;
        }
    }

    public float Max
    {
        get => _max;
        set
        {
            _max = value;
            Value = Value;
        }
    }

    public bool WholeNumbers
    {
        get => _wholeNumbers;
        set
        {
            _wholeNumbers = value;
            Value = Value;
        }
    }

    /// <summary>Setting another value tells everybody.</summary>
    public float Value
    {
        get => _value;
        set => Change(value, isSilent: false);
    }

    /// <summary>The value before what was just won: the part above it has the colour <see cref="GainColor"/>.</summary>
    public float GainFrom
    {
        get => _gainFrom;
        set => Set(ref _gainFrom, value);
    }

    public Color? FillColor
    {
        get => _fillColor;
        set => Set(ref _fillColor, value);
    }

    public Color? GainColor
    {
        get => _gainColor;
        set => Set(ref _gainColor, value);
    }

    public Corners Corners
    {
        get => _corners;
        set => Set(ref _corners, value);
    }

    /// <summary>The opacity of the light line along the filled part.</summary>
    public float Shine
    {
        get => _shine;
        set => Set(ref _shine, value);
    }

    /// <summary>How long the filled part takes to follow a new value.</summary>
    public float RollSeconds { get; set; }

    public Signal<float> Changed { get; } = new();

    public void SetWithoutNotify(float value) => Change(value, isSilent: true);

    protected internal override bool IsTouchable => false;

    /// <summary>The value on its way, as a share of the range.</summary>
    protected float ShownShare => _shown.Value;

    protected virtual void OnShownShareChanged() => Repaint();

    protected internal override void Paint(Painter painter) => PaintTrack(painter, painter.Box);

    protected void PaintTrack(Painter painter, SKRect track)
    {
        if (Color is { } color)
            painter.Fill(track, Corners, Fade(color));
        // The whole fill is painted in the gain colour and the older part over it: in a range of 0
        // to 100, a GainFrom of 40 and a shown 70 leave 0.4 to 0.7 in the gain colour. A GainFrom
        // of NaN stays NaN and fails the comparison, which gives the plain fill.
        if (GainColor is { } gain && ShareOf(GainFrom) is var before && before < ShownShare)
        {
            PaintFill(painter, track, ShownShare, gain);
            PaintFill(painter, track, before, FillColor ?? Maths.Color.White);
        }
        else
            PaintFill(painter, track, ShownShare, FillColor ?? Maths.Color.White);
    }

    /// <summary>
    /// An empty or reversed range counts as share 0, which also avoids dividing by zero.
    /// </summary>
    protected float ShareOf(float value) => _max > _min ? Math.Clamp((value - _min) / (_max - _min), 0, 1) : 0;

    protected Color Fade(Color color) => color.WithAlpha(color.A * Alpha);

    bool IMoving.Advance(float seconds)
    {
        if (!_shown.Advance(seconds))
            return false;
        OnShownShareChanged();
        return true;
    }

    private void PaintFill(Painter painter, SKRect track, float share, Color color)
    {
        if (share <= 0)
            return;
        // Never narrower than its own corners, so that a little is still round.
        var width = Math.Max(track.Width * share, Math.Min(track.Height, track.Width));
        var box = SKRect.Create(track.Left, track.Top, width, track.Height);
        painter.Fill(box, Corners, Fade(color));
        if (Shine > 0)
            painter.DrawShine(box, Corners, ShineHeight, Shine * Alpha);
    }

    private void Change(float value, bool isSilent)
    {
        // NaN becomes the lower end. The upper end is raised to at least _min because Math.Clamp
        // throws when its ends are reversed, as they may be between setting Min and Max.
        value = Math.Clamp(float.IsNaN(value) ? _min : value, _min, Math.Max(_min, _max));
        if (_wholeNumbers)
            value = MathF.Round(value);
        var hasChanged = value != _value;
        // Stored before Roll, which reads the field, and before listeners are told, so that they
        // find the new value here.
        _value = value;
        if (_shown.Target != ShareOf(value))
            Roll();
        if (hasChanged && !isSilent)
            Changed.Invoke(value);
    }

    private void Roll()
    {
        // A bar that is not attached or not active gets a glide of zero seconds and is not
        // started.
        var isSeen = GameObject != null && IsActiveAndEnabled;
        _shown.To(ShareOf(_value), isSeen ? RollSeconds : 0);
        if (isSeen)
            Host.Current.Interface.Start(this);
        OnShownShareChanged();
    }
}

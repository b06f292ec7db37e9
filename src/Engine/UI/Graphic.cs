using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>Something that is seen and touched. It is painted again only after <see cref="Repaint"/> or when it moved.</summary>
[Rectangle]
public abstract class Graphic : Component
{
    private Color? _color;
    private float _alpha = 1;
    private SKRectI _shownArea;
    private int _shownVersion;
    private bool _isStale;

    /// <summary>The screen pixels it covers, as of the last survey.</summary>
    internal SKRectI ShownArea => _shownArea;

    protected RectTransform Rectangle => (RectTransform)Transform;

    /// <summary>
    /// The colour it is painted in. Without one, text and icons take the ink of what they stand on, and pictures stay as they are.
    /// </summary>
    public Color? Color
    {
        get => _color;
        set => Set(ref _color, value);
    }

    public float Alpha
    {
        get => _alpha;
        set => Set(ref _alpha, Math.Clamp(value, 0, 1));
    }

    /// <summary>
    /// Touches end here instead of reaching what lies behind. Without a value it depends on whether there is something to touch.
    /// </summary>
    public bool? BlocksPointer { get; set; }

    /// <summary>The colour it really shows.</summary>
    public virtual Color ShownColor => Color ?? Maths.Color.White;

    /// <summary>True for a panel that gives its children their places.</summary>
    internal virtual bool Arranges => false;

    protected internal virtual bool IsTouchable => true;

    /// <summary>Whether a touch at that point of its own space is meant for it.</summary>
    protected internal virtual bool IsTouchedAt(Vector2 local) => Rectangle.Rect.Contains(local);

    /// <summary>A row that is too full may make it narrower than it wishes to be.</summary>
    protected internal virtual bool Shrinks => false;

    /// <summary>True when children show only inside the rectangle, with <see cref="ClipCorners"/>.</summary>
    protected internal virtual bool ClipsChildren => false;

    protected internal virtual Corners ClipCorners => default;

    /// <summary>How far beyond the rectangle children still show, when it clips them.</summary>
    protected internal virtual Edges ClipMargin => default;

    /// <summary>How far painting reaches beyond the rectangle: shadows, rings, tails.</summary>
    protected internal virtual Edges Bleed => default;

    /// <summary>The size of the content with that much width at hand; null when there is nothing to measure.</summary>
    protected internal virtual Vector2? Measure(float width) => null;

    /// <summary>Places children that this graphic is in charge of.</summary>
    protected internal virtual void Arrange() { }

    /// <summary>Paints itself; 0, 0 is the upper left corner, with y down.</summary>
    protected internal abstract void Paint(Painter painter);

    /// <summary>True when it is certain to paint nothing at present.</summary>
    protected internal virtual bool IsBlank => false;

    /// <summary>True while there is something to <see cref="PaintOver"/>.</summary>
    protected internal virtual bool PaintsOver => false;

    /// <summary>Paints over its children.</summary>
    protected internal virtual void PaintOver(Painter painter) { }

    /// <summary>Asks to be painted afresh in this frame.</summary>
    public void Repaint()
    {
        _isStale = true;
        Host.CurrentOrNull?.Interface?.Touch();
    }

    protected internal override void OnEnable()
    {
        Rectangle.InvalidateLayout();
        Repaint();
    }

    protected internal override void OnDisable() => Vanish(Host.Current.Interface.Damage);

    /// <summary>Notes where it is now; reports what has to be painted because of it.</summary>
    internal void Survey(SKRectI area, DamagedArea damage)
    {
        if (!_isStale && _shownArea == area && _shownVersion == Transform.Version)
            return;
        damage.Add(_shownArea);
        damage.Add(area);
        (_shownArea, _shownVersion, _isStale) = (area, Transform.Version, false);
    }

    /// <summary>It is seen no longer: reports what has to be painted because of it.</summary>
    internal void Vanish(DamagedArea damage)
    {
        damage.Add(_shownArea);
        _shownArea = default;
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Repaint();
    }

    /// <summary>The same for what also shapes the size.</summary>
    protected void SetContent<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        OnContentChanged();
    }

    /// <summary>The size it wishes may be another one.</summary>
    protected internal void OnContentChanged()
    {
        Repaint();
        GameObject?.Rectangle?.InvalidateLayout();
    }
}

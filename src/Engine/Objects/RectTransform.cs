using Hubbub.Engine.UI;

namespace Hubbub.Engine.Objects;

/// <summary>
/// A rectangle of the user interface, placed by anchors in its parent's rectangle. y points up. Every value is right at any moment,
/// also directly after a change of parent.
/// </summary>
public sealed partial class RectTransform : Transform
{
    private Vector2 _anchorMin = new(0.5f),
        _anchorMax = new(0.5f),
        _pivot = new(0.5f);
    private Vector2 _anchoredPosition,
        _sizeDelta = new(100),
        _size = new(100);
    private float _depth;

    /// <summary>The lower left anchor, as a share of the parent's rectangle.</summary>
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => SetShape(ref _anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => SetShape(ref _anchorMax, value);
    }

    /// <summary>The point of this rectangle that its position speaks of and that it turns and scales about.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set => SetShape(ref _pivot, value);
    }

    /// <summary>From the anchors' reference point to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set
        {
            if (_anchoredPosition == value)
                return;
            _anchoredPosition = value;
            Invalidate();
        }
    }

    /// <summary>The size, less what the anchors span.</summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => SetSizeDelta(value, Axes.Both);
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set
        {
            var change = value - OffsetMin;
            _anchoredPosition += change * (Vector2.One - _pivot);
            SizeDelta -= change;
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set
        {
            var change = value - OffsetMax;
            _anchoredPosition += change * _pivot;
            SizeDelta += change;
        }
    }

    /// <summary>Setting it counts whatever the anchors span.</summary>
    public Vector2 Size
    {
        get => _size;
        set => SizeDelta = value - Span;
    }

    public float Width
    {
        get => _size.X;
        set => SetSizeDelta(new Vector2(value - Span.X, _sizeDelta.Y), Axes.Horizontal);
    }

    public float Height
    {
        get => _size.Y;
        set => SetSizeDelta(new Vector2(_sizeDelta.X, value - Span.Y), Axes.Vertical);
    }

    /// <summary>The rectangle in its own space: the pivot is at 0, 0.</summary>
    public Rect Rect => new(-_size.X * _pivot.X, -_size.Y * _pivot.Y, _size.X, _size.Y);

    public override Vector3 LocalPosition
    {
        get => new(AnchorPoint + _anchoredPosition, _depth);
        set
        {
            _depth = value.Z;
            _anchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
            Invalidate();
        }
    }

    /// <summary>Fills the parent, less the given margins.</summary>
    public void Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        _anchorMin = Vector2.Zero;
        _anchorMax = Vector2.One;
        _anchoredPosition = new Vector2(left, bottom) + new Vector2(-left - right, -bottom - top) * _pivot;
        SizeDelta = new Vector2(-left - right, -bottom - top);
        RefreshSize();
    }

    internal override void CopyPlacement(Transform from, PlacementParts parts = PlacementParts.All)
    {
        base.CopyPlacement(from, parts);
        var other = (RectTransform)from;
        if (parts.HasFlag(PlacementParts.Position))
            _depth = other._depth;
        var places = AxesOf(parts, PlacementParts.PlaceAcross, PlacementParts.PlaceUp);
        _anchorMin = Mix(_anchorMin, other._anchorMin, places);
        _anchorMax = Mix(_anchorMax, other._anchorMax, places);
        _pivot = Mix(_pivot, other._pivot, places);
        _anchoredPosition = Mix(_anchoredPosition, other._anchoredPosition, places);
        var lengths = AxesOf(parts, PlacementParts.Width, PlacementParts.Height);
        _sizeDelta = Mix(_sizeDelta, other._sizeDelta, lengths);
        CopyLayout(other, lengths, withHints: parts.HasFlag(PlacementParts.Hints));
        RefreshSize();
    }

    internal override PlacementParts DifferencesTo(Transform other)
    {
        var its = (RectTransform)other;
        var differences = base.DifferencesTo(other);
        if (_depth != its._depth)
            differences |= PlacementParts.Position;
        if (HasOtherHints(its))
            differences |= PlacementParts.Hints;
        if (HangsElsewhere(its, Vector2.UnitX))
            differences |= PlacementParts.PlaceAcross;
        if (HangsElsewhere(its, Vector2.UnitY))
            differences |= PlacementParts.PlaceUp;
        if (HasOtherLength(its, Axes.Horizontal, Vector2.UnitX))
            differences |= PlacementParts.Width;
        if (HasOtherLength(its, Axes.Vertical, Vector2.UnitY))
            differences |= PlacementParts.Height;
        return differences;
    }

    private bool HangsElsewhere(RectTransform other, Vector2 axis) =>
        HasOtherAnchors(other, axis) || _pivot * axis != other._pivot * axis || _anchoredPosition * axis != other._anchoredPosition * axis;

    /// <summary>The same number says something else between other anchors.</summary>
    private bool HasOtherLength(RectTransform other, Axes axes, Vector2 axis) =>
        HasOtherAnchors(other, axis)
        || _sizeDelta * axis != other._sizeDelta * axis
        || _wanted * axis != other._wanted * axis
        || (_followsContent & axes) != (other._followsContent & axes);

    private bool HasOtherAnchors(RectTransform other, Vector2 axis) =>
        _floating != other._floating || _anchorMin * axis != other._anchorMin * axis || _anchorMax * axis != other._anchorMax * axis;

    private static Axes AxesOf(PlacementParts parts, PlacementParts horizontal, PlacementParts vertical) =>
        (parts.HasFlag(horizontal) ? Axes.Horizontal : Axes.None) | (parts.HasFlag(vertical) ? Axes.Vertical : Axes.None);

    private static Vector2 Mix(Vector2 mine, Vector2 its, Axes taken) =>
        new(taken.HasFlag(Axes.Horizontal) ? its.X : mine.X, taken.HasFlag(Axes.Vertical) ? its.Y : mine.Y);

    private Vector2 ParentSize => (Parent as RectTransform)?._size ?? Vector2.Zero;

    /// <summary>What the anchors alone would make of the parent's size.</summary>
    private Vector2 Span => (_anchorMax - _anchorMin) * ParentSize;

    private Vector2 AnchorPoint =>
        Parent is RectTransform parent ? parent._size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot - parent._pivot) : Vector2.Zero;

    private void SetSizeDelta(Vector2 value, Axes axes)
    {
        SetWanted(value, axes);
        SetShape(ref _sizeDelta, value);
    }

    private void SetShape(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        RefreshSize();
    }

    private void RefreshSize()
    {
        Invalidate();
        var size = Span + _sizeDelta;
        if (size == _size)
            return;
        _size = size;
        for (var i = 0; i < Children.Count; i++)
            (Children[i] as RectTransform)?.OnParentResized();
        OnResized();
    }
}

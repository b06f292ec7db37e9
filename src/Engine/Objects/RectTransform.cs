namespace Hubbub.Engine.Objects;

/// <summary>
/// A rectangle of the user interface, placed by anchors in its parent's rectangle. y points up. Every value is right at any moment,
/// also directly after a change of parent.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 _anchorMin = new(0.5f), _anchorMax = new(0.5f), _pivot = new(0.5f);
    private Vector2 _anchoredPosition, _sizeDelta = new(100);
    private float _depth;

    /// <summary>The lower left anchor, as a share of the parent's rectangle.</summary>
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Set(ref _anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Set(ref _anchorMax, value);
    }

    /// <summary>The point of this rectangle that its position speaks of and that it turns and scales about.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set => Set(ref _pivot, value);
    }

    /// <summary>From the anchors' reference point to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => Set(ref _anchoredPosition, value);
    }

    /// <summary>The size, less what the anchors span.</summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Set(ref _sizeDelta, value);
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

    public Vector2 Size => (_anchorMax - _anchorMin) * ParentSize + _sizeDelta;
    public float Width => Size.X;
    public float Height => Size.Y;

    /// <summary>The rectangle in its own space: the pivot is at 0, 0.</summary>
    public Rect Rect
    {
        get
        {
            var size = Size;
            return new Rect(-size.X * _pivot.X, -size.Y * _pivot.Y, size.X, size.Y);
        }
    }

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

    /// <summary>Grows when the size may have changed; layout looks at it.</summary>
    public int SizeVersion { get; private set; }

    /// <summary>Sets the size whatever the anchors span.</summary>
    public void SetSize(Vector2 size) => SizeDelta = size - (_anchorMax - _anchorMin) * ParentSize;

    /// <summary>Fills the parent, less the given margins.</summary>
    public void Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        _anchorMin = Vector2.Zero;
        _anchorMax = Vector2.One;
        _sizeDelta = new Vector2(-left - right, -bottom - top);
        _anchoredPosition = new Vector2(left, bottom) + _sizeDelta * _pivot;
        OnSizeChanged();
    }

    /// <summary>Called by layouts when the children's order, number or visibility changed.</summary>
    public event Action? ChildrenChanged;

    /// <summary>The size changed, or may have changed because a parent's did.</summary>
    public event Action? SizeChanged;

    internal override void CopyPlacement(Transform from)
    {
        base.CopyPlacement(from);
        var other = (RectTransform)from;
        (_anchorMin, _anchorMax, _pivot) = (other._anchorMin, other._anchorMax, other._pivot);
        (_anchoredPosition, _sizeDelta, _depth) = (other._anchoredPosition, other._sizeDelta, other._depth);
        OnSizeChanged();
    }

    protected internal override void OnChildrenChanged() => ChildrenChanged?.Invoke();
    protected override void OnParentChanged() => OnSizeChanged();

    private Vector2 ParentSize => (Parent as RectTransform)?.Size ?? Vector2.Zero;

    private Vector2 AnchorPoint
    {
        get
        {
            if (Parent is not RectTransform parent) return Vector2.Zero;
            var at = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
            return parent.Size * (at - parent._pivot);
        }
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        var resizes = !System.Runtime.CompilerServices.Unsafe.AreSame(ref field, ref _anchoredPosition);
        field = value;
        if (resizes) OnSizeChanged();
        else Invalidate();
    }

    private void OnSizeChanged()
    {
        SizeVersion++;
        Invalidate();
        SizeChanged?.Invoke();
        for (var i = 0; i < Children.Count; i++) (Children[i] as RectTransform)?.OnSizeChanged();
    }
}

using Hubbub.Engine.UI;

namespace Hubbub.Engine.Objects;

// How large the rectangle would like to be, and keeping sizes up to date after a change.
public sealed partial class RectTransform
{
    private Vector2 _wanted = new(100);
    private Vector2 _wish;
    private float _wishFor = float.NaN;
    private float _grow,
        _minWidth,
        _maxWidth = float.PositiveInfinity;
    private Axes _followsContent = Axes.Both;
    private bool _floating;
    private bool _isUnsettled;

    /// <summary>What is painted here, and arranges the children if it is a panel.</summary>
    internal Graphic? Graphic { get; private set; }

    internal CanvasGroup? Group { get; private set; }
    internal Canvas? Canvas { get; private set; }
    internal Fitter? Fitter { get; private set; }

    /// <summary>On these axes the rectangle is as large as its text, picture or children. Setting a size ends it.</summary>
    public Axes FollowsContent
    {
        get => _followsContent;
        set => SetHint(ref _followsContent, value);
    }

    /// <summary>Its share of the room that is left in a row or column; 0 takes none.</summary>
    public float Grow
    {
        get => _grow;
        set => SetHint(ref _grow, value);
    }

    /// <summary>A width that follows the content is never less.</summary>
    public float MinWidth
    {
        get => _minWidth;
        set => SetHint(ref _minWidth, value);
    }

    /// <summary>Where a width that follows the content ends and the text wraps.</summary>
    public float MaxWidth
    {
        get => _maxWidth;
        set => SetHint(ref _maxWidth, value);
    }

    /// <summary>Hangs on its anchors although the parent arranges its children: a badge on a corner.</summary>
    public bool Floating
    {
        get => _floating;
        set => SetHint(ref _floating, value);
    }

    /// <summary>The length that a row or column has set aside for it while it arranges its children.</summary>
    internal float Slot { get; set; }

    /// <summary>Brings the sizes of this rectangle and everything below it up to date before this call returns.</summary>
    public void LayoutNow()
    {
        Host.Current.Interface.Layouts.Run();
        MarkUnsettled(); // an inactive tree is not waited for, but may be asked
        Settle();
    }

    /// <summary>Says that the content changed, and with it perhaps the size.</summary>
    internal void InvalidateLayout()
    {
        _wishFor = float.NaN;
        _isUnsettled = true;
        if (IsArranged)
            ((RectTransform)Parent!).InvalidateLayout();
        else if (GameObject != null)
            Host.Current.Interface.Layouts.Add(this);
        if (Parent is RectTransform { Graphic: ScrollView { FollowsContent: true } } view)
            view.InvalidateLayout();
    }

    /// <summary>The size it would take with that much width at hand.</summary>
    internal Vector2 WishFor(float available)
    {
        if (_wishFor == available)
            return _wish;
        var hasWidth = HasOwnLength(Axes.Horizontal);
        var hasHeight = HasOwnLength(Axes.Vertical);
        if (hasWidth && hasHeight)
            return _wanted;

        var content = Graphic?.Measure(hasWidth ? _wanted.X : Math.Min(available, _maxWidth));
        _wish = new Vector2(
            hasWidth ? _wanted.X : Math.Max(_minWidth, Math.Min(content?.X ?? Math.Max(0, _wanted.X), _maxWidth)),
            hasHeight ? _wanted.Y : content?.Y ?? Math.Max(0, _wanted.Y)
        );
        _wishFor = available;
        return _wish;
    }

    /// <summary>True when the length was set, rather than following the content or the parent.</summary>
    internal bool HasOwnLength(Axes axis) =>
        (_followsContent & axis) == 0 && (axis == Axes.Horizontal ? _anchorMin.X == _anchorMax.X : _anchorMin.Y == _anchorMax.Y);

    /// <summary>Puts the rectangle there in its parent; measured from the upper left corner, with y down.</summary>
    internal void Place(float left, float top, float width, float height)
    {
        var parent = ParentSize;
        var size = new Vector2(width, height);
        var corner = new Vector2(left, parent.Y - top - height);
        var position = corner + size * _pivot - parent * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
        var delta = size - Span;
        if (position == _anchoredPosition && delta == _sizeDelta)
            return;
        (_anchoredPosition, _sizeDelta) = (position, delta);
        RefreshSize();
    }

    /// <summary>Works out everything here and below that is not up to date.</summary>
    internal void Settle()
    {
        if (!_isUnsettled)
            return;
        _isUnsettled = false;
        Guarded.Run(static rectangle => rectangle.SettleItself(), this);
        for (var i = 0; i < Children.Count; i++)
            if (Children[i] is RectTransform { GameObject: { ActiveSelf: true, IsAlive: true } } child)
                child.Settle();
    }

    private void SettleItself()
    {
        if (!IsArranged)
        {
            if (Fitter is { IsActiveAndEnabled: true } fitter)
                fitter.Fit(this);
            else
                TakeWish();
        }
        Graphic?.Arrange();
    }

    internal void Link(Component component)
    {
        switch (component)
        {
            case Graphic second when Graphic != null:
                Log.Error($"'{GameObject.Name}' already shows a {Graphic.GetType().Name}; put the {second.GetType().Name} on a child.");
                break;
            case Graphic graphic:
                Graphic = graphic;
                break;
            case CanvasGroup group:
                Group = group;
                break;
            case Canvas canvas:
                Canvas = canvas;
                break;
            case Fitter fitter:
                Fitter = fitter;
                break;
        }
    }

    internal void Unlink(Component component)
    {
        if (Graphic == component)
            Graphic = null;
        if (Group == component)
            Group = null;
        if (Canvas == component)
            Canvas = null;
        if (Fitter == component)
            Fitter = null;
    }

    protected internal override void OnChildrenChanged()
    {
        if (Graphic is { Arranges: true })
            InvalidateLayout();
    }

    protected override void OnParentChanged()
    {
        RefreshSize();
        InvalidateTree(); // sizes and colours may come from what it now stands on
    }

    /// <summary>A label of the world has a space of its own; where it is shown is worked out afterwards.</summary>
    private protected override bool StandsAlone => Graphic is WorldLabel;

    protected override void OnMoved()
    {
        base.OnMoved();
        if (GameObject != null)
            Host.Current.Interface.Touch();
    }

    protected override void OnOrderChanged() => RepaintTree();

    /// <summary>Paints everything from here down afresh.</summary>
    internal void RepaintTree()
    {
        Graphic?.Repaint();
        for (var i = 0; i < Children.Count; i++)
            (Children[i] as RectTransform)?.RepaintTree();
    }

    /// <summary>Measures everything from here down afresh.</summary>
    internal void InvalidateTree()
    {
        MarkUnsettled();
        InvalidateLayout();
        RepaintTree();
    }

    private bool IsArranged => !_floating && Parent is RectTransform { Graphic.Arranges: true };

    private void TakeWish()
    {
        var follows = _followsContent;
        if (_anchorMin.X != _anchorMax.X)
            follows &= ~Axes.Horizontal;
        if (_anchorMin.Y != _anchorMax.Y)
            follows &= ~Axes.Vertical;
        if (follows == Axes.None)
            return;

        var width = (follows & Axes.Horizontal) != 0 ? WishFor(float.PositiveInfinity).X : _size.X;
        var height = (follows & Axes.Vertical) != 0 ? WishFor(width).Y : _size.Y;
        _sizeDelta = new Vector2(width, height) - Span;
        RefreshSize();
    }

    private void MarkUnsettled()
    {
        _isUnsettled = true;
        _wishFor = float.NaN;
        for (var i = 0; i < Children.Count; i++)
            (Children[i] as RectTransform)?.MarkUnsettled();
    }

    private void OnParentResized()
    {
        RefreshSize();
        if (Fitter != null)
            InvalidateLayout();
    }

    private void OnResized()
    {
        if (Graphic == null)
            return;
        Graphic.Repaint();
        _isUnsettled = true;
        if (GameObject != null)
            Host.Current.Interface.Layouts.Add(this);
    }

    private void CopyLayout(RectTransform other, Axes lengths, bool withHints)
    {
        _wanted = Mix(_wanted, other._wanted, lengths);
        _followsContent = _followsContent & ~lengths | other._followsContent & lengths;
        if (withHints)
            (_grow, _minWidth, _maxWidth, _floating) = (other._grow, other._minWidth, other._maxWidth, other._floating);
        InvalidateLayout();
    }

    private bool HasOtherHints(RectTransform other) =>
        (_grow, _minWidth, _maxWidth, _floating) != (other._grow, other._minWidth, other._maxWidth, other._floating);

    private void SetWanted(Vector2 delta, Axes axes)
    {
        var wanted = new Vector2((axes & Axes.Horizontal) != 0 ? delta.X : _wanted.X, (axes & Axes.Vertical) != 0 ? delta.Y : _wanted.Y);
        if (wanted == _wanted && (_followsContent & axes) == 0)
            return;
        _wanted = wanted;
        _followsContent &= ~axes;
        InvalidateLayout();
    }

    private void SetHint<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        InvalidateLayout();
    }
}

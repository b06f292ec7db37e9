using Hubbub.Engine.Tweens;

namespace Hubbub.Engine.UI;

/// <summary>
/// A window onto something larger. The content, its first child unless told otherwise, follows the finger, glides on and springs back from
/// its ends. Code may move the content at any time.
/// </summary>
public partial class ScrollView : Panel
{
    private const float ReadCorners = 16;

    private RectTransform? _content;
    private Vector2 _lastPlace,
        _velocity;
    private Glide _way;
    private Vector2 _wayFrom,
        _wayTo;
    private bool _isOnWay;

    public ScrollView() => Clips = true;

    public RectTransform? Content
    {
        get => _content.OrNull() ?? FirstChild;
        set => _content = value;
    }

    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>Without a height of its own the view is as high as its content, but no higher than this.</summary>
    public float? MaxHeight
    {
        get;
        set => SetContent(ref field, value);
    }

    /// <summary>The content can be pulled beyond its ends and springs back.</summary>
    public bool Elastic { get; set; } = true;

    /// <summary>The content glides on when it is let go.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>Around a row there is a line when the keyboard has reached it. So much of it shows outside the view.</summary>
    public float RoomForLine { get; set; } = 12;

    /// <summary>When false, only code moves the content.</summary>
    public bool Draggable { get; set; } = true;

    /// <summary>
    /// Hears where the content is whenever it moved, by a player or by code: the shares of the way, with 1 at the right and at the top.
    /// </summary>
    public Signal<Vector2> Moved { get; } = new();

    public bool IsDragging { get; private set; }

    /// <summary>Dragged, gliding or on its way to a place.</summary>
    public bool IsMoving => IsDragging || _isOnWay || _velocity != Vector2.Zero;

    /// <summary>The arrow keys move it, and no widget in view has the keyboard: it has a frame like one.</summary>
    public bool IsRead
    {
        get;
        internal set => Set(ref field, value);
    }

    /// <summary>1 at the top, 0 at the bottom.</summary>
    [RuntimeState]
    public float VerticalShare
    {
        get => Room.Y > 0 ? 1 - Offset.Y / Room.Y : 1;
        set => ScrollTo(Offset with { Y = (1 - value) * Room.Y });
    }

    /// <summary>0 at the left, 1 at the right.</summary>
    [RuntimeState]
    public float HorizontalShare
    {
        get => Room.X > 0 ? Offset.X / Room.X : 0;
        set => ScrollTo(Offset with { X = value * Room.X });
    }

    /// <summary>How far the view has moved over the content, from its upper left corner, with y down.</summary>
    public Vector2 Offset => Content is { } content ? -Corner(content) : Vector2.Zero;

    protected internal override bool IsTouchable => true;
    protected internal override bool Shrinks => FollowsContent || base.Shrinks;

    /// <summary>Without a size of its own it is as large as its content: a vertical list with a greatest height, and any horizontal one.</summary>
    internal bool FollowsContent => MaxHeight != null || Horizontal && !Vertical;

    /// <summary>Where the content goes on, it is cut off sharply.</summary>
    protected internal override Edges ClipMargin
    {
        get
        {
            if (ClipCorners != default)
                return default;
            var (before, behind) = (Offset, Room - Offset);
            return new Edges(
                Horizontal && before.X > 0.5f ? 0 : RoomForLine,
                Vertical && before.Y > 0.5f ? 0 : RoomForLine,
                Horizontal && behind.X > 0.5f ? 0 : RoomForLine,
                Vertical && behind.Y > 0.5f ? 0 : RoomForLine
            );
        }
    }

    protected override Plate ShownPlate
    {
        get
        {
            var plate = base.ShownPlate;
            if (IsRead)
                (plate.Corners, plate.Halo, plate.HaloGap, plate.HaloColor) = (ReadCorners, 5, 4, InheritedInk.InkAt(Rectangle));
            return plate;
        }
    }

    /// <summary>How far the content can move.</summary>
    private Vector2 Room => Content is { } content ? Vector2.Max(Vector2.Zero, content.Size - Rectangle.Size) : Vector2.Zero;

    /// <summary>Moves the view over the content, at once or gliding there. It stays within the ends.</summary>
    public void ScrollTo(Vector2 offset, float seconds = 0)
    {
        StopMoving();
        offset = Vector2.Clamp(offset, Vector2.Zero, Room);
        offset -= Beyond(offset);
        if (seconds <= 0)
            Offer(offset);
        else
        {
            (_isOnWay, _wayFrom, _wayTo) = (true, Offset, offset);
            _way = new Glide(0);
            _way.To(1, seconds, Ease.CubicOut);
        }
    }

    /// <summary>Does not glide any longer, but is where that leads.</summary>
    public virtual void Arrive()
    {
        if (_isOnWay)
            ScrollTo(_wayTo);
    }

    /// <summary>Back to where it stood before anybody moved it.</summary>
    public virtual void Rewind()
    {
        StopMoving();
        var (offset, room) = (Offset, Room);
        Offer(new Vector2(room.X > 0 ? 0 : offset.X, room.Y > 0 ? 0 : offset.Y)); // what cannot move may rest in the middle
    }

    public void ScrollToTop() => ScrollTo(Offset with { Y = 0 });

    public void ScrollToBottom() => ScrollTo(Offset with { Y = float.MaxValue });

    /// <summary>Brings a part of the content into the middle of the view, as far as the ends allow.</summary>
    public void ScrollTo(RectTransform part, float seconds = 0)
    {
        var bounds = part.BoundsIn(Rectangle);
        var middle = Rectangle.FromTopLeft(bounds.Center) - Rectangle.Size / 2;
        var offset = Offset;
        ScrollTo(new Vector2(Horizontal ? offset.X + middle.X : offset.X, Vertical ? offset.Y + middle.Y : offset.Y), seconds);
    }

    /// <summary>Moves as little as it takes to see a whole part of the content; of one that is larger than the view, its beginning.</summary>
    public void Reveal(RectTransform part, float seconds = 0)
    {
        Content?.LayoutNow(); // it may have grown in this frame
        var bounds = part.BoundsIn(Rectangle);
        var start = Rectangle.FromTopLeft(new Vector2(bounds.X, bounds.Max.Y));
        ScrollTo(Offset + Vector2.Min(start, Vector2.Max(Vector2.Zero, start + bounds.Size - Rectangle.Size)), seconds);
    }

    /// <summary>Ends every movement where it stands.</summary>
    public void StopMoving()
    {
        _velocity = Vector2.Zero;
        _isOnWay = false;
    }

    protected internal override Vector2? Measure(float width)
    {
        if (!FollowsContent || Content is not { } content)
            return base.Measure(width);
        var wish = content.WishFor(Horizontal ? float.PositiveInfinity : width);
        return wish with { Y = Math.Min(wish.Y, MaxHeight ?? wish.Y) };
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        // Content that was given no place hangs from the top or the left and is as long as it is.
        if (Content is { } content && content.AnchorMin == Vector2.Zero && content.AnchorMax == Vector2.One)
        {
            if (Vertical)
                content.AnchorMin = new Vector2(0, 1);
            if (Horizontal)
                content.AnchorMax = new Vector2(0, 1);
            content.Pivot = new Vector2(0, 1);
            content.FollowsContent = (Horizontal ? Axes.Horizontal : Axes.None) | (Vertical ? Axes.Vertical : Axes.None);
            content.AnchoredPosition = Vector2.Zero;
        }
        _lastPlace = Offset;
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        StopMoving();
        IsDragging = false;
    }

    private RectTransform? FirstChild => Transform.Children.Count > 0 ? Transform.Children[0] as RectTransform : null;

    /// <summary>Puts the view there without asking whether that is beyond an end.</summary>
    private void Offer(Vector2 offset)
    {
        if (Content is { } content)
            content.AnchoredPosition += (Offset - offset) * new Vector2(1, -1);
    }

    /// <summary>The content's upper left corner in the view, with y down.</summary>
    private Vector2 Corner(RectTransform content)
    {
        var place = content.LocalPosition;
        var scale = content.LocalScale;
        var rect = content.Rect;
        return Rectangle.FromTopLeft(new Vector2(place.X + rect.X * scale.X, place.Y + (rect.Y + rect.Height) * scale.Y));
    }
}

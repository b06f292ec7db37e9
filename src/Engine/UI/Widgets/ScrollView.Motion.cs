namespace Hubbub.Engine.UI;

// Fingers, the wheel, and what goes on when they let go.
public partial class ScrollView : IDraggable
{
    private const float WheelStep = 130,
        WheelSeconds = 0.16f;

    /// <summary>No line of text fits into what is lower than this.</summary>
    private const float Margin = 20;

    /// <summary>What is left of the speed after a second of gliding.</summary>
    private const float Friction = 0.135f;

    private const float SlowestGlide = 10;
    private const float SpringRate = 14;

    void IDraggable.OnDragPossible(PointerEvent pointer) => StopMoving();

    // Only what this view can do is taken; a list inside a pager leaves the sideways drags to it.
    public virtual bool OnDragBegin(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        var isSideways = MathF.Abs(way.X) > MathF.Abs(way.Y);
        if (!Draggable || !(isSideways ? Horizontal && CanMove(Axes.Horizontal) : Vertical && CanMove(Axes.Vertical)))
            return false;
        _grabbedBar = BarAt(pointer.PressPosition);
        var hasPage = HitTest.FindAround<ScrollView>(Rectangle) is { Vertical: true, CanTurn: true };
        if (hasPage && !isSideways && _grabbedBar == Axes.None && IsAtEnd(-way.Y))
            return false; // from here on the page moves, as with the wheel
        return IsDragging = true;
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!Rectangle.TryFromScreen(pointer.Position, out var to))
            return;
        Rectangle.TryFromScreen(pointer.Position - pointer.Delta, out var from);
        var step = (from - to) * new Vector2(1, -1);
        if (_grabbedBar == Axes.Vertical)
            step *= -new Vector2(0, Content!.Height / Math.Max(1, Rectangle.Height));
        else if (_grabbedBar == Axes.Horizontal)
            step *= -new Vector2(Content!.Width / Math.Max(1, Rectangle.Width), 0);
        var offset = Offset;
        var (beyond, room) = (Beyond(offset), Room);
        if (!Horizontal || beyond.X * step.X > 0)
            step.X *= Horizontal && Elastic ? 0.4f : 0;
        if (!Vertical || beyond.Y * step.Y > 0)
            step.Y *= Vertical && Elastic ? 0.4f : 0;
        offset += step;
        Offer(Elastic && _grabbedBar == Axes.None ? offset : Vector2.Clamp(offset, Vector2.Zero, room));
    }

    public virtual void OnDragEnd(PointerEvent pointer)
    {
        IsDragging = false;
        if (!Inertia || _grabbedBar != Axes.None)
            _velocity = Vector2.Zero;
        if (PageSize > 0)
            SnapToPage();
    }

    /// <summary>There is more than it shows, and players can bring it there.</summary>
    public bool CanTurn => Draggable && CanMove(Vertical ? Axes.Vertical : Axes.Horizontal);

    /// <param name="notches">Of the wheel; up is positive.</param>
    internal bool IsAtEnd(float notches)
    {
        var (offset, room) = Vertical ? (Offset.Y, Room.Y) : (Offset.X, Room.X);
        return notches > 0 ? offset < 0.5f : offset > room - 0.5f;
    }

    /// <summary>Moves on by notches of the wheel.</summary>
    internal void Turn(float notches)
    {
        if (PageSize > 0)
            TurnPages(notches);
        else
            ScrollTo((_isOnWay ? _wayTo : Offset) - notches * WheelStep * (Vertical ? Vector2.UnitY : Vector2.UnitX), WheelSeconds);
    }

    /// <summary>For the arrow keys, 1 for down.</summary>
    /// <returns>False when there is nothing more to read that way, at most a margin.</returns>
    internal bool ReadOn(float way)
    {
        var to = Math.Clamp(Offset.Y + way * WheelStep, 0, Room.Y);
        var rest = (to - Offset.Y) * way;
        if (!Vertical || !CanTurn || PageSize > 0 || rest < 0.5f)
            return false;
        ScrollTo(Offset with { Y = to }, WheelSeconds);
        return rest > Margin;
    }

    protected internal override void OnLateUpdate()
    {
        var seconds = Host.Current.Clock.UnscaledDelta;
        if (seconds > 0 && Content != null)
            MoveOn(seconds);
        var place = Offset;
        if (place == _lastPlace)
            return;
        _lastPlace = place;
        ShowBar();
        Moved.Invoke(new Vector2(HorizontalShare, VerticalShare));
    }

    private void MoveOn(float seconds)
    {
        if (IsDragging)
        {
            // A little memory: the last frame alone would let a resting finger throw the list, or a fast one drop it.
            _velocity = Vector2.Lerp(_velocity, (Offset - _lastPlace) / seconds, Math.Min(1, seconds * 12));
            return;
        }
        if (_isOnWay)
        {
            _isOnWay = _way.Advance(seconds);
            Offer(_isOnWay ? Vector2.Lerp(_wayFrom, _wayTo, _way.Value) : _wayTo);
            return;
        }
        var offset = Offset;
        var beyond = Beyond(offset);
        if (beyond != Vector2.Zero)
        {
            _velocity = Vector2.Zero;
            var back = beyond * (1 - MathF.Exp(-seconds * SpringRate));
            Offer(offset - (beyond.Length() < 0.5f || !Elastic ? beyond : back));
        }
        else if (_velocity != Vector2.Zero)
        {
            _velocity *= MathF.Pow(Friction, seconds);
            if (_velocity.Length() < SlowestGlide)
                _velocity = Vector2.Zero;
            offset += _velocity * seconds;
            Offer(Elastic ? offset : Vector2.Clamp(offset, Vector2.Zero, Room));
        }
    }

    /// <summary>How far the view looks beyond an end of the content. Content smaller than the view rests where its pivot says.</summary>
    private Vector2 Beyond(Vector2 offset)
    {
        if (Content is not { } content)
            return Vector2.Zero;
        var free = Rectangle.Size - content.Size;
        return new Vector2(
            !Horizontal ? 0
                : free.X > 0 ? offset.X + free.X * content.Pivot.X
                : offset.X - Math.Clamp(offset.X, 0, -free.X),
            !Vertical ? 0
                : free.Y > 0 ? offset.Y + free.Y * (1 - content.Pivot.Y)
                : offset.Y - Math.Clamp(offset.Y, 0, -free.Y)
        );
    }

    private bool CanMove(Axes axis) => axis == Axes.Horizontal ? Room.X > 0.5f : Room.Y > 0.5f;
}

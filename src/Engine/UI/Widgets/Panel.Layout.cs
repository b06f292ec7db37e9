namespace Hubbub.Engine.UI;

public enum Layout
{
    /// <summary>Children hang on their anchors.</summary>
    None,

    /// <summary>Side by side, each as wide as it wishes or as it grows.</summary>
    Row,

    /// <summary>One below the other.</summary>
    Column,

    /// <summary>In cells of one size, line by line.</summary>
    Grid,
}

// Giving the children their places. Texts and nested rows become narrower when there is too little room; what has a size keeps it.
public partial class Panel
{
    private Layout _layout;
    private Edges _padding;
    private Vector2 _gap,
        _cell;
    private Align _align = Align.TopLeft;
    private bool _stretches,
        _spreads,
        _wraps;
    private int _columns;

    public Layout Layout
    {
        get => _layout;
        set => SetContent(ref _layout, value);
    }

    public Edges Padding
    {
        get => _padding;
        set => SetContent(ref _padding, value);
    }

    /// <summary>Between neighbours, sideways and from line to line.</summary>
    public Vector2 Gap
    {
        get => _gap;
        set => SetContent(ref _gap, value);
    }

    /// <summary>Where the children lie when there is room left.</summary>
    public Align Align
    {
        get => _align;
        set => SetContent(ref _align, value);
    }

    /// <summary>Children without a size of their own fill a row's height or a column's width.</summary>
    public bool Stretches
    {
        get => _stretches;
        set => SetContent(ref _stretches, value);
    }

    /// <summary>The room that is left goes between the children.</summary>
    public bool Spreads
    {
        get => _spreads;
        set => SetContent(ref _spreads, value);
    }

    /// <summary>A row goes on in the next line when it is full.</summary>
    public bool Wraps
    {
        get => _wraps;
        set => SetContent(ref _wraps, value);
    }

    /// <summary>How many cells of a grid share the width; 0 for as many as fit.</summary>
    public int Columns
    {
        get => _columns;
        set => SetContent(ref _columns, value);
    }

    /// <summary>The size of a grid's cells; 0 for that of the largest child.</summary>
    public Vector2 Cell
    {
        get => _cell;
        set => SetContent(ref _cell, value);
    }

    internal override bool Arranges => _layout != Layout.None && Enabled;
    protected internal override bool Shrinks => Arranges;

    /// <summary>What the children keep clear of: the padding and the lip of a key.</summary>
    private Edges Frame => _padding with { Top = _padding.Top + Sink, Bottom = _padding.Bottom + _plate.Lip - Sink };

    protected internal override Vector2? Measure(float width)
    {
        if (!Arranges)
            return null;
        var frame = Frame;
        var room = width - frame.Horizontal;
        return new Vector2(frame.Horizontal, frame.Vertical)
            + _layout switch
            {
                Layout.Column => MeasureColumn(room),
                Layout.Grid => MeasureGrid(room),
                _ => MeasureRow(room),
            };
    }

    protected internal override void Arrange()
    {
        if (!Arranges)
            return;
        var frame = Frame;
        var (left, top) = (frame.Left, frame.Top);
        var room = Vector2.Max(Vector2.Zero, Rectangle.Size - new Vector2(frame.Horizontal, frame.Vertical));
        switch (_layout)
        {
            case Layout.Row:
                ArrangeRow(left, top, room);
                break;
            case Layout.Column:
                ArrangeColumn(left, top, room);
                break;
            case Layout.Grid:
                ArrangeGrid(left, top, room);
                break;
        }
    }

    private Vector2 MeasureRow(float room)
    {
        var size = Vector2.Zero;
        for (var first = Next(-1); first >= 0; )
        {
            var end = EndOfLine(first, room);
            var line = Share(first, end, room);
            size = new Vector2(Math.Max(size.X, line.X), size.Y + line.Y);
            first = end;
            if (first >= 0)
                size.Y += _gap.Y;
        }
        return size;
    }

    private void ArrangeRow(float left, float top, Vector2 room)
    {
        var height = _wraps ? MeasureRow(room.X).Y : room.Y;
        top += _wraps ? (room.Y - height) * _align.Y() : 0;
        for (var first = Next(-1); first >= 0; )
        {
            var end = EndOfLine(first, room.X);
            var line = Share(first, end, room.X);
            if (!_wraps)
                line.Y = room.Y;
            PlaceLine(first, end, left, top, room.X, line);
            top += line.Y + _gap.Y;
            first = end;
        }
    }

    private void PlaceLine(int first, int end, float left, float top, float room, Vector2 line)
    {
        var count = 0;
        for (var i = first; i != end; i = Next(i))
            count++;
        var free = room - line.X;
        var gap = _gap.X + (_spreads && count > 1 ? Math.Max(0, free) / (count - 1) : 0);
        var x = left + (_spreads && count > 1 ? 0 : MathF.Round(free * _align.X()));
        for (var i = first; i != end; i = Next(i))
        {
            var child = Child(i);
            var height = child.WishFor(child.Slot).Y;
            if (!child.HasOwnLength(Axes.Vertical) && (_stretches || height > line.Y))
                height = line.Y;
            child.Place(x, top + MathF.Round((line.Y - height) * _align.Y()), child.Slot, height);
            x += child.Slot + gap;
        }
    }

    /// <summary>Shares out a line's width among its children and notes it on them. Returns what they take up together.</summary>
    private Vector2 Share(int first, int end, float room)
    {
        var (used, grow, soft) = (-_gap.X, 0f, 0f);
        for (var i = first; i != end; i = Next(i))
        {
            var child = Child(i);
            child.Slot = SmallestWidth(child, room);
            used += (child.Grow > 0 ? 0 : child.Slot) + _gap.X;
            grow += child.Grow;
            if (child.Grow == 0 && CanShrink(child))
                soft += child.Slot;
        }
        var free = float.IsInfinity(room) ? 0 : room - used;
        var size = Vector2.Zero;
        for (var i = first; i != end; i = Next(i))
        {
            var child = Child(i);
            if (child.Grow > 0)
                child.Slot = Math.Min(child.MaxWidth, Math.Max(child.Slot, free * child.Grow / grow));
            else if (free < 0 && CanShrink(child))
                child.Slot = Math.Max(0, child.Slot * (1 + free / soft));
            size = new Vector2(size.X + child.Slot + _gap.X, Math.Max(size.Y, child.WishFor(child.Slot).Y));
        }
        return size with { X = size.X - _gap.X };
    }

    /// <summary>What grows asks for nothing but its least width, unless there is no end to the room.</summary>
    private static float SmallestWidth(RectTransform child, float room) =>
        child.Grow > 0 && !float.IsInfinity(room) ? child.MinWidth : child.WishFor(float.PositiveInfinity).X;

    /// <summary>The child that begins the next line, or -1.</summary>
    private int EndOfLine(int first, float room)
    {
        if (!_wraps)
            return -1;
        var width = SmallestWidth(Child(first), room);
        for (var i = Next(first); i >= 0; i = Next(i))
        {
            width += _gap.X + SmallestWidth(Child(i), room);
            if (width > room + 0.5f)
                return i;
        }
        return -1;
    }

    private Vector2 MeasureColumn(float room)
    {
        var size = new Vector2(0, -_gap.Y);
        for (var i = Next(-1); i >= 0; i = Next(i))
        {
            var child = Child(i);
            var wish = child.WishFor(WidthInColumn(child, room));
            size = new Vector2(Math.Max(size.X, wish.X), size.Y + wish.Y + _gap.Y);
        }
        return Vector2.Max(size, Vector2.Zero);
    }

    private void ArrangeColumn(float left, float top, Vector2 room)
    {
        var (used, grow, count) = (-_gap.Y, 0f, 0);
        for (var i = Next(-1); i >= 0; i = Next(i))
        {
            var child = Child(i);
            child.Slot = child.Grow > 0 ? 0 : child.WishFor(WidthInColumn(child, room.X)).Y;
            used += child.Slot + _gap.Y;
            grow += child.Grow;
            count++;
        }
        var free = room.Y - used;
        if (free < -0.5f)
            free += ShortenTexts(-free);
        var spreads = _spreads && count > 1 && grow == 0;
        var gap = _gap.Y + (spreads ? Math.Max(0, free) / (count - 1) : 0);
        var y = top + (grow > 0 || spreads ? 0 : MathF.Round(free * _align.Y()));
        for (var i = Next(-1); i >= 0; i = Next(i))
        {
            var child = Child(i);
            var width = WidthInColumn(child, room.X);
            if (free > 0 && grow > 0)
                child.Slot += free * child.Grow / grow;
            child.Place(left + MathF.Round((room.X - width) * _align.X()), y, width, child.Slot);
            y += child.Slot + gap;
        }
    }

    /// <summary>
    /// In a column that is too short for all that stands in it, texts of several lines give up room, the last one first. Each keeps a line.
    /// </summary>
    /// <returns>How much that gave.</returns>
    private float ShortenTexts(float lacking)
    {
        var given = 0f;
        for (var i = Transform.Children.Count - 1; i >= 0 && given < lacking; i--)
        {
            if (Next(i - 1) != i || Child(i) is not { Graphic: Text } text || text.HasOwnLength(Axes.Vertical))
                continue;
            var spare = Math.Clamp(text.Slot - text.WishFor(float.PositiveInfinity).Y, 0, lacking - given);
            text.Slot -= spare;
            given += spare;
        }
        return given;
    }

    private float WidthInColumn(RectTransform child, float room)
    {
        if (_stretches && !child.HasOwnLength(Axes.Horizontal) && !float.IsInfinity(room))
            return Math.Min(room, child.MaxWidth);
        var wish = child.WishFor(float.PositiveInfinity).X;
        return child.HasOwnLength(Axes.Horizontal) ? wish : Math.Min(wish, room);
    }

    private Vector2 MeasureGrid(float room)
    {
        var (cell, columns, count) = Cells(room);
        if (count == 0)
            return Vector2.Zero;
        columns = Math.Min(columns, count);
        var lines = (count + columns - 1) / columns;
        return new Vector2(columns, lines) * (cell + _gap) - _gap;
    }

    private void ArrangeGrid(float left, float top, Vector2 room)
    {
        var (cell, columns, count) = Cells(room.X);
        if (count == 0)
            return;
        var size = MeasureGrid(room.X);
        left += MathF.Round((room.X - size.X) * _align.X());
        top += MathF.Round((room.Y - size.Y) * _align.Y());
        for (int i = Next(-1), place = 0; i >= 0; i = Next(i), place++)
            Child(i).Place(left + place % columns * (cell.X + _gap.X), top + place / columns * (cell.Y + _gap.Y), cell.X, cell.Y);
    }

    private (Vector2 Cell, int Columns, int Count) Cells(float room)
    {
        var (cell, count) = (_cell, 0);
        for (var i = Next(-1); i >= 0; i = Next(i), count++)
        {
            if (_cell.X > 0 && _cell.Y > 0)
                continue;
            var wish = Child(i).WishFor(float.PositiveInfinity);
            if (_cell.X == 0)
                cell.X = Math.Max(cell.X, wish.X);
            if (_cell.Y == 0)
                cell.Y = Math.Max(cell.Y, wish.Y);
        }
        if (float.IsInfinity(room))
            return (cell, _columns > 0 ? _columns : Math.Max(1, count), count);
        if (_columns > 0 && _cell.X == 0)
            cell.X = (room + _gap.X) / _columns - _gap.X;
        return (cell, _columns > 0 ? _columns : Math.Max(1, (int)((room + _gap.X + 0.5f) / (cell.X + _gap.X))), count);
    }

    private static bool CanShrink(RectTransform child) => child.Graphic is { Shrinks: true } && !child.HasOwnLength(Axes.Horizontal);

    private RectTransform Child(int place) => (RectTransform)Transform.Children[place];

    /// <summary>The next child that takes part, or -1.</summary>
    private int Next(int place)
    {
        var children = Transform.Children;
        for (var i = place + 1; i < children.Count; i++)
            if (children[i] is RectTransform { Floating: false, GameObject: { ActiveSelf: true, IsAlive: true } })
                return i;
        return -1;
    }
}

/// <summary>Arranges its children side by side.</summary>
public class Row : Panel
{
    public Row()
    {
        Layout = Layout.Row;
        Align = Align.Left;
    }
}

/// <summary>Arranges its children one below the other.</summary>
public class Column : Panel
{
    public Column()
    {
        Layout = Layout.Column;
        Stretches = true;
    }
}

/// <summary>Arranges its children in cells of one size.</summary>
public class Grid : Panel
{
    public Grid() => Layout = Layout.Grid;
}

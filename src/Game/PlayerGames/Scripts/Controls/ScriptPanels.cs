/*
 * Gives scripts three containers: a plain plate, a scrolling view and a grid of cells. Each
 * constructor first runs the base one, which builds the object from the template named after the
 * class, so the engine component that does the work can be fetched from that object afterwards.
 * The properties pass values between the script and that component or the rectangle. Only the
 * scroll panel keeps state of its own, namely which control is its content.
 */
using Hubbub.Engine.UI;
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

// Controls that hold others.

public sealed class ScriptPanel(ScriptRect? rect) : ScriptControl(rect)
{
    /// <summary>Shows its children only inside itself.</summary>
    public bool masked
    {
        get => Exists && Plate.Clips;
        set
        {
            if (Exists)
                Plate.Clips = value;
        }
    }

    public ScriptColor? color
    {
        get => Exists ? ScriptColor.From(Plate.ShownColor) : null;
        set
        {
            if (Exists && value != null)
                Plate.Color = value.ToColor();
        }
    }

    [MoonSharpHidden]
    public static ScriptPanel New(ScriptRect? rect = null) => new(rect);

    private Panel Plate => Go.GetComponent<Panel>()!;
}

/// <summary>A window onto its content, which can be larger.</summary>
public sealed class ScriptScrollPanel : ScriptControl
{
    private readonly ScrollView _view;
    private ScriptControl? _content;

    /// <summary>Scrolls while there is no content: a view that is given none would take its first child.</summary>
    private RectTransform? _nothing;

    public ScriptScrollPanel(ScriptRect? rect)
        : base(rect)
    {
        _view = Go.GetComponent<ScrollView>()!;
        var inside = _view.Content!;
        inside.AnchorMin = inside.AnchorMax = inside.Pivot = new Vector2(0, 1);
        inside.FollowsContent = Axes.None;
        // The base constructor has applied the rect by now, so the content starts as large as the
        // panel; without a rect both are zero. Its anchors are a single point, so resizing the
        // panel later leaves the content's size alone.
        inside.Size = Rectangle.Size;
        inside.AnchoredPosition = default;
        _content = new ScriptControl(inside);
    }

    /// <summary>What moves. Another control takes its place as it is.</summary>
    public ScriptControl? content
    {
        get => Exists && _content?.Place.IsAlive == true ? _content : null;
        set
        {
            // For null the test reads null == false, which does not hold, so the content is
            // cleared below. A control is refused when it is gone or when this panel lies inside
            // it, and the old content then stays.
            if (!Exists || value?.TryMoveInto(Rectangle) == false)
                return;
            // The control that was here before is neither destroyed nor moved out of the panel.
            _content = value;
            _view.Content = value?.Place ?? (_nothing ??= GameObject.CreateRectangle("Nothing", Rectangle).Rectangle);
        }
    }

    /// <inheritdoc cref="ScriptPanel.masked"/>
    public bool masked
    {
        get => Exists && _view.Clips;
        set
        {
            if (Exists)
                _view.Clips = value;
        }
    }

    public ScriptColor? color
    {
        get => Exists ? ScriptColor.From(_view.ShownColor) : null;
        set
        {
            if (Exists && value != null)
                _view.Color = value.ToColor();
        }
    }

    public bool horizontal
    {
        get => Exists && _view.Horizontal;
        set
        {
            if (Exists)
                _view.Horizontal = value;
        }
    }

    public bool vertical
    {
        get => Exists && _view.Vertical;
        set
        {
            if (Exists)
                _view.Vertical = value;
        }
    }

    public bool showHorizontalScrollbar
    {
        get => HasBar(Axes.Horizontal);
        set => ShowBar(Axes.Horizontal, value);
    }

    public bool showVerticalScrollbar
    {
        get => HasBar(Axes.Vertical);
        set => ShowBar(Axes.Vertical, value);
    }

    [MoonSharpHidden]
    public static ScriptScrollPanel New(ScriptRect? rect = null) => new(rect);

    /// <summary>
    /// A hidden or disabled panel reads as having no bar, though FixedBars keeps its flag.
    /// </summary>
    private bool HasBar(Axes axis) => Exists && _view.IsActiveAndEnabled && (_view.FixedBars & axis) != 0;

    private void ShowBar(Axes axis, bool shows)
    {
        // Changes one flag and keeps the other: with both bars set, hiding the horizontal one
        // leaves Axes.Vertical.
        if (Exists)
            _view.FixedBars = shows ? _view.FixedBars | axis : _view.FixedBars & ~axis;
    }
}

/// <summary>Puts its children into cells, line by line, and is as large as they need.</summary>
public sealed class ScriptGridPanel : ScriptControl
{
    /// <summary>
    /// Without a rect the base constructor leaves the size at zero; from here on the height follows
    /// the cells.
    /// </summary>
    public ScriptGridPanel()
        : base(rect: null) => vertical = true;

    public ScriptPoint? cellSize
    {
        get => Exists ? ScriptPoint.From(Cells.Cell) : null;
        set
        {
            // Negative sides become 0, so (-5, 20) gives cells 0 wide and 20 high.
            if (Exists && value != null)
                Cells.Cell = Vector2.Max(Vector2.Zero, ScriptStage.Finite(value));
        }
    }

    /// <summary>
    /// Whether the width follows the cells; on a scroll panel the same name is about scrolling.
    /// </summary>
    public bool horizontal
    {
        get => Follows(Axes.Horizontal);
        set => Follow(Axes.Horizontal, value);
    }

    public bool vertical
    {
        get => Follows(Axes.Vertical);
        set => Follow(Axes.Vertical, value);
    }

    [MoonSharpHidden]
    public static ScriptGridPanel New() => new();

    private Grid Cells => Go.GetComponent<Grid>()!;

    private bool Follows(Axes axis) => Exists && (Rectangle.FollowsContent & axis) != 0;

    private void Follow(Axes axis, bool value)
    {
        if (Exists)
            Rectangle.FollowsContent = value ? Rectangle.FollowsContent | axis : Rectangle.FollowsContent & ~axis;
    }
}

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
            if (Exists)
                Plate.Color = value?.ToColor();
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

    public ScriptScrollPanel(ScriptRect? rect)
        : base(rect)
    {
        _view = Go.GetComponent<ScrollView>()!;
        var inside = _view.Content!;
        inside.AnchorMin = inside.AnchorMax = inside.Pivot = new Vector2(0, 1);
        (inside.Size, inside.AnchoredPosition) = (Rectangle.Size, default);
        _content = new ScriptControl(inside);
        showVerticalScrollbar = false;
    }

    /// <summary>What moves. Another control takes its place as it is.</summary>
    public ScriptControl? content
    {
        get => Exists ? _content : null;
        set
        {
            if (!Exists)
                return;
            _content = value;
            value?.Place.SetParent(Rectangle, keepWorldPlacement: false);
            _view.Content = value?.Place;
        }
    }

    /// <summary>The view always keeps its content inside.</summary>
    public bool masked { get; set; } = true;

    public ScriptColor? color
    {
        get => Exists ? ScriptColor.From(_view.ShownColor) : null;
        set
        {
            if (Exists)
                _view.Color = value?.ToColor();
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

    /// <summary>Sideways the view shows no bar; scripts only read back what they set.</summary>
    public bool showHorizontalScrollbar { get; set; }

    /// <summary>It comes with a movement and fades again.</summary>
    public bool showVerticalScrollbar
    {
        get => Exists && _view.ShowsBar;
        set
        {
            if (Exists)
                _view.ShowsBar = value;
        }
    }

    /// <summary>What is put into it moves with the content.</summary>
    protected override RectTransform Inside => _view.Content ?? Rectangle;

    [MoonSharpHidden]
    public static ScriptScrollPanel New(ScriptRect? rect = null) => new(rect);
}

/// <summary>Puts its children into cells, line by line, and is as large as they need.</summary>
public sealed class ScriptGridPanel : ScriptControl
{
    public ScriptGridPanel()
        : base(rect: null) => vertical = true;

    public ScriptPoint? cellSize
    {
        get => Exists ? ScriptPoint.From(Cells.Cell) : null;
        set
        {
            if (Exists && value != null)
                Cells.Cell = value.ToVector();
        }
    }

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

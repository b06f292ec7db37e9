using Hubbub.Engine.Animation;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Game.Voxel;

/// <summary>
/// A board to draw on by hand, shown by the picture beside it. Others can draw there, too: their strokes come in shares of its size and
/// wait for their turn.
/// </summary>
[Rectangle]
public sealed partial class Painter : Component
{
    /// <summary>Steps that can be shown again, with the one that is shown.</summary>
    private const int UNDO_TEXTURES = 3;

    private const int StrokesPerFrame = 10;
    private const float SliderWidth = 10;

    private readonly List<RemoteStroke> _remoteStrokes = [];
    private readonly List<SKImage> _undoTextures = [];
    private RawImage _image = null!;
    private DrawingCanvas? _texture;
    private int _undoCursor;
    private bool _needCapture;

    public Tool tool;
    public float lineWidth = 1;
    public Color color = new(0, 1, 0, 1);
    public bool touchEnabled = true;
    public bool undoEnabled;

    /// <summary>Must be set, too, for the pointer to draw.</summary>
    public bool ignorePopups;

    /// <summary>Goes on drawing through this one while it is hidden.</summary>
    public Painter? previewPainter;

    public Slider? Sl_Width;

    /// <summary>Shows the colour.</summary>
    public Graphic? PrewiewColor;

    /// <summary>Has the states "On" and "Off".</summary>
    public Animator? Ani_Palette;

    // The buttons of the tools, each with its look when chosen and when not
    public Image? Ig_Brush,
        Ig_Eraser;
    public Sprite[] Sp_Brush = [],
        Sp_Eraser = [];

    public enum Tool
    {
        NONE,
        BRUSH,
        ERASER,
    }

    public Signal onBrushStarted { get; } = new();

    public bool canUndo => _undoCursor < _undoTextures.Count - 1;
    public bool canRedo => _undoCursor > 0;
    public int remoteStrokes => _remoteStrokes.Count;

    /// <summary>A copy of the drawing; none before there is a board.</summary>
    public ImageTexture? texture => _texture == null ? null : new ImageTexture(_texture.Snapshot());

    public void SetBrush()
    {
        tool = Tool.BRUSH;
        ToggleType();
    }

    public void SetEraser()
    {
        tool = Tool.ERASER;
        ToggleType();
    }

    /// <summary>Shows which tool is chosen.</summary>
    public void ToggleType()
    {
        Ig_Brush?.Sprite = Sp_Brush.GetSafe(tool == Tool.BRUSH ? 0 : 1);
        Ig_Eraser?.Sprite = Sp_Eraser.GetSafe(tool == Tool.BRUSH ? 1 : 0);
    }

    public void Palette_On() => Ani_Palette?.Play("On");

    public void Palette_Off() => Ani_Palette?.Play("Off");

    public void SetWidth()
    {
        if (Sl_Width != null)
            lineWidth = Sl_Width.Value * SliderWidth;
    }

    /// <param name="index">A place in <see cref="Palette"/>; any other changes nothing.</param>
    public void SetColor(int index)
    {
        if (index >= 0 && index < Palette.Count)
            color = Palette[index];
        PrewiewColor?.Color = color;
        Palette_Off();
    }

    public void ClearCanvas() => Fill(Color.Clear);

    public void Fill(Color colour)
    {
        _remoteStrokes.Clear();
        _texture?.Fill(colour);
        Show();
    }

    public void Undo()
    {
        if (canUndo)
            ShowStep(_undoCursor + 1);
    }

    public void Redo()
    {
        if (canRedo)
            ShowStep(_undoCursor - 1);
    }

    /// <summary>Ends the board and gives its memory back.</summary>
    public void Reset()
    {
        Show(null);
        foreach (var step in _undoTextures)
            step.Dispose();
        _undoTextures.Clear();
        _texture?.Dispose();
        _texture = null;
        _undoCursor = 0;
    }

    /// <summary>Draws for somebody else, soon.</summary>
    /// <param name="points">Across and up, in turns, as shares of the board.</param>
    public void Brush(IReadOnlyList<float> points, Color colour, Tool with, float width)
    {
        var places = new List<Vector2>(points.Count / 2);
        for (var i = 1; i < points.Count; i += 2)
            places.Add(new Vector2(points[i - 1], points[i]));
        _remoteStrokes.Add(new RemoteStroke(places, with, colour, width));
    }

    protected override void OnCreate() =>
        _image = GetComponent<RawImage>() ?? throw new InvalidOperationException($"{this} needs a raw image to show its board.");

    protected override void OnStart()
    {
        GameObject.Rectangle!.LayoutNow(); // a board that stretches has no size before
        var size = GameObject.Rectangle.Rect.Size;
        _texture = new DrawingCanvas((int)size.X, (int)size.Y);
        _undoTextures.Add(_texture.Snapshot());
        Show();
        PrewiewColor?.Color = color;
        ToggleType();
    }

    protected override void OnUpdate()
    {
        if (_texture == null)
            return;
        if (touchEnabled && ignorePopups)
            FollowPointer();
        Draw();
        if (previewPainter is { IsActiveAndEnabled: false } preview && preview != this)
            preview.Draw();
        if (undoEnabled && _needCapture && _points.Count < CurveLength)
            CaptureCanvas();
    }

    protected override void OnDestroy() => Reset();

    private void Draw()
    {
        if (_texture == null || _points.Count < CurveLength && _remoteStrokes.Count == 0)
            return;
        DrawRemoteStrokes();
        Draw(_points, tool, color);
        Show();
    }

    private void CaptureCanvas()
    {
        _needCapture = false;
        DropSteps(0, _undoCursor); // what was taken back stays so
        _undoCursor = 0;
        _undoTextures.Insert(0, _texture!.Snapshot());
        DropSteps(UNDO_TEXTURES, _undoTextures.Count);
    }

    private void DropSteps(int from, int to)
    {
        if (from >= to)
            return;
        foreach (var step in _undoTextures[from..to])
            step.Dispose();
        _undoTextures.RemoveRange(from, to - from);
    }

    private void ShowStep(int step)
    {
        _undoCursor = step;
        _texture!.Show(_undoTextures[step]);
        Show();
    }

    private void Show()
    {
        if (_texture != null)
            Show(texture);
    }

    private void Show(ImageTexture? picture)
    {
        var old = _image.Texture;
        _image.Texture = picture;
        old?.Image?.Dispose();
    }

    /// <summary>A line that waits to be drawn.</summary>
    /// <param name="points">Shares of the board, from its lower left corner.</param>
    private readonly record struct RemoteStroke(List<Vector2> points, Tool tool, Color color, float lineWidth);
}

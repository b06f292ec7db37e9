using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>
/// Paints the graphics of a tree in their order, and offers them what they share: shapes, shadows, text, icons. It keeps its tools
/// between frames, so painting allocates nothing.
/// </summary>
public sealed partial class Painter : IDisposable
{
    private static readonly SKRectI Everything = SKRectI.Inflate(SKRectI.Empty, int.MaxValue / 4, int.MaxValue / 4);

    private readonly SKRoundRect _clip = new();
    private SKRectI _part;
    private Projection _projection;
    private Canvas? _layer;
    private float _scale;

    /// <summary>In the space of the graphic that is being painted.</summary>
    public SKCanvas Canvas { get; private set; } = null!;

    public float Width { get; private set; }
    public float Height { get; private set; }

    /// <summary>The whole rectangle of the graphic.</summary>
    public SKRect Box => new(0, 0, Width, Height);

    /// <summary>Paints one part of the screen afresh.</summary>
    internal void Paint(SKCanvas canvas, SKRectI part, in Projection projection, List<Canvas> layers)
    {
        Begin(canvas, part, projection);
        foreach (var layer in layers)
            if (layer.IsLayer)
                PaintLayer(layer);
        canvas.Restore();
    }

    /// <summary>Paints one tree into a picture of its own.</summary>
    /// <param name="scale">Pixels for one unit of the tree.</param>
    internal void Paint(SKCanvas canvas, in Projection projection, RectTransform tree, float scale)
    {
        Begin(canvas, canvas.DeviceClipBounds, projection);
        (_layer, _scale, _part) = (null, scale, Everything);
        PaintTree(tree);
        canvas.Restore();
    }

    private void Begin(SKCanvas canvas, SKRectI part, in Projection projection)
    {
        (Canvas, _part, _projection) = (canvas, part, projection);
        canvas.Save();
        canvas.ResetMatrix();
        (_size, _sheetCount, _place) = (canvas.DeviceClipBounds.Size, 0, SKMatrix.Identity);
        canvas.ClipRect(part, SKClipOperation.Intersect, antialias: false);
        canvas.Clear(SKColors.Transparent);
    }

    /// <summary>A canvas with an order of its own still fades with what it stands in.</summary>
    private void PaintLayer(Canvas layer)
    {
        (_layer, _scale) = (layer, layer.Scale * _projection.Scale);
        var alpha = 1f;
        for (var above = layer.Transform.Parent as RectTransform; above != null; above = above.Parent as RectTransform)
            if (above.Group is { IsActiveAndEnabled: true } group)
                alpha *= group.Alpha;
        if (alpha == 0)
            return;
        if (alpha < 1)
            BeginSheet(_part, SKMatrix.Identity);
        PaintTree(layer.GameObject.Rectangle!);
        if (alpha < 1)
            EndSheet(alpha, greyscale: false);
    }

    private void PaintTree(RectTransform at)
    {
        if (at.Canvas is { IsActiveAndEnabled: true, IsLayer: true } other && other != _layer)
            return;
        var group = at.Group is { IsActiveAndEnabled: true } found ? found : null;
        if (group != null && (group.Alpha == 0 || !IsHit(group.ShownArea)))
            return;
        if (group is { NeedsSheet: true })
            BeginSheet(at, group);

        var graphic = at.Graphic is { IsActiveAndEnabled: true } active ? active : null;
        if (graphic != null && IsHit(graphic.ShownArea))
            Paint(at, graphic, over: false);
        var clips = graphic is { ClipsChildren: true };
        if (clips)
            PushClip(at, graphic!);
        for (var i = 0; i < at.Children.Count; i++)
            if (at.Children[i] is RectTransform { GameObject: { ActiveSelf: true, IsAlive: true } } child)
                PaintTree(child);
        if (clips)
            Canvas.Restore();
        if (graphic is { PaintsOver: true } && IsHit(graphic.ShownArea))
            Paint(at, graphic, over: true);
        if (group is { NeedsSheet: true })
            EndSheet(group.Alpha, group.Greyscale);
    }

    /// <summary>A graphic that fails leaves a gap; the rest of the screen is painted.</summary>
    private void Paint(RectTransform at, Graphic graphic, bool over)
    {
        Enter(at);
        var saved = Canvas.SaveCount;
        try
        {
            if (over)
                graphic.PaintOver(this);
            else
                graphic.Paint(this);
        }
        catch (Exception exception)
        {
            Canvas.RestoreToCount(saved);
            Log.ErrorOnce($"{graphic} could not be painted.", exception);
        }
    }

    private bool IsHit(SKRectI area) =>
        area.Left < _part.Right && _part.Left < area.Right && area.Top < _part.Bottom && _part.Top < area.Bottom;

    private void Enter(RectTransform at)
    {
        var matrix = _place.IsIdentity ? _projection.Of(at) : SKMatrix.Concat(_place, _projection.Of(at));
        // Edges lie on whole pixels as long as nothing turns or grows.
        if (matrix is { SkewX: 0, SkewY: 0 } && MathF.Abs(matrix.ScaleX - _scale) < 1e-4f)
            (matrix.TransX, matrix.TransY) = (MathF.Round(matrix.TransX), MathF.Round(matrix.TransY));
        Canvas.SetMatrix(matrix);
        (Width, Height) = (at.Size.X, at.Size.Y);
    }

    private void PushClip(RectTransform at, Graphic graphic)
    {
        Canvas.Save();
        Enter(at);
        var (corners, margin) = (graphic.ClipCorners, graphic.ClipMargin);
        if (corners == default)
            Canvas.ClipRect(
                new SKRect(-margin.Left, -margin.Top, Width + margin.Right, Height + margin.Bottom),
                SKClipOperation.Intersect,
                antialias: false
            );
        else
        {
            Clip(Box, corners);
        }
    }

    public void Dispose()
    {
        ForgetSheets();
        _fade.Dispose();
        _clip.Dispose();
        DisposeShapes();
    }
}

using SkiaSharp;

namespace Hubbub.Game.Voxel;

/// <summary>The pixels of a drawing board. Places count from its upper left corner.</summary>
internal sealed class DrawingCanvas(int width, int height) : IDisposable
{
    private readonly SKSurface _surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));

    public Vector2 Size => new(width, height);

    /// <summary>A copy of what it shows now, for whoever asks to keep and to dispose of.</summary>
    public SKImage Snapshot()
    {
        using var pixels = _surface.PeekPixels();
        return SKImage.FromPixelCopy(pixels);
    }

    public void Fill(Color color) => _surface.Canvas.Clear(new SKColor(color.ToArgb()));

    public void Show(SKImage snapshot)
    {
        Fill(Color.Clear);
        _surface.Canvas.DrawImage(snapshot, 0, 0, SKSamplingOptions.Default);
    }

    /// <summary>A line with round ends; from a place to itself it is a dot.</summary>
    public void DrawLines(List<Vector2> points, Color color, float lineWidth)
    {
        using var line = new SKPathBuilder();
        line.MoveTo(points[0].X, points[0].Y);
        foreach (var point in points)
            line.LineTo(point.X, point.Y);
        using var path = line.Detach();
        using var brush = new SKPaint
        {
            Style = SKPaintStyle.Stroke,
            StrokeWidth = lineWidth,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
            Color = new SKColor(color.ToArgb()),
            IsAntialias = true,
        };
        _surface.Canvas.DrawPath(path, brush);
    }

    /// <summary>Wipes a round spot away.</summary>
    public void DrawEraser(Vector2 at, float diameter)
    {
        using var eraser = new SKPaint { BlendMode = SKBlendMode.DstOut, IsAntialias = true };
        _surface.Canvas.DrawCircle(at.X, at.Y, diameter / 2, eraser);
    }

    public void Dispose() => _surface.Dispose();
}

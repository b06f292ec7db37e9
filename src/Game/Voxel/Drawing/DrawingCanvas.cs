using SkiaSharp;

namespace Hubbub.Game.Voxel;

/// <summary>The pixels of a drawing board. Places count from its lower left corner.</summary>
internal sealed class DrawingCanvas(int width, int height) : IDisposable
{
    private readonly SKSurface _surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));

    public Vector2 Size => new(width, height);

    /// <summary>A copy of what it shows now, for the caller to keep and to dispose of.</summary>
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

    /// <summary>Each three vertices are a triangle, whose colour runs from corner to corner.</summary>
    public void DrawTriangles(List<Vector2> vertices, Color color, ReadOnlySpan<bool> isOpaque)
    {
        var places = new SKPoint[vertices.Count];
        var colors = new SKColor[vertices.Count];
        var full = new SKColor(color.ToArgb());
        for (var i = 0; i < places.Length; i++)
        {
            places[i] = new SKPoint(vertices[i].X, height - vertices[i].Y);
            colors[i] = isOpaque[i % isOpaque.Length] ? full : full.WithAlpha(0);
        }
        using var mesh = SKVertices.CreateCopy(SKVertexMode.Triangles, places, colors);
        using var brush = new SKPaint { Color = SKColors.White };
        _surface.Canvas.DrawVertices(mesh, SKBlendMode.Modulate, brush);
    }

    /// <summary>Wipes a round spot away.</summary>
    public void DrawEraser(Vector2 at, float diameter)
    {
        using var eraser = new SKPaint { BlendMode = SKBlendMode.DstOut, IsAntialias = true };
        _surface.Canvas.DrawCircle(at.X, height - at.Y, diameter / 2, eraser);
    }

    public void Dispose() => _surface.Dispose();
}

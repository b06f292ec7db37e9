using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>
/// Something painted, such as the user interface, kept in a texture of the screen's size. It is painted only when its source says so,
/// and what was painted before is still there.
/// </summary>
internal sealed class InterfaceLayer(GraphicsDevice device, IPainted source) : IDisposable
{
    private PixelTarget? _target;
    private SKSurface? _surface;

    public uint Texture => _target?.Texture ?? 0;
    public CoveredArea Covered => source.Covered;

    /// <summary>Paints what changed; false when nothing did.</summary>
    public bool Update(Size size)
    {
        if (!Fit(size) && !source.NeedsPaint)
            return false;

        device.BeginPainting();
        source.Paint(_surface!.Canvas, size);
        device.Skia.Flush();
        return true;
    }

    /// <summary>For what is painted elsewhere, but for this canvas.</summary>
    public void Rehearse(Size size, Action<SKCanvas> paint)
    {
        Fit(size); // this may come before the first picture
        device.BeginPainting();
        paint(_surface!.Canvas);
        device.Skia.Flush();
    }

    public void Dispose()
    {
        _surface?.Dispose();
        _target?.Drop();
    }

    /// <summary>True when there is nothing on the canvas yet.</summary>
    private bool Fit(Size size)
    {
        if (_target?.Size == size)
            return false;
        Resize(size);
        source.RepaintAll();
        return true;
    }

    private void Resize(Size size)
    {
        Dispose();
        _target = new PixelTarget(device, size);
        device.BeginPainting();
        using var texture = _target.ToSkia();
        _surface = SKSurface.Create(device.Skia, texture, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888)
            ?? throw new InvalidOperationException($"The graphics driver offers no surface of {size} to paint on.");
        _surface.Canvas.Clear();
    }
}

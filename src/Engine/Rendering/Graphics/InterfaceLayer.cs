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
        var isNew = _target?.Size != size;
        if (!isNew && !source.NeedsPaint)
            return false;

        if (isNew)
        {
            Resize(size);
            source.RepaintAll();
        }
        device.BeginPainting();
        source.Paint(_surface!.Canvas, size);
        device.Skia.Flush();
        return true;
    }

    /// <summary>For what is painted elsewhere, but for this canvas.</summary>
    public void Rehearse(Action<SKCanvas> paint)
    {
        if (_surface == null)
            return;
        device.BeginUpload();
        device.BeginPainting();
        paint(_surface.Canvas);
        device.Skia.Flush();
    }

    public void Dispose()
    {
        _surface?.Dispose();
        _target?.Drop();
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

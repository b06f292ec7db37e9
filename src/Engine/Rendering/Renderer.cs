using Hubbub.Engine.Rendering.Graphics;
using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>Draws the cameras of a host and its user interface over them. A frame in which nothing changed is neither drawn nor shown.</summary>
public sealed class Renderer : IDisposable
{
    private readonly Host _host;
    private readonly GraphicsDevice? _device;
    private readonly InterfaceLayer? _interface;
    private readonly ScreenComposer? _composer;

    internal Renderer(Host host)
    {
        _host = host;
        if (host.Display.Graphics is not { } context) return;
        _device = new GraphicsDevice(context);
        _interface = new InterfaceLayer(_device, host.Interface);
        _composer = new ScreenComposer(_device);
    }

    /// <summary>How many frames had something new to show.</summary>
    public long DrawnFrames { get; private set; }

    internal void Draw()
    {
        var size = _host.Display.Size;
        if (_device == null || size.IsEmpty) return;

        _device.BeginFrame();
        if (!_interface!.Update(size)) return;

        DrawnFrames++;
        if (!_host.Display.Graphics!.IsVisible) return;
        Compose(framebuffer: 0, size);
        _host.Display.Present();
    }

    /// <summary>The last drawn frame, as the player sees it. A headless host has only its interface to show.</summary>
    public SKImage CapturePicture()
    {
        var size = _host.Display.Size;
        if (_device == null)
        {
            using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
            _host.Interface.Paint(surface.Canvas, size);
            return surface.Snapshot();
        }
        _device.BeginFrame();
        var picture = new PixelTarget(_device, size);
        Compose(picture.Framebuffer, size);
        var pixels = picture.ReadPixels();
        picture.Drop();
        return pixels;
    }

    public void Dispose()
    {
        if (_device == null) return;
        _device.BeginFrame();
        _interface!.Dispose();
        _device.Dispose();
    }

    private void Compose(uint framebuffer, Size size) => _composer!.Compose(null, _interface!.Texture, framebuffer, size);
}

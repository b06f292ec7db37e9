using Hubbub.Engine.Rendering.Graphics;
using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>A picture that a <see cref="Camera"/> draws and that the interface or a material shows.</summary>
public sealed class RenderTexture(int width, int height) : Texture
{
    private readonly GraphicsDevice? _device = Host.Current.Renderer.Device;
    private SKImage? _image;

    ~RenderTexture()
    {
        if (_image != null)
            _device!.Drop(_image);
    }

    public override int Width => width;
    public override int Height => height;
    internal override uint Id => Target?.Texture ?? 0;

    public override SKImage? Image => _image ??= Target == null ? null : _device!.Share(Target);

    /// <summary>May be shown much smaller than it is. Only for a picture that is drawn once.</summary>
    internal bool Shrinks { get; init; }

    internal PixelTarget? Target => field ??= _device == null ? null : new PixelTarget(_device, new Size(width, height), shrinks: Shrinks);

    /// <summary>Where cameras draw before their picture is smoothed into the texture.</summary>
    internal PixelTarget? Canvas =>
        field ??= _device == null ? null : new PixelTarget(_device, new Size(width, height), hasDepth: true, PictureQuality.Best.Samples);

    /// <summary>The graphics card would otherwise do so when something is first drawn.</summary>
    internal void MakeRoom() => _ = Target;

    /// <summary>Tells painters that the picture is a new one.</summary>
    internal void Refresh() => Version++;
}

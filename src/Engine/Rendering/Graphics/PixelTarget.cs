using SkiaSharp;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>
/// Pixels on the graphics card that can be drawn into: a texture, or with several samples a pixel a buffer that is resolved into one.
/// </summary>
internal sealed unsafe class PixelTarget
{
    private readonly GraphicsDevice _device;
    private readonly uint _color,
        _depth;
    private readonly bool _shrinks;

    /// <param name="shrinks">May be shown smaller than it is: call <see cref="FinishSmaller"/> when it has been drawn.</param>
    public PixelTarget(GraphicsDevice device, Size size, bool hasDepth = false, int samples = 1, bool shrinks = false)
    {
        _device = device;
        Size = size;
        Samples = samples;
        _shrinks = shrinks;
        var gl = device.Gl;
        var (width, height) = ((uint)size.Width, (uint)size.Height);

        Framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        if (samples > 1)
        {
            _color = NewRenderbuffer(InternalFormat.Rgba8);
            gl.FramebufferRenderbuffer(
                FramebufferTarget.Framebuffer,
                FramebufferAttachment.ColorAttachment0,
                RenderbufferTarget.Renderbuffer,
                _color
            );
        }
        else
        {
            _color = gl.GenTexture();
            gl.BindTexture(TextureTarget.Texture2D, _color);
            // Before the pixels: by the filter, drivers make room for smaller copies, or none.
            var smaller = shrinks ? TextureSetting.LinearMipmapLinear : TextureSetting.Linear;
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, smaller);
            gl.TexImage2D(TextureTarget.Texture2D, InternalFormat.Rgba8, width, height, PixelFormat.Rgba, PixelType.UnsignedByte, null);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, TextureSetting.Linear);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, TextureSetting.ClampToEdge);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, TextureSetting.ClampToEdge);
            gl.FramebufferTexture2D(
                FramebufferTarget.Framebuffer,
                FramebufferAttachment.ColorAttachment0,
                TextureTarget.Texture2D,
                _color,
                0
            );
        }
        if (hasDepth)
        {
            _depth = NewRenderbuffer(InternalFormat.Depth24Stencil8);
            gl.FramebufferRenderbuffer(
                FramebufferTarget.Framebuffer,
                FramebufferAttachment.DepthStencilAttachment,
                RenderbufferTarget.Renderbuffer,
                _depth
            );
        }

        uint NewRenderbuffer(InternalFormat format)
        {
            var id = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, id);
            if (samples > 1)
                gl.RenderbufferStorageMultisample(
                    RenderbufferTarget.Renderbuffer,
                    (uint)Math.Min(samples, device.MostSamples),
                    format,
                    width,
                    height
                );
            else
                gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, format, width, height);
            return id;
        }
    }

    ~PixelTarget() => Drop();

    public Size Size { get; }
    public int Samples { get; }
    public uint Framebuffer { get; }

    /// <summary>0 while it holds several samples a pixel.</summary>
    public uint Texture => Samples > 1 ? 0 : _color;

    /// <summary>A Skia picture or surface can stand on this texture; its first row is the lowest.</summary>
    public GRBackendTexture ToSkia() =>
        new(Size.Width, Size.Height, _shrinks, new GRGlTextureInfo((uint)TextureTarget.Texture2D, Texture, (uint)InternalFormat.Rgba8));

    /// <summary>Copies the pixels from the lower left corner on, merging several samples into one.</summary>
    public void CopyTo(uint framebuffer, Size size)
    {
        var gl = _device.Gl;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Framebuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, framebuffer);
        gl.BlitFramebuffer(size.Width, size.Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    /// <summary>Makes the smaller copies of what was drawn.</summary>
    public void FinishSmaller()
    {
        _device.Gl.BindTexture(TextureTarget.Texture2D, _color);
        _device.Gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    public SKImage ReadPixels()
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Size.Width, Size.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        _device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        _device.Gl.ReadPixels(
            0,
            0,
            (uint)Size.Width,
            (uint)Size.Height,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            (void*)bitmap.GetPixels()
        );
        PixelRows.Flip(bitmap.GetPixelSpan(), bitmap.RowBytes);
        bitmap.SetImmutable();
        return SKImage.FromBitmap(bitmap);
    }

    public void Drop()
    {
        GC.SuppressFinalize(this);
        _device.Drop(GpuObject.Framebuffer, Framebuffer);
        _device.Drop(Samples > 1 ? GpuObject.Renderbuffer : GpuObject.Texture, _color);
        _device.Drop(GpuObject.Renderbuffer, _depth);
    }
}

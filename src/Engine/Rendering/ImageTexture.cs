using Hubbub.Engine.Rendering.Graphics;
using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>A picture from a file, the network or a painter. It reaches the graphics card when a material first shows it.</summary>
public sealed class ImageTexture(SKImage image, bool smooth = true) : Texture
{
    /// <summary>What the graphics card of every machine takes.</summary>
    public const int LargestSide = 4095;

    private readonly GraphicsDevice? _device = Host.Current.Renderer.Device;
    private uint _id;

    ~ImageTexture() => _device?.Drop(GpuObject.Texture, _id);

    public override int Width => image.Width;
    public override int Height => image.Height;
    public override SKImage Image => image;

    /// <summary>False shows each pixel as a square, however near it is.</summary>
    public bool IsSmooth => smooth;

    /// <summary>
    /// It has no details that would flicker when it is shown small. Without a graphics card it gets no smaller copies: the first ones that
    /// such a driver makes take it long, in the midst of the start.
    /// </summary>
    internal bool IsSoft { get; init; }

    internal override uint Id
    {
        get
        {
            if (_id == 0 && _device != null)
                _id = Upload(_device.Gl);
            return _id;
        }
    }

    /// <summary>Reads a PNG, JPEG, WebP or GIF; null when the bytes are none of them or the picture is too large.</summary>
    public static ImageTexture? Decode(ReadOnlySpan<byte> file, bool smooth = true) =>
        Read(file) is { } image ? new ImageTexture(image, smooth) : null;

    /// <summary>The same without holding up the host. It can be waited for.</summary>
    public static PictureDecoding DecodeOnWorker(byte[] file) => new(() => Read(file)?.ToRasterImage(true));

    /// <summary>What the file's head says of its size; null when it is no picture.</summary>
    public static Size? SizeOf(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        return codec == null ? null : new Size(codec.Info.Width, codec.Info.Height);
    }

    /// <summary>The colour at a place, given as shares of the picture from its upper left corner.</summary>
    public unsafe Color ColorAt(float x, float y)
    {
        var pixel = 0u;
        image.ReadPixels(
            new SKImageInfo(1, 1, SKColorType.Bgra8888, SKAlphaType.Unpremul),
            (nint)(&pixel),
            4,
            Math.Clamp((int)(x * Width), 0, Width - 1),
            Math.Clamp((int)(y * Height), 0, Height - 1)
        );
        return Color.FromArgb(pixel);
    }

    private static SKImage? Read(ReadOnlySpan<byte> file)
    {
        if (SizeOf(file) is not { } size || Math.Max(size.Width, size.Height) > LargestSide)
            return null;
        using var data = SKData.CreateCopy(file);
        return SKImage.FromEncodedData(data);
    }

    /// <summary>A picture from colours, row by row from below.</summary>
    public static ImageTexture FromPixels(int width, ReadOnlySpan<Color> pixels, bool smooth = true)
    {
        var height = pixels.Length / width;
        var bytes = new byte[width * height * 4];
        for (var i = 0; i < width * height; i++)
        {
            var color = pixels[i];
            var at = ((height - 1 - i / width) * width + i % width) * 4;
            for (var channel = 0; channel < 3; channel++)
                bytes[at + channel] = ToByte(color.ToVector4()[channel] * color.A);
            bytes[at + 3] = ToByte(color.A);
        }
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        return new ImageTexture(SKImage.FromPixelCopy(info, bytes), smooth);

        static byte ToByte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
    }

    private unsafe uint Upload(GL gl)
    {
        var hasSmallerCopies = smooth && !(IsSoft && _device!.HasNoCard);
        var info = new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var bitmap = new SKBitmap(info);
        image.ReadPixels(info, bitmap.GetPixels(), info.RowBytes, 0, 0);
        PixelRows.Flip(bitmap.GetPixelSpan(), info.RowBytes);

        var id = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, id);
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        gl.TexImage2D(
            TextureTarget.Texture2D,
            InternalFormat.Rgba8,
            (uint)Width,
            (uint)Height,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            (void*)bitmap.GetPixels()
        );
        gl.TexParameter(
            TextureTarget.Texture2D,
            TextureParameterName.TextureMinFilter,
            hasSmallerCopies ? TextureSetting.LinearMipmapLinear
                : smooth ? TextureSetting.Linear
                : TextureSetting.Nearest
        );
        gl.TexParameter(
            TextureTarget.Texture2D,
            TextureParameterName.TextureMagFilter,
            smooth ? TextureSetting.Linear : TextureSetting.Nearest
        );
        if (hasSmallerCopies)
            gl.GenerateMipmap(TextureTarget.Texture2D);
        return id;
    }
}

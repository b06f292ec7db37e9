using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>Makes files from pictures.</summary>
public static class PictureFile
{
    private const int Quality = 90;

    /// <summary>More than nearly all cameras take. They are in memory for a moment.</summary>
    private const int MaxPixels = 64_000_000;

    /// <summary>The same picture as a small JPEG with nothing else in it; null when the bytes are no picture. Any thread may ask.</summary>
    /// <param name="longestSide">In pixels. Smaller pictures keep their size.</param>
    public static byte[]? Shrink(ReadOnlySpan<byte> file, int longestSide)
    {
        using var picture = SKImage.FromEncodedData(file); // upright, however the camera was held
        if (picture == null || (long)picture.Width * picture.Height > MaxPixels)
            return null;
        var scale = Math.Min(1, longestSide / (float)Math.Max(picture.Width, picture.Height));
        var info = new SKImageInfo(Math.Max(1, (int)(picture.Width * scale)), Math.Max(1, (int)(picture.Height * scale)));
        using var surface = SKSurface.Create(info);
        surface.Canvas.Clear(SKColors.White);
        surface.Canvas.DrawImage(
            picture,
            SKRect.Create(info.Width, info.Height),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
        );
        using var small = surface.Snapshot();
        return small.Encode(SKEncodedImageFormat.Jpeg, Quality).ToArray();
    }
}

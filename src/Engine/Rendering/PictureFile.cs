using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>Makes files from pictures.</summary>
public static class PictureFile
{
    private const int Quality = 90;

    /// <summary>The same picture as a small JPEG with nothing else in it; null when the bytes are no picture. Any thread may ask.</summary>
    /// <param name="longestSide">In pixels. Smaller pictures keep their size.</param>
    public static byte[]? Shrink(ReadOnlySpan<byte> file, int longestSide)
    {
        if (
            ImageTexture.SizeOf(file) is not { } size
            || Math.Max(size.Width, size.Height) is var longest && longest > ImageTexture.LargestSide
        )
            return null;
        using var picture = SKImage.FromEncodedData(file);
        if (picture == null)
            return null;
        var scale = Math.Min(1, longestSide / (float)longest);
        var info = new SKImageInfo(Math.Max(1, (int)(size.Width * scale)), Math.Max(1, (int)(size.Height * scale)));
        using var surface = SKSurface.Create(info);
        surface.Canvas.Clear(SKColors.White);
        surface.Canvas.DrawImage(picture, SKRect.Create(info.Width, info.Height), new SKSamplingOptions(SKCubicResampler.Mitchell));
        using var small = surface.Snapshot();
        return small.Encode(SKEncodedImageFormat.Jpeg, Quality).ToArray();
    }
}

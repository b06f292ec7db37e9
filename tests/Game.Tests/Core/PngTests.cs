using SkiaSharp;

namespace Hubbub.Game.Tests.Core;

public class PngTests
{
    /// <summary>Each row of a photo-like picture is packed with whichever filter suits it.</summary>
    [Theory]
    [InlineData(SKPngEncoderFilterFlags.NoFilters), InlineData(SKPngEncoderFilterFlags.Sub), InlineData(SKPngEncoderFilterFlags.Up)]
    [InlineData(SKPngEncoderFilterFlags.Avg), InlineData(SKPngEncoderFilterFlags.Paeth), InlineData(SKPngEncoderFilterFlags.AllFilters)]
    public void PixelsComeOutAsTheyWentIn(SKPngEncoderFilterFlags filter)
    {
        var info = new SKImageInfo(37, 23, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var bitmap = new SKBitmap(info);
        var pixels = bitmap.GetPixelSpan();
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = (byte)(i * i / 97 + i / info.RowBytes * 5);
        using var file = bitmap.PeekPixels().Encode(new SKPngEncoderOptions(filter, 6))!;

        Assert.Equal((37, 23), ImageHelper.GetDimensions(file.Span));
        var (header, decoded) = PNGImageDataDecoder.Decode(file.ToArray(), longestSide: 37);
        Assert.Equal((37, 23, 32, true), (header.width, header.height, header.pixelSize, header.hasAlphaChannel));
        Assert.Equal(pixels.ToArray(), decoded);
        Assert.Throws<PNGException>(() => PNGImageDataDecoder.Decode(file.ToArray(), longestSide: 36));
        Assert.Throws<PNGChunkException>(() => PNGImageDataDecoder.Decode(file.ToArray()[..^5], longestSide: 37));
    }

    [Fact]
    public void AWrongSignatureIsNamed() =>
        Assert.Equal(
            "Incorrect header byte at position 3",
            Assert.Throws<PNGHeaderException>(() => new PNGFileAccess([0x89, 0x50, 0x4E, 0x48, 0x0D])).Message
        );
}

/*
 * Checks the PNG decoder, the chunk reader beneath it and the reading of image sizes from raw
 * bytes. SkiaSharp writes the PNG files, so the decoder is measured against an independent
 * encoder, while the JPEG and the broken signature are spelled out byte by byte.
 */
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
        // The values change along a row and from one row to the next, and the cast wraps them at
        // 256, so a filter undone wrongly shows up in the comparison.
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = (byte)(i * i / 97 + i / info.RowBytes * 5);
        using var file = bitmap.PeekPixels().Encode(new SKPngEncoderOptions(filter, 6))!;

        Assert.Equal((37, 23), ImageHelper.GetDimensions(file.Span));
        var (header, decoded) = PNGImageDataDecoder.Decode(file.ToArray(), longestSide: 37);
        Assert.Equal((37, 23, 32, true), (header.width, header.height, header.pixelSize, header.hasAlphaChannel));
        Assert.Equal(pixels.ToArray(), decoded);
        // The limit is inclusive: a width of 37 passes at 37 and fails at 36.
        Assert.Throws<PNGException>(() => PNGImageDataDecoder.Decode(file.ToArray(), longestSide: 36));
        // A PNG ends with the IEND chunk, whose last four bytes are its CRC, so cutting five
        // breaks into that chunk.
        Assert.Throws<PNGChunkException>(() => PNGImageDataDecoder.Decode(file.ToArray()[..^5], longestSide: 37));
    }

    [Theory]
    [InlineData(0xE0, ImageFormat.jpeg)]
    [InlineData(0xDB, ImageFormat.unknown)]
    public void AJpegTellsItsSizeWhicheverSegmentComesFirst(byte marker, ImageFormat format)
    {
        // The first segment has length 2, which is the length field alone. In the frame header
        // after it, height comes before width: 0, 23 is 23 and 1, 44 is 256 + 44 = 300. The size
        // is found even where the format stays unknown.
        byte[] file = [0xFF, 0xD8, 0xFF, marker, 0, 2, 0xFF, 0xC0, 0, 7, 8, 0, 23, 1, 44];
        Assert.Equal((format, (300, 23)), (ImageHelper.GetImageFormat(file), ImageHelper.GetDimensions(file)));
    }

    [Fact]
    public void AFileIsReadChunkByChunk()
    {
        using var bitmap = new SKBitmap(new SKImageInfo(3, 2, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using var file = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        var access = new PNGFileAccess(file.ToArray());
        var chunks = new List<PNGChunk>();
        while (!access.eof)
            chunks.Add(access.ReadChunk());

        var header = new PNGImageHeader(chunks[0]);
        using var dump = new StringWriter { NewLine = "|" };
        header.Dump(dump);
        Assert.Equal(
            "Width: 3|Height: 2|Bit depth: 8|Color type: 6|Compression method: 0|Filter method: 0|Interlace method: 0|",
            $"{dump}"
        );

        using var rows = new MemoryStream();
        chunks.Single(chunk => chunk.chunkName == "IDAT").DecompressData(rows);
        // For 3 by 2 pixels of four bytes that makes 24 + 2 = 26.
        Assert.Equal(header.imageDataSize + header.height, rows.Length); // each row begins with its filter type

        var text = new PNGChunk("tEXt"u8.ToArray(), default, crc: 0);
        // The case of each letter carries one flag: lower-case t, upper-case E and X, lower-case t
        // give true, false, false, true.
        Assert.Equal((true, false, false, true), (text.ancillaryBit, text.privateBit, text.reservedBit, text.safeToCopyBit));
        Assert.False(text.CheckCRC());
    }

    /// <summary>
    /// The first three bytes are right and the fourth is 0x48 instead of 0x47, so positions count
    /// from zero.
    /// </summary>
    [Fact]
    public void AWrongSignatureIsNamed() =>
        Assert.Equal(
            "Incorrect header byte at position 3",
            Assert.Throws<PNGHeaderException>(() => new PNGFileAccess([0x89, 0x50, 0x4E, 0x48, 0x0D])).Message
        );
}

/*
 * Checks that PictureFile.Shrink scales a photo down and turns it upright. The photo is made here,
 * with an orientation note put into its JPEG bytes, and the result is judged by its size and by
 * two of its pixels.
 */
using Hubbub.Engine.Rendering;
using SkiaSharp;

namespace Hubbub.Engine.Tests.Rendering;

public class PictureFileTests
{
    /// <summary>Cameras store what the chip saw and say how they were held.</summary>
    [Theory]
    [InlineData(1, 200, 100)]
    [InlineData(6, 100, 200)]
    public void APhotoBecomesSmallAndStandsUpright(byte orientation, int width, int height)
    {
        // The longer side shrinks from 5000 to 200 and the other follows, to 100. Orientation 6
        // means a quarter turn, which swaps the two.
        using var small = SKBitmap.Decode(PictureFile.Shrink(TakePhoto(5000, 2500, orientation), 200));

        Assert.Equal((width, height), (small.Width, small.Height));
        // Points near opposite corners suit both cases, as red ends up left or on top. The margins
        // allow for JPEG losses.
        var (first, last) = (small.GetPixel(width / 8, height / 8), small.GetPixel(width * 7 / 8, height * 7 / 8));
        Assert.True(first.Red > 250 && first.Blue < 5 && last.Blue > 250 && last.Red < 5);
    }

    /// <summary>Its left half is red, its right half blue.</summary>
    private static byte[] TakePhoto(int width, int height, byte orientation)
    {
        using var photo = new SKBitmap(width, height);
        photo.Erase(SKColors.Blue);
        photo.Erase(SKColors.Red, new SKRectI(0, 0, width / 2, height));
        var file = photo.Encode(SKEncodedImageFormat.Jpeg, 90).ToArray();
        byte[] notes =
        [
            0xFF,
            0xE1,
            0,
            34,
            .. "Exif\0\0II*\0"u8,
            8,
            0,
            0,
            0,
            1,
            0,
            0x12,
            1,
            3,
            0,
            1,
            0,
            0,
            0,
            orientation,
            0,
            0,
            0,
            0,
            0,
            0,
            0,
        ];
        // The notes go directly behind the two bytes that open a JPEG.
        return [.. file[..2], .. notes, .. file[2..]];
    }
}

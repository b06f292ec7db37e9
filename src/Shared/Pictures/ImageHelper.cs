using System.Buffers.Binary;

namespace Hubbub.Shared;

public enum ImageFormat
{
    bmp,
    jpeg,
    gif,
    tiff,
    png,
    unknown,
}

/// <summary>What kind of picture a file is and how large, by its first bytes: nothing of it is unpacked.</summary>
public static class ImageHelper
{
    public const string errorMessage = "Could not recognise image format.";

    public static ImageFormat GetImageFormat(ReadOnlySpan<byte> file) =>
        file switch
        {
            [(byte)'B', (byte)'M', ..] => ImageFormat.bmp,
            [(byte)'G', (byte)'I', (byte)'F', ..] => ImageFormat.gif,
            [0x89, (byte)'P', (byte)'N', (byte)'G', ..] => ImageFormat.png,
            [(byte)'I', (byte)'I', 0x2A, ..] or [(byte)'M', (byte)'M', 0x2A, ..] => ImageFormat.tiff,
            [0xFF, 0xD8, 0xFF, 0xE0 or 0xE1, ..] => ImageFormat.jpeg,
            _ => ImageFormat.unknown,
        };

    /// <exception cref="ArgumentException">It is no picture, or ends before it tells its size.</exception>
    public static (int Width, int Height) GetDimensions(ReadOnlySpan<byte> file)
    {
        try
        {
            return GetImageFormat(file) switch
            {
                ImageFormat.bmp => (Math.Abs(Little(file, 18)), Math.Abs(Little(file, 22))), // a negative height counts from above
                ImageFormat.gif => (file[6] | file[7] << 8, file[8] | file[9] << 8),
                ImageFormat.png => (BinaryPrimitives.ReadInt32BigEndian(file[16..]), BinaryPrimitives.ReadInt32BigEndian(file[20..])),
                _ when file is [0xFF, 0xD8, ..] => OfJpeg(file[2..]), // also one without a JFIF or Exif segment
                _ => throw new ArgumentException(errorMessage, nameof(file)),
            };
        }
        catch (Exception exception) when (exception is ArgumentOutOfRangeException or IndexOutOfRangeException or OverflowException)
        {
            throw new ArgumentException(errorMessage, nameof(file), exception);
        }
    }

    /// <summary>The size stands in the segment that begins the frame, whichever way the frame is coded.</summary>
    private static (int Width, int Height) OfJpeg(ReadOnlySpan<byte> segments)
    {
        while (segments[0] == 0xFF)
        {
            int marker = segments[1],
                length = Big(segments, 2);
            if (marker is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC))
                return (Big(segments, 7), Big(segments, 5));
            if (length < 2)
                break;
            segments = segments[(2 + length)..];
        }
        throw new ArgumentException(errorMessage, nameof(segments));
    }

    private static int Big(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadUInt16BigEndian(bytes[at..]);

    private static int Little(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadInt32LittleEndian(bytes[at..]);
}

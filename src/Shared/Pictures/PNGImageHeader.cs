using System.Buffers.Binary;

namespace Hubbub.Shared;

/// <summary>What the first chunk of a PNG file says of the picture.</summary>
public sealed class PNGImageHeader
{
    private const int Length = 13;

    /// <exception cref="PNGHeaderException">The chunk says nothing of a picture.</exception>
    public PNGImageHeader(PNGChunk chunk)
    {
        var data = chunk.data.Span;
        if (chunk.chunkName != "IHDR" || data.Length < Length)
            throw new PNGHeaderException("The file does not begin with its header.");
        width = BinaryPrimitives.ReadInt32BigEndian(data);
        height = BinaryPrimitives.ReadInt32BigEndian(data[4..]);
        bitDepth = data[8];
        colorType = data[9];
        compressionMethod = data[10];
        filterMethod = data[11];
        interlaceMethod = data[12];
        if (bitDepth is not (1 or 2 or 4 or 8 or 16))
            throw new PNGHeaderException($"No picture has {bitDepth} bits.");
    }

    public int width { get; }
    public int height { get; }
    public int bitDepth { get; }
    public int colorType { get; }
    public int compressionMethod { get; }
    public int filterMethod { get; }

    /// <summary>0 when the rows come one after the other.</summary>
    public int interlaceMethod { get; }

    public bool hasPalette => (colorType & 1) != 0;
    public bool greyscale => (colorType & 2) == 0;
    public bool hasAlphaChannel => (colorType & 4) != 0;

    /// <summary>In bits.</summary>
    public int pixelSize => bitDepth * (hasPalette || colorType == 0 ? 1 : (greyscale ? 1 : 3) + (hasAlphaChannel ? 1 : 0));

    /// <summary>In bytes.</summary>
    public int rowSize => (int)(((long)pixelSize * width + 7) / 8);

    /// <summary>In bytes, of all rows without their filter types.</summary>
    public int imageDataSize => rowSize * height;

    /// <summary>Writes the fields, a line for each; to the standard output unless told otherwise.</summary>
    public void Dump(TextWriter? output = null)
    {
        output ??= Console.Out;
        output.WriteLine($"Width: {width}");
        output.WriteLine($"Height: {height}");
        output.WriteLine($"Bit depth: {bitDepth}");
        output.WriteLine($"Color type: {colorType}");
        output.WriteLine($"Compression method: {compressionMethod}");
        output.WriteLine($"Filter method: {filterMethod}");
        output.WriteLine($"Interlace method: {interlaceMethod}");
    }
}

using System.IO.Compression;

namespace Hubbub.Shared;

/// <summary>Unpacks the pixels of a PNG file, row by row from above, in the form that its header names.</summary>
public sealed class PNGImageDataDecoder
{
    private readonly MemoryStream _packed = new();

    /// <summary>Reads a whole file.</summary>
    /// <param name="longestSide">Larger pictures are refused before anything is unpacked: few bytes can claim a lot.</param>
    /// <exception cref="PNGException">It is no such file, damaged or too large.</exception>
    public static (PNGImageHeader Header, byte[] Pixels) Decode(byte[] file, int longestSide)
    {
        var access = new PNGFileAccess(file);
        var header = new PNGImageHeader(access.ReadChunk());
        if (header.width < 1 || header.height < 1 || Math.Max(header.width, header.height) > longestSide)
            throw new PNGException($"The picture has {header.width} x {header.height} pixels.");
        var decoder = new PNGImageDataDecoder();
        while (!access.eof)
        {
            var chunk = access.ReadChunk();
            if (!chunk.CheckCRC())
                throw new PNGChunkException($"The chunk {chunk.chunkName} is damaged.");
            if (chunk.chunkName == "IDAT")
                decoder.Accumulate(chunk.data.Span);
        }
        return (header, decoder.DecodeToByteRGBA(header));
    }

    public void Accumulate(ReadOnlySpan<byte> newData) => _packed.Write(newData);

    /// <summary>All blocks so far, in their order.</summary>
    public byte[] Consolidate() => _packed.ToArray();

    /// <exception cref="PNGException">The rows come in several passes, or there are too few of them.</exception>
    public byte[] DecodeToByteRGBA(PNGImageHeader header)
    {
        if (header.interlaceMethod != 0)
            throw new PNGException("The picture is interlaced.");
        using var unpacked = new ZLibStream(new MemoryStream(Consolidate()), CompressionMode.Decompress);
        int row = header.rowSize,
            step = Math.Max(1, header.pixelSize / 8);
        var pixels = new byte[header.imageDataSize];
        var above = new byte[row];
        Span<byte> filter = stackalloc byte[1];
        try
        {
            for (var start = 0; start < pixels.Length; start += row)
            {
                unpacked.ReadExactly(filter);
                var current = pixels.AsSpan(start, row);
                unpacked.ReadExactly(current);
                Restore(current, above, step, filter[0]);
                current.CopyTo(above);
            }
        }
        catch (Exception exception) when (exception is EndOfStreamException or InvalidDataException)
        {
            throw new PNGException(exception.Message);
        }
        return pixels;
    }

    /// <summary>Each byte was written as its difference from what its neighbours promise.</summary>
    private static void Restore(Span<byte> row, ReadOnlySpan<byte> above, int step, byte filter)
    {
        for (var i = 0; i < row.Length; i++)
        {
            int north = above[i],
                west = i < step ? 0 : row[i - step],
                northwest = i < step ? 0 : above[i - step];
            row[i] += (byte)(
                filter switch
                {
                    1 => west,
                    2 => north,
                    3 => (west + north) / 2,
                    4 => Paeth(west, north, northwest),
                    _ => 0,
                }
            );
        }
    }

    /// <summary>The neighbour that is nearest to where the slope leads.</summary>
    public static int Paeth(int west, int north, int northwest)
    {
        var slope = west + north - northwest;
        int toWest = Math.Abs(slope - west),
            toNorth = Math.Abs(slope - north),
            toCorner = Math.Abs(slope - northwest);
        return toWest <= toNorth && toWest <= toCorner ? west
            : toNorth <= toCorner ? north
            : northwest;
    }
}

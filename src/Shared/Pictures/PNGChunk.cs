using System.IO.Compression;
using System.Text;

namespace Hubbub.Shared;

/// <summary>One part of a PNG file.</summary>
public sealed class PNGChunk(ReadOnlyMemory<byte> chunkType, ReadOnlyMemory<byte> data, uint crc)
{
    /// <summary>Four letters. Their case tells programs that do not know the chunk how to treat it.</summary>
    public ReadOnlyMemory<byte> chunkType { get; } = chunkType;

    public ReadOnlyMemory<byte> data { get; } = data;
    public uint crc { get; } = crc;
    public int Length => data.Length;
    public string chunkName => Encoding.ASCII.GetString(chunkType.Span);
    public bool ancillaryBit => IsLowerCase(0);
    public bool privateBit => IsLowerCase(1);
    public bool reservedBit => IsLowerCase(2);
    public bool safeToCopyBit => IsLowerCase(3);

    public bool CheckCRC() => PNGCRC.Check(chunkType.Span, data.Span) == crc;

    /// <summary>Inflates the data, which must be a whole zlib stream.</summary>
    public void DecompressData(Stream dcmp)
    {
        using var inflater = new ZLibStream(new MemoryStream(data.ToArray()), CompressionMode.Decompress);
        inflater.CopyTo(dcmp);
        dcmp.Flush();
    }

    private bool IsLowerCase(int letter) => (chunkType.Span[letter] & 0x20) != 0;
}

/// <summary>The checksum of PNG files.</summary>
public static class PNGCRC
{
    private const uint Polynomial = 0xEDB88320;

    private static readonly uint[] crcTable = [.. Enumerable.Range(0, 256).Select(Entry)];

    public static uint Check(ReadOnlySpan<byte> chunkType, ReadOnlySpan<byte> data) => ~Add(Add(uint.MaxValue, chunkType), data);

    private static uint Add(uint sum, ReadOnlySpan<byte> bytes)
    {
        foreach (var next in bytes)
            sum = crcTable[(next ^ sum) & 0xFF] ^ sum >> 8;
        return sum;
    }

    private static uint Entry(int number)
    {
        var entry = (uint)number;
        for (var bit = 0; bit < 8; bit++)
            entry = entry >> 1 ^ ((entry & 1) != 0 ? Polynomial : 0);
        return entry;
    }
}

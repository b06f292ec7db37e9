using System.Text;

namespace Hubbub.Shared;

/// <summary>One part of a PNG file.</summary>
/// <param name="content">The type and what follows it: the checksum is that of both.</param>
public sealed class PNGChunk(ReadOnlyMemory<byte> content, uint crc)
{
    /// <summary>Four letters. Whether they are small says what programs may do that do not know the chunk.</summary>
    public string chunkName { get; } = Encoding.ASCII.GetString(content.Span[..4]);

    public ReadOnlyMemory<byte> data => content[4..];

    public bool CheckCRC() => PNGCRC.Check(content.Span) == crc;
}

/// <summary>The checksum of PNG files.</summary>
public static class PNGCRC
{
    private const uint Polynomial = 0xEDB88320;

    private static readonly uint[] Table = [.. Enumerable.Range(0, 256).Select(Entry)];

    public static uint Check(ReadOnlySpan<byte> bytes)
    {
        uint sum = uint.MaxValue;
        foreach (byte next in bytes)
            sum = Table[(next ^ sum) & 0xFF] ^ sum >> 8;
        return ~sum;
    }

    private static uint Entry(int number)
    {
        uint entry = (uint)number;
        for (int bit = 0; bit < 8; bit++)
            entry = entry >> 1 ^ ((entry & 1) != 0 ? Polynomial : 0);
        return entry;
    }
}

using System.Buffers.Binary;
using System.IO.Compression;

namespace network;

/// <summary>The compression of maps, scripts, project files and long login results.</summary>
public static class Zlib
{
    /// <summary>More than any honest content needs. A small stream can claim gigabytes.</summary>
    public const int MaxLength = 64 << 20;

    private const int BlockLength = 16 << 10;

    /// <summary>The framework writes nothing at all for no content, which is no stream.</summary>
    private static ReadOnlySpan<byte> EmptyStream => [0x78, 0x9C, 0x03, 0x00, 0x00, 0x00, 0x00, 0x01];

    public static byte[] Compress(ReadOnlySpan<byte> bytes, int level = 9)
    {
        if (bytes.IsEmpty)
            return [.. EmptyStream];
        using var output = new MemoryStream();
        var options = new ZLibCompressionOptions { CompressionLevel = level };
        using (var stream = new ZLibStream(output, options, leaveOpen: true))
            stream.Write(bytes);
        return output.ToArray();
    }

    /// <summary>Inflates one whole stream, or fails with an <see cref="InvalidDataException"/>.</summary>
    public static byte[] Decompress(byte[] bytes, int maxLength = MaxLength)
    {
        using var stream = new ZLibStream(new MemoryStream(bytes), CompressionMode.Decompress);
        using var output = new MemoryStream();
        Span<byte> block = stackalloc byte[BlockLength];
        for (int length; (length = stream.Read(block)) > 0; )
        {
            if (output.Length + length > maxLength)
                throw new InvalidDataException($"The content is larger than {maxLength} bytes.");
            output.Write(block[..length]);
        }
        var content = output.ToArray();
        // The framework is content with a stream that ends too early. The checksum at the end of a whole one is not.
        if (bytes.Length < sizeof(uint) || BinaryPrimitives.ReadUInt32BigEndian(bytes.AsSpan(^sizeof(uint)..)) != Adler32(content))
            throw new InvalidDataException("The compressed content is not whole.");
        return content;
    }

    private static uint Adler32(ReadOnlySpan<byte> content)
    {
        const uint modulus = 65521;
        const int longestRun = 5552; // before the sums could overflow
        uint low = 1,
            high = 0;
        for (; !content.IsEmpty; content = content[Math.Min(longestRun, content.Length)..])
        {
            foreach (var next in content[..Math.Min(longestRun, content.Length)])
                high += low += next;
            low %= modulus;
            high %= modulus;
        }
        return high << 16 | low;
    }
}

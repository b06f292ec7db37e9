using System.Buffers.Binary;

namespace Hubbub.Shared;

/// <summary>Reads a PNG file chunk by chunk.</summary>
public sealed class PNGFileAccess
{
    private ReadOnlyMemory<byte> _rest;

    /// <exception cref="PNGHeaderException">The file begins like something else.</exception>
    public PNGFileAccess(byte[] file)
    {
        var same = correctHeaderBytes.CommonPrefixLength(file);
        if (same < Math.Min(file.Length, correctHeaderBytes.Length))
            throw new PNGHeaderException($"Incorrect header byte at position {same}");
        _rest = file.AsMemory(same);
    }

    public static ReadOnlySpan<byte> correctHeaderBytes => [0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A];

    public bool eof => _rest.IsEmpty;

    /// <exception cref="PNGChunkException">The file ends inside the chunk.</exception>
    public PNGChunk ReadChunk()
    {
        var length = ReadInt();
        return new PNGChunk(chunkType: Take(4), data: Take(length), crc: (uint)ReadInt());
    }

    /// <exception cref="PNGChunkException">The file ends inside the number.</exception>
    public int ReadInt() => BinaryPrimitives.ReadInt32BigEndian(Take(4).Span);

    /// <summary>Lets go of the file; nothing more can be read.</summary>
    public void Close() => _rest = default;

    private ReadOnlyMemory<byte> Take(int count)
    {
        if (count < 0 || count > _rest.Length)
            throw new PNGChunkException("The file ends too early.");
        var taken = _rest[..count];
        _rest = _rest[count..];
        return taken;
    }
}

public class PNGException(string message) : Exception(message);

public sealed class PNGHeaderException(string message) : PNGException(message);

public sealed class PNGChunkException(string message) : PNGException(message);

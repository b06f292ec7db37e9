using System.Buffers.Binary;

namespace Hubbub.Shared;

/// <summary>Reads a PNG file chunk by chunk.</summary>
public sealed class PNGFileAccess
{
    private const int Overhead = 12; // length, type and checksum

    private readonly byte[] _file;
    private int _position = Signature.Length;

    /// <exception cref="PNGHeaderException">The file begins like something else.</exception>
    public PNGFileAccess(byte[] file)
    {
        int same = Signature.CommonPrefixLength(file);
        if (same < Signature.Length)
            throw new PNGHeaderException($"Incorrect header byte at position {same}");
        _file = file;
    }

    public static ReadOnlySpan<byte> Signature => [0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A];

    public bool eof => _position >= _file.Length;

    /// <exception cref="PNGChunkException">The file ends inside the chunk.</exception>
    public PNGChunk ReadChunk()
    {
        var rest = _file.AsMemory(Math.Min(_position, _file.Length));
        if (rest.Length < Overhead || ReadInt(rest, 0) is var length && (length < 0 || length > rest.Length - Overhead))
            throw new PNGChunkException("The file ends too early.");
        _position += length + Overhead;
        return new PNGChunk(rest.Slice(4, 4 + length), (uint)ReadInt(rest, 8 + length));
    }

    private static int ReadInt(ReadOnlyMemory<byte> bytes, int at) => BinaryPrimitives.ReadInt32BigEndian(bytes.Span[at..]);
}

public class PNGException(string message) : Exception(message);

public sealed class PNGHeaderException(string message) : PNGException(message);

public sealed class PNGChunkException(string message) : PNGException(message);

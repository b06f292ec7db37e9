using System.Numerics;
using System.Runtime.InteropServices;

namespace network;

/// <summary>
/// What surrounds an envelope on a connection, the same both ways: the length of the body in four bytes, highest first, then the body
/// with every byte scrambled by a key that both sides know.
/// </summary>
public static class Frame
{
    public const byte DefaultKey = 0x5D;

    /// <summary>No honest body comes near this length; a longer one means that the stream is garbage.</summary>
    public const int MaxLength = 64 << 20;

    internal const int HeaderSize = sizeof(int);

    /// <summary>Scrambles the bytes in place, or puts scrambled ones back.</summary>
    public static void Scramble(Span<byte> bytes, byte key)
    {
        var keys = new Vector<byte>(key);
        var wide = MemoryMarshal.Cast<byte, Vector<byte>>(bytes);
        foreach (ref var part in wide)
            part ^= keys;
        foreach (ref var rest in bytes[(wide.Length * Vector<byte>.Count)..])
            rest ^= key;
    }
}

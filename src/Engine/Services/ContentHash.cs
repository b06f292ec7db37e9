/*
 * Hashes a whole content in one pass, with no state kept between calls. Of copies the starting
 * words to the stack, has Mix fold each full block into them, then does the same with one or two
 * padded end blocks and writes the words out as 32 bytes. Mix changes the state in place, so the
 * blocks must come in the order of the content.
 */
using System.Buffers.Binary;
using System.Numerics;

namespace Hubbub.Engine.Services;

/// <summary>
/// The SHA-256 of a saved file, which shows whether the disk has damaged it. .NET's own has Linux load OpenSSL, for which a game that is
/// only waiting would hold 6 MB. Nothing secret may rely on this one.
/// </summary>
internal static class ContentHash
{
    private const int BlockSize = 64,
        LengthSize = 8;

    private static ReadOnlySpan<uint> Start =>
        [0x6a09e667, 0xbb67ae85, 0x3c6ef372, 0xa54ff53a, 0x510e527f, 0x9b05688c, 0x1f83d9ab, 0x5be0cd19];

    // csharpier-ignore
    private static ReadOnlySpan<uint> Rounds =>
    [
        0x428a2f98, 0x71374491, 0xb5c0fbcf, 0xe9b5dba5, 0x3956c25b, 0x59f111f1, 0x923f82a4, 0xab1c5ed5,
        0xd807aa98, 0x12835b01, 0x243185be, 0x550c7dc3, 0x72be5d74, 0x80deb1fe, 0x9bdc06a7, 0xc19bf174,
        0xe49b69c1, 0xefbe4786, 0x0fc19dc6, 0x240ca1cc, 0x2de92c6f, 0x4a7484aa, 0x5cb0a9dc, 0x76f988da,
        0x983e5152, 0xa831c66d, 0xb00327c8, 0xbf597fc7, 0xc6e00bf3, 0xd5a79147, 0x06ca6351, 0x14292967,
        0x27b70a85, 0x2e1b2138, 0x4d2c6dfc, 0x53380d13, 0x650a7354, 0x766a0abb, 0x81c2c92e, 0x92722c85,
        0xa2bfe8a1, 0xa81a664b, 0xc24b8b70, 0xc76c51a3, 0xd192e819, 0xd6990624, 0xf40e3585, 0x106aa070,
        0x19a4c116, 0x1e376c08, 0x2748774c, 0x34b0bcb5, 0x391c0cb3, 0x4ed8aa4a, 0x5b9cca4f, 0x682e6ff3,
        0x748f82ee, 0x78a5636f, 0x84c87814, 0x8cc70208, 0x90befffa, 0xa4506ceb, 0xbef9a3f7, 0xc67178f2,
    ];

    /// <summary>
    /// Empty content skips the first loop and still gets one end block, so it has a hash like any
    /// other.
    /// </summary>
    public static byte[] Of(ReadOnlySpan<byte> content)
    {
        Span<uint> state = stackalloc uint[8];
        Start.CopyTo(state);
        var rest = content;
        for (; rest.Length >= BlockSize; rest = rest[BlockSize..])
            Mix(state, rest);

        // The end: a single bit, zeros, and how many bits there were.
        Span<byte> end = stackalloc byte[rest.Length + 1 + LengthSize > BlockSize ? 2 * BlockSize : BlockSize];
        // The end holds the leftover bytes, the 0x80 and eight bytes of length: 55 leftover bytes
        // make 64 and fit one block, 56 make 65 and take two. What lies between must be zero.
        end.Clear();
        rest.CopyTo(end);
        end[rest.Length] = 0x80;
        // The long factor keeps the bit count from overflowing an int, which it would from
        // 268,435,456 bytes on.
        BinaryPrimitives.WriteInt64BigEndian(end[^LengthSize..], content.Length * 8L);
        for (; end.Length > 0; end = end[BlockSize..])
            Mix(state, end);

        var hash = new byte[state.Length * sizeof(uint)];
        for (var i = 0; i < state.Length; i++)
            BinaryPrimitives.WriteUInt32BigEndian(hash.AsSpan(i * sizeof(uint)), state[i]);
        return hash;
    }

    /// <summary>
    /// Reads only the first 64 bytes of the block, so the caller may pass all that is left.
    /// </summary>
    private static void Mix(Span<uint> state, ReadOnlySpan<byte> block)
    {
        Span<uint> words = stackalloc uint[64];
        for (var i = 0; i < 16; i++)
            words[i] = BinaryPrimitives.ReadUInt32BigEndian(block[(i * sizeof(uint))..]);
        // Each word builds on ones up to 16 places earlier, so they are filled upwards. The sums
        // here and below rely on uint wrapping around.
        for (var i = 16; i < words.Length; i++)
        {
            var (near, far) = (words[i - 2], words[i - 15]);
            words[i] =
                words[i - 16]
                + (BitOperations.RotateRight(far, 7) ^ BitOperations.RotateRight(far, 18) ^ (far >> 3))
                + words[i - 7]
                + (BitOperations.RotateRight(near, 17) ^ BitOperations.RotateRight(near, 19) ^ (near >> 10));
        }

        var (a, b, c, d) = (state[0], state[1], state[2], state[3]);
        var (e, f, g, h) = (state[4], state[5], state[6], state[7]);
        for (var i = 0; i < words.Length; i++)
        {
            var fromE = BitOperations.RotateRight(e, 6) ^ BitOperations.RotateRight(e, 11) ^ BitOperations.RotateRight(e, 25);
            var fromA = BitOperations.RotateRight(a, 2) ^ BitOperations.RotateRight(a, 13) ^ BitOperations.RotateRight(a, 22);
            var first = h + fromE + ((e & f) ^ (~e & g)) + Rounds[i] + words[i];
            // Both sums use the old eight values; the tuple below reads its right side in full
            // before it assigns.
            var second = fromA + ((a & b) ^ (a & c) ^ (b & c));
            (h, g, f, e, d, c, b, a) = (g, f, e, d + first, c, b, a, first + second);
        }
        // Added to the old state, not put in its place, so that earlier blocks still count.
        state[0] += a;
        state[1] += b;
        state[2] += c;
        state[3] += d;
        state[4] += e;
        state[5] += f;
        state[6] += g;
        state[7] += h;
    }
}

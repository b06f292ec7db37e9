/*
 * Turns bytes into hexadecimal or Base64 text, reads both back, and swaps the byte order of 32-bit
 * numbers; the methods share no state.
 */
using System.Buffers.Binary;
using System.Text;

namespace Hubbub.Game.Core;

// Bytes as text, and the digests that downloads are checked by.
public static partial class Utility
{
    /// <summary>The digest in 32 small hexadecimal digits, as the content lists give it.</summary>
    public static string MD5(byte[] bytes) => Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(bytes));

    /// <summary>
    /// Hashes the stream piece by piece, so a large file need not fit into memory.
    /// </summary>
    public static string MD5FromFile(string path)
    {
        using var file = File.OpenRead(path);
        return Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(file));
    }

    public static string EncodeBase64(string text) => EncodeBase64(Encoding.UTF8.GetBytes(text));

    public static string EncodeBase64(byte[] bytes) => Convert.ToBase64String(bytes);

    /// <summary>
    /// Throws FormatException on malformed Base64; bytes that are no valid UTF-8 become replacement
    /// characters.
    /// </summary>
    public static string DecodeBase64(string text) => Encoding.UTF8.GetString(Convert.FromBase64String(text));

    public static byte[] ConvertHexStringToByteArray(string hexString) =>
        hexString.Length % 2 == 0
            ? Convert.FromHexString(hexString)
            : throw new ArgumentException($"The binary key cannot have an odd number of digits: {hexString}");

    /// <summary>
    /// Swaps whatever the machine's own order is: 0x00000001 becomes 0x01000000, and a second call
    /// restores it.
    /// </summary>
    public static int convertEndian(int n) => BinaryPrimitives.ReverseEndianness(n);

    public static uint ReverseBytes(uint value) => BinaryPrimitives.ReverseEndianness(value);
}

namespace network;

/// <summary>
/// Keeps the files and scripts of user-made games from being read by accident: a mark, then every byte changed by one key. It is a
/// file format, no protection.
/// </summary>
public static class ProjectScrambler
{
    /// <summary>The key of projects and scripts when no other is set.</summary>
    public const byte DefaultKey = 0x5A;

    private const int BlockLength = 4096;

    private static ReadOnlySpan<byte> Mark => "ZIMO"u8;

    public static void Scramble(Stream input, Stream output, byte key)
    {
        output.Write(Mark);
        Copy(input, output, key);
    }

    /// <summary>
    /// Undoes <see cref="Scramble"/>. Content without the mark is copied as it is, or left out when only scrambled content is wanted.
    /// </summary>
    public static void Unscramble(Stream input, Stream output, byte key, bool onlyScrambled = false)
    {
        Span<byte> start = stackalloc byte[Mark.Length];
        start = start[..input.ReadAtLeast(start, start.Length, throwOnEndOfStream: false)];
        if (start.SequenceEqual(Mark))
        {
            Copy(input, output, key);
        }
        else if (!onlyScrambled)
        {
            output.Write(start);
            input.CopyTo(output, BlockLength);
        }
    }

    public static byte[] Scramble(byte[] content, byte key)
    {
        using var output = new MemoryStream();
        Scramble(new MemoryStream(content), output, key);
        return output.ToArray();
    }

    public static byte[] Unscramble(Stream input, byte key, bool onlyScrambled = false)
    {
        using var output = new MemoryStream();
        Unscramble(input, output, key, onlyScrambled);
        return output.ToArray();
    }

    private static void Copy(Stream input, Stream output, byte key) => new XorStream(input, [key]).CopyTo(output, BlockLength);
}

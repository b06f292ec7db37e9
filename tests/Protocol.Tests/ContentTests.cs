/*
 * Checks the helpers around the messages: zlib streams, scrambled projects, half-precision
 * numbers, messages read from a stream, picture heads and a XOR stream. The tests share no state,
 * and random content comes from fixed seeds, so a failure repeats. Trickle hands single bytes to
 * the scrambler and stream tests, which catches code that expects one read to fill its buffer.
 */
using network;

namespace Hubbub.Protocol.Tests;

public class ContentTests
{
    [Theory, InlineData(0), InlineData(6), InlineData(9)]
    public void InflatesWhatWasCompressed(int level)
    {
        byte[] content = new byte[300_000];
        // The other 299,000 bytes stay zero, so one input holds both a part that hardly shrinks
        // and a long run that shrinks to almost nothing.
        new Random(1).NextBytes(content.AsSpan(0, 1000));
        Assert.Equal(content, Zlib.Decompress(Zlib.Compress(content, level)));
        Assert.Empty(Zlib.Decompress(Zlib.Compress([], level)));
    }

    [Fact]
    public void RefusesBrokenAndSwollenStreams()
    {
        byte[] stream = Zlib.Compress(new byte[100_000]);
        Assert.Equal(100_000, Zlib.Decompress(stream, maxLength: 100_000).Length);
        Assert.Throws<InvalidDataException>(() => Zlib.Decompress(stream, maxLength: 99_999));
        // Five bytes reach past the four-byte checksum that ends a zlib stream into the compressed
        // data. The next case leaves that data whole and spoils only the checksum.
        Assert.Throws<InvalidDataException>(() => Zlib.Decompress(stream[..^5]));
        Assert.Throws<InvalidDataException>(() => Zlib.Decompress([.. stream[..^1], (byte)(stream[^1] + 1)]));
        Assert.Throws<InvalidDataException>(() => Zlib.Decompress([1, 2, 3, 4]));
        Assert.Throws<InvalidDataException>(() => Zlib.Decompress([]));
    }

    [Theory]
    [InlineData(0), InlineData(3), InlineData(4), InlineData(4096), InlineData(10_000)]
    public void ScramblesAndBack(int length)
    {
        byte[] content = new byte[length];
        new Random(2).NextBytes(content);
        var scrambled = new MemoryStream();
        ProjectScrambler.Scramble(new MemoryStream(content), scrambled, 0x5A);
        Assert.Equal("ZIMO"u8.ToArray(), scrambled.ToArray()[..4]);
        Assert.Equal(length + 4, scrambled.Length);

        Assert.Equal(content, Unscramble(scrambled.ToArray(), false));
        // Input without the mark passes through unchanged, or gives nothing when only scrambled
        // content is wanted. Lengths 0 and 3 are too short to hold a mark.
        Assert.Equal(content, Unscramble(content, false));
        Assert.Empty(Unscramble(content, true));

        static byte[] Unscramble(byte[] input, bool onlyScrambled)
        {
            var output = new MemoryStream();
            ProjectScrambler.Unscramble(new Trickle(input), output, 0x5A, onlyScrambled);
            return output.ToArray();
        }
    }

    /// <summary>
    /// 1.000732421875 lies three quarters of the way from 0x3C00 to 0x3C01 and still gives the
    /// lower. 65520 stays the largest finite half, where rounding would give infinity. 2^-24 is the
    /// smallest half above zero; 2^-25 is lost.
    /// </summary>
    [Theory]
    [InlineData(1f, 0x3C00), InlineData(0.5f, 0x3800), InlineData(-2f, 0xC000), InlineData(-0f, 0x8000)]
    [InlineData(0.1f, 0x2E66), InlineData(1.000732421875f, 0x3C00)] // cut off, not rounded
    [InlineData(65520f, 0x7BFF), InlineData(65536f, 0x7C00), InlineData(float.NegativeInfinity, 0xFC00)]
    [InlineData(5.9604645e-8f, 0x0001), InlineData(2.9802322e-8f, 0x0000), InlineData(3.0517578e-5f, 0x0200)]
    public void ShortensNumbersLikePeersDo(float single, int bits) => Assert.Equal(bits, HalfHelper.SingleToHalfUShort(single));

    [Fact]
    public void EveryHalfSurvivesBeingAFloat()
    {
        for (int bits = 0; bits <= ushort.MaxValue; bits++)
        {
            var half = network.Half.ToHalf((ushort)bits);
            Assert.Equal((float)BitConverter.UInt16BitsToHalf((ushort)bits), (float)half);
            // The bits of a NaN need not survive the way back.
            if (!HalfHelper.IsNaN(half))
                Assert.Equal(bits, HalfHelper.SingleToHalfUShort(half));
        }
    }

    [Fact]
    public void ReadsAMessageOfAStreamAndNoFurther()
    {
        byte[] message = networkSerializer.Encode(new TGameResource { name = new string('a', 10_000) });
        var stream = new MemoryStream([.. message, 0xFF]);
        Assert.Equal(10_000, networkSerializer.Decode<TGameResource>(stream, message.Length).name.Length);
        Assert.Equal(message.Length, stream.Position);
        // Only the byte 0xFF is left, so a message of two bytes must be refused, not returned
        // short.
        Assert.Throws<InvalidDataException>(() => networkSerializer.Decode<TGameResource>(stream, 2));
        Assert.Equal(7, networkSerializer.Decode<TBuff>(new Trickle([0x08, 0x07])).dataID);
    }

    /// <summary>Hands out one byte at a time, as a slow connection may.</summary>
    private sealed class Trickle(byte[] content) : MemoryStream(content)
    {
        public override int Read(Span<byte> buffer) => base.Read(buffer[..Math.Min(1, buffer.Length)]);

        public override int Read(byte[] buffer, int offset, int count) => base.Read(buffer, offset, Math.Min(1, count));
    }

    /// <summary>
    /// The bitmap stores its height as -2 (FEFFFFFF), and the sign is dropped. The JPEG puts height
    /// before width, high byte first.
    /// </summary>
    [Theory]
    [InlineData("424D0000000000000000000000000000000028000000FEFFFFFF", 40, 2)] // a bitmap from above
    [InlineData("47494638396140010200", 320, 2)]
    [InlineData("FFD8FFDB0004AAAAFFC2000B0800020140", 320, 2)] // a JPEG of several passes, behind a table
    public void TellsTheSizeOfAPictureByItsHead(string head, int width, int height)
    {
        byte[] file = Convert.FromHexString(head);
        Assert.Equal((width, height), ImageHelper.GetDimensions(file));
        Assert.All(Enumerable.Range(0, file.Length), length =>
            Assert.Throws<ArgumentException>(() => ImageHelper.GetDimensions(file.AsSpan(0, length)))
        );
    }

    [Fact]
    public void ARepeatingKeyCountsFromTheBeginningOfTheStream()
    {
        var below = new MemoryStream();
        var stream = new XorStream(below, [1, 2]);
        stream.Write([0, 0]);
        stream.Write([0]);
        Assert.Equal(new byte[] { 1, 2, 1 }, below.ToArray());
        stream.Seek(1, SeekOrigin.Begin);
        byte[] rest = new byte[5];
        // From offset 1 the stored 2 and 1 meet the key bytes 2 and 1 and give zeros; a key
        // restarted by the seek would give 3 and 3.
        Assert.Equal(2, stream.Read(rest));
        Assert.Equal(new byte[5], rest);
    }
}

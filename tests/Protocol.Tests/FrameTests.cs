/*
 * Checks the framing of envelopes on a connection. FrameWriter puts a length before the scrambled
 * envelope; FrameReader collects bytes through Append, and TryRead gives a body once it is
 * complete.
 */
using network;

namespace Hubbub.Protocol.Tests;

public class FrameTests
{
    private const byte Key = 0x0F;

    [Fact]
    public void AFrameIsItsLengthAndAScrambledEnvelope()
    {
        var frame = new FrameWriter(Key).Write(new UpdatePushToken { pushToken = " ?/" }, id: 7);
        // The length, 12, is big-endian and stays plain. Each byte after it is XORed with the key:
        // 08 07 becomes 07 08.
        Assert.Equal("0000000C" + "0708" + "1F77" + "CD080A050C2F3020", Convert.ToHexString(frame));
    }

    [Fact]
    public void FramesComeOutWholeHoweverTheirBytesArrive()
    {
        var random = new Random(3);
        var writer = new FrameWriter(Key);
        var stream = new List<byte>();
        int[] lengths = [0, 1, 30, 127, 128, 5000, 300_000, 12, 1_000_000, 7];
        foreach (var length in lengths)
            stream.AddRange(writer.Write(new PlaySound { soundID = new string('a', length) }));

        var reader = new FrameReader(Key);
        var read = new List<int>();
        for (var at = 0; at < stream.Count; )
        {
            // Half of the pieces have one to three bytes and split even a header; large ones can
            // complete several frames, hence the inner loop.
            var piece = Math.Min(random.Next(1, random.Next(2) == 0 ? 4 : 200_000), stream.Count - at);
            reader.Append(stream.Slice(at, piece).ToArray());
            at += piece;
            while (reader.TryRead(out var body))
                read.Add(new Envelope(body).Get<PlaySound>()?.soundID?.Length ?? -1);
        }
        Assert.Equal(lengths, read);
    }

    /// <summary>
    /// The last header is 64 MiB plus one byte.
    /// </summary>
    [Theory]
    [InlineData("FFFFFFFF")]
    [InlineData("7FFFFFFF")]
    [InlineData("04000001")]
    public void ALengthThatCannotBeIsRefusedBeforeItsBytesCome(string header)
    {
        var reader = new FrameReader(Key);
        reader.Append(Convert.FromHexString(header));
        Assert.Throws<InvalidDataException>(() => reader.TryRead(out _));
    }
}

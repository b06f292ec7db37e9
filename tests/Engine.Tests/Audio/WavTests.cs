/*
 * Feeds the WAV reader with files built in memory. The helper at the end writes a header and data
 * with adjustable fields; one test checks how samples are converted and counted, the other which
 * headers are accepted and which are refused by the constructor.
 */
using System.Text;
using Hubbub.Engine.Audio;

namespace Hubbub.Engine.Tests.Audio;

public class WavTests
{
    [Fact]
    public void SamplesOfBothSizesBecomeNumbers()
    {
        var bytes = new WavInFile(File(bits: 8, data: [128, 255, 0]));
        var shorts = new short[4];
        Assert.Equal(3, bytes.Read(shorts, 4));
        // Eight-bit samples are unsigned around 128: 255 becomes 127 * 256 = 32512 and 0 becomes
        // -32768. The fourth place was not read and stays 0.
        Assert.Equal([0, 32512, -32768, 0], shorts);
        bytes.Rewind();
        var floats = new float[4];
        // The same 255 as a float is 127 / 128.
        Assert.Equal((3, 0.9921875f), (bytes.Read(floats, 4), floats[1]));

        // Ten bytes hold two whole stereo frames of four bytes and one value more. At 1000 Hz two
        // frames last 2 ms.
        var wide = new WavInFile(File(bits: 16, data: [1, 0, 0xFF, 0xFF, 2, 1, 0, 0, 0, 0], channels: 2, rate: 1000));
        Assert.Equal((2, 2, 2, false), (wide.GetNumChannels(), wide.GetNumSamples(), wide.GetLengthMs(), wide.Eof()));
        // Read counts single values, so it returns 5, not 2. The tuple is evaluated from left to
        // right, so shorts is already the new array when its elements are read.
        Assert.Equal((5, 1, -1, 258), (wide.Read(new short[8], 0) + wide.Read(shorts = new short[8], 8), shorts[0], shorts[1], shorts[2]));
        Assert.Equal((0, true), (wide.Read(shorts, 8), wide.Eof()));
        Assert.Contains(
            "24 bits",
            Assert.Throws<InvalidOperationException>(() => new WavInFile(File(bits: 24, data: [])).Read(shorts, 1)).Message
        );
    }

    [Theory]
    [InlineData("LIST 3", true), InlineData("fmt 18", true)]
    [InlineData("fmt 14", false), InlineData("no fmt", false), InlineData("code 3", false), InlineData("cut off", false)]
    [InlineData("bad label", false)]
    public void OnlyWholeHeadsAreRead(string kind, bool isFine)
    {
        var file = kind switch
        {
            "LIST 3" => File(8, [1, 2], between: [.. "LIST"u8, 3, 0, 0, 0, 9, 9, 9, 0]),
            "bad label" => File(8, [1, 2], between: [.. "LI~T"u8, 0, 0, 0, 0]),
            "fmt 18" => File(8, [1, 2], formatLength: 18),
            "fmt 14" => File(8, [1, 2], formatLength: 14),
            "no fmt" => new MemoryStream([.. "RIFF\0\0\0\0WAVEdata\u0001\0\0\0\u0005"u8]),
            "code 3" => File(8, [1, 2], code: 3),
            _ => new MemoryStream(File(8, [1, 2]).ToArray()[..40]),
        };
        if (isFine)
            Assert.Equal(2, new WavInFile(file).Read(new byte[9], 9));
        else
            Assert.Throws<InvalidOperationException>(() => new WavInFile(file));
    }

    private static MemoryStream File(
        short bits,
        byte[] data,
        short channels = 1,
        int rate = 8000,
        short code = 1,
        int formatLength = 16,
        byte[]? between = null
    )
    {
        var file = new MemoryStream();
        // The writer is disposed on return, so the stream must be left open for the reader.
        using var writer = new BinaryWriter(file, Encoding.ASCII, leaveOpen: true);
        writer.Write("RIFF\0\0\0\0WAVEfmt "u8);
        writer.Write(formatLength);
        var frame = (short)(channels * bits / 8);
        // The element type picks the overload of Write: shorts take two bytes here, the ints below
        // four.
        foreach (var number in new[] { code, channels })
            writer.Write(number);
        foreach (var number in new[] { rate, rate * frame })
            writer.Write(number);
        foreach (var number in new[] { frame, bits })
            writer.Write(number);
        // Zeros fill up a longer format block. A length under 16 is only claimed, as the 16 bytes
        // are written regardless.
        writer.Write(new byte[Math.Max(0, formatLength - 16)]);
        writer.Write(between ?? []);
        writer.Write("data"u8);
        writer.Write(data.Length);
        writer.Write(data);
        file.Position = 0;
        return file;
    }
}

using System.Buffers.Binary;
using System.Text;

namespace Hubbub.Engine.Audio;

/// <summary>Brings numbers from files, which begin with their lowest byte, into the order of this machine.</summary>
public abstract class EndianHelper
{
    public static EndianHelper NewInstance() => BitConverter.IsLittleEndian ? new LittleEndianHelper() : new BigEndianHelper();

    public abstract void Swap32(ref int dwData);
    public abstract void Swap16(ref short wData);

    public void Swap16Buffer(short[] pData, int dwNumWords)
    {
        for (var i = 0; i < dwNumWords; i++)
            Swap16(ref pData[i]);
    }
}

/// <summary>For machines with the order of the files: nothing to do.</summary>
public sealed class LittleEndianHelper : EndianHelper
{
    public override void Swap32(ref int dwData) { }

    public override void Swap16(ref short wData) { }
}

public sealed class BigEndianHelper : EndianHelper
{
    public override void Swap32(ref int dwData) => dwData = BinaryPrimitives.ReverseEndianness(dwData);

    public override void Swap16(ref short wData) => wData = BinaryPrimitives.ReverseEndianness(wData);
}

/// <summary>Small values out of a stream. Each returns how many bytes there were; less than asked for only at the stream's end.</summary>
public static class StreamExtensions
{
    public static int Read(this Stream stream, out string value, int count)
    {
        var bytes = new byte[count];
        var read = stream.ReadAtLeast(bytes, count, throwOnEndOfStream: false);
        value = Encoding.ASCII.GetString(bytes, 0, read);
        return read;
    }

    public static int Read(this Stream stream, out int value)
    {
        Span<byte> bytes = [0, 0, 0, 0];
        var read = stream.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false);
        value = BinaryPrimitives.ReadInt32LittleEndian(bytes);
        return read;
    }
}

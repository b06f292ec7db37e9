using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Hubbub.Engine.Audio;

/// <summary>Reads sounds that were recorded as they are: WAV files with whole numbers. Its samples alternate between the channels.</summary>
public sealed class WavInFile : IDisposable
{
    private const string Corrupt = "Input file is corrupt or not a WAV file";
    private const int PlainSamples = 1,
        FormatLength = 16;

    private readonly Stream _stream;
    private readonly EndianHelper _endian = EndianHelper.NewInstance();
    private short _channels,
        _frameLength,
        _bits;
    private int _rate,
        _dataLength;
    private long _dataRead;

    /// <exception cref="InvalidDataException">It is no such file, or one with another kind of samples.</exception>
    public WavInFile(Stream stream)
    {
        _stream = stream;
        ReadHeaders();
    }

    public static bool IsWav(ReadOnlySpan<byte> head) =>
        head.Length >= 12 && head[..4].SequenceEqual("RIFF"u8) && head[8..12].SequenceEqual("WAVE"u8);

    public void Dispose() => _stream.Dispose();

    public void Rewind()
    {
        _stream.Position = 0;
        ReadHeaders();
    }

    public int GetSampleRate() => _rate;

    public int GetNumBits() => _bits;

    public int GetNumChannels() => _channels;

    public int GetDataSizeInBytes() => _dataLength;

    public int GetBytesPerSample() => _channels * _bits / 8;

    /// <summary>One for all channels together.</summary>
    public int GetNumSamples() => _frameLength == 0 ? 0 : _dataLength / _frameLength;

    public int GetLengthMs() => _rate == 0 ? 0 : (int)(GetNumSamples() * 1000L / _rate);

    public bool Eof() => _dataRead >= _dataLength;

    /// <summary>Reads samples of 8 bits as they are.</summary>
    /// <returns>How many there were left to read.</returns>
    public int Read(byte[] buffer, int maxElements) =>
        _bits == 8
            ? ReadData(buffer.AsSpan(0, maxElements))
            : throw new InvalidOperationException("Error: WavInFile.Read(byte[], int) works only with 8bit samples.");

    /// <summary>Reads samples of 8 or 16 bits.</summary>
    /// <inheritdoc cref="Read(byte[], int)"/>
    public int Read(short[] buffer, int maxElements)
    {
        if (_bits == 16)
        {
            var count = ReadData(MemoryMarshal.AsBytes(buffer.AsSpan(0, maxElements))) / sizeof(short);
            _endian.Swap16Buffer(buffer, count);
            return count;
        }
        if (_bits != 8)
            throw new InvalidOperationException($"WAV file bits per sample format not supported: {_bits} bits per sample.");
        var bytes = new byte[maxElements];
        var read = Read(bytes, maxElements);
        for (var i = 0; i < read; i++)
            buffer[i] = (short)((bytes[i] - 128) * 256);
        return read;
    }

    /// <summary>Reads samples as numbers from -1 to 1.</summary>
    /// <inheritdoc cref="Read(byte[], int)"/>
    public int Read(float[] buffer, int maxElements)
    {
        var samples = new short[maxElements];
        var read = Read(samples, maxElements);
        for (var i = 0; i < read; i++)
            buffer[i] = samples[i] / 32768f;
        return read;
    }

    private int ReadData(Span<byte> buffer)
    {
        var left = (int)Math.Min(buffer.Length, _dataLength - _dataRead);
        var read = _stream.ReadAtLeast(buffer[..left], left, throwOnEndOfStream: false);
        _dataRead = read < left ? _dataLength : _dataRead + read; // a file that was cut off ends here
        return read;
    }

    private void ReadHeaders()
    {
        _dataRead = 0;
        var head = new byte[12];
        if (_stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length || !IsWav(head))
            throw new InvalidDataException(Corrupt);
        for (var hasFormat = false; ; )
        {
            if (_stream.Read(out string label, 4) < 4 || _stream.Read(out int length) < 4 || length < 0)
                throw new InvalidDataException(Corrupt);
            if (label == "data" && hasFormat)
            {
                _dataLength = length;
                return;
            }
            if (label == "fmt ")
            {
                ReadFormat(length);
                hasFormat = true;
                length -= FormatLength;
            }
            Skip(length + (length & 1)); // blocks begin at even places
        }
    }

    private void ReadFormat(int length)
    {
        Span<byte> format = stackalloc byte[FormatLength];
        if (length < FormatLength || _stream.ReadAtLeast(format, FormatLength, throwOnEndOfStream: false) < FormatLength)
            throw new InvalidDataException(Corrupt);
        if (Short(format, 0) != PlainSamples)
            throw new InvalidDataException("Input file uses unsupported encoding.");
        (_channels, _frameLength, _bits) = (Short(format, 2), Short(format, 12), Short(format, 14));
        _rate = BinaryPrimitives.ReadInt32LittleEndian(format[4..]);

        static short Short(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadInt16LittleEndian(bytes[at..]);
    }

    private void Skip(int length)
    {
        Span<byte> skipped = stackalloc byte[256];
        for (int read; length > 0; length -= read)
            if ((read = _stream.Read(skipped[..Math.Min(length, skipped.Length)])) == 0)
                throw new InvalidDataException(Corrupt);
    }
}

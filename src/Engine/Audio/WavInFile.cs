/*
 * Walks the blocks of a WAV stream up to the sample data, then hands those samples out piece by
 * piece. The constructor and Rewind both go through Init, which leaves the stream at the first
 * sample and the count of bytes read at zero. The float overload of Read builds on the one for
 * shorts, which for 8 bits builds on the one for bytes; all of them end in ReadData, which moves
 * that count on. Stream position and count belong together, so nothing else may move the stream
 * between reads.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Hubbub.Engine.Audio;

/// <summary>
/// Reads sounds that were recorded as they are: WAV files with whole numbers. Its samples alternate between the channels.
/// </summary>
public sealed class WavInFile : IDisposable
{
    private const string RIFF_STR = "RIFF",
        WAVE_STR = "WAVE",
        FMT_STR = "fmt ",
        DATA_STR = "data";
    private const int PlainSamples = 1,
        FormatLength = 16;

    private readonly Stream _stream;
    private readonly EndianHelper _endian = EndianHelper.NewInstance();
    private WavHeader _header;
    /// <summary>
    /// In bytes, not samples, and counted from the start of the data block.
    /// </summary>
    private long _dataRead;

    /// <exception cref="InvalidOperationException">It is no such file, or one with another kind of samples.</exception>
    public WavInFile(Stream fileStream)
    {
        _stream = fileStream ?? throw new ArgumentException("Error : Unable to access input stream for reading");
        Init();
    }

    /// <summary>
    /// Bytes 4 to 7 hold a length that differs from file to file, so they are not compared.
    /// </summary>
    public static bool IsWav(ReadOnlySpan<byte> head) =>
        head.Length >= 12 && head[..4].SequenceEqual("RIFF"u8) && head[8..12].SequenceEqual("WAVE"u8);

    /// <summary>
    /// The reader owns the stream it was given and closes it.
    /// </summary>
    public void Dispose() => _stream.Dispose();

    /// <summary>
    /// Needs a stream that can seek. The headers are read again because that is what brings the
    /// stream to the first sample.
    /// </summary>
    public void Rewind()
    {
        _stream.Position = 0;
        Init();
    }

    public int GetSampleRate() => _header.Format.SampleRate;

    public int GetNumBits() => _header.Format.BitsPerSample;

    public int GetNumChannels() => _header.Format.ChannelNumber;

    public int GetDataSizeInBytes() => _header.Data.DataLen;

    public int GetBytesPerSample() => GetNumChannels() * GetNumBits() / 8;

    /// <summary>One for all channels together.</summary>
    public int GetNumSamples() => _header.Format.BytePerSample == 0 ? 0 : GetDataSizeInBytes() / _header.Format.BytePerSample;

    /// <summary>
    /// The long factor keeps the product from overflowing: 10 million samples times 1000 no longer
    /// fit an int.
    /// </summary>
    public int GetLengthMs() => GetSampleRate() == 0 ? 0 : (int)(GetNumSamples() * 1000L / GetSampleRate());

    public bool Eof() => _dataRead >= GetDataSizeInBytes() || (_stream.CanSeek && _stream.Position >= _stream.Length);

    /// <summary>Reads samples of 8 bits as they are.</summary>
    /// <returns>How many there were left to read.</returns>
    public int Read(byte[] buffer, int maxElements) =>
        GetNumBits() == 8
            ? ReadData(buffer.AsSpan(0, maxElements))
            : throw new InvalidOperationException("Error: WavInFile.Read(byte[], int) works only with 8bit samples.");

    /// <summary>Reads samples of 8 or 16 bits.</summary>
    /// <inheritdoc cref="Read(byte[], int)"/>
    public int Read(short[] buffer, int maxElements)
    {
        if (GetNumBits() == 16)
        {
            // ReadData counts bytes, so they are halved here; maxElements counts single values, so
            // 100 of them are 50 moments in stereo.
            var count = ReadData(MemoryMarshal.AsBytes(buffer.AsSpan(0, maxElements))) / sizeof(short);
            _endian.Swap16Buffer(buffer, count);
            return count;
        }
        if (GetNumBits() != 8)
            throw new InvalidOperationException($"WAV file bits per sample format not supported: {GetNumBits()} bits per sample.");
        var bytes = new byte[maxElements];
        var read = Read(bytes, maxElements);
        // Samples of 8 bits are unsigned with silence at 128: 0 becomes -32768, 128 becomes 0 and
        // 255 becomes 32512.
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
        var left = (int)Math.Min(buffer.Length, GetDataSizeInBytes() - _dataRead);
        // A stream may give less than asked before its end, so this keeps reading; only a real end
        // leaves read below left.
        var read = _stream.ReadAtLeast(buffer[..left], left, throwOnEndOfStream: false);
        _dataRead = read < left ? GetDataSizeInBytes() : _dataRead + read; // a file that was cut off ends here
        return read;
    }

    private void Init()
    {
        _header = ReadWavHeaders();
        if (_header.Format.Fixed != PlainSamples)
            throw new InvalidOperationException("Input file uses unsupported encoding.");
        _dataRead = 0;
    }

    private WavHeader ReadWavHeaders()
    {
        // Arguments are evaluated from left to right, which here is the order of the fields in the
        // stream.
        var riff = new WavRiff(ReadLabel(), ReadInt(), ReadLabel());
        if (riff is not { Riff: RIFF_STR, Wave: WAVE_STR })
            throw Corrupt();
        // Format stays null until its block has come, so data without a format before it counts as
        // corrupt.
        for (WavFormat? format = null; ; )
        {
            var label = ReadLabel();
            var length = ReadInt();
            if (length < 0)
                throw Corrupt();
            if (label == DATA_STR)
                return new WavHeader(riff, format ?? throw Corrupt(), new WavData(label, length));
            if (label == FMT_STR)
            {
                format = ReadFormat(length);
                // ReadFormat has already taken 16 bytes: of a block of 18, 2 are left to skip.
                length -= FormatLength;
            }
            Skip(length);
            Skip(length & 1); // blocks begin at even places
        }
    }

    private WavFormat ReadFormat(int length)
    {
        var block = new byte[FormatLength];
        if (length < FormatLength || _stream.ReadAtLeast(block, FormatLength, throwOnEndOfStream: false) < FormatLength)
            throw Corrupt();
        return new WavFormat(FMT_STR, length, Short(0), Short(2), Int(4), Int(8), Short(12), Short(14));

        short Short(int at) => BinaryPrimitives.ReadInt16LittleEndian(block.AsSpan(at));
        int Int(int at) => BinaryPrimitives.ReadInt32LittleEndian(block.AsSpan(at));
    }

    private string ReadLabel() =>
        _stream.Read(out string label, 4) == 4 && !label.AsSpan().ContainsAnyExceptInRange(' ', 'z') ? label : throw Corrupt();

    private int ReadInt() => _stream.Read(out int value) == 4 ? value : throw Corrupt();

    private static InvalidOperationException Corrupt() => new("Input file is corrupt or not a WAV file");

    /// <summary>
    /// Reads instead of seeking, so streams that cannot seek work too; a length of 0 does nothing.
    /// </summary>
    private void Skip(int length)
    {
        Span<byte> skipped = stackalloc byte[256];
        for (int read; length > 0; length -= read)
            if ((read = _stream.Read(skipped[..Math.Min(length, skipped.Length)])) == 0)
                throw Corrupt();
    }
}

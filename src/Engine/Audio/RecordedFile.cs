using NVorbis;

namespace Hubbub.Engine.Audio;

/// <summary>Sounds recorded elsewhere: Ogg Vorbis, or WAV.</summary>
internal static class RecordedFile
{
    /// <summary>Players bring files of their own, and a few bytes can claim to be hours.</summary>
    private const double LongestSeconds = 300;

    /// <summary>That long in stereo at 48 kHz, whatever rate and channels a file claims.</summary>
    private const double MaxSamples = LongestSeconds * 48_000 * 2;

    /// <summary>Reads the head only: the length is known, the samples are not there yet.</summary>
    public static SoundClip ReadHead(Func<Stream> open)
    {
        if (IsWav(open))
        {
            using var wav = OpenWav(open);
            if (wav.GetNumBits() is not (8 or 16))
                throw new InvalidDataException($"it has {wav.GetNumBits()} bits for each sample; 8 and 16 can be played");
            return Clip(wav.GetNumSamples(), wav.GetNumChannels(), wav.GetSampleRate());
        }
        using var ogg = new VorbisReader(open(), closeOnDispose: true);
        return Clip(ogg.TotalSamples, ogg.Channels, ogg.SampleRate);
    }

    /// <param name="samples">What the file does not fill stays as it is.</param>
    public static void ReadSamples(Func<Stream> open, Span<float> samples)
    {
        if (IsWav(open))
        {
            using var wav = OpenWav(open);
            var read = new float[samples.Length];
            wav.Read(read, read.Length);
            read.CopyTo(samples);
            return;
        }
        using var ogg = new VorbisReader(open(), closeOnDispose: true);
        while (samples.Length > 0 && ogg.ReadSamples(samples) is > 0 and var count)
            samples = samples[count..];
    }

    private static WavInFile OpenWav(Func<Stream> open)
    {
        var stream = open();
        try
        {
            return new WavInFile(stream);
        }
        catch (InvalidOperationException exception)
        {
            stream.Dispose();
            throw new InvalidDataException(exception.Message, exception);
        }
    }

    private static SoundClip Clip(long length, int channels, int rate)
    {
        if (length < 0 || channels <= 0 || rate <= 0)
            throw new InvalidDataException("its head makes no sense");
        if (length > LongestSeconds * rate)
            throw new InvalidDataException($"it is longer than {LongestSeconds} seconds");
        if ((double)length * channels > MaxSamples)
            throw new InvalidDataException("it has too many samples");
        return new SoundClip((int)length, channels, rate);
    }

    private static bool IsWav(Func<Stream> open)
    {
        using var stream = open();
        var head = new byte[12];
        return WavInFile.IsWav(head.AsSpan(0, stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false)));
    }
}

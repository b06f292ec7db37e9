using NVorbis;

namespace Hubbub.Engine.Audio;

/// <summary>Sounds recorded elsewhere, as Ogg Vorbis.</summary>
internal static class OggFile
{
    /// <summary>Players bring files of their own, and a few bytes can claim to be hours.</summary>
    private const double LongestSeconds = 300;

    /// <summary>Reads the head only: the length is known, the samples are not there yet.</summary>
    public static SoundClip ReadHead(Stream stream)
    {
        using var reader = new VorbisReader(stream, closeOnDispose: true);
        if (reader.TotalTime.TotalSeconds > LongestSeconds) throw new InvalidDataException($"it is longer than {LongestSeconds} seconds");
        return new SoundClip((int)reader.TotalSamples, reader.Channels, reader.SampleRate);
    }

    public static float[] ReadSamples(Stream stream, int count)
    {
        using var reader = new VorbisReader(stream, closeOnDispose: true);
        var samples = new float[count];
        for (var filled = 0; filled < count;)
        {
            var read = reader.ReadSamples(samples.AsSpan(filled));
            if (read <= 0) break;
            filled += read;
        }
        return samples;
    }
}

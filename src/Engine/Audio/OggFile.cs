using NVorbis;

namespace Hubbub.Engine.Audio;

/// <summary>Sounds recorded elsewhere, as Ogg Vorbis.</summary>
internal static class OggFile
{
    /// <summary>Reads the head only: the length is known, the samples are not there yet.</summary>
    public static SoundClip ReadHead(Stream stream)
    {
        using var reader = new VorbisReader(stream, closeOnDispose: true);
        return new SoundClip((int)reader.TotalSamples, Math.Min(reader.Channels, 2), reader.SampleRate);
    }

    public static void ReadSamples(Stream stream, SoundClip clip)
    {
        using var reader = new VorbisReader(stream, closeOnDispose: true);
        var samples = new float[clip.Length * clip.Channels];
        var filled = 0;
        while (filled < samples.Length && reader.ReadSamples(samples.AsSpan(filled)) is > 0 and var count) filled += count;
        clip.Fill(samples);
    }
}

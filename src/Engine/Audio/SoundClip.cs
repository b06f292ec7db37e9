using System.Runtime.InteropServices;

namespace Hubbub.Engine.Audio;

/// <summary>
/// The samples of one sound, mono or stereo. Its length is known at once; the samples may still be on their way from a worker.
/// </summary>
public sealed class SoundClip
{
    private volatile short[]? _samples;

    /// <param name="length">In frames: one sample for each channel.</param>
    public SoundClip(int length, int channels = 1, int rate = Mixer.Rate)
    {
        if (length < 0 || channels is not (1 or 2) || rate <= 0)
            throw new ArgumentException($"A clip of {length} frames, {channels} channels and {rate} Hz cannot be played.");
        (Length, Channels, Rate) = (length, channels, rate);
    }

    public SoundClip(ReadOnlySpan<float> samples, int channels = 1, int rate = Mixer.Rate)
        : this(samples.Length / channels, channels, rate) => Fill(samples);

    public int Length { get; }
    public int Channels { get; }
    public int Rate { get; }
    public float Seconds => (float)Length / Rate;

    /// <summary>None until they are ready.</summary>
    internal short[]? Samples => _samples;

    /// <summary>Hands the finished samples over. Safe to call from any thread.</summary>
    public void Fill(ReadOnlySpan<float> samples)
    {
        var finished = new short[Length * Channels];
        for (var i = 0; i < finished.Length && i < samples.Length; i++)
            finished[i] = (short)MathF.Round(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
        _samples = finished;
    }

    /// <summary>
    /// Has the samples made in memory that the system gets back at once: for a piece of music they take 40 MB, which the collector
    /// would keep.
    /// </summary>
    internal unsafe void Fill(Action<Span<float>> make)
    {
        var count = Length * Channels;
        var memory = NativeMemory.AllocZeroed((nuint)count, sizeof(float));
        try
        {
            var samples = new Span<float>(memory, count);
            make(samples);
            Fill(samples);
        }
        finally
        {
            NativeMemory.Free(memory);
        }
    }
}

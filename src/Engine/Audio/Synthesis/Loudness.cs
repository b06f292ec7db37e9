namespace Hubbub.Engine.Audio.Synthesis;

/// <summary>Brings every rendered sound to one loudness, so that a recipe's volumes only say how its tones relate.</summary>
internal static class Loudness
{
    /// <summary>What the loudest fifth of a second of every sound comes to.</summary>
    public const float Target = 0.14f;

    public const float HighestPeak = 0.89f;

    private const int Window = Mixer.Rate / 5;

    public static void Level(Span<float> samples, int channels)
    {
        var loudness = Measure(samples, channels);
        if (loudness <= 0)
            return;
        var peak = 0f;
        foreach (var sample in samples)
            peak = Math.Max(peak, MathF.Abs(sample));
        var gain = Math.Min(Target / loudness, HighestPeak / peak);
        foreach (ref var sample in samples)
            sample *= gain;
    }

    /// <summary>The loudest window as ears weigh it.</summary>
    public static float Measure(ReadOnlySpan<float> samples, int channels)
    {
        var ears = new Ears(channels);
        var earlier = new double[Window]; // the energy up to each of the last frames
        double energy = 0,
            loudest = 0;
        for (var i = 1; i <= samples.Length / channels; i++)
        {
            energy += ears.Next(samples.Slice((i - 1) * channels, channels));
            loudest = Math.Max(loudest, energy - earlier[i % Window]);
            earlier[i % Window] = energy;
        }
        return (float)Math.Sqrt(loudest / Window);
    }

    /// <summary>The energy up to each frame.</summary>
    public static double[] SumEnergy(ReadOnlySpan<float> samples, int channels)
    {
        var ears = new Ears(channels);
        var energy = new double[samples.Length / channels + 1];
        for (var i = 1; i < energy.Length; i++)
            energy[i] = energy[i - 1] + ears.Next(samples.Slice((i - 1) * channels, channels));
        return energy;
    }

    /// <summary>Weigh energy: less of the bass, more of the treble. Channels are averaged.</summary>
    private sealed class Ears(int channels)
    {
        private readonly Biquad[] _shelves = [.. Enumerable.Repeat(Shelf, channels)],
            _highPasses = [.. Enumerable.Repeat(HighPass, channels)];

        private static Biquad Shelf => new(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585);
        private static Biquad HighPass => new(1, -2, 1, -1.99004745483398, 0.99007225036621);

        public double Next(ReadOnlySpan<float> frame)
        {
            double energy = 0;
            for (var channel = 0; channel < frame.Length; channel++)
            {
                var heard = _highPasses[channel].Next(_shelves[channel].Next(frame[channel]));
                energy += heard * heard / frame.Length;
            }
            return energy;
        }
    }

    private struct Biquad(double b0, double b1, double b2, double a1, double a2)
    {
        private double _first,
            _second;

        public double Next(double sample)
        {
            var result = b0 * sample + _first;
            _first = b1 * sample - a1 * result + _second;
            _second = b2 * sample - a2 * result;
            return result;
        }
    }
}

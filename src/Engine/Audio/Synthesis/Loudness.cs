namespace Hubbub.Engine.Audio.Synthesis;

/// <summary>Brings every rendered sound to one loudness, so that a recipe's volumes only say how its tones relate.</summary>
internal static class Loudness
{
    /// <summary>What the loudest fifth of a second of every sound comes to.</summary>
    public const float Target = 0.14f;

    public const float HighestPeak = 0.89f;

    private const int Window = Mixer.Rate / 5;

    public static void Level(float[] samples, int channels)
    {
        var loudness = Measure(samples, channels);
        if (loudness <= 0)
            return;
        var peak = samples.Max(MathF.Abs);
        var gain = Math.Min(Target / loudness, HighestPeak / peak);
        for (var i = 0; i < samples.Length; i++)
            samples[i] *= gain;
    }

    /// <summary>The loudest window as ears weigh it.</summary>
    public static float Measure(float[] samples, int channels)
    {
        var energy = SumEnergy(samples, channels);
        double loudest = 0;
        for (var i = 0; i < energy.Length; i++)
            loudest = Math.Max(loudest, energy[i] - energy[Math.Max(0, i - Window)]);
        return (float)Math.Sqrt(loudest / Window);
    }

    /// <summary>The energy up to each frame, weighted as ears do: less of the bass, more of the treble. Channels are averaged.</summary>
    public static double[] SumEnergy(float[] samples, int channels)
    {
        var energy = new double[samples.Length / channels + 1];
        for (var channel = 0; channel < channels; channel++)
        {
            var shelf = new Biquad(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585);
            var highPass = new Biquad(1, -2, 1, -1.99004745483398, 0.99007225036621);
            for (var i = 0; i < energy.Length - 1; i++)
            {
                var heard = highPass.Next(shelf.Next(samples[i * channels + channel]));
                energy[i + 1] += heard * heard / channels;
            }
        }
        for (var i = 1; i < energy.Length; i++)
            energy[i] += energy[i - 1];
        return energy;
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

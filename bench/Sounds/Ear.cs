using Hubbub.Engine.Audio;
using Hubbub.Engine.Audio.Synthesis;

namespace Hubbub.Bench;

/// <summary>
/// What an ear makes of a recording: loudness in LUFS, its swing, the true peak, and what a laptop's loudspeakers leave of it.
/// </summary>
internal sealed class Ear(float[] samples, int channels)
{
    private const int Block = Mixer.Rate * 2 / 5,
        Hop = Block / 4;
    private const double Silence = -70,
        BelowTheRest = 10,
        LowestOfLaptops = 250;

    /// <summary>Gated, so that pauses do not count. A mono sound comes from both loudspeakers.</summary>
    public double Loudness => Integrate(samples);

    /// <summary>The loudest 0.4 seconds.</summary>
    public double Loudest => Blocks(samples).DefaultIfEmpty(Silence).Max();

    /// <summary>Between the loudest and the softest 0.4 seconds: a loop that should be even breathes by that much.</summary>
    public double Swing => Blocks(samples).ToArray() is [_, ..] blocks ? blocks.Max() - Math.Max(blocks.Min(), Silence) : 0;

    public double LostOnLaptops => Integrate(samples) - Integrate(WithoutBass());

    /// <summary>In dBTP: between the samples, too.</summary>
    public double Peak
    {
        get
        {
            const int taps = 12,
                finer = 4;
            double highest = 0;
            for (int channel = 0; channel < channels; channel++)
            for (int i = taps; i < samples.Length / channels - taps; i++)
            {
                if (Math.Abs(samples[i * channels + channel]) < highest * 0.5)
                    continue; // nothing higher lies beside it
                for (int part = 0; part < finer; part++)
                {
                    double sum = 0;
                    for (int tap = 1 - taps; tap <= taps; tap++)
                        sum += samples[(i + tap) * channels + channel] * Sinc(tap - (double)part / finer, taps);
                    highest = Math.Max(highest, Math.Abs(sum));
                }
            }
            return 20 * Math.Log10(Math.Max(highest, 1e-6));
        }
    }

    private static double Sinc(double x, int taps) =>
        x == 0 ? 1 : Math.Sin(Math.PI * x) / (Math.PI * x) * (0.5 + 0.5 * Math.Cos(Math.PI * x / (taps + 1)));

    private double Integrate(float[] heard)
    {
        double[] loud = [.. Blocks(heard).Where(static block => block > Silence)];
        if (loud.Length == 0)
            return Silence;
        double limit = Mean(loud) - BelowTheRest;
        return Mean([.. loud.Where(block => block > limit)]);
    }

    private static double Mean(double[] decibels) => ToDecibels(decibels.Average(static block => Math.Pow(10, (block + 0.691) / 10)));

    private static double ToDecibels(double energy) => -0.691 + 10 * Math.Log10(Math.Max(energy, 1e-12));

    /// <summary>A sound that is shorter than one block fills one with silence.</summary>
    private IEnumerable<double> Blocks(float[] heard)
    {
        const int loudspeakers = 2;
        double[] energy = Engine.Audio.Synthesis.Loudness.SumEnergy(heard, channels);
        for (int end = Math.Min(Block, energy.Length - 1); end < energy.Length; end += Hop)
            yield return ToDecibels(loudspeakers * (energy[end] - energy[Math.Max(0, end - Block)]) / Block);
    }

    /// <summary>Two gentle filters of the second order make one of the fourth.</summary>
    private float[] WithoutBass()
    {
        float[] result = [.. samples];
        foreach (double sharpness in (ReadOnlySpan<double>)[0.5412, 1.3066])
            for (int channel = 0; channel < channels; channel++)
            {
                double turn = Math.Tau * LowestOfLaptops / Mixer.Rate,
                    alpha = Math.Sin(turn) / (2 * sharpness),
                    cosine = Math.Cos(turn),
                    scale = 1 + alpha,
                    first = 0,
                    second = 0;
                for (int i = channel; i < result.Length; i += channels)
                {
                    double sample = result[i],
                        heard = (1 + cosine) / 2 / scale * sample + first;
                    first = -(1 + cosine) / scale * sample + 2 * cosine / scale * heard + second;
                    second = (1 + cosine) / 2 / scale * sample - (1 - alpha) / scale * heard;
                    result[i] = (float)heard;
                }
            }
        return result;
    }
}

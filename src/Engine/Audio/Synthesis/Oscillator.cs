namespace Hubbub.Engine.Audio.Synthesis;

/// <summary>Makes the samples of a single tone.</summary>
internal static class Oscillator
{
    private const float VibratoRate = 5.5f;

    /// <summary>Pitch and cutoff move in steps of this many samples.</summary>
    private const int ControlStep = 32;

    public static float Seconds(Tone tone, float held) => tone.Attack + tone.Hold + held + tone.Decay;

    /// <summary>In samples.</summary>
    public static int Length(Tone tone, float held) => (int)(Seconds(tone, held) * Mixer.Rate);

    /// <param name="samples">As many as the tone is long.</param>
    public static void Render(Tone tone, Pitch pitch, float held, Span<float> samples)
    {
        if (tone.Wave == Wave.Pluck)
            Pluck(samples, pitch.Hertz, tone.Decay);
        else
            Sweep(samples, tone, pitch.Hertz);
        if (tone.Filter != Filter.None)
            Apply(samples, tone);
        Shape(samples, tone, held);
    }

    private static void Sweep(Span<float> samples, Tone tone, float hertz)
    {
        var noise = new Random(7);
        var glideTime = tone.GlideTime > 0 ? tone.GlideTime * Mixer.Rate : samples.Length;
        float phase = 0,
            step = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % ControlStep == 0)
            {
                var bend = tone.Vibrato == 0 ? 0 : tone.Vibrato / 12 * MathF.Sin(MathF.Tau * VibratoRate * i / Mixer.Rate);
                step = hertz * MathF.Pow(tone.Glide, Math.Min(1, i / glideTime)) * MathF.Pow(2, bend) / Mixer.Rate;
            }
            samples[i] = tone.Wave switch
            {
                Wave.Sine => MathF.Sin(MathF.Tau * phase),
                Wave.Triangle => 1 - 4 * MathF.Abs(phase - 0.5f),
                Wave.Square => phase < 0.5f ? 0.6f : -0.6f,
                _ => noise.NextSingle() * 2 - 1,
            };
            phase += step;
            phase -= MathF.Floor(phase);
        }
    }

    /// <summary>A string: a soft burst of noise that runs round and loses its edges on the way.</summary>
    private static void Pluck(Span<float> samples, float hertz, float decay)
    {
        var period = Mixer.Rate / hertz - 0.5f; // averaging two samples delays by half of one
        var line = new float[(int)period + 2];
        var noise = new Random(7);
        float soft = 0,
            last = 0;
        for (var i = 0; i < line.Length; i++)
            line[i] = soft += (noise.NextSingle() * 2 - 1 - soft) * 0.35f;
        var middle = line.Average(); // would stay for ever, unheard
        for (var i = 0; i < line.Length; i++)
            line[i] -= middle;

        var keep = MathF.Pow(0.001f, 1 / (hertz * decay));
        var part = period - (int)period;
        for (var i = 0; i < samples.Length; i++)
        {
            var place = i % line.Length;
            // The read point lies between the two oldest samples that make the period exact.
            var older = line[(place + line.Length - (int)period - 1) % line.Length];
            var newer = line[(place + line.Length - (int)period) % line.Length];
            var sample = newer + (older - newer) * part;
            line[place] = (sample + last) / 2 * keep;
            last = sample;
            samples[i] = sample * 1.6f;
        }
    }

    /// <summary>A state-variable filter: stable while its cutoff moves.</summary>
    private static void Apply(Span<float> samples, Tone tone)
    {
        float first = 0,
            second = 0,
            g = 0,
            scale = 0;
        var k = 1 / tone.Sharpness;
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % ControlStep == 0)
            {
                var cutoff = tone.Cutoff * MathF.Pow(tone.CutoffGlide, (float)i / samples.Length);
                g = MathF.Tan(MathF.PI * Math.Clamp(cutoff, 20, Mixer.Rate * 0.45f) / Mixer.Rate);
                scale = 1 / (1 + g * (g + k));
            }
            var high = (samples[i] - (g + k) * first - second) * scale;
            var band = g * high + first;
            var low = g * band + second;
            first = g * high + band;
            second = g * band + low;
            samples[i] = tone.Filter switch
            {
                Filter.Low => low,
                Filter.Band => band * k,
                _ => high,
            };
        }
    }

    private static void Shape(Span<float> samples, Tone tone, float held)
    {
        const float rest = 0.001f; // the decay ends at -60 dB, and the rest is taken off so that it ends at nothing
        var attack = tone.Attack * Mixer.Rate;
        var full = attack + (tone.Hold + held) * Mixer.Rate;
        var decay = tone.Decay * Mixer.Rate;
        for (var i = 0; i < samples.Length; i++)
        {
            if (i < attack)
                samples[i] *= i / attack;
            else if (i > full)
                samples[i] *= Math.Max(0, (MathF.Pow(rest, (i - full) / decay) - rest) / (1 - rest));
        }
    }
}

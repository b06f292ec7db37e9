namespace Hubbub.Engine.Audio.Synthesis;

/// <summary>The echo of a small wooden room: echoes that feed themselves and lose their treble on the way, then blurred.</summary>
internal static class Room
{
    /// <summary>Seconds until the echo has died down.</summary>
    public const float Tail = 0.7f;

    /// <summary>The right ear's room is a little larger, which makes it wide.</summary>
    private const int Spread = 29;

    private const float Damping = 0.45f,
        Blurring = 0.5f;

    // In samples, without common factors, so that no two of them meet.
    private static readonly int[] Echoes = [1307, 1447, 1607, 1783],
        Blurs = [241, 571];

    /// <param name="samples">Stereo.</param>
    /// <param name="loops">The echo of the end sounds at the beginning.</param>
    public static void Add(float[] samples, float amount, bool loops)
    {
        var frames = samples.Length / 2;
        var lead = loops ? Math.Min(frames, (int)(Tail * Mixer.Rate)) : 0;
        var dry = new float[lead + frames];
        for (var i = 0; i < frames; i++)
            dry[lead + i] = (samples[i * 2] + samples[i * 2 + 1]) / 2;
        Array.Copy(dry, frames, dry, 0, lead);

        for (var side = 0; side < 2; side++)
        {
            var wet = new float[dry.Length];
            foreach (var delay in Echoes)
                AddEcho(dry, wet, delay + side * Spread);
            foreach (var delay in Blurs)
                Blur(wet, delay + side * Spread);
            for (var i = 0; i < frames; i++)
                samples[i * 2 + side] += wet[lead + i] * amount / Echoes.Length;
        }
    }

    private static void AddEcho(float[] dry, float[] wet, int delay)
    {
        var line = new float[delay];
        var keep = MathF.Pow(0.001f, delay / (Tail * Mixer.Rate));
        var dull = 0f;
        for (int i = 0, at = 0; i < dry.Length; i++)
        {
            var echo = line[at];
            dull = echo + (dull - echo) * Damping;
            line[at] = dry[i] + dull * keep;
            wet[i] += echo;
            if (++at == delay)
                at = 0;
        }
    }

    private static void Blur(float[] wet, int delay)
    {
        var line = new float[delay];
        for (int i = 0, at = 0; i < wet.Length; i++)
        {
            var late = line[at];
            line[at] = wet[i] + late * Blurring;
            wet[i] = late - wet[i] * Blurring;
            if (++at == delay)
                at = 0;
        }
    }
}

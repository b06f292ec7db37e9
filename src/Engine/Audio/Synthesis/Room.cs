namespace Hubbub.Engine.Audio.Synthesis;

/// <summary>The echo of a small wooden room: echoes that feed themselves and lose their treble on the way, then blurred.</summary>
internal static class Room
{
    /// <summary>Seconds until the echo has died down.</summary>
    public const float TailSeconds = 0.7f;

    /// <summary>The right ear's room is a little larger, which makes it wide.</summary>
    private const int Spread = 29;

    private const float Damping = 0.45f,
        Blurring = 0.5f;

    // In samples, without common factors, so that no two of them meet.
    private static readonly int[] Echoes = [1307, 1447, 1607, 1783],
        Blurs = [241, 571];

    /// <param name="samples">Stereo.</param>
    /// <param name="loops">The echo of the end sounds at the beginning.</param>
    public static void Add(Span<float> samples, float amount, bool loops)
    {
        var frames = samples.Length / 2;
        var (left, right) = (new Side(0), new Side(Spread));
        for (var i = loops ? Math.Max(0, frames - (int)(TailSeconds * Mixer.Rate)) : frames; i < frames; i++)
        {
            var dry = (samples[i * 2] + samples[i * 2 + 1]) / 2;
            left.Next(dry);
            right.Next(dry);
        }
        for (var i = 0; i < frames; i++)
        {
            var dry = (samples[i * 2] + samples[i * 2 + 1]) / 2;
            samples[i * 2] += left.Next(dry) * amount / Echoes.Length;
            samples[i * 2 + 1] += right.Next(dry) * amount / Echoes.Length;
        }
    }

    /// <summary>What one ear hears.</summary>
    private sealed class Side(int spread)
    {
        private readonly Echo[] _echoes = Array.ConvertAll(Echoes, delay => new Echo(delay + spread));
        private readonly Blur[] _blurs = Array.ConvertAll(Blurs, delay => new Blur(delay + spread));

        public float Next(float dry)
        {
            var wet = 0f;
            foreach (var echo in _echoes)
                wet += echo.Next(dry);
            foreach (var blur in _blurs)
                wet = blur.Next(wet);
            return wet;
        }
    }

    private sealed class Echo(int delay)
    {
        private readonly float[] _line = new float[delay];
        private readonly float _keep = MathF.Pow(0.001f, delay / (TailSeconds * Mixer.Rate));
        private float _dull;
        private int _at;

        public float Next(float dry)
        {
            var echo = _line[_at];
            _dull = echo + (_dull - echo) * Damping;
            _line[_at] = dry + _dull * _keep;
            if (++_at == _line.Length)
                _at = 0;
            return echo;
        }
    }

    private sealed class Blur(int delay)
    {
        private readonly float[] _line = new float[delay];
        private int _at;

        public float Next(float wet)
        {
            var late = _line[_at];
            _line[_at] = wet + late * Blurring;
            if (++_at == _line.Length)
                _at = 0;
            return late - wet * Blurring;
        }
    }
}

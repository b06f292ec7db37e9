namespace Hubbub.Engine.Audio.Synthesis;

/// <summary>The echo of a small wooden room: echoes that feed themselves and lose their treble on the way, blurred by two more.</summary>
internal sealed class Room
{
    /// <summary>Seconds until the echo has died down.</summary>
    public const float Tail = 0.7f;

    /// <summary>The right ear's room is a little larger, which makes it wide.</summary>
    private const int Spread = 29;

    private readonly Echo[] _echoes;
    private readonly Blur[] _blurs;

    private Room(int spread)
    {
        _echoes = [new(1307 + spread), new(1447 + spread), new(1607 + spread), new(1783 + spread)];
        _blurs = [new(241 + spread), new(571 + spread)];
    }

    /// <param name="samples">Stereo.</param>
    /// <param name="loops">The echo of the end sounds at the beginning.</param>
    public static void Add(float[] samples, float amount, bool loops)
    {
        var (left, right) = (new Room(0), new Room(Spread));
        var warmUp = loops ? Math.Min(samples.Length, (int)(Tail * Mixer.Rate) * 2) : 0;
        for (var i = samples.Length - warmUp; i < samples.Length; i += 2)
        {
            var middle = (samples[i] + samples[i + 1]) / 2;
            left.Next(middle);
            right.Next(middle);
        }
        for (var i = 0; i < samples.Length; i += 2)
        {
            var middle = (samples[i] + samples[i + 1]) / 2;
            samples[i] += left.Next(middle) * amount;
            samples[i + 1] += right.Next(middle) * amount;
        }
    }

    private float Next(float sample)
    {
        float sum = 0;
        foreach (var echo in _echoes) sum += echo.Next(sample);
        foreach (var blur in _blurs) sum = blur.Next(sum);
        return sum / _echoes.Length;
    }

    private sealed class Echo(int delay)
    {
        private const float Damping = 0.45f;

        private readonly float[] _line = new float[delay];
        private readonly float _keep = MathF.Pow(0.001f, delay / (Tail * Mixer.Rate));
        private float _dull;
        private int _at;

        public float Next(float sample)
        {
            var echo = _line[_at];
            _dull = echo + (_dull - echo) * Damping;
            _line[_at] = sample + _dull * _keep;
            _at = (_at + 1) % _line.Length;
            return echo;
        }
    }

    private sealed class Blur(int delay)
    {
        private readonly float[] _line = new float[delay];
        private int _at;

        public float Next(float sample)
        {
            var late = _line[_at];
            _line[_at] = sample + late * 0.5f;
            _at = (_at + 1) % _line.Length;
            return late - sample * 0.5f;
        }
    }
}

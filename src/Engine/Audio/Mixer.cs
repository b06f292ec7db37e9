using System.Collections.Concurrent;

namespace Hubbub.Engine.Audio;

/// <summary>
/// Adds up the sounding voices whenever the device asks. It runs on the device's thread and shares nothing with the host's thread
/// but the queue of new voices and the few values that a <see cref="Voice"/> is steered by.
/// </summary>
public sealed class Mixer
{
    public const int Rate = 48000;

    /// <summary>Above this the sum is bent instead of cut off.</summary>
    private const float Knee = 0.7f;

    /// <summary>-1 dB: no player's loudspeaker cuts off what lies between two samples.</summary>
    private const float Ceiling = 0.89f;

    private readonly ConcurrentQueue<Voice> _incoming = new();
    private readonly List<Voice> _sounding = [];

    internal void Add(Voice voice) => _incoming.Enqueue(voice);

    public void Fill(Span<float> output)
    {
        output.Clear();
        lock (_sounding)
        {
            TakeIncoming();
            for (var i = _sounding.Count - 1; i >= 0; i--)
                if (!_sounding[i].Mix(output))
                    _sounding.RemoveAt(i);
        }
        foreach (ref var sample in output)
            sample = Bend(sample);
    }

    /// <summary>Lets time pass for every voice without a sound.</summary>
    internal void Skip(double seconds)
    {
        lock (_sounding) // the device may begin to ask just now
        {
            TakeIncoming();
            for (var i = _sounding.Count - 1; i >= 0; i--)
                if (!_sounding[i].Skip(seconds))
                    _sounding.RemoveAt(i);
        }
    }

    private void TakeIncoming()
    {
        while (_incoming.TryDequeue(out var voice))
            _sounding.Add(voice);
    }

    private static float Bend(float sample)
    {
        var size = MathF.Abs(sample);
        return size <= Knee ? sample : MathF.CopySign(Knee + (Ceiling - Knee) * MathF.Tanh((size - Knee) / (Ceiling - Knee)), sample);
    }
}

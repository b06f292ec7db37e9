using Hubbub.Engine.Audio;

namespace Hubbub.Bench;

/// <summary>A loudspeaker in virtual time: it takes what the mixer has for each frame that was played.</summary>
internal sealed class Recorder : IAudioDevice
{
    private readonly List<float> _heard = [];
    private FillSamples? _fill;

    public float[] Heard => [.. _heard];

    public void Start(FillSamples fill) => _fill = fill;

    public bool Update() => true;

    public void Listen(float seconds)
    {
        float[] samples = new float[(int)(seconds * Mixer.Rate) * 2];
        _fill!(samples);
        _heard.AddRange(samples);
    }

    public void Forget() => _heard.Clear();

    public void Dispose() { }
}

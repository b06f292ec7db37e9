namespace Hubbub.Engine.Audio;

/// <summary>Where the mixed sound goes. A host without one plays on silently.</summary>
public interface IAudioDevice : IDisposable
{
    /// <summary>Begins to ask for samples, usually on a thread of its own.</summary>
    void Start(FillSamples fill);

    /// <summary>Called in each frame; false while nobody asks for samples.</summary>
    bool Update();
}

/// <summary>Fills the whole span with stereo frames, left before right, at <see cref="Mixer.Rate"/>.</summary>
public delegate void FillSamples(Span<float> samples);

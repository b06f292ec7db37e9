namespace Hubbub.Engine.Audio;

/// <summary>A sound that was started. Once it is over, every call on it does nothing.</summary>
public readonly struct PlayingSound
{
    private readonly SoundInstance? _instance;
    private readonly int _life;

    internal PlayingSound(SoundInstance instance)
    {
        _instance = instance;
        _life = instance.Life;
    }

    private SoundInstance? Instance => _instance is { } instance && instance.Life == _life ? instance : null;

    /// <summary>Also true during its delay and while it fades out.</summary>
    public bool IsPlaying => Instance != null;

    /// <summary>It plays, and nobody has stopped it.</summary>
    public bool GoesOn => Instance is { IsLeaving: false };

    public PlayingSound FadeIn(float seconds)
    {
        Instance?.FadeIn(seconds);
        return this;
    }

    /// <param name="fade">Seconds; the sound's own fade when none is given.</param>
    public void Stop(float? fade = null) => Instance?.Stop(fade);

    /// <summary>As a share of the sound's own volume.</summary>
    public void SetVolume(float volume) => Instance?.Volume = volume;

    /// <summary>Instead of the sound's own: up to where it has its full volume, and from where it is silent.</summary>
    public void SetRange(float near, float far)
    {
        Instance?.Near = near;
        Instance?.Far = far;
    }
}

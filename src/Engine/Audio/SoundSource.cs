namespace Hubbub.Engine.Audio;

/// <summary>Plays a sound where its object is: a fountain, a door, a stove. A loop ends when the object is switched off.</summary>
public sealed class SoundSource : Component
{
    private PlayingSound _playing;

    public string Sound { get; set; } = "";

    public float Volume
    {
        get;
        set
        {
            field = value;
            _playing.SetVolume(value);
        }
    } = 1;

    public bool PlayOnEnable { get; set; } = true;

    [RuntimeState]
    public bool IsPlaying => _playing.IsPlaying;

    public void Play() => _playing = Sounds.Play(Sound, Transform, Volume);

    public void Stop() => _playing.Stop();

    protected internal override void OnEnable()
    {
        if (PlayOnEnable)
            Play();
    }

    protected internal override void OnDisable() => Stop();
}

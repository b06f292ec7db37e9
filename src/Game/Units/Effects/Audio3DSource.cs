using Hubbub.Engine.Audio;

namespace Hubbub.Game.Units;

/// <summary>Something on a map that is heard the louder the nearer it is, until it goes or the environment is silenced.</summary>
public sealed class Audio3DSource : Component
{
    public string audio_ID = "";
    public SoundRange? Curved;

    private PlayingSound _sound;

    public void SoundPlay()
    {
        _sound = GameManager.Get().PlayFX(audio_ID, Transform);
        Curved?.ApplyTo(_sound);
    }

    public void StopSound() => _sound.Stop();

    protected override void OnEnable()
    {
        SoundPlay();
        GameManager.Get().Ac_EnvironmentalSound += StopSound;
    }

    protected override void OnDisable()
    {
        GameManager.Get().Ac_EnvironmentalSound -= StopSound;
        StopSound();
    }
}

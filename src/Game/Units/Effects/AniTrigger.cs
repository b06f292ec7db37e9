namespace Hubbub.Game.Units;

/// <summary>Lets the clips of its object be heard: their cues call it.</summary>
public sealed class AniTrigger : Component
{
    /// <summary>Where the sounds come from, if not from here.</summary>
    public Transform? RootTransform;

    public SoundRange? Curved;

    public void SoundPlay(string audio_ID)
    {
        var sound = GameManager.Get().PlayFX(audio_ID, RootTransform ?? Transform);
        Curved?.ApplyTo(sound);
    }

    public void StopSound(string audio_ID) => GameManager.Get().StopFX(audio_ID, fadeOutLength: 0);
}

namespace Hubbub.Game.Units;

/// <summary>Lets the clips of its object be heard: their cues call it.</summary>
public sealed class AniTrigger : Component
{
    public void SoundPlay(string audio_ID) => GameManager.Get().PlayFX(audio_ID, Transform);

    public void StopSound(string audio_ID) => GameManager.Get().StopFX(audio_ID, fadeOutLength: 0);
}

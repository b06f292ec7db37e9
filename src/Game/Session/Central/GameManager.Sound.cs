using Hubbub.Engine.Audio;

namespace Hubbub.Game.Session;

// Sounds by name. An empty name plays nothing.
public sealed partial class GameManager
{
    /// <summary>Ambient sound sources add their stop operation here.</summary>
    public Action? Ac_EnvironmentalSound { get; set; }

    public PlayingSound PlayFX(string? name, Transform? parent = null, float volume = 1, float delay = 0, float fadeIn = 0)
    {
        if (string.IsNullOrEmpty(name))
            return default;
        var sound = Sounds.Play(name, parent, volume, delay);
        return fadeIn > 0 ? sound.FadeIn(fadeIn) : sound;
    }

    public void StopFX(string? name, float fadeOutLength)
    {
        if (!string.IsNullOrEmpty(name))
            Sounds.Stop(name, fadeOutLength);
    }

    /// <summary>Only a sound attached to something changes its pitch.</summary>
    public PlayingSound PlayPitchFX(string? name, Transform? parent, float pitchValue) =>
        string.IsNullOrEmpty(name) ? default : Sounds.Play(name, parent, pitch: parent == null ? 1 : pitchValue);

    /// <summary>Changes the music; the track that is playing goes on, an empty id ends it.</summary>
    public void PlayMusic(string? audioID, float delay = 0, float fadeOut = 0, float fadeIn = 0)
    {
        Debug.Log("PlayMusic " + audioID);
        if (string.IsNullOrEmpty(audioID))
            StopMusic(fadeOut);
        else
            Music.Play(audioID, fadeIn, fadeOut, delay);
    }

    public void StopMusic(float fadeOut) => Music.Stop(fadeOut);

    public void StopAllEnviromentalSound() => Ac_EnvironmentalSound?.Invoke();

    public void PlayClick() => scene.OrNull()?.PlayClick();

    public void PlayClick_Default() => PlayFX(UISounds.ClickDefault);

    public void Play_Sub() => PlayFX(UISounds.Sub);

    public void Play_Back() => PlayFX(UISounds.Back);

    public void Play_Open() => PlayFX(UISounds.Open);

    public void Play_Close() => PlayFX(UISounds.Close);

    public void Play_Get() => PlayFX(UISounds.Get);

    public void Play_Check() => PlayFX(UISounds.Check);
}

using Hubbub.Engine.Audio;

namespace Hubbub.Game.Session;

// Sounds by name. An empty name plays nothing.
public sealed partial class GameManager
{
    /// <summary>What plays on in the surroundings adds its own end here.</summary>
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
        if (string.IsNullOrEmpty(audioID))
            StopMusic(fadeOut);
        else if (delay > 0)
            Host.Current.Dispatcher.Post(() => Music.Play(audioID, fadeIn, fadeOut), delay);
        else
            Music.Play(audioID, fadeIn, fadeOut);
    }

    public void StopMusic(float fadeOut) => Music.Stop(fadeOut);

    public void StopAllEnviromentalSound() => Ac_EnvironmentalSound?.Invoke();

    public void PlayClick() => scene.OrNull()?.PlayClick();

    public void PlayClick_Default() => PlayFX("SFX_UI_Click_Default");

    public void Play_Sub() => PlayFX("SFX_UI_Click_Sub");

    public void Play_Back() => PlayFX("SFX_UI_Back_Default");

    public void Play_Open() => PlayFX("SFX_UI_Popup_Open");

    public void Play_Close() => PlayFX("SFX_UI_Popup_Close");

    public void Play_Get() => PlayFX("SFX_UI_Acquire_Default");

    public void Play_Check() => PlayFX("SFX_UI_CheckBox_Defalut");

    public void Play_SFX_UI_Promote() => PlayFX("SFX_UI_Promote");

    public void Play_SFX_UI_Upgrade() => PlayFX("SFX_UI_Upgrade");

    public void Play_SFX_UI_Option_Change() => PlayFX("SFX_UI_Option_Change");

    public void Play_SFX_UI_Color_Roulette() => PlayFX("SFX_UI_Color_Roulette");
}

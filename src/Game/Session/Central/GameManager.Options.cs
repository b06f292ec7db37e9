using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// The player's options. They take effect at once and are kept when a screen saves them.
public sealed partial class GameManager
{
    private static readonly string[] EffectCategories = ["FX", "UI", "3DFX"];

    private float _bgmVolume = 1,
        _fxVolume = 1,
        _sensitivity = 0.5f;

    public float bgmVolume
    {
        get => _bgmVolume;
        set
        {
            _bgmVolume = Math.Clamp(value, 0, 1);
            Host.Current.Audio.SetVolume("BGM", _bgmVolume);
        }
    }

    public float fxVolume
    {
        get => _fxVolume;
        set
        {
            _fxVolume = Math.Clamp(value, 0, 1);
            SetAudioControllerFxVolume();
        }
    }

    /// <summary>How far the camera turns for a drag, 0 to 1.</summary>
    public float sensitivity
    {
        get => _sensitivity;
        set
        {
            _sensitivity = Math.Clamp(value, 0, 1);
            MouseLook.Speed = Math.Max(0.1f, _sensitivity);
        }
    }

    public bool vibration { get; set; }
    public int LKeyScaleIndex { get; set; }
    public int RKeyScaleIndex { get; set; }
    public int LKeyType { get; set; }

    public float GetLKeyScale() => GameData.Get().GetLKeyScale(LKeyScaleIndex);

    public float GetRKeyScale() => GameData.Get().GetRKeyScale(RKeyScaleIndex);

    /// <summary>Puts all that is shown into another language, also what the servers write.</summary>
    public void SetLanguage(string name)
    {
        Localizer.Get().SetLanguage(name);
        if (ResourceManager.Get().loaded)
            ResourceManager.Get().Reload(); // rows take their names from the string table when they are read
        ObjectPoolManager.Bankrupt(); // parked popups keep the texts of their first opening
        DispatchEvent(GameEventType.LANGUAGE_CHANGED);
        DispatchEvent(GameEventType.MY_PLAYER_UPDATED); // what shows a part of the account sets its texts anew
    }

    public void SaveOptions()
    {
        Preferences.Set("VolumeBGM", bgmVolume);
        Preferences.Set("VolumeFX", fxVolume);
        Preferences.Set("CamSensitivity", sensitivity);
        Preferences.Set("Vibration", vibration ? 1 : 0);
        var host = Host.Current;
        Preferences.Set("FullScreen", host.Display.IsFullscreen ? 1 : 0);
        Preferences.Set("SmoothEdges", host.Renderer.SmoothsEdges ? 1 : 0);
        Preferences.Set("LessMotion", host.Interface.LessMotion ? 1 : 0);
        Preferences.Flush();
    }

    public void SetAudioControllerFxVolume()
    {
        foreach (var category in EffectCategories)
            Host.Current.Audio.SetVolume(category, fxVolume);
    }

    private void ApplyVolumes()
    {
        bgmVolume = _bgmVolume;
        SetAudioControllerFxVolume();
    }

    private void LoadOptions()
    {
        bgmVolume = Preferences.GetFloat("VolumeBGM", 1);
        fxVolume = Preferences.GetFloat("VolumeFX", 1);
        sensitivity = Preferences.GetFloat("CamSensitivity", 0.5f);
        vibration = Preferences.GetInt("Vibration", 1) == 1;
        LKeyScaleIndex = Preferences.GetInt("LKeyScaleIndex", 1);
        RKeyScaleIndex = Preferences.GetInt("BKeyScaleIndex", 1);
        LKeyType = Preferences.GetInt("LKeyType", 1);
        var host = Host.Current;
        host.Input.Keys.Read(Preferences.GetText("Keys"));
        if (Preferences.GetInt("FullScreen") == 1)
            host.Display.IsFullscreen = true;
        host.Renderer.SmoothsEdges = Preferences.GetInt("SmoothEdges", 1) == 1;
        host.Interface.LessMotion = Preferences.GetInt("LessMotion") == 1;
    }
}

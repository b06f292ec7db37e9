using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The controls of a match, to be put where the player's thumbs are. Nothing is kept before he says so.</summary>
public sealed class Popup_KeySettings : UIPopup_Base
{
    /// <summary>The pad, then the buttons.</summary>
    public KeySetting[] keySettings = [];

    public Slider sliderArrowKeyScale = null!,
        sliderBtnKeyScale = null!;
    public Switch switchPadPlate = null!;

    /// <summary>The sliders, which may be in the way.</summary>
    public GameObject settingBox = null!;

    private KeySetting? _held;
    private (int Pad, int Buttons, int Look) _before;

    public override void Initialize()
    {
        base.Initialize();
        LoadData();
    }

    /// <summary>Takes hold of a control, unless another one is held.</summary>
    public bool Hold(KeySetting key)
    {
        _held ??= key;
        return Holds(key);
    }

    public bool Holds(KeySetting key) => _held == key;

    public void LetGo(KeySetting key)
    {
        if (Holds(key))
            _held = null;
    }

    public void OnLookUpdated()
    {
        (Look.LKeyScaleIndex, Look.RKeyScaleIndex, Look.LKeyType) = (
            (int)sliderArrowKeyScale.Value,
            (int)sliderBtnKeyScale.Value,
            switchPadPlate.IsOn ? 1 : 0
        );
        Refresh();
    }

    public override void Refresh()
    {
        foreach (var key in keySettings)
            key.Refresh();
    }

    public void OnButtonSetting()
    {
        GameManager.Get().Play_Sub();
        settingBox.SetActive(!settingBox.ActiveSelf);
    }

    public void OnReset()
    {
        GameManager.Get().Play_Sub();
        foreach (var key in keySettings)
            key.ResetData();
        ShowLook((0, 0, 1));
    }

    public override void OnClickToOK()
    {
        GameManager.Get().PlayClick_Default();
        foreach (var key in keySettings)
            key.SaveData();
        Preferences.Set("LKeyScaleIndex", Look.LKeyScaleIndex);
        Preferences.Set("BKeyScaleIndex", Look.RKeyScaleIndex);
        Preferences.Set("LKeyType", Look.LKeyType);
        Preferences.Flush();
        GameManager.Get().DispatchEvent(GameEventType.KEY_SETTINGS_CHANGED);
        base.Hide();
    }

    /// <summary>Any way out but OK forgets what was changed, so it asks first.</summary>
    public override void Hide() =>
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("SettingCancelCheck"), answer =>
            {
                if (answer != 1)
                    return;
                (Look.LKeyScaleIndex, Look.RKeyScaleIndex, Look.LKeyType) = _before;
                base.Hide();
            });

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var key in keySettings)
            key.Initialize(this);
    }

    private static GameManager Look => GameManager.Get();

    private void LoadData()
    {
        _held = null;
        _before = (Look.LKeyScaleIndex, Look.RKeyScaleIndex, Look.LKeyType);
        foreach (var key in keySettings)
            key.LoadData();
        ShowLook(_before);
    }

    private void ShowLook((int Pad, int Buttons, int Look) look)
    {
        sliderArrowKeyScale.SetWithoutNotify(look.Pad);
        sliderBtnKeyScale.SetWithoutNotify(look.Buttons);
        switchPadPlate.SetWithoutNotify(look.Look == 1);
        OnLookUpdated();
    }
}

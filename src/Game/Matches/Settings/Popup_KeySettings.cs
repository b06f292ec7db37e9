using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Moves and sizes the on-screen controls of a match. Nothing is stored before the player confirms. With keys and mouse there is nothing to
/// move, so it lists what they do.
/// </summary>
public sealed class Popup_KeySettings : UIPopup_Base
{
    public GameObject deskControls = null!,
        touchControls = null!;

    /// <summary>The pad, then the buttons.</summary>
    public KeySetting[] keySettings = [];

    public Slider sliderArrowKeyScale = null!,
        sliderBtnKeyScale = null!;

    /// <summary>Mark the chosen style of the pad.</summary>
    public GameObject classicOn = null!,
        renewalOn = null!;

    /// <summary>On the pad's knob: for the newer style, then for the classic one.</summary>
    public Sprite?[] spArrowKey = [];

    public Image imgBall = null!;

    /// <summary>The sliders and the style, which may be in the way.</summary>
    public GameObject settingBox = null!;

    private bool btSettingToggle;

    /// <summary>The layout was confirmed.</summary>
    private bool bEdit;

    private bool HasChanged =>
        Array.Exists(keySettings, static key => key.HasMoved)
        || (int)sliderArrowKeyScale.Value != Preferences.GetInt("LKeyScaleIndex")
        || (int)sliderBtnKeyScale.Value != Preferences.GetInt("BKeyScaleIndex")
        || GameManager.Get().LKeyType != Preferences.GetInt("LKeyType", ControlLayout.KnobOnly);

    public override void Initialize()
    {
        base.Initialize();
        FollowDevice();
        LoadData();
    }

    public void LoadData()
    {
        bEdit = false;
        foreach (var key in keySettings)
            key.Initalize();
        sliderArrowKeyScale.SetWithoutNotify(Preferences.GetInt("LKeyScaleIndex"));
        sliderBtnKeyScale.SetWithoutNotify(Preferences.GetInt("BKeyScaleIndex"));
        GameManager.Get().LKeyType = Preferences.GetInt("LKeyType", ControlLayout.KnobOnly);
        Refresh();
        GameManager.Get().DispatchEvent(GameEventType.KEY_SETTINGS_CHANGED);
    }

    public override void Refresh()
    {
        RefreshLType();
        OnSliderUpdated();
        foreach (var key in keySettings)
            key.Refresh();
    }

    public void RefreshLType()
    {
        var isKnobOnly = GameManager.Get().LKeyType == ControlLayout.KnobOnly;
        ControlLayout.StylePad(keySettings[0].GameObject, imgBall, spArrowKey);
        renewalOn.SetActive(isKnobOnly);
        classicOn.SetActive(!isKnobOnly);
    }

    public void OnSliderUpdated()
    {
        GameManager.Get().LKeyScaleIndex = (int)sliderArrowKeyScale.Value;
        GameManager.Get().RKeyScaleIndex = (int)sliderBtnKeyScale.Value;
    }

    public void OnKeyType()
    {
        var game = GameManager.Get();
        game.LKeyType = game.LKeyType == ControlLayout.KnobOnly ? ControlLayout.Classic : ControlLayout.KnobOnly;
        RefreshLType();
    }

    public void OnButtonSetting()
    {
        settingBox.SetActive(btSettingToggle);
        btSettingToggle = !btSettingToggle;
    }

    public void OnReset()
    {
        foreach (var key in keySettings)
            key.ReSetData();
        GameManager.Get().LKeyType = ControlLayout.KnobOnly;
        sliderArrowKeyScale.SetWithoutNotify(0);
        sliderBtnKeyScale.SetWithoutNotify(0);
        Refresh();
    }

    public void OnOK()
    {
        bEdit = true;
        PlayClick();
        foreach (var key in keySettings)
            key.SaveData();
        var game = GameManager.Get();
        Preferences.Set("LKeyScaleIndex", game.LKeyScaleIndex);
        Preferences.Set("BKeyScaleIndex", game.RKeyScaleIndex);
        Preferences.Set("LKeyType", game.LKeyType);
        Preferences.Flush();
        Hide();
        game.DispatchEvent(GameEventType.KEY_SETTINGS_CHANGED);
    }

    /// <summary>
    /// Leaving stores nothing, so it asks first; a player with keys and mouse is asked only about what has changed. Sizes and style stay in
    /// force until they are loaded again.
    /// </summary>
    public void OnCancel()
    {
        if (bEdit)
            return;
        if (Host.Current.Input.UsesTouch || HasChanged)
            Prompts.Confirm(LocalizerUtility.L("SettingCancelCheck"), base.Hide);
        else
            base.Hide();
    }

    /// <summary>Leaves without a question, and nothing has changed.</summary>
    public void Discard()
    {
        LoadData();
        base.Hide();
    }

    public override void Hide()
    {
        if (bEdit)
            base.Hide();
        else
            OnCancel();
    }

    /// <summary>Freezes all controls but the one at that place.</summary>
    public void OnDisableKeyMove(int id)
    {
        foreach (var (i, key) in keySettings.Index())
            if (i != id)
                key.isScrollRect = true;
    }

    public void OnEnableKeyMove()
    {
        foreach (var key in keySettings)
            key.isScrollRect = false;
    }

    public void OnSliderBegin() => OnDisableKeyMove(-1);

    public void OnSliderEnd() => OnEnableKeyMove();

    public void OnSliderEnable(bool isEnable) => sliderArrowKeyScale.Interactable = sliderBtnKeyScale.Interactable = isEnable;

    protected override void OnUpdate() => FollowDevice();

    private void FollowDevice()
    {
        deskControls.SetActive(!Host.Current.Input.UsesTouch);
        touchControls.SetActive(Host.Current.Input.UsesTouch);
    }
}

using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Moves and sizes the on-screen controls of a match, or for who sits at a desk lists the keys, each of which can be chosen anew. Nothing is
/// stored before the player confirms.
/// </summary>
public sealed class Popup_KeySettings : UIPopup_Base
{
    public GameObject deskControls = null!,
        touchControls = null!;

    /// <summary>How to change a key, and what came of it.</summary>
    public Text txtHint = null!;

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

    private (string Text, Key[] Keys) _hint = ("Popup_KeySettings_Keys", []);

    private static KeyChoice Keys => Host.Current.Input.Keys;

    private bool HasChanged =>
        Array.Exists(keySettings, static key => key.HasMoved)
        || (int)sliderArrowKeyScale.Value != Preferences.GetInt("LKeyScaleIndex")
        || (int)sliderBtnKeyScale.Value != Preferences.GetInt("BKeyScaleIndex")
        || GameManager.Get().LKeyType != Preferences.GetInt("LKeyType", ControlLayout.KnobOnly)
        || Keys.Write() != Preferences.GetText("Keys");

    public override void Initialize()
    {
        base.Initialize();
        FollowDevice();
        LoadData();
    }

    /// <summary>Whoever leaves without saving has the old keys back.</summary>
    public override void Release()
    {
        Keys.Read(Preferences.GetText("Keys"));
        base.Release();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.LANGUAGE_CHANGED)
            ShowHint(_hint.Text, _hint.Keys);
    }

    public void LoadData()
    {
        bEdit = false;
        foreach (var key in keySettings)
            key.Initalize();
        sliderArrowKeyScale.SetWithoutNotify(Preferences.GetInt("LKeyScaleIndex"));
        sliderBtnKeyScale.SetWithoutNotify(Preferences.GetInt("BKeyScaleIndex"));
        GameManager.Get().LKeyType = Preferences.GetInt("LKeyType", ControlLayout.KnobOnly);
        Keys.Read(Preferences.GetText("Keys"));
        ShowHint("Popup_KeySettings_Keys");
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

    /// <param name="keys">Those that it names.</param>
    public void ShowHint(string text, params Key[] keys)
    {
        _hint = (text, keys);
        txtHint.Text = LocalizerUtility.L(text, [.. keys.Select(KeyNames.Of)]);
    }

    public void Choose(Key usual, Key pressed)
    {
        var other = Keys.Choose(usual, pressed);
        if (other != usual)
            ShowHint("Popup_KeySettings_Swapped", Keys[other], pressed);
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
        Keys.Reset();
        ShowHint("Popup_KeySettings_Keys");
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
        Preferences.Set("Keys", Keys.Write());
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

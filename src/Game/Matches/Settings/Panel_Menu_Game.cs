using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The game tab: sound, camera, picture and language. Everything takes effect at once.</summary>
public sealed class Panel_Menu_Game : UIPanel_New
{
    /// <summary>The system may take that long to make the window as large as the screen, or small again.</summary>
    private const float SecondsToFullscreen = 1;

    public Slider sliderBGM = null!,
        sliderFX = null!,
        sliderSensitivity = null!;

    /// <summary>Beside them: where they stand, in percent.</summary>
    public Text txtBGM = null!,
        txtFX = null!,
        txtSensitivity = null!;

    public Switch switchFollowCamera = null!,
        switchFriendRequests = null!;

    /// <summary>Only the thumb on a touch screen's pad turns the camera along: at a desk the mouse does.</summary>
    public GameObject optFollowCamera = null!;

    /// <summary>Beside these two switches: what each is set to, in a word.</summary>
    public GameObject btFollowCamerMode = null!,
        btNormalCamerMode = null!,
        btAllowFriendRequests = null!,
        btDisallowFriendRequests = null!;

    public Switch switchFullscreen = null!,
        switchSmoothEdges = null!,
        switchLessMotion = null!;

    /// <summary>The same for the picture.</summary>
    public Text txtFullscreen = null!,
        txtSmoothEdges = null!,
        txtLessMotion = null!;

    public Dropdown dropLanguage = null!;

    private bool _initialized;
    private double _fullscreenDueAt;

    private static bool FollowsWithCamera => MyPlayer.Get()?.isFollowCamearMode != false;
    private static bool AllowsFriendRequests => MyPlayer.Get()?.@public.allowFollows != false;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        SetSlider();
        _initialized = true;
        OnSliderUpdated();
    }

    public override void Refresh()
    {
        SetSlider();
        RefreshFriendRequests();
        ShowCameraMode(FollowsWithCamera);
        FollowDevice();
        ShowPicture();
        var languages = Localizer.Languages.ToList();
        dropLanguage.Options = [.. languages.Select(static language => language.OwnName)];
        dropLanguage.SetWithoutNotify(languages.FindIndex(static language => language.Name == Localizer.Get().GetLanguage()));
    }

    /// <summary>The server's word on it may come when the page is open.</summary>
    public void RefreshFriendRequests() => ShowFriendRequests(AllowsFriendRequests);

    public void SetSlider()
    {
        var game = GameManager.Get();
        sliderBGM.SetWithoutNotify(game.bgmVolume);
        sliderFX.SetWithoutNotify(game.fxVolume);
        sliderSensitivity.SetWithoutNotify(ToHundredths(game.sensitivity));
        ShowNumbers();
    }

    public void OnSliderUpdated()
    {
        if (!_initialized)
            return;
        var game = GameManager.Get();
        game.bgmVolume = sliderBGM.Value;
        game.fxVolume = sliderFX.Value;
        game.sensitivity = ToHundredths(sliderSensitivity.Value);
        ShowNumbers();
    }

    public void OnClickToCameraMode()
    {
        PlayClick();
        if (FollowsWithCamera)
            OnNormalCameraMode();
        else
            OnFollowCameraMode();
    }

    public void OnNormalCameraMode() => SetCameraMode(follows: false);

    public void OnFollowCameraMode() => SetCameraMode(follows: true);

    /// <summary>Asks for the opposite of what the player's record says, which changes only with the server's update.</summary>
    public void OnClickToAllowFriendRequests()
    {
        PlayClick();
        if (AllowsFriendRequests)
            OnDisallowFriendRequests();
        else
            OnAllowFriendRequests();
    }

    public void OnAllowFriendRequests() => SetFriendRequests(allows: true);

    public void OnDisallowFriendRequests() => SetFriendRequests(allows: false);

    public void OnPicture()
    {
        Play_Check();
        var host = Host.Current;
        if (host.Display.IsFullscreen != switchFullscreen.IsOn)
        {
            host.Display.IsFullscreen = switchFullscreen.IsOn;
            _fullscreenDueAt = Time.UnscaledNow + SecondsToFullscreen;
        }
        host.Renderer.SmoothsEdges = switchSmoothEdges.IsOn;
        host.Interface.LessMotion = switchLessMotion.IsOn;
        ShowWords();
    }

    public void OnLanguage(int choice) => GameManager.Get().SetLanguage(Localizer.Languages[choice].Name);

    public void OnClickToMacros()
    {
        PlayClick();
        GameManager.Get().SpawnPopup_Normal<Popup_Menu_Macros>();
    }

    /// <summary>A key changes the window, too.</summary>
    protected override void OnUpdate()
    {
        FollowDevice();
        if (Time.UnscaledNow >= _fullscreenDueAt && switchFullscreen.IsOn != Host.Current.Display.IsFullscreen)
            ShowPicture();
    }

    /// <summary>Cuts off the rest. A value that is cut already stays: 0.53 times 100 is a little less than 53.</summary>
    private static float ToHundredths(float value) => MathF.Round(value * 100) / 100 == value ? value : (int)(value * 100) / 100f;

    private void FollowDevice() => optFollowCamera.SetActive(Host.Current.Input.UsesTouch);

    private void ShowNumbers()
    {
        txtBGM.Text = $"{(int)(sliderBGM.Value * 100)}";
        txtFX.Text = $"{(int)(sliderFX.Value * 100)}";
        txtSensitivity.Text = $"{MathF.Round(ToHundredths(sliderSensitivity.Value) * 100)}";
    }

    private void SetCameraMode(bool follows)
    {
        Preferences.Set(MyPlayer.FollowModeKey, follows.ToString());
        Scene_Game.Get()?.observeCamera.SetFollowMode(follows);
        ShowCameraMode(follows);
    }

    private void SetFriendRequests(bool allows)
    {
        WorldClient.Get().SendPacket(new SetPlayerSettings { allowFollows = allows ? 1 : 0 });
        ShowFriendRequests(allows);
    }

    private void ShowPicture()
    {
        var host = Host.Current;
        switchFullscreen.SetWithoutNotify(host.Display.IsFullscreen);
        switchSmoothEdges.SetWithoutNotify(host.Renderer.SmoothsEdges);
        switchLessMotion.SetWithoutNotify(host.Interface.LessMotion);
        ShowWords();
    }

    private void ShowWords()
    {
        txtFullscreen.Text = WordFor(switchFullscreen);
        txtSmoothEdges.Text = WordFor(switchSmoothEdges);
        txtLessMotion.Text = WordFor(switchLessMotion);

        static string WordFor(Switch option) => LocalizerUtility.L(option.IsOn ? "Popup_Menu_On" : "Popup_Menu_Off");
    }

    private void ShowCameraMode(bool follows)
    {
        switchFollowCamera.SetWithoutNotify(follows);
        btFollowCamerMode.SetActive(follows);
        btNormalCamerMode.SetActive(!follows);
    }

    private void ShowFriendRequests(bool allows)
    {
        switchFriendRequests.SetWithoutNotify(allows);
        btAllowFriendRequests.SetActive(allows);
        btDisallowFriendRequests.SetActive(!allows);
    }
}

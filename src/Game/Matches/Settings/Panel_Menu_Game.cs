using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>How the game sounds, looks and feels. Everything takes effect at once.</summary>
public sealed class Panel_Menu_Game : UIPanel_New
{
    public Slider sliderBGM = null!,
        sliderFX = null!,
        sliderSensitivity = null!;
    public Switch switchFollowCamera = null!,
        switchFriendRequests = null!;
    public Switch switchFullscreen = null!,
        switchSmoothEdges = null!,
        switchLessMotion = null!;
    public Dropdown dropLanguage = null!;

    public override void Refresh()
    {
        var (game, host) = (GameManager.Get(), Host.Current);
        sliderBGM.SetWithoutNotify(game.bgmVolume);
        sliderFX.SetWithoutNotify(game.fxVolume);
        sliderSensitivity.SetWithoutNotify(game.sensitivity);
        switchFollowCamera.SetWithoutNotify(MyPlayer.Get()?.isFollowCamearMode != false);
        switchFriendRequests.SetWithoutNotify(MyPlayer.Get()?.@public.allowFollows != false);
        switchFullscreen.SetWithoutNotify(host.Display.IsFullscreen);
        switchSmoothEdges.SetWithoutNotify(host.Renderer.SmoothsEdges);
        switchLessMotion.SetWithoutNotify(host.Interface.LessMotion);
        var languages = Localizer.Languages.ToList();
        dropLanguage.Options = [.. languages.Select(static language => language.OwnName)];
        dropLanguage.SetWithoutNotify(languages.FindIndex(static language => language.Name == Localizer.Get().GetLanguage()));
    }

    public void OnSliderUpdated()
    {
        var game = GameManager.Get();
        (game.bgmVolume, game.fxVolume) = (sliderBGM.Value, sliderFX.Value);
        game.sensitivity = (int)(sliderSensitivity.Value * 100) / 100f;
    }

    public void OnFollowCamera(bool follows)
    {
        GameManager.Get().Play_Check();
        Preferences.Set("OnFollowMode", follows.ToString());
        if (Scene_Game.Get() is { } match)
            match.observeCamera.SetFollowMode(follows);
    }

    public void OnFriendRequests(bool allows)
    {
        GameManager.Get().Play_Check();
        WorldClient.Get().SendPacket(new SetPlayerSettings { allowFollows = allows ? 1 : 0 });
    }

    public void OnPicture()
    {
        GameManager.Get().Play_Check();
        var host = Host.Current;
        (host.Display.IsFullscreen, host.Renderer.SmoothsEdges, host.Interface.LessMotion) = (
            switchFullscreen.IsOn,
            switchSmoothEdges.IsOn,
            switchLessMotion.IsOn
        );
    }

    public void OnLanguage(int choice)
    {
        Localizer.Get().SetLanguage(Localizer.Languages[choice].Name);
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED); // what code has written is written anew
    }

    public void OnClickToMacros()
    {
        GameManager.Get().PlayClick_Default();
        GameManager.Get().SpawnPopup_Normal<Popup_Menu_Macros>();
    }
}

using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The menus of the lobby: it keeps them up to date and fades them out when somebody wants to see the square.</summary>
[Rectangle]
public sealed class Lobby_Main_Manager : EventBehaviour
{
    private const float FadeSeconds = 0.5f,
        CoverSeconds = 0.18f;

    public CanvasGroup canvasGroup = null!;

    [Wired]
    private Lobby_UserInfo userInfo = null!;

    [Wired]
    private Lobby_LeftMenu leftMenu = null!;

    [Wired]
    private Lobby_RightMenu rightMenu = null!;

    [Wired]
    private Lobby_BottomMenu bottomMenu = null!;

    private Scene_NewLobby scene = null!;
    private int _covers;

    public Lobby_LeftMenu LeftMenu => leftMenu;
    public Lobby_RightMenu RightMenu => rightMenu;
    public Lobby_BottomMenu BottomMenu => bottomMenu;

    /// <summary>Neither the capture view nor an open screen needs the menus away.</summary>
    public bool AreWanted => Scene_NewLobby.showMainOrCapture && !IsCovered;

    private bool IsCovered => _covers > 0 || scene.Cameras_Manager.IsAside;

    public void Initialize(Scene_NewLobby scene)
    {
        this.scene = scene;
        rightMenu.Initialize();
        bottomMenu.Initialize(scene.ChangeUnitHumanOrZombie);
    }

    public void OnClickToMyInfo()
    {
        GameManager.Get().PlayClick_Default();
        Popup_PlayerInfo.Open(MyPlayer.Get()!.id);
    }

    /// <summary>Takes the menus out of the picture at once.</summary>
    public void CanvaseGroup_Off() => canvasGroup.Alpha = 0;

    public void CanvaseGroup_On() => canvasGroup.Alpha = 1;

    public override void Refresh()
    {
        userInfo.Refresh();
        leftMenu.Refresh();
        rightMenu.Refresh();
        bottomMenu.Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        switch (e.type)
        {
            case GameEventType.MY_BADGES_UPDATED:
                leftMenu.Refresh();
                break;
            case GameEventType.MY_PLAYER_UPDATED:
                rightMenu.RefreshMenu_Refresh();
                break;
            case GameEventType.MY_PROFILE_LOGO_UPDATE or GameEventType.MY_PREMIUM_INFO_UPDATED:
                userInfo.Refresh();
                break;
            case GameEventType.LOBBY_INVENTORY_NEW_BADGE:
                bottomMenu.RefreshBadges();
                break;
        }
    }

    /// <summary>Fades the menus to what <see cref="AreWanted"/> says. The avatar's name would show between the parts of a popup, too.</summary>
    public void RefreshCanvasGroupFade(float duration = FadeSeconds)
    {
        RefreshCanvasGroupFade(AreWanted, duration);
        scene.Map_Manager.ShowName(!IsCovered);
    }

    public void RefreshCanvasGroupFade(bool show, float duration) => canvasGroup.FadeTo(show, duration);

    /// <summary>One more popup wants the menus away, or one less.</summary>
    internal void Cover(int change)
    {
        _covers += change;
        RefreshCanvasGroupFade(CoverSeconds);
    }
}

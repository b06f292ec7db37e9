using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// What lies over the world. Each look at it is worked out anew from the room and the player's unit, so it can be done at any time.
public sealed partial class Scene_Game
{
    /// <summary>All but popups and curtains.</summary>
    public GameObject MainUI = null!;

    // Parts that come and go
    public GameObject panelGameUI = null!;
    public GameObject panelObserver = null!;

    /// <summary>The way back for a hider who sits still and looks at others. It takes the place of the words between the arrows.</summary>
    public Button btWatchSelf = null!;

    public Text txtWatching = null!;

    public GameObject panelLeaveRoom = null!;
    public GameObject Menu = null!;
    public Panel_Shortcut panelShortcut = null!;
    public MiniMap miniMap = null!;
    public Ingameguide guide = null!;
    public Panel_Building panelBuilding = null!;

    /// <summary>Hidden in the town.</summary>
    public GameObject[] TownUI = [];

    /// <summary>Hidden once the player builds.</summary>
    public GameObject[] customCreateUI = [];

    // The room, and what its master may do before the match
    public GameObject panelStartGame = null!;
    public Text txtName = null!;
    public Text txtMode = null!;
    public Button btStart = null!;
    public Button btInvite = null!;
    public Button btEditRoom = null!;
    public Button btCommunity = null!;
    public Button btChangeTeam = null!;
    public Button btChangeWeapon = null!;

    /// <summary>Tells everybody else what the room waits for.</summary>
    public GameObject lineWaiting = null!;

    public GameObject panel_chat = null!;

    /// <summary>Nothing lies over the world until the next click.</summary>
    public bool bScreenShotMode { get; private set; }

    private bool canWatchSelf =>
        room is { mode: RoomMode.HIDEANDSEEK, observing: true }
        && myPlayerUnit is { tunit.dead: false }
        && (room.observeUnit != myPlayerUnit || observeCamera.IsFrezeMove);

    /// <summary>The room belongs to the maker of its map, for building and for trying it out.</summary>
    private bool isWorkshop => room is { mode: RoomMode.CUSTOM, troom.playMode: false };

    public override void Refresh()
    {
        if (_room == null || MyPlayer.Get() is not { } player)
            return;
        Host.Current.Renderer.ShowsMenu = room.state == Room.State.IDLE; // nothing is at stake while the room waits for players
        panelShortcut.Refresh();
        if (!bScreenShotMode)
            panelGameUI.SetActive(!room.isDecided && cameraType != CameraType.CUSTOM && !ending.IsOnPodium);
        RefreshHeader(isMaster: room.troom.masterPlayerID == player.id);
        panelRecovery.Refresh(room);
        panelObserver.SetActive(room.observing);
        btWatchSelf.SetActive(canWatchSelf);
        txtWatching.SetActive(!canWatchSelf);
        panelLeaveRoom.SetActive(
            room is { mode: RoomMode.NEW_ESCAPE, isPlaying: true }
                && myPlayerUnit?.tunit is { dead: true, teamTag: Room.TEAM_HUMAN, rescueDelay: < 0 }
        );
        RefreshController();
        RefreshCamera();
        sidePanels.Refresh(room);
        terrain.SetActive(room.mode == RoomMode.CUSTOM);
        panelBuilding.Refresh(room);
        panel_chat.SetActive(!room.isPVEMode && (!isWorkshop || room.isPlaying));
        if (room is { isStoryMode: true, state: Room.State.FINAL_READY })
            HideEvery<Popup_Select>();
        CheckTownUI();
        CheckCustomCreateUI();
        Menu.SetActive(Room.Get() is null or { mode: RoomMode.TOWN or RoomMode.CUSTOM } or { state: < Room.State.PLAYING });
        panelRace.Refresh(room);
        panelTimer.Refresh(room);
    }

    public void CheckTownUI()
    {
        if (room.mode == RoomMode.TOWN)
            Hide(TownUI);
    }

    public void CheckCustomCreateUI()
    {
        if (room.isBuilding)
            Hide(customCreateUI);
    }

    public void ScreenShotMode_On()
    {
        GameManager.Get().PlayClick_Default();
        bScreenShotMode = true;
        MainUI.SetActive(false);
    }

    public void ScreenShotMode_Off()
    {
        bScreenShotMode = false;
        MainUI.SetActive(true);
        Refresh(); // the match went on meanwhile
    }

    void IMatchScene.HandleMyBuffs() => GameManager.Get().GetPopup<Popup_PlayerInfoPVE>()?.Refresh();

    public IMapMarker? AddMarker(MovableUnit unit, Engine.Rendering.Sprite? sprite) =>
        miniMap.Add(unit.Transform, sprite, isGoal: unit.type == UnitType.EVENT);

    /// <summary>For popups that are made anew each time, and so are in no list.</summary>
    public static void HideEvery<T>()
        where T : UIPopup
    {
        foreach (var popup in Host.Current.Objects.FindAll<T>())
            popup.Hide(null);
    }

    private static void Hide(GameObject[] objects)
    {
        foreach (var each in objects)
            each.SetActive(false);
    }

    private void RefreshHeader(bool isMaster)
    {
        var troom = room.troom;
        txtMode.Text = LocalizerUtility.L(room.mode == RoomMode.CLAN_HOME ? "Popup_Clan_House" : $"Mode_{room.mode}");
        txtName.Text = troom.secret == "" ? troom.name : $"{troom.name} [{troom.secret}]";
        txtMode.SetActive(!troom.name.StartsWith(txtMode.Text, StringComparison.Ordinal)); // "Town 1" says it
        var isWaiting = troom.state == Room.State.IDLE;
        btStart.SetActive(isWaiting && isMaster && !isWorkshop); // that has its own button
        lineWaiting.SetActive(isWaiting && !isMaster && !isWorkshop && !room.isPVEMode && troom.masterPlayerID != 0);
        btInvite.SetActive(!room.isPVEMode && room.mode != RoomMode.TUTORIAL); // nobody else plays there
        btEditRoom.SetActive(isWaiting && isMaster);
        btChangeTeam.SetActive(isWaiting && room.mode == RoomMode.TEMPLE && troom.secret != "");
        btChangeWeapon.SetActive(isWaiting && room.isStoryMode);
        panelStartGame.SetActive(!isWorkshop);
    }
}

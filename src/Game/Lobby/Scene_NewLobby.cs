using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>
/// Where a player stands between two matches, in the layout <c>Scene_Lobby</c>. The map manager has the square and the people on it, the
/// camera manager looks at them, the main manager has the menus. The scene itself listens to the servers and keeps the list of rooms fresh.
/// </summary>
public partial class Scene_NewLobby : Scene_LobbyBase
{
    private static readonly HostLocal<List<TRoomStub>> Rooms = new(() => []);
    private static readonly HostLocal<bool> ShowsHuman = new(() => true),
        ShowsMain = new(() => true),
        showNotice = new();

    [Wired]
    private Lobby_Main_Manager main_Manager = null!;

    [Wired]
    private Lobby_Map_Manager map_Manager = null!;

    [Wired]
    private Lobby_Camera_Manager camera_Manager = null!;

    /// <summary>The rooms of the edge server, as it last listed them.</summary>
    public static List<TRoomStub> rooms
    {
        get => Rooms.Value;
        private set => Rooms.Value = value;
    }

    /// <summary>The avatar is the player as a person, not as a zombie.</summary>
    public static bool showHumanOrZombie
    {
        get => ShowsHuman.Value;
        private set => ShowsHuman.Value = value;
    }

    /// <summary>The menus show, not what one takes pictures with.</summary>
    public static bool showMainOrCapture
    {
        get => ShowsMain.Value;
        private set => ShowsMain.Value = value;
    }

    /// <summary>None while another scene runs.</summary>
    public static Scene_NewLobby? instance => GameManager.Get().scene.OrNull() as Scene_NewLobby;

    public Lobby_Main_Manager Main_Manager => main_Manager;
    public Lobby_Map_Manager Map_Manager => map_Manager;
    public Lobby_Camera_Manager Cameras_Manager => camera_Manager;

    private static bool IsAnyPopupOpen => GameManager.Get().isPopupOpening || Host.Current.Objects.FindFirst<UIPopup>() != null;

    /// <summary>Tells the screens that show rooms to read <see cref="rooms"/> again.</summary>
    public static void RefreshRooms() => GameManager.Get().DispatchEvent(GameEventType.LOBBY_REFRESH_ROOMS);

    public override void Refresh()
    {
        if (MyPlayer.Get() == null)
            return;
        main_Manager.Refresh();
        map_Manager.Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        var game = GameManager.Get();
        switch (e.type)
        {
            case GameEventType.SOCKET_GOT_PACKET when !gatheringPackets && e.args[0] is Packet packet:
                HandlePacket(packet);
                break;
            case GameEventType.MY_PLAYER_UPDATED:
            case GameEventType.MY_ACHIEVEMENT_UPDATED or GameEventType.TAB_SHOP_ITEM_RESET or GameEventType.CHANGE_DAY:
            case GameEventType.MY_PREMIUM_INFO_UPDATED:
                Refresh();
                break;
            case GameEventType.SHOW_SHOP when e.args[0] is int tab:
                main_Manager.BottomMenu.OnClickToShop_Tab(tab);
                break;
            case GameEventType.EDGE_LATENCY_UPDATED:
                RefreshRooms();
                break;
        }
    }

    /// <returns>False when it only closed a popup, or the emotions.</returns>
    public override bool OnBackPressed()
    {
        if (base.OnBackPressed())
            return false;
        if (map_Manager.emotions.IsActiveAndEnabled)
        {
            map_Manager.emotions.OnClickToHide();
            return false;
        }
        if (showMainOrCapture)
            ExitGame();
        else
            ChangeMainOrCapture(true);
        return true;
    }

    /// <summary>Shows the player's zombie instead of the person, or the other way round.</summary>
    public void ChangeUnitHumanOrZombie()
    {
        showHumanOrZombie = !showHumanOrZombie;
        map_Manager.RefreshUnitAndAccessory();
    }

    public void ShowUnit(bool isHuman)
    {
        if (showHumanOrZombie == isHuman)
            return;
        ChangeUnitHumanOrZombie();
        main_Manager.BottomMenu.RefreshUnitName();
    }

    /// <summary>Changes between the menus and what one takes pictures with.</summary>
    public void ChangeMainOrCapture(bool showMain)
    {
        showMainOrCapture = showMain;
        main_Manager.RefreshCanvasGroupFade();
        map_Manager.RefreshCanvasGroupFade();
        camera_Manager.OnCapture(!showMain);
    }

    public void PlayEmotion(int emotionID) => map_Manager.PlayEmotion(emotionID);

    protected override void OnCreate()
    {
        base.OnCreate();
        InitShowData();
        InitManager();
        JoinLastRoom();
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (!Welcome())
            return;
        if (map_Manager.IsLoading)
            GatherPackets(); // the start let through what the last scene had left
        ShowPromotionNotices();
        StartPopupCheck();
        JoinLastRoom();
        GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    /// <summary>Return takes the yellow button, as in every dialog.</summary>
    protected override void OnReturnPressed()
    {
        if (main_Manager.AreWanted && !map_Manager.IsLoading && !IsAnyPopupOpen)
            main_Manager.BottomMenu.OnClickToPlayGame();
    }

    protected override void TakeRooms(List<TRoomStub> list)
    {
        rooms = list;
        RefreshRooms();
    }

    private static void InitShowData()
    {
        showHumanOrZombie = showMainOrCapture = true;
        Panel_Inventory_Dye.selectedItemID = null; // the player may have left in the middle of it
        Panel_Inventory_Dye.dyePreviewColor = null;
    }

    private void InitManager()
    {
        main_Manager.Initialize(this);
        map_Manager.Initialize(this);
        camera_Manager.Initialize(this, map_Manager.CameraDrag);
    }

    private void HandlePacket(Packet packet)
    {
        if (packet.type == Packet.Type.UpgradeItemResult)
            main_Manager.BottomMenu.RefreshInventory();
    }

    /// <summary>One thing at a time: a question about the game, or the news and the tour.</summary>
    private void ShowPromotionNotices()
    {
        if (AskForRating())
            return;
        if (!showNotice.Value)
        {
            showNotice.Value = true;
            OnNotice();
        }
        if (Popup_LobbyTutorial.IsWanted && GameManager.Get().GetPopupNew<Popup_LobbyTutorial>() == null)
            GameManager.Get().SpawnPopup_System<Popup_LobbyTutorial>();
    }

    /// <summary>Opens what the player chose to see after the last match.</summary>
    private void StartPopupCheck()
    {
        var asked = GameManager.Get().lobbyStartVoidPopup;
        foreach (var popup in asked.ToArray())
            switch (popup)
            {
                case GameManager.PopupIndex.Inventory:
                    main_Manager.BottomMenu.OnClickToInventory();
                    break;
                case GameManager.PopupIndex.Shop:
                    main_Manager.BottomMenu.OnClickToShop();
                    break;
                case GameManager.PopupIndex.Trait:
                    main_Manager.BottomMenu.OnClickToTraitsUpgrade();
                    break;
            }
        asked.Clear();
    }
}

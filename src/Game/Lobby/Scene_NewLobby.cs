using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>
/// Where a player stands between two matches. The map manager has the square and the people on it, the camera manager looks at them, the
/// main manager has the menus. The scene itself listens to the servers and keeps the list of rooms fresh.
/// </summary>
public partial class Scene_NewLobby : Scene_Base
{
    private const float SecondsBetweenRoomLists = 3;

    private static readonly HostLocal<List<TRoomStub>> Rooms = new(() => []);
    private static readonly HostLocal<bool> ShowsHuman = new(() => true),
        ShowsMain = new(() => true);

    [Wired]
    private Lobby_Main_Manager main_Manager = null!;

    [Wired]
    private Lobby_Map_Manager map_Manager = null!;

    [Wired]
    private Lobby_Camera_Manager camera_Manager = null!;

    /// <summary>Popups go here, above the menus, and those of the system above them.</summary>
    public RectTransform popupLayer = null!,
        systemLayer = null!;

    /// <summary>The line that was said last.</summary>
    public Panel_LobbyChat chat = null!;

    private float _untilRoomList;

    /// <summary>The rooms of the edge server, as it last listed them.</summary>
    public static List<TRoomStub> rooms
    {
        get => Rooms.Value;
        private set => Rooms.Value = value;
    }

    /// <summary>The avatar is the player's person, not his zombie.</summary>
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

    protected override void OnCreate()
    {
        (PopupRoot, SystemRoot) = (popupLayer, systemLayer);
        base.OnCreate();
        showHumanOrZombie = showMainOrCapture = true;
        map_Manager.Initialize(this);
    }

    public override void Refresh()
    {
        if (MyPlayer.Get() == null)
            return;
        main_Manager.Refresh();
        map_Manager.Refresh();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        _untilRoomList -= Time.Delta;
        if (_untilRoomList >= 0)
            return;
        _untilRoomList = SecondsBetweenRoomLists;
        if (EdgeClient.Get().connected)
            EdgeClient.Get().SendPacket(new GetRooms());
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        switch (e.type)
        {
            case GameEventType.SOCKET_GOT_PACKET when !gatheringPackets && e.args[0] is Packet packet:
                HandlePacket(packet);
                break;
            case GameEventType.MY_PLAYER_UPDATED:
                Refresh();
                main_Manager.BottomMenu.RefreshClanPlayerUpdate(MyPlayer.Get()?.@public.clanID ?? 0);
                break;
            case GameEventType.MY_CLAN_UPDATED:
                main_Manager.BottomMenu.RefreshClanUpdate();
                break;
            case GameEventType.MY_ACHIEVEMENT_UPDATED or GameEventType.TAB_SHOP_ITEM_RESET or GameEventType.CHANGE_DAY:
                Refresh();
                break;
            case GameEventType.SHOW_SHOP when e.args[0] is int tab:
                main_Manager.BottomMenu.OnClickToShop_Tab(tab);
                break;
            case GameEventType.TRY_LOGIN_EDGE:
                LoginEdge(withLoading: true); // the edge server reads the player only at a login
                break;
            case GameEventType.EDGE_LOGINED:
                EdgeClient.Get().SendPacket(new JoinLastRoom());
                _untilRoomList = 0;
                SetRooms([]);
                break;
        }
    }

    /// <summary>Shows the player's zombie instead of the person, or the other way round.</summary>
    public void ChangeUnitHumanOrZombie()
    {
        showHumanOrZombie = !showHumanOrZombie;
        map_Manager.Refresh();
    }

    public void ShowUnit(bool isHuman)
    {
        if (showHumanOrZombie != isHuman)
            ChangeUnitHumanOrZombie();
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

    /// <summary>Lets the player move to another edge server, with other rooms and another chat.</summary>
    public void OnSelectChannel()
    {
        var servers = GameManager.Get().loginResult?.edgeServers ?? [];
        GameManager
            .Get()
            .ShowPopup<Popup_SelectChannel>()
            .Initialize(servers.ConvertAll(static server => server.name), cancelable: true, choice =>
            {
                if (choice < 0)
                    return;
                ChooseServer(servers[choice].id);
                ConnectEdge(servers[choice].id);
            });
    }

    private void HandlePacket(Packet packet)
    {
        if (packet.type == Packet.Type.GetRoomsResult && packet.Get<GetRooms.Result>() is { } list)
            SetRooms(list.rooms);
        else if (packet.type == Packet.Type.ClanDonateHistory && packet.Get<ClanDonateHistory>() is { } history)
            main_Manager.BottomMenu.RefreshClanDonate(history);
    }

    internal static void SetRooms(List<TRoomStub> list)
    {
        rooms = list;
        GameManager.Get().DispatchEvent(GameEventType.LOBBY_REFRESH_ROOMS);
    }
}

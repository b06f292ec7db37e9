using Hubbub.Engine.Services;

namespace Hubbub.Game.Lobby;

/// <summary>What both lobbies do: keep the list of rooms fresh, greet the player, and offer other channels and the way out.</summary>
public abstract class Scene_LobbyBase : Scene_Base
{
    private const float SecondsBetweenRoomLists = 3,
        AtOnce = -1;

    /// <summary>Who clicks a row sooner than that after it has changed was aiming at the room before.</summary>
    private const float SecondsToNotice = 0.5f;

    /// <summary>Who has played so often may have an opinion.</summary>
    private const int MatchesBeforeRating = 3;

    /// <summary>Popups go here, above the menus, and those of the system above them.</summary>
    public RectTransform popupLayer = null!,
        systemLayer = null!;

    private float roomUpdateTimer = AtOnce;
    private List<TRoomStub> _rooms = [];
    private HashSet<long> _moved = [];
    private double _movedAt;

    public override bool isMenu => true;

    public void RequestUpdate()
    {
        if (EdgeClient.Get().connected)
            EdgeClient.Get().SendPacket(new GetRooms());
    }

    public void OnNotice()
    {
        if (GameManager.Get().GetPopupNew<Popup_Notice>() == null)
            GameManager.Get().SpawnPopup_Normal<Popup_Notice>();
    }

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

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        switch (e.type)
        {
            case GameEventType.SOCKET_GOT_PACKET when !gatheringPackets && e.args[0] is Packet packet:
                if (packet.type == Packet.Type.GetRoomsResult && packet.Get<GetRooms.Result>() is { } list)
                {
                    NoteMoves(list.rooms);
                    TakeRooms(list.rooms);
                }
                else if (packet.type == Packet.Type.SayMegaphone)
                    Panel_LobbyChat.instance?.HandleEvent(e);
                break;
            case GameEventType.TRY_LOGIN_EDGE or GameEventType.LANGUAGE_CHANGED:
                LoginEdge(withLoading: true); // the edge server reads the player only at a login
                break;
            case GameEventType.EDGE_LOGINED:
                JoinLastRoom();
                roomUpdateTimer = AtOnce;
                TakeRooms([]);
                break;
        }
    }

    /// <summary>Others have closed their rooms, and this one has only now taken the row of another.</summary>
    public bool HasJustMoved(TRoomStub room) => _moved.Contains(room.id) && Time.UnscaledNow < _movedAt + SecondsToNotice;

    /// <summary>The edge server has listed its rooms, or is another one now.</summary>
    protected abstract void TakeRooms(List<TRoomStub> list);

    protected override void OnCreate()
    {
        PopupRoot = popupLayer;
        SystemRoot = systemLayer;
        base.OnCreate();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        roomUpdateTimer -= Time.Delta;
        if (roomUpdateTimer >= 0)
            return;
        roomUpdateTimer = SecondsBetweenRoomLists;
        RequestUpdate();
    }

    private void NoteMoves(List<TRoomStub> list)
    {
        _moved = [.. list.Where((room, row) => row < _rooms.Count && _rooms[row].id != room.id).Select(static room => room.id)];
        _movedAt = Time.UnscaledNow;
        _rooms = list;
    }

    /// <summary>A player who was thrown out of a match goes on there.</summary>
    protected static void JoinLastRoom()
    {
        if (EdgeClient.Get().connected)
            EdgeClient.Get().SendPacket(new JoinLastRoom());
    }

    /// <returns>False when the world is out of reach: the player is on the way back to the start then.</returns>
    protected bool Welcome()
    {
        if (!WorldClient.Get().connected)
        {
            GoScene(Scenes.Login);
            return false;
        }
        PlatformManager.ShowPromotion("lobby");
        PlatformManager.ShowAD(false);
        PlayMusic("bgm");
        ChatManager.Get().RequestChatList(null, null);
        return true;
    }

    /// <summary>Asks for a rating, once for each installation and only where there is a store, and says whether it did.</summary>
    protected static bool AskForRating()
    {
        var hasPlayedALot = Preferences.GetInt(Constants.Key.PLAY_COUNTER) >= MatchesBeforeRating;
        if (!hasPlayedALot || Preferences.GetInt(Constants.Key.SHOW_RATE_APP_ALERT) != 0 || !Links.Has("MarketURL_Android"))
            return false;
        Preferences.Set(Constants.Key.SHOW_RATE_APP_ALERT, 1);
        Preferences.Flush();
        Prompts.Confirm(LocalizerUtility.L("Alert_RateApp"), static () => PlatformManager.OpenURL(PlatformManager.GetMarketURL()));
        return true;
    }

    protected static void ExitGame()
    {
        GameManager.Get().Play_Open();
        Prompts.ConfirmForGood(LocalizerUtility.L("AlertExitGame"), static () => Host.Current.Quit());
    }
}

using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// The way into a room. Whichever request led there, the edge server answers with a JoinRoom.Result.
public sealed partial class GameManager
{
    private readonly Deadline _joinLimit = new();

    /// <summary>None outside a room.</summary>
    public Room? room { get; private set; }

    public static string MapFailedText => LocalizerUtility.L("Failed to download map.");

    /// <param name="id">A room, or a number that asks for any room of a kind; see <see cref="Constants.QUICK_JOIN_ROOM_ID"/>.</param>
    public void JoinRoom(long id, string secret = "", long customMapID = 0, string name = "") =>
        AskForRoom(
            new JoinRoom
            {
                id = id,
                secret = secret,
                customMapID = customMapID,
                name = name,
            }
        );

    /// <summary>Joins a room of a list. Before the first match of a mode the player reads how it goes.</summary>
    public void JoinRoom(TRoomStub troomStub, string secret)
    {
        var helpKey = $"ModeHelp_{troomStub.mode}";
        var mode = LocalizerUtility.L($"Mode_{troomStub.mode}");
        if (Preferences.GetInt(helpKey) == 0 && LocalizerUtility.LRaw(helpKey, null) is { } help)
        {
            var alert = SpawnPopup_Alert(Popup_Alert.Type.YES_NO, $"<{mode}>\n{help}", answer =>
            {
                if (answer != 1)
                    return;
                Preferences.Set(helpKey, 1);
                Preferences.Flush();
                JoinRoom(troomStub, secret);
            });
            alert.ShowQuestion(LocalizerUtility.L("Alert_JoinRoom_Question"));
            return;
        }
        ShowLoading_F();
        var lobby = scene;
        LoadMap(troomStub.mapID, isThere =>
        {
            if (scene != lobby)
                return; // the player went elsewhere meanwhile, as after a lost connection
            HideLoading();
            if (isThere)
                JoinRoom(troomStub.id, secret);
            else
                SpawnPopup_Alert(Popup_Alert.Type.OK, $"{MapFailedText}\n{LocalizerUtility.L("Please check your storage.")}");
        });
    }

    public void CreateRoom(string name, int mode, string secret, int levelLimit, long customMapID, bool playMode)
    {
        AskForRoom(
            new CreateRoom
            {
                name = name,
                mode = mode,
                secret = secret,
                levelLimit = levelLimit,
                customMapID = customMapID,
                playMode = playMode,
            }
        );
        PlatformManager.Get().LogEvent("create", $"mode_{mode}", "", 0);
    }

    /// <summary>The server has answered a join, one way or the other.</summary>
    public void EndJoin()
    {
        _joinLimit.Stop();
        HideLoading();
    }

    public void HandleJoinedRoom(JoinRoom.Result l)
    {
        var troom = l.room!;
        Log.Info($"Joined room {troom.id}: mode {troom.mode}, map {troom.mapID}");
        room?.Destroy();
        var joined = room = new Room(troom, new TRoomConfig(), l.me);
        ShowLoading_F();
        scene?.GatherPackets(); // what the room says from now on is for those who will stand in it
        LoadMap(troom.mapID, isThere => Enter(joined, isThere));
        if (troom.mapID != 0)
            DispatchEvent(GameEventType.MY_ROOM_JOINED);
        DispatchEvent(GameEventType.MY_ROOM_UPDATED);
    }

    public void DestroyRoom()
    {
        if (room != null)
            Log.Info($"Left room {room.id}");
        room?.Destroy();
        room = null;
        DispatchEvent(GameEventType.MY_ROOM_LEFT);
        DispatchEvent(GameEventType.MY_ROOM_UPDATED);
    }

    private void AskForRoom(Message request)
    {
        ShowLoading_F();
        EdgeClient.Get().SendPacket(request);
        if (EdgeClient.Get().connected)
            _joinLimit.Start(GiveUpJoin);
        else
            GiveUpJoin();
    }

    private void GiveUpJoin()
    {
        EndJoin();
        scene.OrNull()?.HandleJoinRoomResult(roomID: 0, StatusCode.FAILED, message: "");
    }

    private void Enter(Room joined, bool isMapThere)
    {
        if (room != joined)
        {
            if (room == null)
                scene?.ProcessGatheredPackets(); // left meanwhile; a newer room would hold them for itself
            return;
        }
        if (myGame != null)
        {
            HideLoading();
            scene?.ProcessGatheredPackets(); // a player-made game is played where it was started
            return;
        }
        if (isMapThere)
        {
            scene?.GoScene(Scenes.Game, forced: true); // from one room into another it is the same scene
            return;
        }
        HideLoading();
        var isStartUp = Host.Current.Scenes.IsLoaded(Scenes.Login);
        joined.LeaveRoom(returnToLobby: isStartUp, forced: false);
        if (!isStartUp) // the way out of a match would take the alert along
            AlertThen(MapFailedText, () => joined.LeaveRoom(returnToLobby: true, forced: true));
        scene?.ProcessGatheredPackets();
    }

    /// <summary>Fetches what a map needs, with progress on the curtain. Map 0 needs nothing.</summary>
    private void LoadMap(int mapID, Action<bool> done)
    {
        if (mapID == 0)
            done(true);
        else if (ResourceMap.Get(mapID) is not { } map)
            done(false);
        else
            AssetBundleManager.Get().DownloadAndLoad("Map_" + map.fileName, (isThere, _, _) => done(isThere), SetLoadingProgress);
    }
}

namespace Hubbub.Game.Matches;

/// <summary>
/// The room that the player has joined: its record, how far its match is, and what the player is and carries in it. It lives from the join
/// until the player leaves, over all scenes between; the scene of the match feeds it with events and time.
/// </summary>
public sealed partial class Room : IMatchRoom, IJoinedRoom
{
    public const int TEAM_HUMAN = 1,
        TEAM_ZOMBIE = 2;

    private readonly HashSet<long> _chatBlocks;

    private bool _isDestroyed;

    /// <summary>It was being played when the player came in, as after a lost connection.</summary>
    private bool _isInterrupted;

    public Room(TRoom troom, TRoomConfig troomConfig, TPlayer? me)
    {
        this.troom = Cut(troom);
        this.troomConfig = troomConfig;
        id = troom.id;
        mode = troom.mode;
        timer = troom.stateTimer;
        mode_createdAt = troom.mode_createAt;
        Merge(me ?? new TPlayer());
        var former = Get() is { } joined && joined.id == id ? joined : null; // the connection was lost meanwhile
        _formerView = former != null ? View.Of(Scene_Game.Get()) : null;
        _chatBlocks = former?._chatBlocks ?? [];
        hasPlayed = former?.hasPlayed == true;
        // The manager hears of later states only. It comes first because a room that is joined at its end shows the manager's columns.
        modeManager = ModeManagerBase.For(this);
        state = troom.state;
        _isInterrupted = isPlaying;
        EnterState();
        RefreshObserving();
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_INITIALIZED);
        GameManager.Get().DispatchEvent(GameEventType.MY_ROOM_PLAYER_UPDATED);
    }

    /// <summary>As the server last told it.</summary>
    public TRoom troom { get; private set; }

    public TRoomConfig troomConfig { get; }

    public long id { get; }

    /// <summary>The field that the match is played in; none until it came.</summary>
    public TField? tfield { get; set; }

    /// <summary>A number of <see cref="RoomMode"/>.</summary>
    public int mode { get; }

    /// <summary>A map that a player made is played as the mode that it was made for.</summary>
    public int playedMode => mode == RoomMode.CUSTOM ? troom.customMapMode : mode;

    public bool isStoryEasyMode => RoomMode.isStoryEasyMode(mode);
    public bool isStoryHardMode => isStoryMode && !isStoryEasyMode;
    public bool isStoryMode => RoomMode.isStoryMode(mode);
    public bool isPVEMode => RoomMode.isPVEMode(mode);
    public bool isPVENormalMode => isPVEMode && mode < RoomMode.PVE_HARD_BASE;
    public bool isPVEHardMode => isPVEMode && mode >= RoomMode.PVE_HARD_BASE;
    public bool isJumpMode => mode == RoomMode.JUMP;

    /// <summary>Whatever moves in step for all players counts from here, in seconds since 1970.</summary>
    public double mode_createdAt { get; }

    /// <summary>What the mode does its own way.</summary>
    public ModeManagerBase modeManager { get; }

    IHPDisplay IMatchRoom.modeManager => modeManager;

    /// <summary>None outside a room.</summary>
    public static Room? Get() => GameManager.Get().room;

    public TPlayer? GetTPlayerByID(long playerID)
    {
        foreach (var player in troom.players)
            if (playerID > 0 && player.id == playerID)
                return player;
        return null;
    }

    public int GetWeaponDataID(long playerID) => GetTPlayerByID(playerID)?.game?.storyWeaponDataID ?? 0;

    public int GetWeaponLevel(long playerID) => GetTPlayerByID(playerID)?.game?.storyWeaponLevel ?? 0;

    public bool IsBlockedChat(long playerID) => playerID > 0 && _chatBlocks.Contains(playerID);

    public void AddBlockChat(long playerID, bool enable)
    {
        if (enable)
            _chatBlocks.Add(playerID);
        else
            _chatBlocks.Remove(playerID);
    }

    /// <param name="forced">The server knows already, or will not answer.</param>
    public void LeaveRoom(bool returnToLobby, bool forced)
    {
        FriendManager.Get().SaveRecommendFriendsInRoom();
        if (forced || !EdgeClient.Get().connected)
            Leave(returnToLobby);
        else
            EdgeClient.Get().SendPacket(new LeaveRoom(), _ => Leave(returnToLobby), withLoading: true);
    }

    void IMatchRoom.HandleLocation(long playerID, string key) => (modeManager as ModeManagerJump)?.SetUnitLocationKey(playerID, key);

    /// <summary>The player is out of it.</summary>
    public void Destroy()
    {
        if (!_isDestroyed)
            modeManager.Destroy();
        _isDestroyed = true;
    }

    /// <summary>The offer to come back may overtake the scene of the match, so every scene passes it on.</summary>
    public static void HandleUnitDead(ShowUnitDead offer) => Popup_Dead.Handle(offer);

    public void HandleApplicationPause(bool paused) => modeManager.OnPause(paused);

    private void Leave(bool returnToLobby)
    {
        if (Get() is { } joined && joined.id != id)
            return; // another one was joined while the server thought about it
        GameManager.Get().DestroyRoom();
        if (returnToLobby)
            GameManager.Get().scene.OrNull()?.GoScene(Scenes.Lobby);
    }
}

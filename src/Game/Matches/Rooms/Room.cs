namespace Hubbub.Game.Matches;

/// <summary>
/// The room that the player has joined: its record, how far its match is, and what he is and carries in it. It lives from the join until
/// the player leaves, over all scenes between; the scene of the match feeds it with events and time.
/// </summary>
public sealed partial class Room : IMatchRoom, IJoinedRoom
{
    public const int TEAM_HUMAN = 1,
        TEAM_ZOMBIE = 2;

    private readonly HashSet<long> _chatBlocks = [];

    public Room(TRoom troom, TPlayer? me)
    {
        (this.troom, id, mode, timer, mode_createdAt) = (troom, troom.id, troom.mode, troom.stateTimer, troom.mode_createAt);
        _traits = TraitLine.All.FirstOrDefault(line => line.Mode == mode);
        Take(me ?? new TPlayer());
        HandleStateChanged(troom.state);
        modeManager = ModeManagerBase.For(this);
        RefreshObserving();
    }

    /// <summary>As the server last told it.</summary>
    public TRoom troom { get; private set; }

    public long id { get; }

    /// <summary>The field that the match is played in; none until it came.</summary>
    public TField? tfield { get; set; }

    /// <summary>A number of <see cref="RoomMode"/>.</summary>
    public int mode { get; }

    public bool isStoryEasyMode => RoomMode.isStoryEasyMode(mode);
    public bool isStoryMode => RoomMode.isStoryMode(mode);
    public bool isPVEMode => RoomMode.isPVEMode(mode);
    public bool isJumpMode => mode == RoomMode.JUMP;

    /// <summary>Whatever moves in step for all players counts from here, in seconds since 1970.</summary>
    public double mode_createdAt { get; }

    /// <summary>What the mode does its own way.</summary>
    public ModeManagerBase modeManager { get; }

    IHPDisplay IMatchRoom.modeManager => modeManager;

    /// <summary>None outside a room.</summary>
    public static Room? Get() => GameManager.Get().room;

    public TPlayer? GetTPlayerByID(long playerID) => playerID < 1 ? null : troom.players.Find(player => player.id == playerID);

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
        if (forced || !EdgeClient.Get().connected)
            Leave(returnToLobby);
        else
            EdgeClient.Get().SendPacket(new LeaveRoom(), _ => Leave(returnToLobby), withLoading: true);
    }

    void IMatchRoom.HandleLocation(long playerID, string key) => (modeManager as ModeManagerJump)?.SetUnitLocationKey(playerID, key);

    /// <summary>The player is out of it.</summary>
    public void Destroy() => modeManager.Destroy();

    /// <summary>The offer to come back may overtake the scene of the match, so every scene passes it on.</summary>
    public static void HandleUnitDead(ShowUnitDead offer) => Popup_Dead.Handle(offer);

    public void HandleApplicationPause(bool paused) => modeManager.OnPause(paused);

    private void Leave(bool returnToLobby)
    {
        if (Get() != this)
            return; // another one was joined while the server thought about it
        FriendManager.Get().SaveRecommendFriendsInRoom();
        GameManager.Get().DestroyRoom();
        if (returnToLobby)
            GameManager.Get().scene.OrNull()?.GoScene(Scenes.Lobby);
    }
}

namespace Hubbub.Game.Session;

// Asking the servers. The player reads why something was refused; a callback runs only after a success.
public sealed partial class FriendManager
{
    /// <summary>So long a friend has to answer before the next invitation.</summary>
    private const double SecondsBetweenInvitations = 5;

    private readonly Dictionary<long, double> _invitedAt = [];

    /// <summary>The server has not answered yet, so a second click counts for nothing.</summary>
    private readonly HashSet<long> _inviting = [],
        _removing = [];

    /// <param name="clearUnread">The player sees who asked, so that is no news any more.</param>
    public void GetFriends(Action? callback = null, GameObject? loading = null, bool clearUnread = false) =>
        WorldClient
            .Get()
            .Ask<GetFriends.Result>(
                new GetFriends { clearUnread = clearUnread },
                result =>
                {
                    Take(result);
                    callback?.Invoke();
                },
                loading: loading
            );

    /// <summary>Finds players who are not friends yet by a part of their name.</summary>
    public void SearchPlayers(string keyword, Action<List<TPlayer>> callback, GameObject? loading) =>
        WorldClient
            .Get()
            .Ask<SearchPlayer.Result>(
                new SearchPlayer { keyword = keyword },
                result => callback(result.players.FindAll(player => !IsFriend(player.id))),
                loading: loading,
                onReply: Prompts.TellIfSilentIn(loading)
            );

    /// <summary>Sends a friend request, or accepts one. A waiting object brings the loading overlay, too.</summary>
    public void AddFriend(long playerID, Action? callback = null, GameObject? loading = null, bool withLoading = false) =>
        SendAddFriend(playerID, callback, loading, withLoading || loading != null);

    /// <summary>The same, once the player is sure.</summary>
    public void AddFriend(TPlayer tplayer, Action? callback, GameObject? loading) =>
        Confirm("AlertAddFriend", tplayer, () => AddFriend(tplayer.id, callback, loading));

    /// <summary>Accepts a request once the player is sure, never with the loading overlay.</summary>
    public void AllowFriend(TPlayer tplayer, Action? callback, GameObject? loading) =>
        Confirm("AlertAddFriend", tplayer, () => SendAddFriend(tplayer.id, callback, loading, withLoading: false));

    /// <summary>Asks another player, and tells this one whether they are friends now or the other has yet to say yes.</summary>
    public void AddFriendAndTell(long playerID, GameObject? loading = null, bool withLoading = false) =>
        AddFriend(
            playerID,
            () =>
            {
                if (followerIDs.Contains(playerID))
                    GameManager.Get().ShowToast(LocalizerUtility.L("Popup_GlobalChats_FriendAccepted"));
                else
                    GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_GlobalChats_FriendRequested"));
            },
            loading,
            withLoading
        );

    /// <summary>Ends a friendship, if the player is sure. What is only asked for is refused or taken back at once.</summary>
    public void RemoveFriend(TPlayer tplayer, Action? callback, GameObject? loading)
    {
        if (IsFriend(tplayer.id))
            Confirm("AlertRemoveFriend", tplayer, Remove);
        else
            Remove();

        void Remove()
        {
            if (!_removing.Add(tplayer.id))
                return;
            WorldClient
                .Get()
                .Ask<RemoveFriend.Result>(
                    new RemoveFriend { playerID = tplayer.id },
                    _ => GetFriends(callback, loading),
                    loading: loading,
                    onReply: Prompts.TellIfSilentIn(loading),
                    onEnd: () => _removing.Remove(tplayer.id)
                );
        }
    }

    public bool WasJustInvited(long id) => _invitedAt.TryGetValue(id, out var at) && Time.UnscaledNow - at < SecondsBetweenInvitations;

    /// <summary>Asks somebody into the player's room.</summary>
    public void InviteFriend(TPlayer target, Action? callback, GameObject? loading)
    {
        if (JoinedRoom.Current is not { } room)
            return;
        if (room.mode == RoomMode.CLAN_HOME && target.@public?.clanID != MyPlayer.Get()?.@public.clanID)
        {
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Alert_NotSameClan"));
            return;
        }
        if (!_inviting.Add(target.id))
            return;
        WorldClient
            .Get()
            .Ask<InviteFriend.Result>(
                new InviteFriend
                {
                    playerID = target.id,
                    serverID = GameManager.Get().loginEdgeResult?.serverID ?? 0,
                    roomID = room.id,
                    roomSecret = room.troom.secret,
                },
                _ =>
                {
                    _invitedAt[target.id] = Time.UnscaledNow;
                    GameManager.Get().ShowToast(LocalizerUtility.L("Popup_Invate_Sent"));
                    callback?.Invoke();
                },
                withLoading: loading == null,
                loading,
                Judge.Quiet,
                onReply: loading == null ? null : Prompts.TellIfSilentIn(loading),
                onRefusal: static result => GameManager.Get().HandleCommonStatus(result),
                onEnd: () => _inviting.Remove(target.id)
            );
    }

    /// <summary>Into the room where a friend plays, perhaps on another edge server.</summary>
    public void FollowFriend(TPlayer target) =>
        WorldClient
            .Get()
            .Ask<FollowFriend.Result>(
                new FollowFriend { playerID = target.id },
                found => GameManager.Get().scene?.GoToEdge(found.serverID, () => FollowIntoRoom(target)),
                withLoading: true
            );

    /// <param name="targetID">-1 for all.</param>
    public void ClearUnreadFriends(long targetID, Action? callback, GameObject? loading) =>
        WorldClient
            .Get()
            .Ask<ClearUnreadFriend.Result>(
                new ClearUnreadFriend { allClear = targetID == -1, targetID = targetID },
                _ =>
                {
                    unreadIDs.RemoveWhere(id => targetID == -1 || id == targetID);
                    UpdateBadgeNewFriends(unreadIDs.Count > 0);
                    callback?.Invoke();
                },
                loading: loading,
                judge: Judge.Quiet
            );

    private void SendAddFriend(long playerID, Action? callback, GameObject? loading, bool withLoading) =>
        WorldClient
            .Get()
            .Ask<AddFriend.Result>(
                new AddFriend { playerID = playerID },
                _ => GetFriends(callback, loading),
                withLoading,
                loading,
                onReply: withLoading ? null : Prompts.TellIfSilentIn(loading)
            );

    private static void FollowIntoRoom(TPlayer target) =>
        EdgeClient
            .Get()
            .Ask<FollowFriend.Result>(new FollowFriend { playerID = target.id }, HandleFollowed, withLoading: true, judge: Judge.None);

    private static void HandleFollowed(FollowFriend.Result result)
    {
        if (result.status == StatusCode.FOLLOW_FIREND_ROOM_IS_SECRET)
            Prompts.AskForSecret(result.roomName, secret => GameManager.Get().JoinRoom(result.roomID, secret));
        else if (GameManager.Get().HandleCommonStatus(result))
            GameManager.Get().HideAllPopups<Popup_GlobalChats>();
    }

    private static void Confirm(string question, TPlayer player, Action onYes) =>
        Prompts.Confirm(LocalizerUtility.L(question, player.@public?.name), onYes);
}

/*
 * Sends the chat requests of ChatManager and brings its stored chats in line with the answers. The
 * join requests with different ids end in Join, whose answer goes through HandleJoinChatResult to
 * GetOrUpdateChat, which picks where a chat is kept: the edge server's slot, the room's slot or
 * the list. Leaving clears a slot at once, while closing a chat waits for the server's consent.
 * Listeners are told by events after the stored state has changed.
 */
namespace Hubbub.Game.Session;

// Asking the servers. A callback runs when there was an answer; after a refusal it gets no chat.
public sealed partial class ChatManager
{
    private const int MustBeFriends = -3;

    /// <summary>Chats that the server no longer lists go; the others keep their lines.</summary>
    public void RequestChatList(Action? onSuccess, GameObject? loading) =>
        WorldClient
            .Get()
            .Ask<ListChat.Result>(
                new ListChat(),
                result =>
                {
                    ReplaceChats(result.chats);
                    onSuccess?.Invoke();
                },
                loading: loading,
                judge: Judge.Quiet
            );

    public void RequestJoinChat(long chatID, Action<Chat?>? callback, GameObject? loading) =>
        Join(new JoinChat { chatID = chatID }, callback, loading);

    public void RequestJoinTargetChat(long targetID, Action<Chat?>? callback, GameObject? loading) =>
        Join(new JoinChat { targetID = targetID }, callback, loading);

    public void RequestJoinRoomChat(long roomID, Action<Chat?>? callback, GameObject? loading) =>
        Join(new JoinChat { roomID = roomID }, callback, loading);

    public void RequestJoinClanChat(long clanID, Action<Chat?>? callback, GameObject? loading)
    {
        // Id 0 stands for no clan: nothing is sent, and the callback does not run either.
        if (clanID != 0)
            Join(new JoinChat { clanID = clanID }, callback, loading);
    }

    public void RequestJoinEdgeServerChat(long edgeServerID, Action<Chat?>? callback = null, GameObject? loading = null) =>
        Join(new JoinChat { edgeServerID = edgeServerID }, callback, loading);

    /// <summary>The player has no chat open any more.</summary>
    public void RequestLeaveChats(GameObject? loading)
    {
        // Cleared even without a connection; LookAt reads this flag, so it asks to leave only once
        // until the next private join.
        _isInPrivateChat = false;
        if (WorldClient.Get().connected)
            WorldClient.Get().SendPacket(new LeaveChat { leaveChats = true }, loading: loading);
    }

    public void RequestLeaveEdgeServerChat()
    {
        // Without a chat nothing is sent, so a repeated call does no harm. FollowEdgeServer relies
        // on this when it leaves before joining another server.
        if (edgeServerChat == null)
            return;
        WorldClient.Get().SendPacket(new LeaveChat { leaveEdgeServerChat = true });
        edgeServerChat = null;
    }

    public void RequestLeaveRoomChat()
    {
        if (roomChat == null)
            return;
        WorldClient.Get().SendPacket(new LeaveChat { leaveRoomChat = true });
        roomChat = null;
    }

    public void SendMessage(long chatID, string text) => WorldClient.Get().SendPacket(new WriteChat { chatID = chatID, text = text });

    /// <summary>Says something in the room.</summary>
    public void SendFakeRoomMessage(string text)
    {
        // Goes to the edge server, not the world server that keeps the other chats, and only after
        // the word filter.
        if (fakeRoomChat != null)
            EdgeClient.Get().SendPacket(new Say { text = BadWordFilter.FilterString(text) });
    }

    /// <param name="callback">Hears whether the chat is gone.</param>
    public void CloseChat(long id, Action<bool>? callback) =>
        WorldClient
            .Get()
            .Ask<CloseChat.Result>(
                new CloseChat { chatID = id },
                _ =>
                {
                    // Comes first, so that GetChat no longer finds the chat when the callback and
                    // the listeners run.
                    Forget(id);
                    callback?.Invoke(true);
                    DispatchEvent(GameEventType.CHAT_LIST_UPDATED);
                },
                withLoading: true,
                judge: Judge.Quiet,
                onRefusal: _ => callback?.Invoke(false)
            );

    public void HandleJoinChatResult(Packet packet, Action<Chat?>? callback)
    {
        if (packet.Get<JoinChat.Result>() is not { } result)
            return;
        if (StatusCode.IsSuccess(result.status) && result.chat != null)
        {
            var chat = GetOrUpdateChat(result.chat);
            // Replaces the lines held so far with those of the answer, before the callback or a
            // listener can read the chat.
            chat.UpdateMessages(result.messages);
            callback?.Invoke(chat);
            DispatchEvent(GameEventType.CHAT_UPDATED);
            return;
        }
        // The offer to befriend depends on targetStatus, not on status, and adds the player only
        // after a yes.
        if (result.message != "" && result.targetStatus == MustBeFriends)
            Prompts.Confirm(result.message, () => FriendManager.Get().AddFriendAndTell(result.targetID));
        else if (result.message != "")
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, result.message);
        callback?.Invoke(null);
    }

    public Chat GetOrUpdateChat(TChat data)
    {
        // Edge and room chats return here and so never enter the list or the index by target.
        if (data.edgeServerID != 0)
            return edgeServerChat = Renew(edgeServerChat, data);
        if (data.roomID != 0)
            return roomChat = Renew(roomChat, data);
        var chat = _chats.Find(chat => chat.id == data.id);
        if (chat == null)
            _chats.Add(chat = new Chat(data));
        else
            chat.Refresh(data);
        chatsByTargetID[chat.GetTargetID()] = chat; // a chat that has just begun, too: a friend's first answer is news
        return chat;
    }

    /// <summary>A list of chats says nothing of their lines, so those of the same chat stay.</summary>
    private static Chat Renew(Chat? known, TChat data)
    {
        // Another id means another chat: a new object starts without the old lines. With none
        // known, the comparison is null against an id, which also ends here.
        if (known?.id != data.id)
            return new Chat(data);
        known.Refresh(data);
        return known;
    }

    private void Join(JoinChat request, Action<Chat?>? callback, GameObject? loading)
    {
        // Set before the answer comes. Room and clan joins count too; an edge join leaves the flag
        // as it was, so true stays true.
        _isInPrivateChat |= request.edgeServerID == 0;
        WorldClient
            .Get()
            .SendPacket(
                request,
                reply =>
                {
                    if (reply != null)
                        HandleJoinChatResult(reply, callback);
                    else if (callback != null) // somebody waits to see the chat
                        Prompts.ShowNoAnswer();
                },
                loading: loading
            );
    }

    private void ReplaceChats(List<TChat> listed)
    {
        // The list now accounts for those lines. Receive asks for a list only when this count
        // leaves 0, so the reset also lets the next unknown chat trigger a request.
        newUnknownMessages = 0;
        chatsByTargetID.Clear();
        // With chats 1, 2 and 3 known and 2, 3 and 4 listed, 1 goes, 2 and 3 are refreshed in
        // place and 4 is added.
        _chats.RemoveAll(chat => !listed.Exists(data => data.id == chat.id));
        foreach (var data in listed)
            GetOrUpdateChat(data);
        DispatchEvent(GameEventType.CHAT_LIST_UPDATED);
        // Must follow the loop, since the badge is worked out from the chats in the list.
        RefreshBadgeNewMessages();
    }

    private void Forget(long id)
    {
        _chats.RemoveAll(chat => chat.id == id);
        if (edgeServerChat?.id == id)
            edgeServerChat = null;
        if (roomChat?.id == id)
            roomChat = null;
    }
}

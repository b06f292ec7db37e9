namespace Hubbub.Game.Session;

/// <summary>
/// The player's chats: with friends, the clan and all on the edge server, and what is said in the room. Lines appear when the server sends
/// them, also the player's own. Tells its listeners what changes.
/// </summary>
public sealed partial class ChatManager : EventPublisher, EventListener
{
    private static readonly HostLocal<ChatManager> _singleton = new(() => new ChatManager());

    private readonly List<Chat> _chats = [];
    private readonly Dictionary<long, Chat> chatsByTargetID = [];

    /// <summary>Lines in chats that the manager does not know yet.</summary>
    private int newUnknownMessages;

    /// <summary>The server takes what comes in a private chat for read.</summary>
    private bool _isInPrivateChat;

    /// <summary>The lines of before are in another language, until the servers know the new one.</summary>
    private bool _hasOldLanguage;

    private ChatManager()
    {
        AddListener(this);
        GameManager.Get().AddListener(this);
        WorldClient.Get().AddListener(this);
        EdgeClient.Get().AddListener(this);
    }

    /// <summary>The chat that the player looks at; 0 for none.</summary>
    public long selectedChatID { get; private set; }

    /// <summary>With friends, the clan and groups.</summary>
    public IReadOnlyList<Chat> chats => _chats;

    /// <summary>Everybody on the edge server; none before it was joined.</summary>
    public Chat? edgeServerChat { get; private set; }

    /// <summary>A chat that a server keeps for a room.</summary>
    public Chat? roomChat { get; private set; }

    /// <summary>What is said in the player's room. No server knows it as a chat.</summary>
    public Chat? fakeRoomChat { get; private set; }

    /// <summary>A message waits to be read.</summary>
    public bool badgeNewMessages { get; set; }

    /// <summary>How many chats have something new.</summary>
    public int newCount => newUnknownMessages + _chats.Count(static chat => chat.is_new && IsForPlayer(chat));

    public static ChatManager Get() => _singleton.Value;

    public Chat? GetChat(long id)
    {
        if (edgeServerChat?.id == id)
            return edgeServerChat;
        return roomChat?.id == id ? roomChat : _chats.Find(chat => chat.id == id);
    }

    /// <summary>The chat with that player.</summary>
    public Chat? GetChatByTargetID(long id) => chatsByTargetID.GetValueOrDefault(id);

    public Chat? GetClanChat() => _chats.Find(static chat => chat.type == TChat.Type.Clan && !IsOfFormerClan(chat));

    /// <summary>A clan's chat need not say whose it is. But who has left the clan has none.</summary>
    public static bool IsOfFormerClan(Chat chat) =>
        chat.type == TChat.Type.Clan
        && MyPlayer.Get()?.@public.clanID is { } own
        && (own == 0 || chat.data.clanID != 0 && chat.data.clanID != own);

    public void ClearFakeRoomChat() => fakeRoomChat = null;

    /// <summary>Says which chat is in sight, if any: what is there and what comes is read.</summary>
    public void LookAt(Chat? chat)
    {
        selectedChatID = chat?.id ?? 0;
        chat?.MarkAsRead(chat.lastMessageID);
        if (_isInPrivateChat && (chat == null || !_chats.Contains(chat)))
            RequestLeaveChats(null);
        RefreshBadgeNewMessages();
    }

    /// <summary>For a new sign-in. Another account has other chats, and the server may have lost who listens.</summary>
    public void HandleSignedIn(bool isSameAccount, bool hasNewMessages)
    {
        if (!isSameAccount)
        {
            _chats.Clear();
            chatsByTargetID.Clear();
            newUnknownMessages = 0;
            edgeServerChat = roomChat = fakeRoomChat = null;
        }
        else if (!EdgeClient.Get().signedIn)
            edgeServerChat = null; // the sign-in there joins it
        else if (GameManager.Get().loginEdgeResult is { serverID: var serverID })
            RequestJoinEdgeServerChat(Math.Max(1, serverID)); // also what the sign-in there, if it was the first to come, asked in vain
        badgeNewMessages = hasNewMessages;
    }

    /// <summary>Takes what was said in the room; reports of the match are no talk.</summary>
    public void ReceiveFakeRoomMessage(Say say)
    {
        if (say.type != 0)
            return;
        fakeRoomChat?.AddMessage(
            new TChatMessage
            {
                id = fakeRoomChat.lastMessageID + 1,
                senderID = say.playerID,
                senderName = say.name,
                text = say.text,
                createdAt = (long)WorldClient.Get().serverTime,
            }
        );
        DispatchEvent(GameEventType.CHAT_MESSAGES_UPDATED);
    }

    public void RefreshBadgeNewMessages()
    {
        if (newCount > 0 == badgeNewMessages)
            return;
        badgeNewMessages = !badgeNewMessages;
        GameManager.Get().DispatchEvent(GameEventType.MY_BADGES_UPDATED);
    }

    public void HandleEvent(GameEvent e)
    {
        switch (e.type)
        {
            case GameEventType.SOCKET_GOT_PACKET when e.args[0] is Packet packet:
                HandlePacket(packet);
                break;
            case GameEventType.LANGUAGE_CHANGED:
                _hasOldLanguage = true;
                break;
            case GameEventType.MY_PLAYER_UPDATED when _chats.RemoveAll(IsOfFormerClan) > 0:
                RefreshBadgeNewMessages(); // what was not read there can't be read any more
                break;
            case GameEventType.EDGE_LOGINED:
                FollowEdgeServer(GameManager.Get().loginEdgeResult?.serverID ?? 0);
                break;
            case GameEventType.EDGE_SOCKET_DISCONNECTED:
                RequestLeaveEdgeServerChat();
                break;
            case GameEventType.MY_ROOM_JOINED when GameManager.Get().room is { id: var roomID } && fakeRoomChat?.data.roomID != roomID:
                fakeRoomChat = new Chat(new TChat { type = TChat.Type.Room, roomID = roomID });
                DispatchEvent(GameEventType.CHAT_UPDATED);
                break;
            case GameEventType.MY_ROOM_LEFT when fakeRoomChat != null:
                fakeRoomChat = null;
                DispatchEvent(GameEventType.CHAT_UPDATED);
                break;
        }
    }

    private void HandlePacket(Packet packet)
    {
        if (packet.type == Packet.Type.WriteChat && packet.Get<WriteChat>() is { message: { } message } written)
            Receive(written.chatID, message);
        else if (packet.type == Packet.Type.WriteChatResult && packet.Get<WriteChat.Result>() is { } result)
            GameManager.Get().HandleCommonStatus(result);
    }

    private void Receive(long chatID, TChatMessage message)
    {
        if (GetChat(chatID) is { } chat)
        {
            var line = chat.AddMessage(message);
            if (selectedChatID == chatID || line.senderID == MyPlayer.Get()?.id)
                chat.MarkAsRead(line.id);
            if (chat.type == TChat.Type.Edge)
                DispatchEvent(GameEventType.EDGE_SERVER_CHAT_MESSAGE_RECEIVED, line);
        }
        else if (newUnknownMessages++ == 0)
            RequestChatList(null, null);
        if (selectedChatID != chatID)
            RefreshBadgeNewMessages();
        DispatchEvent(GameEventType.CHAT_MESSAGES_UPDATED);
    }

    private void FollowEdgeServer(int serverID)
    {
        var isKnown = edgeServerChat != null && edgeServerChat.data.edgeServerID == serverID;
        if (isKnown && !_hasOldLanguage)
            return;
        _hasOldLanguage = false;
        if (!isKnown)
            RequestLeaveEdgeServerChat();
        RequestJoinEdgeServerChat(Math.Max(1, serverID));
    }

    /// <summary>Friends that were lost do not call for attention, once it is known who they are.</summary>
    private static bool IsForPlayer(Chat chat) =>
        chat.type is not (TChat.Type.Edge or TChat.Type.Room)
        && (chat.GetTargetID() == 0 || !FriendManager.Get().initialized || FriendManager.Get().IsFriend(chat.GetTargetID()));
}

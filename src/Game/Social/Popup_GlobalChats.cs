using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>
/// Where players talk and look after their friends. It shows what the managers of both hold: either a chat, or one of the friend panels.
/// </summary>
public sealed partial class Popup_GlobalChats : UIPopup_Base
{
    /// <summary>One for each <see cref="ToggleType"/>, with the mark of news on it.</summary>
    public Toggle[] toggles = [];

    /// <summary>Visible while a request is on its way.</summary>
    public GameObject? loading;

    public Button channleMove = null!;
    public GameObject newClanBadge = null!,
        newFriendBadge = null!,
        newFriendButtneBadge = null!;

    /// <summary>Shown while a player's picture loads, and when there is none.</summary>
    public Sprite spriteDefaultProfile = null!;

    // What an opener sets holds until the popup hides
    [RuntimeState]
    public InviteType inviteType;

    /// <summary>Takes the clicked friend in the place of the friend menu.</summary>
    [RuntimeState]
    public Action<TPlayer>? onClickPlayer;

    private ToggleType isOnToggleType = ToggleType.None;

    public enum ToggleType
    {
        None = -1,
        Game,
        World,
        Friend,
        Clan,
        Max,
    }

    /// <summary>What a click on a friend does.</summary>
    public enum InviteType
    {
        NONE,
        INVITE_FRIEND,
        INVITE_CLAN,
    }

    /// <summary>Opens on the friends' tab.</summary>
    [RuntimeState]
    public bool modeFriends
    {
        get;
        set => SetMode(ref field, value);
    }

    /// <summary>Opens on the clan's tab, unless <see cref="modeFriends"/> is set.</summary>
    [RuntimeState]
    public bool modeClan
    {
        get;
        set => SetMode(ref field, value);
    }

    /// <summary>The world's chat comes soon after the sign-in, and the window needs it. A player who asks sooner reads so.</summary>
    public static bool CanOpen()
    {
        if (ChatManager.Get().edgeServerChat != null)
            return true;
        GameManager.Get().ShowToast(LocalizerUtility.L("Popup_GlobalChats_None"));
        return false;
    }

    /// <summary>Opens it anew: on the friends' or the clan's tab if asked, otherwise on the chat of where the player is.</summary>
    public static Popup_GlobalChats Open(
        ToggleType tab = ToggleType.None,
        InviteType invite = InviteType.NONE,
        Action<TPlayer>? clicked = null
    )
    {
        GameManager.Get().HideAllPopups<Popup_GlobalChats>();
        var popup = GameManager.Get().SpawnPopup_Normal<Popup_GlobalChats>();
        popup.inviteType = invite;
        popup.onClickPlayer = clicked;
        popup.modeFriends = tab == ToggleType.Friend;
        popup.modeClan = tab == ToggleType.Clan;
        return popup;
    }

    /// <summary>Opens the chat with one player, in the window that is open if there is one.</summary>
    public static void OpenChatWith(long playerID)
    {
        if (GameManager.Get().GetPopupNew<Popup_GlobalChats>() == null)
            Open(ToggleType.Friend);
        ChatManager.Get().DispatchEvent(GameEventType.JOIN_CHAT, playerID);
    }

    public override void Initialize()
    {
        base.Initialize();
        foreach (var publisher in Publishers)
            publisher.AddListener(this);
        tableMessages.idOf = row => _messages[row].id;
        tableMessages.Initialize(this);
        ChatManager.Get().RefreshBadgeNewMessages();
        WatchKeyboard();
        InitFriendTables();
        InitToggle();
    }

    public override void Release()
    {
        base.Release();
        RemoveManagerListner();
        SelectChat(null);
        inviteType = InviteType.NONE;
        onClickPlayer = null;
        modeFriends = modeClan = false;
    }

    public override void Refresh()
    {
        base.Refresh();
        RefreshChat();
        RefreshBadge();
        RefreshFriendPanel();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (!GameManager.Get().IsOpen(this))
            return;
        switch (e.type)
        {
            case GameEventType.SOCKET_DISCONNECTED or GameEventType.EDGE_SOCKET_DISCONNECTED:
                Hide();
                break;
            case GameEventType.MY_PLAYER_UPDATED or GameEventType.CHAT_LIST_UPDATED or GameEventType.CHAT_UPDATED:
                FollowChats();
                Refresh();
                break;
            case GameEventType.MY_ROOM_UPDATED:
                RefreshFriendPanel();
                break;
            case GameEventType.CHAT_MESSAGES_UPDATED:
                FollowMessages();
                break;
            case GameEventType.JOIN_CHAT when e.args[0] is long playerID:
                ChatManager.Get().RequestJoinTargetChat(playerID, SelectWhenJoined(), loading);
                break;
            case GameEventType.FRIEND_LIST_CHANGED:
                if (panelFriendRequestList.ActiveSelf && FriendManager.Get().unreadIDs.Count > 0)
                    ClearUnreadFriends(); // they are in sight
                FollowChats(haveFriendsChanged: true);
                Refresh();
                break;
        }
    }

    public void OnClose()
    {
        Play_Close();
        Hide();
    }

    public void OnClan()
    {
        PlayClick_Default();
        GameManager.Get().HideAllPopups<Popup_Clan>();
        GameManager.Get().SpawnPopup_Normal<Popup_Clan>();
    }

    /// <summary>Another edge server has another chat. Only the main lobby lets the player move from here.</summary>
    public void OnClickToSelectChannel()
    {
        if (LobbyScene.Current is not { ChatSelectsChannel: true } lobby)
            return;
        Play_Sub();
        lobby.OnSelectChannel();
    }

    /// <summary>A click on a tab, also on the one that is on: it leads back to its first page.</summary>
    public void OnClickToggle() => SetToggleIsOnOnevalue(GetIsOnToggleType());

    public void SetToggleIsOnOnevalue(ToggleType type)
    {
        var shown = isOnToggleType;
        LightTab(type);
        Play_Sub();
        switch (type)
        {
            case ToggleType.Game when ChatManager.Get().fakeRoomChat != null:
                SelectFakeRoomChat();
                break;
            case ToggleType.World:
                SelectEdgeChat();
                break;
            case ToggleType.Friend:
                OnClickToBackFriendList();
                RequestChatAndGetFriends();
                break;
            case ToggleType.Clan:
                LightTab(shown == ToggleType.None ? ToggleType.World : shown); // until the clan's chat is there
                SelectClanChat();
                break;
        }
    }

    /// <summary>Shows the tabs that the player has, and chooses the first one.</summary>
    public void InitToggle()
    {
        ShowTabs();
        if (modeFriends)
            SetToggleIsOnOnevalue(ToggleType.Friend);
        else if (modeClan)
            SetToggleIsOnOnevalue(ToggleType.Clan);
        else
            SetToggleIsOnOnevalue(ChatManager.Get().fakeRoomChat != null ? ToggleType.Game : ToggleType.World);
    }

    public void SetActiveToggle(ToggleType type, bool active) => toggles.GetSafe((int)type)?.SetActive(active);

    public ToggleType GetIsOnToggleType() => (ToggleType)Array.FindIndex(toggles, static toggle => toggle.IsOn);

    public void SelectEdgeChat() => SelectChat(ChatManager.Get().edgeServerChat);

    public void SelectFakeRoomChat() => SelectChat(ChatManager.Get().fakeRoomChat);

    public void SelectClanChat() => ChatManager.Get().RequestJoinClanChat(ClanID, SelectWhenJoined(), loading);

    public void RequestChatAndGetFriends()
    {
        ChatManager.Get().RequestChatList(null, loading);
        FriendManager.Get().GetFriends(loading: loading);
    }

    /// <summary>Marks what is new: in the clan's chat, with friends, and who asks to be one.</summary>
    public void RefreshBadge()
    {
        var chats = ChatManager.Get();
        var friends = FriendManager.Get();
        var hasRequests = friends.unreadIDs.Any(friends.IsFollower);
        newClanBadge.SetActive(chats.badgeNewMessages && chats.GetClanChat()?.is_new == true);
        newFriendBadge.SetActive(
            friends.badgeNewFriends
                || hasRequests
                || chats.badgeNewMessages && friends.friends.Exists(friend => chats.GetChatByTargetID(friend.id)?.is_new == true)
        );
        newFriendButtneBadge.SetActive(hasRequests);
    }

    public void RemoveManagerListner()
    {
        foreach (var publisher in Publishers)
            publisher.RemoveListener(this);
        FriendManager.Get().showsRequests = false;
        ChatManager.Get().RequestLeaveChats(null);
        ChatManager.Get().LookAt(null);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        inputSearch.Submitted.Add(text => OnEndSearchEdit(text, EditEnd.Submitted));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        RemoveManagerListner();
    }

    private static IEnumerable<EventPublisher> Publishers => [WorldClient.Get(), EdgeClient.Get(), ChatManager.Get(), FriendManager.Get()];

    private static long ClanID => MyPlayer.Get()?.@public.clanID ?? 0;

    // Openers set a mode after the spawn, when the first tab is chosen already
    private void SetMode(ref bool mode, bool value)
    {
        mode = value;
        if (value)
            InitToggle();
    }

    private void ShowTabs()
    {
        SetActiveToggle(ToggleType.Game, ChatManager.Get().fakeRoomChat != null);
        SetActiveToggle(ToggleType.Clan, ClanID != 0);
    }

    private void LightTab(ToggleType type)
    {
        isOnToggleType = type;
        for (var i = 0; i < toggles.Length; i++)
            toggles[i].SetWithoutNotify(i == (int)type);
    }
}

/*
 * Opens a menu of things to do with one other player and shows the buttons that fit. Show closes
 * the menu that is open, asks GameManager for a new one and fills it through Initialize, which
 * stores the target and calls Refresh. Events about friends, the local player or the room redo the
 * buttons while it is open, and a change of orientation closes it. The On methods go through
 * CloseAnd, so the menu is closed before the chosen action runs.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The context menu for another player, at the pointer. Only one is open at a time.</summary>
public sealed class Popup_FriendMenu : UIPopup
{
    /// <summary>
    /// Nothing here resets this when a menu closes, so Hide passes it through OrNull before it
    /// calls the menu.
    /// </summary>
    private static readonly HostLocal<Popup_FriendMenu?> Current = new();

    public RectTransform menu = null!;
    public Text txtName = null!;
    public Button btChat = null!,
        btAddFriend = null!,
        btRemoveFriend = null!,
        btAccept = null!,
        btDeny = null!;
    public Button btInviteFriend = null!,
        btFollowFriend = null!,
        btBlockChat = null!,
        btUnblockChat = null!;

    private TPlayer target = new();
    private Vector2? mousePt,
        canvasPt;
    private bool btChatEnabled;
    private GameObject? loading;

    /// <param name="mousePt">Counts only together with <paramref name="canvasPt"/>; otherwise the menu opens at the pointer.</param>
    /// <param name="loading">Visible while one of the menu's requests is on its way.</param>
    /// <returns>None for the local player.</returns>
    public static Popup_FriendMenu? Show(TPlayer target, Vector2? mousePt, Vector2? canvasPt, bool btChatEnabled, GameObject? loading)
    {
        // While there is no local player the right side is null and the comparison false, so the
        // menu opens. For the local player it returns before Hide, and a menu that is already open
        // stays.
        if (target.id == MyPlayer.Get()?.id)
            return null;
        Hide();
        var opened = GameManager.Get().ShowPopup<Popup_FriendMenu>();
        Current.Value = opened;
        // Set before Initialize, since that runs Refresh, which already reads btChatEnabled for
        // the chat button.
        opened.btChatEnabled = btChatEnabled;
        opened.loading = loading;
        opened.Initialize(target, mousePt, canvasPt);
        return opened;
    }

    /// <summary>Closes the open menu.</summary>
    public static void Hide() => Current.Value.OrNull()?.Hide(null);

    public void Initialize(TPlayer? target, Vector2? mousePt, Vector2? canvasPt)
    {
        // Without a target the open menu closes, and the fields keep their former values.
        if (target == null)
        {
            Hide();
            return;
        }
        this.target = target;
        this.mousePt = mousePt;
        this.canvasPt = canvasPt;
        Refresh();
    }

    /// <summary>Offers what fits how the two know each other, and where the player is.</summary>
    public override void Refresh()
    {
        txtName.Text = target.@public?.name ?? "";
        RefreshButtons();
        menu.HangAtPointer(canvasPt == null ? null : mousePt);
    }

    /// <summary>
    /// Only the buttons are redone here; the name and the place stay as the last Refresh left them.
    /// </summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.SCREEN_ORIENTATION_CHANGED)
            Hide(null); // the row that it hung at is elsewhere now
        else if (e.type is GameEventType.FRIEND_LIST_CHANGED or GameEventType.MY_PLAYER_UPDATED or GameEventType.MY_ROOM_UPDATED)
            RefreshButtons();
    }

    public void OnInfo() => CloseAnd(() => Popup_PlayerInfo.Open(target.id));

    public void OnChat() => CloseAnd(() => ChatManager.Get().DispatchEvent(GameEventType.JOIN_CHAT, target.id));

    public void OnAddFriend() => CloseAnd(() => FriendManager.Get().AddFriendAndTell(target.id, loading));

    public void OnRemoveFriend() => CloseAnd(() => FriendManager.Get().RemoveFriend(target, null, loading));

    public void OnInviteFriend() => CloseAnd(() => FriendManager.Get().InviteFriend(target, null, loading));

    public void OnFollowFriend() => CloseAnd(() => FriendManager.Get().FollowFriend(target));

    public void OnBlockChat() => CloseAnd(() => JoinedRoom.Current?.AddBlockChat(target.id, true));

    public void OnUnblockChat() => CloseAnd(() => JoinedRoom.Current?.AddBlockChat(target.id, false));

    private bool IsFriendOrClanMember => FriendManager.Get().IsFriend(target.id) || FriendManager.Get().IsClanMember(target.id);

    private void RefreshButtons()
    {
        RefreshFriendButtons();
        RefreshRoomButtons();
    }

    /// <summary>
    /// Somebody who has asked the local player gets accept and deny but no add button. Somebody
    /// whom the local player has asked gets the remove button, labelled for taking the request
    /// back.
    /// </summary>
    private void RefreshFriendButtons()
    {
        var isFriend = FriendManager.Get().IsFriend(target.id);
        var hasSentRequest = FriendManager.Get().IsFollowing(target.id);
        var hasGotRequest = FriendManager.Get().IsFollower(target.id);
        btChat.SetActive(IsFriendOrClanMember && btChatEnabled);
        btAddFriend.SetActive(!isFriend && !hasSentRequest && !hasGotRequest);
        btRemoveFriend.SetActive(isFriend || hasSentRequest);
        btRemoveFriend.Label = LocalizerUtility.L(isFriend ? "Popup_GlobalChats_Remove" : "Popup_GlobalChats_TakeBack");
        btAccept.SetActive(hasGotRequest);
        btDeny.SetActive(hasGotRequest);
        btFollowFriend.SetActive(isFriend);
    }

    private void RefreshRoomButtons()
    {
        var room = JoinedRoom.Current;
        var isInMatch = Host.Current.Scenes.IsLoaded(Scenes.Game);
        // Without a room the left side is null and the comparison false, so nobody counts as
        // blocked.
        var isBlocked = room?.IsBlockedChat(target.id) == true;
        // A null room fails the pattern, so GetTPlayerByID runs only on a room that exists.
        btInviteFriend.SetActive(IsFriendOrClanMember && isInMatch && room is { isIdle: true } && room.GetTPlayerByID(target.id) == null);
        btBlockChat.SetActive(isInMatch && !isBlocked);
        btUnblockChat.SetActive(isInMatch && isBlocked);
    }

    /// <summary>
    /// The action runs after the menu is closed but still reads target and loading from its fields,
    /// so closing must not clear them.
    /// </summary>
    private static void CloseAnd(Action action)
    {
        Hide();
        action();
    }
}

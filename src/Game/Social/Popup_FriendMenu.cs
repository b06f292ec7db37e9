using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>What one can do with another player, beside the finger that touched him. There is only one at a time.</summary>
public sealed class Popup_FriendMenu : UIPopup
{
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
    private bool btChatEnabled;
    private GameObject? loading;

    /// <param name="loading">Visible while one of the menu's requests is on its way.</param>
    public static void Show(TPlayer target, bool btChatEnabled, GameObject? loading)
    {
        HideOpen();
        if (target.id == MyPlayer.Get()?.id)
            return;
        var opened = GameManager.Get().ShowPopup<Popup_FriendMenu>();
        Current.Value = opened;
        (opened.target, opened.btChatEnabled, opened.loading) = (target, btChatEnabled, loading);
    }

    public static void HideOpen() => Current.Value.OrNull()?.Hide(null);

    /// <summary>Offers what fits how the two know each other, and where the player is.</summary>
    public override void Refresh()
    {
        var (friends, id) = (FriendManager.Get(), target.id);
        var (isFriend, hasAsked, wasAsked) = (friends.IsFriend(id), friends.IsFollowing(id), friends.IsFollower(id));
        var isClose = isFriend || friends.IsClanMember(id);
        var (room, isInMatch) = (JoinedRoom.Current, Host.Current.Scenes.IsLoaded(Scenes.Game));
        txtName.Text = target.@public?.name ?? "";
        btChat.SetActive(isClose && btChatEnabled);
        btAddFriend.SetActive(!isFriend && !hasAsked && !wasAsked);
        btRemoveFriend.SetActive(isFriend || hasAsked);
        btAccept.SetActive(wasAsked);
        btDeny.SetActive(wasAsked);
        btFollowFriend.SetActive(isFriend);
        btInviteFriend.SetActive(isClose && isInMatch && room is { isIdle: true } && room.GetTPlayerByID(id) == null);
        btBlockChat.SetActive(isInMatch && room?.IsBlockedChat(id) != true);
        btUnblockChat.SetActive(isInMatch && room?.IsBlockedChat(id) == true);
        menu.HangAtPointer();
    }

    public void OnInfo() => Do(() => Popup_PlayerInfo.Open(target.id));

    public void OnChat() => Do(() => ChatManager.Get().DispatchEvent(GameEventType.JOIN_CHAT, target.id));

    public void OnAddFriend() => Do(() => FriendManager.Get().AddFriendAndTell(target.id, loading));

    public void OnRemoveFriend() => Do(() => FriendManager.Get().RemoveFriend(target, null, loading));

    public void OnInviteFriend() => Do(() => FriendManager.Get().InviteFriend(target, null, loading));

    public void OnFollowFriend() => Do(() => FriendManager.Get().FollowFriend(target));

    public void OnBlockChat() => Do(() => JoinedRoom.Current?.AddBlockChat(target.id, true));

    public void OnUnblockChat() => Do(() => JoinedRoom.Current?.AddBlockChat(target.id, false));

    private void Do(Action action)
    {
        GameManager.Get().Play_Sub();
        Hide(null);
        action();
    }
}

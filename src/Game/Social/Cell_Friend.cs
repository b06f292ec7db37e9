/*
 * Fills a friend's row with the last chat message, a mark for unread things and the buttons to
 * follow or invite. The inherited Show has to set Player first, because the Show here refreshes
 * from it at once.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A friend, what was written last, and the way to play together.</summary>
public sealed class Cell_Friend : Cell_Player
{
    public GameObject objNew = null!;
    public Button btFollow = null!,
        btInvite = null!;

    /// <summary>What the player invites to, if not to the room.</summary>
    private Action<TPlayer>? _invite;

    public void Show(Action<TPlayer>? invite)
    {
        _invite = invite;
        Refresh();
    }

    public override void Refresh()
    {
        var chat = ChatManager.Get().GetChatByTargetID(Player.id);
        txtMessage.Text = chat?.lastMessage ?? "";
        txtMessage.SetActive(txtMessage.Text != "");
        objNew.SetActive(chat?.is_new == true || FriendManager.Get().unreadIDs.Contains(Player.id));

        var room = JoinedRoom.Current;
        btFollow.SetActive(room == null && _invite == null);
        // With a callback, friends outside the clan can be invited; without one, it takes a joined
        // room that the friend is not in. Following needs neither callback nor room.
        btInvite.SetActive(
            _invite != null ? !FriendManager.Get().IsClanMember(Player.id) : room != null && room.GetTPlayerByID(Player.id) == null
        );
    }

    public override void OnInvite()
    {
        if (_invite != null)
            _invite(Player);
        else
            base.OnInvite();
    }

    protected override void OnUpdate() => btInvite.Interactable = !FriendManager.Get().WasJustInvited(Player.id);
}

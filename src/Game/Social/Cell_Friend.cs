using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A friend, what was written last, and the way to play together.</summary>
public sealed class Cell_Friend : Cell_Player
{
    public GameObject objNew = null!;
    public Button btFollow = null!,
        btInvite = null!;

    public override void Refresh()
    {
        var chat = ChatManager.Get().GetChatByTargetID(Player.id);
        txtMessage.Text = chat?.lastMessage ?? "";
        txtMessage.SetActive(txtMessage.Text != "");
        objNew.SetActive(chat?.is_new == true || FriendManager.Get().unreadIDs.Contains(Player.id));

        var room = JoinedRoom.Current;
        btFollow.SetActive(room == null);
        btInvite.SetActive(room != null && room.GetTPlayerByID(Player.id) == null);
    }

    protected override void OnUpdate() => btInvite.Interactable = !FriendManager.Get().WasJustInvited(Player.id);
}

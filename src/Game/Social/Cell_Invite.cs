/*
 * Fills an invitation row in one of two layouts and offers the button only for a player who is
 * online. Message and online state are read once in Show, while OnUpdate keeps following whether
 * the player was just invited.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A player who can be asked into the room: the name alone, or with what was written last.</summary>
public sealed class Cell_Invite : UICell
{
    public PlayerFace face = null!;
    public GameObject objOnline = null!,
        objContent = null!;
    public Text txtNameAlone = null!,
        txtName = null!,
        txtMessage = null!;
    public Button btInvite = null!;

    /// <summary>
    /// Empty until Show runs, so that OnUpdate has an id to ask about.
    /// </summary>
    private TPlayer _player = new();

    public void Show(TPlayer player)
    {
        _player = player;
        var isOnline = player.@public?.online == true;
        txtNameAlone.Text = txtName.Text = player.@public?.name ?? "";
        txtMessage.Text = ChatManager.Get().GetChatByTargetID(player.id)?.lastMessage ?? "";
        // The message picks the layout: the lone name without one, objContent with one.
        txtNameAlone.SetActive(txtMessage.Text == "");
        objContent.SetActive(txtMessage.Text != "");
        face.Show(player);
        objOnline.SetActive(isOnline);
        btInvite.SetActive(isOnline);
    }

    public void OnInvite() => Popup_Invate.OnClickPlayer(_player);

    protected override void OnUpdate() => btInvite.Interactable = !FriendManager.Get().WasJustInvited(_player.id);
}

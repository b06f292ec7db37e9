using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>An entry of a guestbook: who wrote it and when, and what the owner answered.</summary>
public sealed class Cell_GuestbookEntry : UICell
{
    public PlayerFace face = null!;
    public Text txtName = null!,
        txtDesc = null!;
    public TextOfTime txtCreatedAt = null!;

    /// <summary>Says that a click offers something.</summary>
    public GameObject objHasMenu = null!;

    public Text? txtReply;

    private long _ownerID,
        _writerID;

    /// <param name="ownerID">Whose guestbook it is.</param>
    public void Show(TGuestbook entry, long ownerID)
    {
        var writer = entry.player ?? new TPlayer();
        (_ownerID, _writerID) = (ownerID, writer.id);
        face.Show(writer);
        txtName.Text = writer.@public?.name ?? "";
        txtDesc.Text = entry.text;
        txtCreatedAt.ShowAge(entry.createdAt);
        objHasMenu.SetActive(MyPlayer.Get()?.id is { } me && (me == ownerID || me == writer.id));
        txtReply?.Text = entry.reply?.text ?? "";
    }

    public void OnProfile()
    {
        if (_writerID != _ownerID)
            Popup_PlayerInfo.Open(_writerID);
    }
}

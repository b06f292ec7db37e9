using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A line of a chat: the player's own, another player's with face and name, or the server's.</summary>
public sealed class Cell_ChatLine : UICell
{
    public Text txtText = null!;
    public TextOfTime? txtCreatedAt;
    public Text? txtName;
    public PlayerFace? face;

    private long _writerID;

    /// <param name="fallback">For a writer whose avatar is not known.</param>
    public void Show(ChatManager.ChatMessage line, Sprite fallback)
    {
        _writerID = line.senderID;
        txtText.Text = line.text;
        txtCreatedAt?.Show(now => line.createdAt == 0 ? "" : Utility.ToPrettyFormatAgo((int)(now - line.createdAt)));
        txtName?.Text = line.senderName;
        face?.Show(FriendManager.Get().FindKnown(line.senderID) ?? new TPlayer { id = line.senderID }, fallback: fallback);
    }

    public void OnProfile() => Popup_PlayerInfo.OpenAlone(_writerID);
}

using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

// What players say to each other.
public partial class Scene_World
{
    /// <summary>The return key that ended a line must not open the next one.</summary>
    private const float SubmitPause = 0.5f;

    public InputField txtChatInput = null!;
    public Panel_Emoticons panelEmoticons = null!;

    private double _lastSubmitAt = double.NegativeInfinity;

    public void OnClickChat()
    {
        txtChatInput.SetActive(true);
        txtChatInput.Transform.SetAsLastSibling();
        txtChatInput.Focus();
    }

    /// <summary>
    /// The player has stopped typing. Only Return sends the line, and Escape drops it; one that was left otherwise stays for the next time.
    /// </summary>
    public void OnEndChat(EditEnd reason = EditEnd.Submitted)
    {
        if (reason != EditEnd.Submitted)
        {
            txtChatInput.SetActive(false);
            if (reason == EditEnd.Canceled)
                txtChatInput.SetWithoutNotify("");
            return;
        }
        _lastSubmitAt = Time.UnscaledNow;
        var text = txtChatInput.Text.Trim();
        txtChatInput.SetWithoutNotify("");
        if (text != "")
            EdgeClient.Get().SendPacket(new Say { text = text });
        txtChatInput.SetActive(text != "" && txtChatInput.IsEditing);
    }

    public void OnEmoticons()
    {
        GameManager.Get().Play_Sub();
        panelEmoticons.SetActive(!panelEmoticons.IsActive());
    }

    private void OpenChatByKey()
    {
        if (!GameManager.Get().isPopupOpening && !txtChatInput.IsEditing && Time.UnscaledNow > _lastSubmitAt + SubmitPause)
            OnClickChat();
    }
}

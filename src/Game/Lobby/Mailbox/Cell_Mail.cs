using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A letter, and the present in it.</summary>
public sealed class Cell_Mail : UICell
{
    public Text txtSender = null!,
        txtBody = null!,
        txtCreatedAt = null!,
        txtUntilAt = null!,
        txtCount = null!;

    /// <summary>What holds the present; a letter without one shows a mark of its own there.</summary>
    public Panel present = null!;

    public Image imgIcon = null!;
    public GameObject objLetter = null!;
    public Button btGet = null!;

    private Action? _take;

    /// <param name="take">Runs for the button.</param>
    public void Show(TMail mail, Action take)
    {
        _take = take;
        var now = WorldClient.Get().serverTime;
        txtSender.Text = mail.senderName == "" ? LocalizerUtility.L("GameMaster") : mail.senderName;
        txtBody.Text = mail.text;
        txtCreatedAt.Text = mail.createdAt == 0 ? "" : Utility.ToPrettyFormat((int)Math.Max(0, now - mail.createdAt));
        txtUntilAt.Text = mail.untilAt == 0 ? LocalizerUtility.L("Price_Infinite") : Utility.ToPrettyFormat((int)(mail.untilAt - now));
        var item = ResourceItem.Get(mail.item?.dataID ?? 0);
        present.Hint = item?.name ?? "";
        imgIcon.Sprite = item?.sprite;
        imgIcon.Enabled = imgIcon.Sprite != null;
        objLetter.SetActive(!imgIcon.Enabled);
        txtCount.Text = $"{mail.item?.count}";
        btGet.Label = LocalizerUtility.L(mail.item == null ? "Popup_Mailbox_Read" : "Popup_Mailbox_Get");
    }

    public override void OnClickToButton()
    {
        PlayClick_Default();
        _take?.Invoke();
    }
}

using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A letter, and the present in it.</summary>
public sealed class Cell_Mail : UICell
{
    public Text txtSender = null!,
        txtBody = null!,
        txtCount = null!;
    public TextOfTime txtCreatedAt = null!,
        txtUntilAt = null!;

    /// <summary>What holds the present; a letter without one shows a mark of its own there.</summary>
    public Panel present = null!;

    public Image imgIcon = null!;
    public GameObject objLetter = null!;
    public Button btGet = null!;

    /// <summary>Opens the whole letter when the row can't show it.</summary>
    public Button btRead = null!;

    private Action? _take;

    /// <param name="take">Runs for the button.</param>
    public void Show(TMail mail, Action take)
    {
        _take = take;
        txtSender.Text = mail.senderName == "" ? LocalizerUtility.L("GameMaster") : mail.senderName;
        txtBody.Text = mail.text;
        txtCreatedAt.ShowAge(mail.createdAt);
        txtUntilAt.Show(now =>
            mail.untilAt == 0 ? LocalizerUtility.L("Price_Infinite") : Utility.ToPrettyFormat((int)(mail.untilAt - now))
        );
        var item = ResourceItem.Get(mail.item?.dataID ?? 0);
        present.Hint = item?.name ?? "";
        imgIcon.Sprite = item?.sprite;
        imgIcon.Enabled = imgIcon.Sprite != null;
        objLetter.SetActive(!imgIcon.Enabled);
        txtCount.Text = $"{mail.item?.count}";
        btGet.Label = LocalizerUtility.L(mail.item == null ? "Popup_Mailbox_Read" : "Popup_Mailbox_Get");
    }

    /// <summary>The row has room for two lines.</summary>
    public void OnRead()
    {
        PlayClick();
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, txtBody.Text);
    }

    protected override void OnUpdate() => btRead.SetActive(txtBody.IsCut);

    public override void OnClickToButton()
    {
        PlayClick_Default();
        _take?.Invoke();
    }
}

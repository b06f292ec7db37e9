using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The player's letters, and the presents in them.</summary>
public sealed class Popup_Mailbox : UIPopup_Base
{
    private const int MostMails = 100;
    private const long AllMails = -1;

    public Text txtTotal = null!;
    public Button btReceiveAll = null!;
    public UITableView tableMails = null!;

    /// <summary>For the mailbox badges. There are no tabs; callers pass -1.</summary>
    public static bool HasNew(int tab) => MyPlayer.Get() is { } player && (player.hasNewMails || player.mails.Count > 0);

    public override void Initialize()
    {
        base.Initialize();
        RequestGet();
    }

    public void OnReceiveAll()
    {
        Play_Sub();
        Take(AllMails);
    }

    public void RequestGet() =>
        WorldClient
            .Get()
            .Ask<GetNotices.Result>(new GetNotices { inEvent = true }, withLoading: true, judge: Judge.None, onReply: HandleMails);

    protected override void OnCreate()
    {
        base.OnCreate();
        contents!.SetActive(false); // until it is known what is in it
    }

    private void HandleMails(GetNotices.Result? result)
    {
        if (!this.IsAlive())
            return;
        if (result == null)
            Prompts.GiveUp(this);
        else if (result is { status: < StatusCode.SUCCESS, mails.Count: 0 } && MyPlayer.Get() is { } player)
            ShowList(player.mails); // a failure does not say that the mails are gone
        else
            Show(result.mails);
    }

    private void Show(List<TMail> mails)
    {
        if (MyPlayer.Get() is { } player)
        {
            player.mails = mails;
            player.hasNewMails = mails.Count > 0;
        }
        ShowList(mails);
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
    }

    private void ShowList(List<TMail> mails)
    {
        contents!.SetActive(true);
        txtTotal.Text = LocalizerUtility.L("Popup_Mailbox_Count_F", mails.Count, MostMails);
        btReceiveAll.Interactable = mails.Count > 0;
        btReceiveAll.Get("ReceiveCompleted")?.SetActive(mails.Count == 0);
        tableMails.Initialize(mails.Count, (row, cell) => Fill(cell, mails[row]));
    }

    private void Fill(GameObject cell, TMail mail)
    {
        var now = WorldClient.Get().serverTime;
        cell.Get<Text>("SenderName")!.Text = mail.senderName == "" ? LocalizerUtility.L("GameMaster") : mail.senderName;
        cell.Get<Text>("Body")!.Text = mail.text;
        cell.Get<Text>("CreatedAt")!.Text = mail.createdAt == 0 ? "" : Utility.ToPrettyFormat((int)Math.Max(0, now - mail.createdAt));
        cell.Get<Text>("UntilAt")!.Text =
            mail.untilAt == 0 ? LocalizerUtility.L("Price_Infinite") : Utility.ToPrettyFormat((int)(mail.untilAt - now));
        var icon = cell.Get<Image>("Icon")!;
        var present = ResourceItem.Get(mail.item?.dataID ?? 0);
        cell.Get<Panel>("present")?.Hint = present?.name ?? "";
        icon.Sprite = present?.sprite;
        icon.Enabled = icon.Sprite != null;
        cell.Get("letter")?.SetActive(!icon.Enabled);
        cell.Get<Text>("Count")!.Text = $"{mail.item?.count}";
        var get = cell.Get<Button>("Get")!;
        get.Label = LocalizerUtility.L(mail.item == null ? "Popup_Mailbox_Read" : "Popup_Mailbox_Get");
        get.SetOnClick(() =>
        {
            PlayClick_Default();
            Take(mail.id);
        });
    }

    private void Take(long mailID) =>
        WorldClient
            .Get()
            .Ask<ReadMail.Result>(
                new ReadMail { mailID = mailID },
                result =>
                {
                    if (GameManager.Get().IsOpen(this))
                        RequestGet();
                    if (result.addItems.Count > 0)
                        Popup_ItemReward.Open(result.addItems);
                },
                withLoading: true
            );
}

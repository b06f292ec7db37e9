using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The player's letters, and the presents in them.</summary>
public sealed class Popup_Mailbox : UIPopup_Base
{
    private const int MostMails = 100;
    private const long AllMails = -1;

    public Text txtTotal = null!;
    public Button btReceiveAll = null!;

    /// <summary>On the button when nothing is left.</summary>
    public GameObject objReceiveCompleted = null!;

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
        objReceiveCompleted.SetActive(mails.Count == 0);
        tableMails.Initialize(mails.Count, (row, cell) => cell.GetComponent<Cell_Mail>()!.Show(mails[row], () => Take(mails[row].id)));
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

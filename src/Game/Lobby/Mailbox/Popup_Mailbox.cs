/*
 * Fetches the player's mails, lists them and takes one or all of them. A reply to Ask passes
 * through HandleMails to Show, which stores the list in MyPlayer, draws it and announces the
 * change. Take sends ReadMail, drops the taken mails locally and then asks for the list again. The
 * contents stay hidden until there is a list to draw, and their visibility later tells a first
 * load from a refresh.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The player's letters, and the presents in them.</summary>
public sealed class Popup_Mailbox : UIPopup_Base
{
    private const int MaxMails = 100;
    /// <summary>
    /// Sent as the mail ID to take everything at once.
    /// </summary>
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
        contents!.SetActive(false); // until it is known what is in it
        WorldClient.Get().AddListener(this);
        RequestGet();
    }

    public override void Release()
    {
        base.Release();
        WorldClient.Get().RemoveListener(this);
    }

    /// <summary>New letters join the others while the box is open.</summary>
    public override void HandleEvent(GameEvent e)
    {
        // A new day or a packet about new mails leads to a silent request, whose failure leaves
        // the open list as it is.
        var hasNews =
            e.type == GameEventType.CHANGE_DAY
            || e is { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet { type: Packet.Type.GotNewMails }, _] };
        if (hasNews && GameManager.Get().IsOpen(this))
            Ask(withLoading: false);
    }

    public void OnReceiveAll()
    {
        Play_Sub();
        Take(AllMails);
    }

    public void RequestGet() => Ask(withLoading: true);

    private void Ask(bool withLoading) =>
        WorldClient
            .Get()
            .Ask<GetNotices.Result>(new GetNotices { inEvent = true }, withLoading: withLoading, judge: Judge.None, onReply: result =>
            {
                // Without a reply the popup closes only if the request showed the loading and
                // nothing has been drawn yet; a list already on screen stays.
                if (result != null)
                    HandleMails(result);
                else if (withLoading && GameManager.Get().IsOpen(this) && !contents!.ActiveSelf)
                    Hide();
            });

    private void HandleMails(GetNotices.Result result)
    {
        // The reply may come after the popup is gone.
        if (!this.IsAlive())
            return;
        // Only a failure status with an empty list is a refusal. A list that comes with mails is
        // shown whatever its status.
        if (result is { status: < StatusCode.SUCCESS, mails.Count: 0 })
            HandleRefusal(result);
        else
            Show(result.mails);
    }

    /// <summary>A failure does not say that the mails are gone.</summary>
    private void HandleRefusal(GetNotices.Result result)
    {
        Prompts.TellOfRefusal(result);
        // The mails already known are drawn again but not replaced; with none known, a popup that
        // has shown nothing closes.
        if (MyPlayer.Get() is { mails: { Count: > 0 } known })
            ShowList(known);
        else if (!contents!.ActiveSelf)
            Hide();
    }

    private void Show(List<TMail> mails)
    {
        if (MyPlayer.Get() is { } player)
        {
            player.mails = mails;
            // HasNew reads both, so an emptied list also clears the badge.
            player.hasNewMails = mails.Count > 0;
        }
        ShowList(mails);
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
    }

    /// <summary>A letter whose time is up goes by itself.</summary>
    protected override void OnUpdate()
    {
        // RemoveAll shortens the very list that the table's rows index, so Show must rebuild the
        // table at once, or a row could point past the end.
        if (contents!.ActiveSelf && MyPlayer.Get() is { } player && player.mails.RemoveAll(IsOver) > 0)
            Show(player.mails);
    }

    /// <summary>
    /// An untilAt of 0 means no limit. With 500 the mail goes as soon as the server time reaches
    /// 500.
    /// </summary>
    private static bool IsOver(TMail mail) => mail.untilAt != 0 && mail.untilAt <= WorldClient.Get().serverTime;

    private void ShowList(List<TMail> mails)
    {
        // Read before the contents are activated: only the first showing scrolls to the top, and a
        // refresh keeps the player's place.
        var isOpening = !contents!.ActiveSelf;
        contents.SetActive(true);
        txtTotal.Text = LocalizerUtility.L("Popup_Mailbox_Count_F", mails.Count, MaxMails);
        btReceiveAll.Interactable = mails.Count > 0;
        objReceiveCompleted.SetActive(mails.Count == 0);
        tableMails.Initialize(mails.Count, (row, cell) => cell.GetComponent<Cell_Mail>()!.Show(mails[row], () => Take(mails[row].id)));
        if (isOpening)
            tableMails.ScrollsToTop();
    }

    private void Take(long mailID)
    {
        // The IDs are noted before the request, so a mail that arrives meanwhile is not dropped
        // with them. Taking all covers only mails with an item; plain letters stay in the list.
        var taken = MyPlayer
            .Get()
            ?.mails.FindAll(mail => mailID == AllMails ? mail.item != null : mail.id == mailID)
            .ConvertAll(static mail => mail.id);
        WorldClient
            .Get()
            .Ask<ReadMail.Result>(
                new ReadMail { mailID = mailID },
                result =>
                {
                    if (MyPlayer.Get() is { } player && taken != null && this.IsAlive())
                        Show(player.mails.FindAll(mail => !taken.Contains(mail.id))); // also if the new list does not come
                    if (result.addItems.Count > 0)
                        Popup_ItemReward.Open(result.addItems);
                },
                withLoading: true,
                onEnd: () =>
                {
                    if (GameManager.Get().IsOpen(this))
                        RequestGet(); // also after a refusal: the letter may be gone
                }
            );
    }
}

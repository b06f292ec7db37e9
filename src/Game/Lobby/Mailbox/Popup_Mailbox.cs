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

    public override void Initialize()
    {
        base.Initialize();
        contents!.SetActive(false); // until it is known what is in it
        RequestGet();
    }

    public void OnReceiveAll()
    {
        GameManager.Get().Play_Sub();
        Take(AllMails);
    }

    public void OnNotice()
    {
        GameManager.Get().PlayClick_Default();
        GameManager.Get().SpawnPopup_Normal<Popup_Notice>();
    }

    private void RequestGet() =>
        WorldClient
            .Get()
            .SendPacket(
                new GetNotices { inEvent = true },
                reply =>
                {
                    if (reply?.Get<GetNotices.Result>() is not { } result)
                    {
                        Hide();
                        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertServerDisconnected"));
                    }
                    else if (GameManager.Get().HandleCommonStatus(result))
                        Show(result.mails);
                    else
                        contents!.SetActive(true);
                },
                withLoading: true
            );

    private void Show(List<TMail> mails)
    {
        contents!.SetActive(true);
        if (MyPlayer.Get() is { } player)
            (player.mails, player.hasNewMails) = (mails, mails.Count > 0);
        txtTotal.Text = LocalizerUtility.L("Popup_Mailbox_Count_F", mails.Count, MostMails);
        btReceiveAll.Interactable = mails.Count > 0;
        tableMails.Initialize(mails.Count, (row, cell) => Fill(cell, mails[row]));
        GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
    }

    private void Fill(GameObject cell, TMail mail)
    {
        var now = WorldClient.Get().serverTime;
        cell.Get<Text>("SenderName")!.Text = mail.senderName == "" ? LocalizerUtility.L("GameMaster") : mail.senderName;
        cell.Get<Text>("Body")!.Text = mail.text;
        cell.Get<Text>("CreatedAt")!.Text = mail.createdAt == 0 ? "" : Utility.ToPrettyFormat((int)Math.Max(0, now - mail.createdAt));
        cell.Get<Text>("UntilAt")!.Text =
            mail.untilAt == 0 ? LocalizerUtility.L("Price_Infinite") : Utility.ToPrettyFormat((int)(mail.untilAt - now));
        cell.Get<Image>("Icon")!.Sprite = ResourceItem.Get(mail.item?.dataID ?? 0)?.sprite;
        cell.Get<Text>("Count")!.Text = mail.item is { } item ? Utility.ToMoneyNum(item.count) : "";
        var get = cell.Get<Button>("Get")!;
        get.Label = LocalizerUtility.L(mail.item == null ? "Popup_Mailbox_Read" : "Popup_Mailbox_Get");
        get.SetOnClick(() =>
        {
            GameManager.Get().PlayClick_Default();
            Take(mail.id);
        });
    }

    private void Take(long mailID) =>
        WorldClient
            .Get()
            .SendPacket(
                new ReadMail { mailID = mailID },
                reply =>
                {
                    if (reply?.Get<ReadMail.Result>() is not { } result || !GameManager.Get().HandleCommonStatus(result))
                        return;
                    if (GameManager.Get().IsOpen(this))
                        RequestGet();
                    if (result.addItems.Count > 0)
                        Popup_ItemReward.Open(result.addItems);
                },
                withLoading: true
            );
}

using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

// What others wrote to the player, each with at most one reply.
public sealed partial class Popup_PlayerInfo : UIAdvancedTableViewDelegate
{
    private const int LongestEntry = 255,
        Entry = 0,
        EntryWithReply = 1;
    private const int TextWidth = 640,
        ReplyWidth = 560,
        Frame = 84,
        ReplyFrame = 44;

    public UIAdvancedTableView tableGuestbooks = null!;
    public InputField inputGuestbook = null!;
    public GameObject objNoGuestbook = null!;

    /// <summary>Measures entries before they have a row.</summary>
    public Text txtGuestbookDesc = null!;

    private List<TGuestbook> guestbooks = [];

    public void RequestGetGuestbook() =>
        WorldClient
            .Get()
            .Ask<GetGuestbook.Result>(new GetGuestbook { playerID = playerID }, result =>
            {
                guestbooks = result.guestbooks;
                ShowGuestbook();
            });

    public void OnPostGuestbook()
    {
        GameManager.Get().Play_Sub();
        var text = inputGuestbook.Text.Trim();
        if (text == "" || !Prompts.IsClean(text))
            return;
        inputGuestbook.SetWithoutNotify("");
        Post(
            new TGuestbook
            {
                player = new TPlayer { id = playerID },
                text = text,
            }
        );
    }

    public int NumberOfSections() => 1;

    public int NumberOfRowsInSection(int section) => guestbooks.Count;

    public int PrefabIndexForRow(int section, int row) => guestbooks[row].reply == null ? Entry : EntryWithReply;

    public int GetHeightForRow(int section, int row)
    {
        var entry = guestbooks[row];
        var height = (int)txtGuestbookDesc.SizeOf(entry.text, TextWidth).Y + Frame;
        return entry.reply == null ? height : height + (int)txtGuestbookDesc.SizeOf(entry.reply.text, ReplyWidth).Y + ReplyFrame;
    }

    public void RefreshCellForRow(int section, int row, GameObject cell)
    {
        var entry = guestbooks[row];
        cell.Get<PlayerFace>("Profile")!.Show(entry.player ?? new TPlayer());
        cell.Get<Button>("Profile")!
            .SetOnClick(() =>
            {
                if (entry.player is { } writer && writer.id != playerID)
                    Open(writer.id);
            });
        cell.Get<Text>("Name")!.Text = entry.player?.@public?.name ?? "";
        cell.Get<Text>("Desc")!.Text = entry.text;
        cell.Get<Text>("CreatedAt")!.Text = Utility.ToPrettyFormatAgo((int)(WorldClient.Get().serverTime - entry.createdAt));
        if (entry.reply != null)
            cell.Get<Text>("OwnerDesc")!.Text = entry.reply.text;
    }

    /// <summary>Its writer may change or delete an entry, the owner of the book delete or answer it.</summary>
    public void RowClicked(int section, int row)
    {
        var entry = guestbooks[row];
        var isWriter = entry.player?.id == MyPlayer.Get()?.id;
        if (!isWriter && !IsOwn)
            return;
        GameManager.Get().PlayClick();
        string[] choices = isWriter ? ["Edit", "Delete"] : ["Delete", "Select_GuestbookMenu_Reply"];
        GameManager
            .Get()
            .SpawnPopup_Normal<Popup_Tooltip_Select>()
            .Initialize(Array.ConvertAll(choices, static key => LocalizerUtility.L(key)), choice =>
            {
                if (choice < 0)
                    return;
                if (choices[choice] != "Delete")
                    Write(entry, choices[choice], isReply: !isWriter);
                else
                    WorldClient
                        .Get()
                        .Ask<DeleteGuestbook.Result>(
                            new DeleteGuestbook { guestbookID = entry.id },
                            _ => RequestGetGuestbook(),
                            withLoading: true
                        );
            });
    }

    private void Write(TGuestbook entry, string title, bool isReply) =>
        GameManager
            .Get()
            .ShowPopup<Popup_Input>()
            .Initialize(
                LocalizerUtility.L(title),
                (isReply ? entry.reply?.text : entry.text) ?? "",
                text =>
                {
                    if (!Prompts.IsClean(text))
                        return false;
                    var owner = new TPlayer { id = playerID };
                    Post(
                        isReply
                            ? new TGuestbook
                            {
                                text = text,
                                parentID = entry.id,
                                player = owner,
                            }
                            : new TGuestbook
                            {
                                id = entry.id,
                                text = text,
                                player = owner,
                            }
                    );
                    return true;
                },
                LongestEntry,
                setFocus: false
            );

    private void Post(TGuestbook entry) =>
        WorldClient.Get().Ask<PostGuestbook.Result>(new PostGuestbook { guestbook = entry }, _ => RequestGetGuestbook(), withLoading: true);

    private void ShowGuestbook()
    {
        objNoGuestbook.SetActive(guestbooks.Count == 0);
        tableGuestbooks.ReloadData();
    }
}

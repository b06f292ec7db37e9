using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

// What others wrote to the player, each entry with at most one reply.
public sealed partial class Popup_PlayerInfo
{
    private const int LongestEntry = 255;

    public UIAdvancedTableView tableGuestbooks = null!;
    public GameObject objNoGuestbook = null!;

    /// <summary>Measures entries before they have a row.</summary>
    public Text txtGuestbookDesc = null!;

    private List<TGuestbook> guestbooks = [];

    /// <summary>The field of the list's first row; none before that row was drawn.</summary>
    public InputField? inputGuestbook { get; private set; }

    /// <summary>The own guestbook has unread entries.</summary>
    public static bool HasNew() =>
        MyPlayer.Get()?.GetItemByDataID(ItemIDs.BADGE_GUESTBOOK, checkUntilAt: false, checkCount: false)?.param1 == 1;

    public void RequestGetGuestbook() => AskForGuestbook(withLoading: true);

    /// <param name="withLoading">False when the player waits for nothing, and so need not hear of a failure either.</param>
    private void AskForGuestbook(bool withLoading)
    {
        var owner = playerID;
        WorldClient
            .Get()
            .Ask<GetGuestbook.Result>(
                new GetGuestbook { playerID = owner },
                result =>
                {
                    if (!Shows(owner))
                        return;
                    guestbooks = result.guestbooks;
                    Refresh();
                    tableGuestbooks.ReloadData(); // also when the other tab was chosen meanwhile
                    if (withLoading)
                        DialogKeys.Get().RenewCaret(this); // the field came with the list
                },
                withLoading,
                judge: withLoading ? Judge.Alert : Judge.Quiet
            );
    }

    public void OnPostGuestbook()
    {
        Play_Sub();
        var text = inputGuestbook?.Text.Trim() ?? "";
        if (text == "" || !Prompts.IsClean(text))
            return;
        inputGuestbook!.Text = "";
        var (owner, isWritten) = (playerID, false);
        var entry = new TGuestbook
        {
            player = new TPlayer { id = owner },
            text = text,
        };
        WorldClient
            .Get()
            .Ask<PostGuestbook.Result>(
                new PostGuestbook { guestbook = entry },
                _ =>
                {
                    isWritten = true;
                    if (IsAlive)
                        RequestGetGuestbook();
                },
                withLoading: true,
                onEnd: () =>
                {
                    if (!isWritten && Shows(owner) && inputGuestbook is { Text: "" } field)
                        field.Text = text; // nobody has to type it twice
                }
            );
    }

    private void ShowGuestbook()
    {
        objNoGuestbook.SetActive(guestbooks.Count == 0);
        tableGuestbooks.SetActive(true);
        tableGuestbooks.ReloadData();
    }

    /// <summary>The writer may edit or delete an entry, the guestbook's owner delete or answer it.</summary>
    private void ShowEntryMenu(TGuestbook entry)
    {
        if (entry.player?.id == MyPlayer.Get()?.id)
            Offer(entry, ("Edit", Edit), ("Delete", Delete));
        else if (IsOwn)
            Offer(entry, ("Delete", Delete), ("Select_GuestbookMenu_Reply", Answer));
    }

    private static void Offer(TGuestbook entry, params (string Key, Action<TGuestbook> Run)[] choices) =>
        GameManager
            .Get()
            .SpawnPopup_Normal<Popup_Tooltip_Select>()
            .Initialize(Array.ConvertAll(choices, static choice => LocalizerUtility.L(choice.Key)), index =>
            {
                if (index >= 0)
                    choices[index].Run(entry);
            });

    private void Edit(TGuestbook entry) =>
        AskForText(
            "Edit",
            entry.text,
            text =>
            // The whole entry goes out as it came. It is a copy, so that a refused edit does not look saved.
            new TGuestbook
            {
                id = entry.id,
                player = entry.player,
                text = text,
                createdAt = entry.createdAt,
                parentID = entry.parentID,
                reply = entry.reply,
            },
            text =>
            {
                guestbooks.Find(listed => listed.id == entry.id)?.text = text; // the list may have come anew meanwhile
                tableGuestbooks.ReloadData();
            }
        );

    private void Answer(TGuestbook entry) =>
        AskForText(
            "Select_GuestbookMenu_Reply",
            entry.reply?.text ?? "",
            text => new TGuestbook
            {
                text = text,
                parentID = entry.id,
                player = new TPlayer { id = playerID },
            },
            _ => RequestGetGuestbook(),
            allowsEmpty: entry.reply != null
        );

    private void Delete(TGuestbook entry) =>
        WorldClient
            .Get()
            .Ask<DeleteGuestbook.Result>(
                new DeleteGuestbook { guestbookID = entry.id },
                _ => RequestGetGuestbook(),
                withLoading: true,
                onRefusal: _ => HandleRefusal()
            );

    /// <summary>The entry may be gone.</summary>
    private void HandleRefusal()
    {
        if (IsAlive)
            AskForGuestbook(withLoading: false);
    }

    /// <summary>The dialog itself trims the text and refuses a banned one.</summary>
    private void AskForText(string titleKey, string text, Func<string, TGuestbook> write, Action<string> onPosted, bool allowsEmpty = false)
    {
        var dialog = ShowPopup<Popup_Input>();
        dialog.allowsEmpty = allowsEmpty;
        dialog.Initialize(LocalizerUtility.L(titleKey), text, Post, LongestEntry, setFocus: false);

        bool Post(string typed) =>
            dialog.Send<PostGuestbook.Result>(
                new PostGuestbook { guestbook = write(typed) },
                _ =>
                {
                    if (IsAlive)
                        onPosted(typed);
                },
                onRefusal: _ => HandleRefusal()
            );
    }

    /// <summary>Section 0 is the row to write in, section 1 the entries.</summary>
    private sealed class GuestbookTableViewDelegate(Popup_PlayerInfo parent) : UIAdvancedTableViewDelegate
    {
        private const int WriteSection = 0;

        // The list's templates
        private const int EntryRow = 0,
            WriteRow = 1,
            AnsweredRow = 2;

        // The room for the texts in a row, and the height around them
        private const int TextWidth = 786,
            ReplyWidth = 680,
            Frame = 76,
            ReplyFrame = 32;

        public int NumberOfSections() => 2;

        public int NumberOfRowsInSection(int section) => section == WriteSection ? 1 : parent.guestbooks.Count;

        public int PrefabIndexForRow(int section, int row)
        {
            if (section == WriteSection)
                return WriteRow;
            return parent.guestbooks[row].reply == null ? EntryRow : AnsweredRow;
        }

        public int GetHeightForRow(int section, int row)
        {
            if (section == WriteSection)
                return 0;
            var entry = parent.guestbooks[row];
            var height = HeightOf(entry.text, TextWidth) + Frame;
            return entry.reply == null ? height : height + HeightOf(entry.reply.text, ReplyWidth) + ReplyFrame;
        }

        public void RefreshCellForRow(int section, int row, GameObject cell)
        {
            if (section == WriteSection)
                parent.inputGuestbook = cell.GetComponentInChildren<InputField>();
            else
                cell.GetComponent<Cell_GuestbookEntry>()!.Show(parent.guestbooks[row], parent.playerID);
        }

        public void RowClicked(int section, int row)
        {
            if (section == WriteSection)
                return;
            GameManager.Get().PlayClick();
            parent.ShowEntryMenu(parent.guestbooks[row]);
        }

        private int HeightOf(string text, int width) => (int)parent.txtGuestbookDesc.SizeOf(text, width).Y;
    }
}

using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

// The lines of one chat, and the field to write another.
public sealed partial class Popup_GlobalChats : UIAdvancedTableViewDelegate
{
    private const int Mine = 0,
        Theirs = 1,
        Notice = 2;

    /// <summary>The widest that a line gets, and what is around it, by the kind of row.</summary>
    private static readonly (int Width, int Height)[] Bubbles = [(640, 40), (640, 78), (900, 26)];

    public GameObject panelChat = null!;
    public Text txtChatName = null!,
        txtQuiet = null!;
    public InputField inputChat = null!;
    public Button btMegaphone = null!;
    public UIAdvancedTableView tableMessages = null!;

    /// <summary>Texts of the three kinds of rows, to measure lines with.</summary>
    public Text[] textPrefabs = [];

    private ChatManager.Chat? _selected;

    /// <summary>Counts what the player chose to see: an answer to an earlier choice comes too late.</summary>
    private int _choices;

    private ChatManager.ChatMessage[] _messages = [];

    private bool IsReading => tableMessages.dragging || tableMessages.scrolling || tableMessages.HasKeyboard;

    /// <summary>Shows a chat under the tab that it belongs to; none leaves the page empty.</summary>
    public void SelectChat(ChatManager.Chat? chat)
    {
        _choices++;
        if (chat != null)
            LightTab(TabOf(chat));
        HideFriendPanels();
        panelChat.SetActive(true);
        if (chat?.id != _selected?.id || chat?.type != _selected?.type)
            inputChat.Text = ""; // what was typed for one chat must not go out in another
        _selected = chat;
        ChatManager.Get().LookAt(chat);
        Refresh();
        if (chat == null)
            inputChat.Leave();
        else
        {
            tableMessages.ScrollsToBottom();
            RefreshLayout(SlideSeconds);
            FocusIfOnTop();
        }
    }

    public int NumberOfSections() => _selected == null ? 0 : 1;

    public int NumberOfRowsInSection(int section) => _messages.Length;

    public int PrefabIndexForRow(int section, int row)
    {
        var sender = _messages[row].senderID;
        if (sender == 0)
            return Notice;
        return sender == MyPlayer.Get()?.id ? Mine : Theirs;
    }

    public int GetHeightForRow(int section, int row)
    {
        var kind = PrefabIndexForRow(section, row);
        return (int)textPrefabs[kind].SizeOf(_messages[row].text, Bubbles[kind].Width).Y + Bubbles[kind].Height;
    }

    public void RefreshCellForRow(int section, int row, GameObject cell) =>
        cell.GetComponent<Cell_ChatLine>()!.Show(_messages[row], spriteDefaultProfile);

    /// <summary>A click on another player's line offers what one can do with that player, but not the chat that is open.</summary>
    public void RowClicked(int section, int row)
    {
        var line = _messages[row];
        if (line.senderID != 0)
            Popup_FriendMenu.Show(FindWriter(line), null, null, btChatEnabled: _selected?.type != TChat.Type.Direct, loading);
    }

    private static TPlayer FindWriter(ChatManager.ChatMessage line) =>
        FriendManager.Get().FindKnown(line.senderID)
        ?? new TPlayer
        {
            id = line.senderID,
            @public = new TPlayerPublic { name = line.senderName },
        };

    private static ToggleType TabOf(ChatManager.Chat chat) =>
        chat.type switch
        {
            TChat.Type.Room => ToggleType.Game,
            TChat.Type.Edge => ToggleType.World,
            TChat.Type.Clan => ToggleType.Clan,
            _ => ToggleType.Friend,
        };

    /// <summary>
    /// For a chat that is being joined: shows it when it comes, unless the player has chosen something else by then. Until it comes, and
    /// when it doesn't, all stays as it was.
    /// </summary>
    private Action<ChatManager.Chat?> SelectWhenJoined()
    {
        var choice = ++_choices;
        return chat =>
        {
            if (chat != null && choice == _choices && IsAlive && GameManager.Get().IsOpen(this))
                SelectChat(chat);
        };
    }

    private void RefreshChat()
    {
        txtChatName.Text = panelChat.ActiveSelf && _selected != null ? _selected.name : LocalizerUtility.L("Popup_GlobalChats");
        channleMove.SetActive(
            panelChat.ActiveSelf && _selected?.type == TChat.Type.Edge && LobbyScene.Current is { ChatSelectsChannel: true }
        );
        btMegaphone.SetActive(_selected?.type == TChat.Type.Edge);
        txtQuiet.SetActive(_selected?.messages.Count == 0);
        var isWithFriend = FriendManager.Get().IsFriend(_selected?.GetTargetID() ?? 0); // a new friend's red dot leads here
        txtQuiet.Text = LocalizerUtility.L(isWithFriend ? "Popup_GlobalChats_NewFriend" : "Popup_GlobalChats_Quiet");
        ShowMessages(_selected == null ? [] : [.. _selected.messages.Values]);
    }

    /// <summary>New lines push the others up, and the oldest go. What the player is reading stays in its place.</summary>
    private void ShowMessages(ChatManager.ChatMessage[] messages)
    {
        var first = tableMessages.FirstRowInView;
        var read = IsReading ? _messages.GetSafe(first) : null;
        var hidden = tableMessages.Offset.Y - tableMessages.GetRowOffset(first);
        _messages = messages;
        tableMessages.ReloadData();
        var row = Array.FindIndex(messages, line => line.id == read?.id);
        var place = tableMessages.GetRowOffset(row) + hidden;
        if (row >= 0 && MathF.Abs(place - tableMessages.Offset.Y) > 0.5f) // else the list may go on gliding
            tableMessages.ScrollTo(new Vector2(0, place));
    }

    private void FollowMessages()
    {
        var isReading = IsReading;
        Refresh();
        if (!isReading)
            tableMessages.ScrollsToBottom();
    }

    /// <summary>
    /// The tabs of the room and the clan come and go with them. A chat that the player can't use any more makes way for the world's, and
    /// one that was opened anew takes the place of the old one.
    /// </summary>
    /// <param name="haveFriendsChanged">Only then somebody may be lost: neither a friend any more nor a member of the clan.</param>
    private void FollowChats(bool haveFriendsChanged = false)
    {
        ShowTabs();
        if (!panelChat.ActiveSelf)
            return;
        var chats = ChatManager.Get();
        switch (isOnToggleType)
        {
            case ToggleType.World when _selected != chats.edgeServerChat:
                SelectEdgeChat();
                break;
            case ToggleType.Game when chats.fakeRoomChat != null && _selected != chats.fakeRoomChat:
                SelectFakeRoomChat();
                break;
            case ToggleType.Game when chats.fakeRoomChat == null:
            case ToggleType.Clan when _selected != null && ChatManager.IsOfFormerClan(_selected):
            case ToggleType.Friend when haveFriendsChanged && _selected != null && !IsKnown(_selected.GetTargetID()):
                SetToggleIsOnOnevalue(ToggleType.World);
                inputChat.Leave(); // the rest of a line for a friend must not reach everybody
                GameManager.Get().ShowToast(LocalizerUtility.L("Popup_GlobalChats_Lost"));
                break;
        }

        // 0 stands for nobody: a chat need not say whom it is with
        static bool IsKnown(long id) => id == 0 || FriendManager.Get().IsFriend(id) || FriendManager.Get().IsClanMember(id);
    }
}

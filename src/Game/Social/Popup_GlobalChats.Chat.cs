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
    private ChatManager.ChatMessage[] _messages = [];

    /// <summary>Shows a chat; none leaves the page empty.</summary>
    public void SelectChat(ChatManager.Chat? chat)
    {
        HideFriendPanels();
        panelChat.SetActive(true);
        if (chat?.id != _selected?.id || chat?.type != _selected?.type)
            inputChat.Text = ""; // what was typed for one chat must not go out in another
        _selected = chat;
        ChatManager.Get().selectedChatID = chat?.id ?? 0;
        ChatManager.Get().RefreshBadgeNewMessages();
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

    public void RowClicked(int section, int row) { }

    /// <summary>A reply that comes after the popup was closed must not mark its chat as being read.</summary>
    private void SelectJoinedChat(ChatManager.Chat? chat)
    {
        if (IsAlive && GameManager.Get().IsOpen(this))
            SelectChat(chat);
    }

    private void RefreshChat()
    {
        txtChatName.Text = panelChat.ActiveSelf && _selected != null ? _selected.name : LocalizerUtility.L("Popup_GlobalChats");
        channleMove.SetActive(panelChat.ActiveSelf && _selected?.type == TChat.Type.Edge && ChatManager.Get().fakeRoomChat == null);
        btMegaphone.SetActive(_selected?.type == TChat.Type.Edge);
        txtQuiet.SetActive(_selected?.messages.Count == 0);
        _messages = _selected == null ? [] : [.. _selected.messages.Values];
        tableMessages.ReloadData();
    }

    /// <summary>New lines push the others up, unless the player is reading those.</summary>
    private void FollowMessages()
    {
        var isReading = tableMessages.dragging || tableMessages.scrolling;
        Refresh();
        if (!isReading)
            tableMessages.ScrollsToBottom();
    }

    /// <summary>Only for direct chats: any other that names a sender would be left and reloaded without end.</summary>
    public void ClearChatIfNotFriend()
    {
        if (_selected is { type: TChat.Type.Direct } chat && !FriendManager.Get().IsFriend(chat.GetTargetID()))
            LeaveLostChat();
    }

    public void ClearChatIfClanNotMember()
    {
        if (_selected != null && _selected.data.clanID != 0 && _selected.data.clanID != ClanID)
            LeaveLostChat();
    }

    private void LeaveLostChat()
    {
        SetToggleIsOnOnevalue(ToggleType.World);
        RequestChatAndGetFriends();
    }
}

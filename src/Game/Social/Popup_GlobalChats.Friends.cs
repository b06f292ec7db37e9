/*
 * Runs the four friend pages of the popup: the list, the requests, the management and the search
 * for new friends. The click handlers go through ShowPanel, which hides the other pages and the
 * chat, shows one and calls Refresh; RefreshFriendPanel reloads the table of the page in view. The
 * tables take their counts and rows from FriendManager or the last search result, through the
 * callbacks that InitFriendTables sets. Counters drop the answer to a search or a join when the
 * player has moved on since.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

// The pages about friends: who they are, who wants to be one, and where to find more. Only one of them shows.
public sealed partial class Popup_GlobalChats
{
    public GameObject panelFriendList = null!,
        panelFriendRequestList = null!,
        panelFriendManage = null!,
        panelFriendAdd = null!;
    public UIMultiSectionTableView tableFriendList = null!,
        tableFriendRequestList = null!,
        tableFriendManageList = null!,
        tableFriendAdd = null!;
    public InputField inputSearch = null!;
    public GameObject NoResult = null!;

    /// <summary>Say why a list is empty.</summary>
    public GameObject objNoFriends = null!,
        objNobodyToManage = null!,
        objNoRecommended = null!;

    /// <summary>Says what a click on a friend does.</summary>
    public Text txtFriendHint = null!;

    /// <summary>The friend who was clicked in the list, and the row if that was done with the keys: Escape leads back there.</summary>
    private (long ID, IFocusable? Row) _listed;

    /// <summary>
    /// Turns true only when an answer arrives, so the recommended players stay in view while the
    /// first search is running.
    /// </summary>
    private bool _searching;

    /// <summary>Counts what was looked for: an answer to an earlier search comes too late.</summary>
    private int _searches;

    /// <summary>
    /// Counts only while _searching is true; clearing the search leaves the old result in here.
    /// </summary>
    private List<TPlayer> _searched = [];

    /// <summary>Who had asked the player by then. The button of somebody who asks just now stays: it may be under the pointer.</summary>
    private HashSet<long> _searchedFollowers = [];

    /// <summary>
    /// With no chat selected the left side of the last comparison is null, which doesn't equal even
    /// the initial ID of 0.
    /// </summary>
    protected override bool cancelsWithEscape =>
        panelChat.ActiveSelf && isOnToggleType == ToggleType.Friend && _selected?.GetTargetID() == _listed.ID;

    /// <summary>
    /// SelectChat and ShowPanel both start from here. Through ClearSearch it also makes a search
    /// that is still running come too late.
    /// </summary>
    public void HideFriendPanels()
    {
        panelFriendList.SetActive(false);
        panelFriendRequestList.SetActive(false);
        panelFriendManage.SetActive(false);
        panelFriendAdd.SetActive(false);
        FriendManager.Get().showsRequests = false;
        ClearSearch();
    }

    /// <summary>
    /// The pages exclude each other, so the first active one decides. While a chat is shown none is
    /// active and nothing is reloaded.
    /// </summary>
    public void RefreshFriendPanel()
    {
        if (panelFriendAdd.ActiveSelf)
        {
            FriendManager.Get().InitRecommendFriends();
            ReloadFound();
        }
        else if (panelFriendManage.ActiveSelf)
            ShowFriends(tableFriendManageList, objNobodyToManage);
        else if (panelFriendRequestList.ActiveSelf)
            tableFriendRequestList.ReloadData();
        else if (panelFriendList.ActiveSelf)
            ShowFriendList();
    }

    public override void OnClickToCancel()
    {
        HideFriendPanels();
        panelChat.SetActive(false);
        if (_listed.Row != null)
            Host.Current.Interface.Focus.Return(_listed.Row); // first: the list is sorted anew, and the row stays with its friend
        OnClickToBackFriendList();
    }

    public void OnClickToBackFriendList()
    {
        Play_Sub();
        ShowPanel(panelFriendList);
    }

    /// <summary>With the list in view, what is new in it has been seen.</summary>
    public void OnClickToFriendRequestList()
    {
        Play_Sub();
        ShowPanel(panelFriendRequestList);
        ClearUnreadFriends();
    }

    public void OnClickToFriendManage()
    {
        Play_Sub();
        ShowPanel(panelFriendManage);
    }

    public void OnClickToFriendAdd()
    {
        Play_Sub();
        ShowPanel(panelFriendAdd);
        // Must follow ShowPanel, which clears the search on its way and so takes the caret out of
        // this field.
        inputSearch.Focus();
    }

    public void OnEndSearchEdit(string text, EditEnd reason)
    {
        if (reason == EditEnd.Submitted)
            SubmitSearch(text);
    }

    public void OnClickToSearch() => SubmitSearch(inputSearch.Text);

    /// <summary>Looks for players by a part of their name; without one the recommended ones are back.</summary>
    public void SubmitSearch(string text)
    {
        // An empty text takes a number too. If search 5 is running and the field is cleared,
        // _searches becomes 6, and the answer to 5 is dropped.
        var search = ++_searches;
        if (text == "")
        {
            _searching = false;
            ReloadFound();
            return;
        }
        FriendManager
            .Get()
            .SearchPlayers(
                text.Trim(),
                players =>
                {
                    if (IsAlive && search == _searches)
                        ShowSearched(players);
                },
                loading
            );
    }

    public void ClearSearch()
    {
        inputSearch.SetWithoutNotify("");
        inputSearch.Leave();
        SubmitSearch("");
    }

    /// <summary>
    /// A callback in onClickPlayer takes the click over completely; the menu opens only without
    /// one.
    /// </summary>
    public void OnClickPlayer(TPlayer player, bool btChatEnabled)
    {
        if (onClickPlayer != null)
            onClickPlayer(player);
        else
            Popup_FriendMenu.Show(player, Host.Current.Interface.Focus.PressPosition, null, btChatEnabled, loading);
    }

    public void InitFriendTables()
    {
        var friends = FriendManager.Get();
        tableFriendList.idOf = tableFriendManageList.idOf = row => friends.friends.GetSafe(row)?.id ?? -row;
        // The row index runs through all sections. With two followers and no followings, rows 1
        // and 2 are players, while row 3 is the heading of section 3 and gets -3, so that rows
        // without a player still differ from each other.
        tableFriendRequestList.idOf = row =>
            FindAsked(tableFriendRequestList.GetSectionByIndex(row), tableFriendRequestList.GetRowInSection(row))?.id ?? -row;
        // The cells of this table must carry a Cell_Friend: FillPlayer finds it as a Cell_Player,
        // and the cast throws for another kind. The callbacks read the manager's list anew each
        // time, so a reload is enough after it changes.
        tableFriendList.Initialize(
            _ => friends.friends.Count,
            (_, row, cell) =>
                ((Cell_Friend)FillPlayer(friends.friends[row], cell)).Show(inviteType == InviteType.INVITE_CLAN ? onClickPlayer : null),
            (_, row) => TableItemClickFriendList(friends.friends[row])
        );
        tableFriendManageList.Initialize(_ => friends.friends.Count, (_, row, cell) => FillPlayer(friends.friends[row], cell));
        tableFriendRequestList.Initialize(CountRequests, FillRequest);
        tableFriendAdd.Initialize(CountFound, FillFound);
    }

    private void ShowPanel(GameObject panel)
    {
        // A chat that is still being joined must not open over the page that was chosen after it.
        _choices++;
        HideFriendPanels();
        panelChat.SetActive(false);
        panel.SetActive(true);
        // Set after HideFriendPanels, which turns the flag off.
        FriendManager.Get().showsRequests = panel == panelFriendRequestList;
        LightTab(ToggleType.Friend);
        ChatManager.Get().LookAt(null);
        Refresh();
    }

    private void ShowFriendList()
    {
        txtFriendHint.SetActive(FriendManager.Get().friends.Count > 0);
        txtFriendHint.Text = LocalizerUtility.L(
            inviteType switch
            {
                InviteType.INVITE_CLAN => "Popup_GlobalChats_ClickToInviteToClan",
                InviteType.INVITE_FRIEND => "Popup_GlobalChats_ClickToInvite",
                _ => "Popup_GlobalChats_ClickToChat",
            }
        );
        ShowFriends(tableFriendList, objNoFriends);
    }

    private static void ShowFriends(UIMultiSectionTableView table, GameObject objNobody)
    {
        // Until the friends are initialized an empty list proves nothing, so the text stays
        // hidden.
        objNobody.SetActive(FriendManager.Get() is { initialized: true, friends.Count: 0 });
        // Rows are looked up by their index in the manager's list, so it has to be in its final
        // order before the table reads it.
        FriendManager.Get().SortFriends();
        table.ReloadData();
    }

    /// <summary>
    /// A click invites to the clan through OnClickPlayer, invites a friend unless that was just
    /// done, or by default joins the chat with the friend.
    /// </summary>
    private void TableItemClickFriendList(TPlayer friend)
    {
        switch (inviteType)
        {
            case InviteType.INVITE_CLAN:
                OnClickPlayer(friend, btChatEnabled: false);
                break;
            case InviteType.INVITE_FRIEND:
                if (!FriendManager.Get().WasJustInvited(friend.id))
                    FriendManager.Get().InviteFriend(friend, null, null);
                break;
            default:
                // Noted before the join, because cancelsWithEscape compares the target of the
                // opened chat with this ID.
                _listed = (friend.id, Host.Current.Interface.Focus.Reached);
                // SelectWhenJoined raises _choices, so when two friends are clicked in quick
                // succession only the second one's chat opens.
                ChatManager.Get().RequestJoinTargetChat(friend.id, SelectWhenJoined(), loading);
                if (FriendManager.Get().unreadIDs.Contains(friend.id))
                    ClearUnreadFriends(friend.id);
                break;
        }
    }

    /// <summary>By the time it is done the player may be back at the list of friends, which marks them.</summary>
    private void ClearUnreadFriends(long friendID = -1) =>
        FriendManager
            .Get()
            .ClearUnreadFriends(
                friendID,
                () =>
                {
                    if (!IsAlive)
                        return;
                    RefreshBadge();
                    if (panelFriendList.ActiveSelf)
                        ShowFriendList();
                },
                null
            );

    /// <summary>
    /// Returns the cell's component so that callers can add what only their own list shows.
    /// </summary>
    private Cell_Player FillPlayer(TPlayer player, GameObject cell)
    {
        var row = cell.GetComponent<Cell_Player>()!;
        row.Show(player, loading, spriteDefaultProfile);
        return row;
    }

    /// <summary>
    /// Sections 0 and 3 are headings, and 2 and 5 fill in for an empty list before them. With no
    /// followers and two followings the counts are 1, 0, 1, 1, 2 and 0, five rows in all.
    /// </summary>
    private static int CountRequests(int section) =>
        section switch
        {
            0 => 1,
            1 => FriendManager.Get().followers.Count,
            2 => FriendManager.Get().followers.Count == 0 ? 1 : 0,
            3 => 1,
            4 => FriendManager.Get().followings.Count,
            5 => FriendManager.Get().followings.Count == 0 ? 1 : 0,
            _ => 0,
        };

    /// <summary>Who asked or was asked; null for headings.</summary>
    private static TPlayer? FindAsked(int section, int row) =>
        section switch
        {
            1 => FriendManager.Get().followers.GetSafe(row),
            4 => FriendManager.Get().followings.GetSafe(row),
            _ => null,
        };

    private void FillRequest(int section, int row, GameObject cell)
    {
        if (FindAsked(section, row) is { } player)
            FillPlayer(player, cell);
    }

    private void ShowSearched(List<TPlayer> players)
    {
        _searching = true;
        _searched = players;
        // Taken once for each answer; later reloads of the same result go on using it, unlike the
        // friends and followings, which are asked anew.
        _searchedFollowers = [.. FriendManager.Get().followers.Select(static player => player.id)];
        ReloadFound();
    }

    private void ReloadFound()
    {
        NoResult.SetActive(_searching && _searched.Count == 0);
        objNoRecommended.SetActive(!_searching && FriendManager.Get().recommendedFriends.Count == 0);
        tableFriendAdd.ReloadData();
    }

    /// <summary>
    /// Section 0 has its single row only above the recommended players; section 1 has the players
    /// of either list.
    /// </summary>
    private int CountFound(int section) =>
        section switch
        {
            0 => _searching ? 0 : 1,
            1 => _searching ? _searched.Count : FriendManager.Get().recommendedFriends.Count,
            _ => 0,
        };

    private void FillFound(int section, int row, GameObject cell)
    {
        if (section != 1)
            return;
        var player = _searching ? _searched[row] : FriendManager.Get().recommendedFriends[row];
        var found = FillPlayer(player, cell);
        var friends = FriendManager.Get();
        // The first match wins: somebody who had asked by the time of the search and has become a
        // friend since is shown as a friend. Only without a message does the button to ask appear.
        var message =
            friends.IsFriend(player.id) ? "Popup_GlobalChats_FriendAccepted" // meanwhile
            : friends.IsFollowing(player.id) ? "Popup_GlobalChats_FriendRequested"
            : _searchedFollowers.Contains(player.id) ? "Popup_GlobalChats_HasAsked"
            : null;
        found.btAsk.SetActive(message == null);
        found.txtMessage.SetActive(message != null);
        found.txtMessage.Text = message == null ? "" : LocalizerUtility.L(message);
        found.objOffline.SetActive(_searching); // beneath the online mark; of a recommended player neither is known
    }
}

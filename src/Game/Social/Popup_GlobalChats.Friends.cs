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

    private bool _searching;
    private List<TPlayer> _searched = [];

    public void HideFriendPanels()
    {
        panelFriendList.SetActive(false);
        panelFriendRequestList.SetActive(false);
        panelFriendManage.SetActive(false);
        panelFriendAdd.SetActive(false);
        ClearSearch();
    }

    public void RefreshFriendPanel()
    {
        if (panelFriendAdd.ActiveSelf)
        {
            FriendManager.Get().InitRecommendFriends();
            tableFriendAdd.ReloadData();
        }
        else if (panelFriendManage.ActiveSelf)
            ShowFriends(tableFriendManageList);
        else if (panelFriendRequestList.ActiveSelf)
            tableFriendRequestList.ReloadData();
        else if (panelFriendList.ActiveSelf)
            ShowFriends(tableFriendList);
    }

    public void OnClickToBackFriendList()
    {
        GameManager.Get().Play_Sub();
        ShowPanel(panelFriendList);
    }

    /// <summary>Whoever sees the list has seen who is new in it.</summary>
    public void OnClickToFriendRequestList()
    {
        GameManager.Get().Play_Sub();
        FriendManager.Get().ClearUnreadFriends(-1, () => ShowPanel(panelFriendRequestList), null);
    }

    public void OnClickToFriendManage()
    {
        GameManager.Get().Play_Sub();
        ShowPanel(panelFriendManage);
    }

    public void OnClickToFriendAdd()
    {
        GameManager.Get().Play_Sub();
        ShowPanel(panelFriendAdd);
    }

    /// <summary>Looks for players by a part of their name; without one the recommended ones are back.</summary>
    public void SubmitSearch(string text)
    {
        if (text == "")
        {
            _searching = false;
            NoResult.SetActive(false);
            tableFriendAdd.ReloadData();
            return;
        }
        FriendManager
            .Get()
            .SearchPlayers(
                text.Trim(),
                players =>
                {
                    (_searching, _searched) = (true, players);
                    NoResult.SetActive(players.Count == 0);
                    tableFriendAdd.ReloadData();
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

    public void OnClickPlayer(TPlayer player, bool btChatEnabled)
    {
        if (onClickPlayer != null)
            onClickPlayer(player);
        else
            Popup_FriendMenu.Show(player, btChatEnabled, loading);
    }

    private void InitFriendTables()
    {
        var friends = FriendManager.Get();
        tableFriendList.Initialize(
            _ => friends.friends.Count,
            (_, row, cell) => FillFriend(friends.friends[row], cell),
            (_, row) => ChooseFriend(friends.friends[row])
        );
        tableFriendManageList.Initialize(_ => friends.friends.Count, (_, row, cell) => FillManaged(friends.friends[row], cell));
        tableFriendRequestList.Initialize(CountRequests, FillRequest);
        tableFriendAdd.Initialize(CountFound, FillFound);
    }

    private void ShowPanel(GameObject panel)
    {
        HideFriendPanels();
        panelChat.SetActive(false);
        panel.SetActive(true);
        Refresh();
    }

    private static void ShowFriends(UIMultiSectionTableView table)
    {
        FriendManager.Get().SortFriends();
        table.ReloadData();
    }

    private void ChooseFriend(TPlayer friend)
    {
        switch (inviteType)
        {
            case InviteType.INVITE_CLAN:
                OnClickPlayer(friend, btChatEnabled: false);
                break;
            case InviteType.INVITE_FRIEND:
                FriendManager.Get().InviteFriend(friend, null, null);
                break;
            default:
                ChatManager
                    .Get()
                    .RequestJoinTargetChat(
                        friend.id,
                        chat =>
                        {
                            if (FriendManager.Get().unreadIDs.Contains(friend.id))
                                FriendManager.Get().ClearUnreadFriends(friend.id, RefreshBadge, null);
                            SelectChat(chat);
                        },
                        loading
                    );
                break;
        }
    }

    private void FillFriend(TPlayer friend, GameObject cell)
    {
        FriendRow.Fill(friend, cell);
        var chat = ChatManager.Get().GetChatByTargetID(friend.id);
        cell.Get("New")!.SetActive(chat?.is_new == true || FriendManager.Get().unreadIDs.Contains(friend.id));
        cell.Get<Button>("Menu")!.SetOnClick(() => OnClickPlayer(friend, btChatEnabled: true));

        var (room, follow, invite) = (JoinedRoom.Current, cell.Get<Button>("Btn_FollowFriend")!, cell.Get<Button>("Btn_InviteFriend")!);
        follow.SetActive(room == null);
        follow.Interactable = friend.@public?.online == true;
        follow.SetOnClick(() => FriendManager.Get().FollowFriend(friend));
        invite.SetActive(room != null && room.GetTPlayerByID(friend.id) == null);
        invite.SetOnClick(() => FriendManager.Get().InviteFriend(friend, null, loading));
    }

    private void FillManaged(TPlayer friend, GameObject cell)
    {
        FriendRow.Fill(friend, cell);
        OnButton(cell, "Button", () => FriendManager.Get().RemoveFriend(friend, null, loading));
    }

    private static int CountRequests(int section) =>
        section switch
        {
            0 => 1,
            1 => FriendManager.Get().followers.Count,
            2 => FriendManager.Get().followers.Count == 0 ? 1 : 0,
            3 => Math.Min(1, FriendManager.Get().followings.Count),
            4 => FriendManager.Get().followings.Count,
            _ => 0,
        };

    private void FillRequest(int section, int row, GameObject cell)
    {
        if (section is not (1 or 4))
            return;
        var player = section == 1 ? FriendManager.Get().followers[row] : FriendManager.Get().followings[row];
        FriendRow.Fill(player, cell);
        OnButton(cell, "Accept", () => FriendManager.Get().AddFriendAndTell(player.id, loading));
        OnButton(cell, "Refuse", () => FriendManager.Get().RemoveFriend(player, null, loading));
    }

    private int CountFound(int section) =>
        section switch
        {
            0 => _searching ? 0 : 1,
            1 => _searching ? _searched.Count : FriendManager.Get().recommendedFriends.Count,
            2 => !_searching && FriendManager.Get().recommendedFriends.Count == 0 ? 1 : 0,
            _ => 0,
        };

    private void FillFound(int section, int row, GameObject cell)
    {
        if (section != 1)
            return;
        var player = _searching ? _searched[row] : FriendManager.Get().recommendedFriends[row];
        FriendRow.Fill(player, cell);
        OnButton(cell, "Button", () => FriendManager.Get().AddFriendAndTell(player.id, loading));
        cell.Get("Button")!.SetActive(!FriendManager.Get().IsFollower(player.id) && !FriendManager.Get().IsFollowing(player.id));
    }

    private static void OnButton(GameObject cell, string name, Action action) =>
        cell.Get<Button>(name)
            ?.SetOnClick(() =>
            {
                GameManager.Get().Play_Sub();
                action();
            });
}

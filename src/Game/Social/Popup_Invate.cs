using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Asks friends or the clan into the player's room, without leaving it.</summary>
public sealed class Popup_Invate : UIPopup
{
    public UIMultiSectionTableView panel_Invate_Friend = null!,
        panel_Invate_Clan = null!;
    public Toggle tabFriends = null!;
    public Text txtEmpty = null!;

    /// <summary>Those of the open list.</summary>
    private List<TPlayer> _players = [];

    /// <summary>0 while the friends are shown, 1 for the clan.</summary>
    public int selectMode => tabFriends.IsOn ? 0 : 1;

    private static FriendManager Friends => FriendManager.Get();

    public override void Refresh()
    {
        Friends.SortFriends();
        ReloadList();
    }

    public override void HandleEvent(GameEvent e)
    {
        switch (e.type)
        {
            case GameEventType.MY_PLAYER_UPDATED:
                Refresh();
                OnMenu();
                break;
            case GameEventType.FRIEND_LIST_CHANGED or GameEventType.MY_ROOM_UPDATED:
            case GameEventType.CHAT_LIST_UPDATED or GameEventType.CHAT_MESSAGES_UPDATED: // each friend is listed with the last line
                Refresh();
                break;
        }
    }

    /// <summary>Asks who is there now.</summary>
    public void OnMenu() => Friends.GetFriends();

    public void SelectModeButton()
    {
        GameManager.Get().Play_Sub();
        panel_Invate_Friend.SetActive(selectMode == 0);
        panel_Invate_Clan.SetActive(selectMode == 1);
        ReloadList();
    }

    public static void OnClickPlayer(TPlayer tplayer) => Friends.InviteFriend(tplayer, null, null);

    public void OnClose() => OnCancel();

    /// <summary>Nobody is told that it has closed.</summary>
    public override void Hide(Action? callback) => base.Hide(null);

    protected override void OnStart()
    {
        Fill(panel_Invate_Friend);
        Fill(panel_Invate_Clan);
        base.OnStart();
        OnMenu();
    }

    private void ReloadList()
    {
        // Who is in the room already needs no invitation
        _players = (selectMode == 0 ? Friends.friends : Friends.clanMembers).FindAll(static player =>
            JoinedRoom.Current?.GetTPlayerByID(player.id) == null
        );
        (selectMode == 0 ? panel_Invate_Friend : panel_Invate_Clan).ReloadData();
        txtEmpty.SetActive(_players.Count == 0);
    }

    private void Fill(UIMultiSectionTableView table) =>
        table.Initialize(_ => _players.Count, (_, row, cell) => cell.GetComponent<Cell_Invite>()!.Show(_players[row]));
}

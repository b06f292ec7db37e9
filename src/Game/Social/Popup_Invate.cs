using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Asks friends or the clan into the player's room, without leaving it.</summary>
public sealed class Popup_Invate : UIPopup
{
    public UIMultiSectionTableView panel_Invate_Friend = null!,
        panel_Invate_Clan = null!;
    public Toggle tabFriends = null!;
    public Text txtEmpty = null!;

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
            case GameEventType.SOCKET_GOT_PACKET
                when e.args[0] is Packet { type: Packet.Type.DataChanged } packet && packet.Get<DataChanged>() is { friend: true }:
                Friends.GetFriends(refresh: false);
                break;
            case GameEventType.MY_PLAYER_UPDATED:
                Refresh();
                OnMenu();
                break;
            case GameEventType.FRIEND_LIST_CHANGED:
                Refresh();
                break;
            case GameEventType.FRIEND_LIST_CHANGED_NO_REFRESH:
                ReloadList();
                OnMenu();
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
        panel_Invate_Friend.Initialize(_ => Friends.friends.Count, (_, row, cell) => Fill(Friends.friends.GetSafe(row), cell));
        panel_Invate_Clan.Initialize(_ => Friends.clanMembers.Count, (_, row, cell) => Fill(Friends.clanMembers.GetSafe(row), cell));
        base.OnStart();
        OnMenu();
    }

    private void ReloadList()
    {
        var players = selectMode == 0 ? Friends.friends : Friends.clanMembers;
        var table = selectMode == 0 ? panel_Invate_Friend : panel_Invate_Clan;
        if (players.Count > 0)
            table.ReloadData();
        txtEmpty.SetActive(table.totalRows == 0);
    }

    /// <param name="player">None in a row that is left over from before the list became empty.</param>
    private static void Fill(TPlayer? player, GameObject cell)
    {
        if (player != null)
            cell.GetComponent<Cell_Invite>()!.Show(player);
    }
}

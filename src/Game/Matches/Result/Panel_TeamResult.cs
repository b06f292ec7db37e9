/*
 * Lists the players of a match in one table and lets the viewer rate or befriend the others. Show
 * keeps the room and the sorted players, and Refresh has the table call Fill for its rows. A click
 * notes the player's id in one of two sets and refreshes, so that Fill finds it there and draws
 * that button closed. Show has to come first, since Fill reads the room that it stores.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Everybody who took part, the best first. The player can clap for the others, and ask them to be friends.</summary>
[Rectangle]
public sealed class Panel_TeamResult : Component
{
    /// <summary>Each row has a Place, a Face, a Name, the Numbers, and the buttons RateFame and AddFriend.</summary>
    public UITableView tablePlayers = null!;

    public Color own,
        survivor,
        zombie;

    /// <summary>
    /// Ids of the players whose buttons were clicked. Show does not empty these sets, so they
    /// outlast a change of room.
    /// </summary>
    private readonly HashSet<long> _ratedFames = [],
        _addedFriends = [];
    private TPlayer[] _players = [];
    private Room? _room;

    public void Show(Room room)
    {
        (_room, _players) = (room, [.. room.troom.players.OrderByDescending(player => player.game?.gotEXP ?? 0)]);
        Refresh();
    }

    private void Refresh() => tablePlayers.Initialize(_players.Length, Fill);

    private void Fill(int row, GameObject cell)
    {
        var player = _players[row];
        var isMine = player.id == _room!.myTRoomPlayer.id;
        cell.Get<Text>("Place")!.Text = $"{row + 1}";
        cell.Get<PlayerFace>("Face")!.Show(player);
        var name = cell.Get<Text>("Name")!;
        name.Text = $"Lv.{player.@public?.level} {player.@public?.name}";
        // The own row goes first, whatever the side. A player without a game record is coloured as
        // a survivor.
        name.Color =
            isMine ? own
            : player.game?.team == Room.TEAM_ZOMBIE ? zombie
            : survivor;
        cell.Get<Text>("Numbers")!.Text = string.Join("   ", _room.modeManager.GetCounts(player.game ?? new TPlayerGame()));
        cell.Get("MVP")!.SetActive(player.game?.isMVP == true);
        // Being shown and being open are separate: the own row has no such button, while somebody
        // already rated keeps his, but closed.
        SetButton(cell.Get<Button>("RateFame")!, !isMine, !_ratedFames.Contains(player.id), () => RateFame(player));
        SetButton(
            cell.Get<Button>("AddFriend")!,
            !isMine && !FriendManager.Get().IsFriend(player.id) && !FriendManager.Get().IsFollowing(player.id),
            !_addedFriends.Contains(player.id),
            () => AddFriend(player)
        );
    }

    private static void SetButton(Button button, bool isShown, bool isOpen, Action clicked)
    {
        button.SetActive(isShown);
        button.Interactable = isOpen;
        // Refresh fills the rows again after a click, so the action is set anew and not added to
        // an earlier one.
        button.Clicked.Set(clicked);
    }

    private void RateFame(TPlayer player)
    {
        // Noted before the request goes out, so the redrawn button is closed while the answer is
        // pending. The reply only serves to report a status.
        _ratedFames.Add(player.id);
        Refresh();
        GameManager
            .Get()
            .ShowPopup<Popup_CenterLabel>()
            .Initialize(LocalizerUtility.L("System_Request_RateFamed_F", player.@public?.name ?? ""), Color.White);
        WorldClient
            .Get()
            .SendPacket(
                new RatePlayerFame
                {
                    playerID = player.id,
                    up = true,
                    inGame = true,
                },
                static reply =>
                {
                    if (reply?.Get<RatePlayerFame.Result>() is { } result)
                        GameManager.Get().HandleCommonStatus(result.status, result.message);
                }
            );
    }

    private void AddFriend(TPlayer player)
    {
        _addedFriends.Add(player.id);
        Refresh();
        FriendManager.Get().AddFriend(player, callback: null, loading: null);
    }
}

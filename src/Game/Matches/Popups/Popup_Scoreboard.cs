/*
 * Sorts the match's players into two sides and shows them in one scrolling table. Sections 0 and 2
 * hold the humans and the zombies, section 1 the heading between them, so half the section number
 * is the index into the sides. Each room update sorts and fills anew, until the final is ready and
 * the board closes. The fixed heading on top follows the scrolling.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Everybody in the match, by sides, and how far each of them is. It goes on while one reads.</summary>
public sealed class Popup_Scoreboard : UIPopup
{
    /// <summary>Stays above the rows, and tells what counts for the uppermost.</summary>
    public Cell_Score heading = null!;

    /// <summary>The players of one side, then the heading of the other with its own. All are a <see cref="Cell_Score"/>.</summary>
    public UIMultiSectionTableView table = null!;

    public Text txtHeader = null!;
    public Button btOK = null!;

    /// <summary>
    /// Index 0 holds everyone who is not on the zombie team, index 1 the zombies. Show replaces
    /// both arrays.
    /// </summary>
    private readonly TPlayer[][] _sides =
    [
        [],
        [],
    ];
    private Room? _room;

    /// <summary>While one runs, its places are all there is to read.</summary>
    private ModeManagerJump? Race => _room is { isStarted: true, modeManager: ModeManagerJump race } ? race : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        table.Moved.Add(_ => ShowHeading());
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Only one side contains the player; for the other the search yields -1.
        for (var side = 0; side < _sides.Length; side++)
            table.ScrollsTo(side * 2, Array.FindIndex(_sides[side], IsMine));
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type != GameEventType.MY_ROOM_UPDATED)
            return;
        if (Room.Get()?.state == Room.State.FINAL_READY)
            Hide(null);
        else
            Refresh();
    }

    public override void Refresh()
    {
        // The room shown first is kept, so later refreshes go on reading that one.
        if ((_room ?? Room.Get()) is { } room)
            Show(room);
    }

    private void Show(Room room)
    {
        // Set before the sorting, because Race and the row callbacks read it.
        _room = room;
        txtHeader.Text = LocalizerUtility.L($"Mode_{room.mode}");
        _sides[0] = PlayersOf(room, isZombie: false);
        _sides[1] = PlayersOf(room, isZombie: true);
        // The middle heading gets its single row only when both sides have players: 4 humans and 2
        // zombies make 4, 1 and 2 rows, but 4 and none make 4, 0 and 0.
        table.Initialize(
            section => IsHeading(section) ? Math.Min(1, Math.Min(_sides[0].Length, _sides[1].Length)) : _sides[section / 2].Length,
            Fill
        );
        ShowHeading();
    }

    private void ShowHeading()
    {
        // The zombies' heading takes over once their first player row is uppermost; while the
        // middle heading is there, the humans' still stands.
        if (_room != null)
            FillHeading(table.GetSectionByIndex(table.FirstRowInView) == 2, heading);
    }

    private TPlayer[] PlayersOf(Room room, bool isZombie)
    {
        // Compares the team first and the outcome with isZombie second, so a player without game
        // data lands among the humans.
        var side = room.troom.players.Where(player => player.game?.team == Room.TEAM_ZOMBIE == isZombie);
        return [.. Race?.Sort(side) ?? ScoreColumns.Sort(side)];
    }

    private bool IsMine(TPlayer player) => player.id == _room!.myTRoomPlayer.id;

    private static bool IsHeading(int section) => section == 1;

    private void Fill(int section, int row, GameObject cell)
    {
        if (IsHeading(section))
            FillHeading(isZombie: true, cell.GetComponent<Cell_Score>()!);
        else
            FillPlayer(_sides[section / 2][row], cell.GetComponent<Cell_Score>()!);
    }

    private void FillHeading(bool isZombie, Cell_Score cell)
    {
        // The columns are chosen from a player's game data, so a blank one with just the team set
        // is enough to get their headings.
        var side = new TPlayerGame { team = isZombie ? Room.TEAM_ZOMBIE : Room.TEAM_HUMAN };
        cell.Write(
            ScoreColumns.SideOf(_room!, isZombie),
            Race != null
                ? ["", "", LocalizerUtility.L("Popup_GameResult_Rank")]
                : ScoreColumns.Of(_room!, side).Select(column => column.Heading)
        );
    }

    private void FillPlayer(TPlayer player, Cell_Score cell)
    {
        cell.objMine!.SetActive(IsMine(player));
        // The zombie's look is passed on only while the player's unit is in the scene and is a
        // zombie.
        cell.face!.Show(player, Scene_Game.Get()?.GetUnitByPlayerID(player.id) is { isZombie: true } zombie ? zombie.resUnit : null);
        cell.Write(
            $"Lv.{player.@public?.level} {player.@public?.name}",
            Race is { } race
                ? ["", "", race.GetPlayerRank(player.id)]
                : ScoreColumns.Of(_room!, player.game ?? new TPlayerGame()).Select(column => column.Number)
        );
    }
}

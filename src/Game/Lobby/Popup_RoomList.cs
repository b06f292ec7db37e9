/*
 * Shows the listed rooms as table rows, or a notice when there are none. A LOBBY_REFRESH_ROOMS
 * event redraws it through Refresh while the popup is open.
 */
namespace Hubbub.Game.Lobby;

/// <summary>The rooms of the edge server.</summary>
public sealed class Popup_RoomList : UIPopup_Base
{
    public UITableView table = null!;
    public GameObject emptyRoomListTextUI = null!;

    public override void Initialize()
    {
        base.Initialize();
        Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.LOBBY_REFRESH_ROOMS && GameManager.Get().IsOpen(this))
            Refresh();
    }

    public override void Refresh()
    {
        if (!GameObject.ActiveSelf)
            return;
        // A copy, so that the row count and the rows the cells ask for by index come from one
        // unchanging list.
        var rooms = Scene_NewLobby.rooms.ToArray();
        ActiveEmptyCreateRoom(rooms.Length == 0);
        table.Initialize(rooms.Length, (row, cell) => cell.GetComponent<Cell_RoomList>()!.Initialize(rooms[row]));
    }

    public void ActiveEmptyCreateRoom(bool isEmpty) => emptyRoomListTextUI.SetActive(isEmpty);
}

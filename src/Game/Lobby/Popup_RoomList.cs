namespace Hubbub.Game.Lobby;

/// <summary>The rooms as they were when it opened, so that none moves away under the pointer.</summary>
public sealed class Popup_RoomList : UIPopup_Base
{
    public UITableView table = null!;
    public GameObject emptyRoomListTextUI = null!;

    public override void Initialize()
    {
        base.Initialize();
        Refresh();
        table.ScrollsToTop();
    }

    public override void Refresh()
    {
        if (!GameObject.ActiveSelf)
            return;
        var rooms = Scene_NewLobby.rooms.ToArray();
        ActiveEmptyCreateRoom(rooms.Length == 0);
        table.Initialize(rooms.Length, (row, cell) => cell.GetComponent<Cell_RoomList>()!.Initialize(rooms[row]));
    }

    public void ActiveEmptyCreateRoom(bool isEmpty) => emptyRoomListTextUI.SetActive(isEmpty);
}

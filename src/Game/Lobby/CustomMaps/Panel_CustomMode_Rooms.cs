/*
 * Lists the lobby's rooms whose mode is CUSTOM, with the details of the selected one. The
 * selection is kept as a room id, because a refill brings other stubs and may put a room into
 * another cell. A click reaches SetRoomInfo, which moves the mark and fills
 * Panel_CustomMode_RoomsInfo; the join button there calls back to OnJoinRoom. During a refill the
 * cell of the selected room makes the same call by itself, which brings its mark back.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The rooms of the lobby's list in which player-made maps are played, and the details of the selected one.</summary>
public sealed class Panel_CustomMode_Rooms : UIPanel_New
{
    private const long None = -1;

    public UITableView tableRooms = null!;
    public Panel_CustomMode_RoomsInfo roomInfo = null!;
    public GameObject roomInfoUI = null!,
        emptyRoomListTextUI = null!;

    private long selectId = None;
    /// <summary>
    /// The cell that was marked last. It may have been destroyed since, so it is checked before
    /// use.
    /// </summary>
    private Cell_CustomMode_Room? prevRoomCell;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        selectId = None;
        // Refresh returns at once while the panel is inactive, so this sets the state that it has
        // until it is shown.
        ActiveEmptyCreateRoom(true);
        Refresh();
    }

    public override void Show()
    {
        base.Show();
        Refresh();
    }

    public override void Hide()
    {
        base.Hide();
        // The tab opens next time without a selection.
        selectId = None;
    }

    public override void Refresh()
    {
        if (!GameObject.ActiveSelf)
            return;
        var rooms = Scene_NewLobby.rooms.FindAll(static room => room.mode == RoomMode.CUSTOM);
        ActiveEmptyCreateRoom(rooms.Count == 0);
        // If the selected room has left the list, this is null and the details go away. The id
        // stays, so the room is selected again should it return before the tab is hidden or
        // another is chosen.
        var selected = rooms.Find(room => room.id == selectId);
        roomInfoUI.SetActive(selected != null);
        if (selected != null)
            roomInfo.Init(selected, OnJoinRoom);
        tableRooms.Initialize(rooms.Count, (row, cell) =>
            cell.GetComponent<Cell_CustomMode_Room>()!.Initialize(rooms[row], rooms[row].id == selectId, SetRoomInfo)
        );
    }

    public void ActiveEmptyCreateRoom(bool isEmpty)
    {
        emptyRoomListTextUI.SetActive(isEmpty);
        // Only the empty case is settled here; with rooms in the list, the selection decides
        // whether there are details.
        if (isEmpty)
            roomInfoUI.SetActive(false);
    }

    public void SetRoomInfo(Cell_CustomMode_Room cell, TRoomStub? data)
    {
        // Compares with the old id, so it has to come before the id is replaced. With 5 selected
        // and 8 clicked, the cell of 5 loses its mark. When a refill reports 8 again, the ids are
        // equal and the earlier cell is left alone, since it may be this very one.
        if (prevRoomCell.IsAlive() && data?.id != selectId)
            prevRoomCell.SetActiveSelectImage(false);
        selectId = data?.id ?? None;
        prevRoomCell = cell;
        cell.SetActiveSelectImage(true);
        roomInfoUI.SetActive(true);
        if (data != null)
            roomInfo.Init(data, OnJoinRoom);
    }

    public void OnJoinRoom(TRoomStub data) => RoomDoor.JoinListed(data);
}

/// <summary>The selected room.</summary>
public sealed class Panel_CustomMode_RoomsInfo : UIPanel_New
{
    public Text mapNameText = null!,
        mapContentsText = null!,
        mapDescText = null!,
        mapMemberText = null!;
    public Image mapLogoImage = null!;

    private TRoomStub rData = new();
    private Action<TRoomStub>? rCallback;

    public void Init(TRoomStub data, Action<TRoomStub>? callback)
    {
        // Init runs for each selection and again at each refill, so the button passes on the
        // newest stub of the room.
        rData = data;
        rCallback = callback;
        CustomMapInfo.ShowLogo(mapLogoImage, data.customMapImageUrl, data.customMapMode);
        mapNameText.Text = data.name;
        mapContentsText.Text = data.customMapName;
        // Names the mode in which the map is played; the mode of the room itself is CUSTOM for all
        // that are listed.
        mapDescText.Text = $"{ModeInfo.NameOf(data.customMapMode)}\n{data.customMapDesc}";
        mapMemberText.Text = LocalizerUtility.L("Popup_CustomMode_Room_Members", data.players, data.maxPlayers);
    }

    public void OnJoinButton() => rCallback?.Invoke(rData);
}

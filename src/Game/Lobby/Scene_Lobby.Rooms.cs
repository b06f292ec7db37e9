/*
 * Keeps the latest room list and shows it, filtered, in a table with a section for a video
 * advertisement and one for rooms. TakeRooms stores a new list and RefreshRooms rebuilds the table
 * from it, then tells the open popups by an event. The table calls back into CountRows, FillRow
 * and OnClickRoom, which index _listed.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

// The list of rooms.
public sealed partial class Scene_Lobby
{
    private const int VideoSection = 1,
        RoomSection = 2;

    private static readonly HostLocal<List<TRoomStub>> Rooms = new(() => []);

    public UIMultiSectionTableView tableRooms = null!;
    public Switch toggleOnlySecrets = null!;
    public Button cellQuickJoin = null!;
    public Text txtLatency = null!;

    private List<TRoomStub> _listed = [];

    /// <summary>The rooms of the edge server, as it last listed them.</summary>
    public static List<TRoomStub> rooms => Rooms.Value;

    /// <summary>
    /// A latency that is missing, zero or negative leaves the text empty.
    /// </summary>
    public void RefreshLatency() => txtLatency.Text = EdgeClient.Get().latency is > 0 and var latency ? $"{latency} ms" : "";

    public void RefreshRooms(List<TRoomStub> source)
    {
        RefreshLatency();
        // With the switch on, only rooms with a password remain; with it off, all do. FindAll
        // makes a new list, so the source stays whole for the next filter change.
        _listed = source.FindAll(room => room.hasSecret || !toggleOnlySecrets.IsOn);
        var waiting = _listed.Count(static room => room.mode != RoomMode.TOWN && room.state == Room.State.IDLE);
        cellQuickJoin.Label = LocalizerUtility.L("Popup_Channels_QuickJoin_F", waiting);
        tableRooms.Initialize(CountRows, FillRow, OnClickRoom);
        GameManager.Get().DispatchEvent(GameEventType.LOBBY_REFRESH_ROOMS);
    }

    public void OnFilter() => RefreshRooms(rooms);

    public void OnQuickJoin() => PlayClick();

    protected override void TakeRooms(List<TRoomStub> list)
    {
        // Stored first, because OnFilter and later refreshes start from this list again.
        Rooms.Value = list;
        RefreshRooms(list);
    }

    private int CountRows(int section) =>
        section switch
        {
            VideoSection when AdvertisementManager.Get().hasVideos => 1,
            RoomSection => _listed.Count,
            _ => 0,
        };

    private void FillRow(int section, int row, GameObject cell)
    {
        if (section == VideoSection)
            cell.GetComponent<Tab_Rooms_Cell_VideoAD>()!.Refresh(tableRooms);
        else
            cell.GetComponent<Cell_LobbyRoom>()!.Show(_listed[row]);
    }

    private void OnClickRoom(int section, int row)
    {
        PlayClick();
        // A click on the advertisement row stops after the sound; row is an index into _listed
        // only in the room section.
        if (section == RoomSection && !HasJustMoved(_listed[row]))
            RoomDoor.KnockWithTicket(_listed[row]);
    }
}

using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

// The list of rooms.
public sealed partial class Scene_Lobby
{
    private const int VideoSection = 1,
        RoomSection = 2;

    /// <summary>All story modes share the icon of this one.</summary>
    private const int StoryIcon = 1000;

    private static readonly HostLocal<List<TRoomStub>> Rooms = new(() => []);

    public UIMultiSectionTableView tableRooms = null!;
    public Switch toggleOnlySecrets = null!;
    public Button cellQuickJoin = null!;
    public Text txtLatency = null!;

    private List<TRoomStub> _listed = [];

    /// <summary>The rooms of the edge server, as it last listed them.</summary>
    public static List<TRoomStub> rooms => Rooms.Value;

    public void RefreshLatency() => txtLatency.Text = EdgeClient.Get().latency is > 0 and var latency ? $"{latency} ms" : "";

    public void RefreshRooms(List<TRoomStub> source)
    {
        RefreshLatency();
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
        {
            cell.GetComponent<Tab_Rooms_Cell_VideoAD>()!.Refresh(tableRooms);
            return;
        }
        var room = _listed[row];
        var art = GlobalData.Get();
        var icon = art.spriteModeKeys.IndexOf(RoomMode.isStoryMode(room.mode) ? StoryIcon : room.mode);
        cell.Get<Image>("Icon")!.Sprite = icon < 0 ? art.spriteModeDefault : art.spriteModeValues.ElementAtOrDefault(icon);
        cell.Get<Text>("Mode")!.Text = ModeInfo.NameOf(room.mode);
        cell.Get<Text>("Name")!.Text = room.name;
        cell.Get<Text>("Players")!.Text = $"{room.players}/{room.maxPlayers}";
        cell.Get("Locked")!.SetActive(room.hasSecret);
        var limit = cell.Get<Text>("LevelLimit")!;
        limit.SetActive(room.levelLimit > 1);
        limit.Text = LocalizerUtility.L("Scene_Lobby_Room_LevelLimit", room.levelLimit);
        cell.Get("Play")!.SetActive(room.state == Room.State.IDLE);
        cell.Get("Playing")!.SetActive(room.state != Room.State.IDLE);
    }

    private void OnClickRoom(int section, int row)
    {
        PlayClick();
        if (section == RoomSection)
            RoomDoor.KnockWithTicket(_listed[row]);
    }
}

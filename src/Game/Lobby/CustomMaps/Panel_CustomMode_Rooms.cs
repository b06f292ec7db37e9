using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>Where player-made maps are played now. One room is chosen, and tells more about itself.</summary>
public sealed class Panel_CustomMode_Rooms : UIPanel_New
{
    private const long None = -1;

    public UITableView tableRooms = null!;
    public Panel_CustomMode_RoomsInfo roomInfo = null!;
    public GameObject emptyRoomListTextUI = null!;

    private long selectId = None;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        selectId = None;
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
        selectId = None;
    }

    public override void Refresh()
    {
        if (!GameObject.ActiveSelf)
            return;
        var rooms = Scene_NewLobby.rooms.FindAll(room => room.mode == RoomMode.CUSTOM);
        tableRooms.Initialize(rooms.Count, (row, cell) =>
            cell.GetComponent<Cell_CustomMode_Room>()!.Initialize(rooms[row], rooms[row].id == selectId, SetRoomInfo)
        );
        emptyRoomListTextUI.SetActive(rooms.Count == 0);
        if (rooms.Find(room => room.id == selectId) is { } chosen)
            roomInfo.Init(chosen);
        else
            roomInfo.SetActive(false);
    }

    private void SetRoomInfo(TRoomStub data)
    {
        selectId = data.id;
        Refresh();
    }
}

/// <summary>The chosen room.</summary>
public sealed class Panel_CustomMode_RoomsInfo : UIPanel_New
{
    public Text mapNameText = null!,
        mapContentsText = null!,
        mapDescText = null!,
        mapMemberText = null!;
    public Image mapLogoImage = null!;

    private TRoomStub _data = null!;

    public void Init(TRoomStub data)
    {
        _data = data;
        GameObject.SetActive(true);
        CustomMapInfo.ShowLogo(mapLogoImage, data.customMapImageUrl, data.customMapMode);
        mapNameText.Text = data.name;
        mapContentsText.Text = data.customMapName;
        mapDescText.Text = $"{ModeInfo.NameOf(data.customMapMode)}\n{data.customMapDesc}";
        mapMemberText.Text = LocalizerUtility.L("Popup_CustomMode_Room_Members", data.players, data.maxPlayers);
    }

    public void OnJoinButton()
    {
        GameManager.Get().PlayClick_Default();
        RoomDoor.Knock(_data);
    }
}

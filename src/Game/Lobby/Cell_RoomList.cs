using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>One room of a list; a click joins it.</summary>
public sealed class Cell_RoomList : UICell
{
    public ModePlate modeImage = null!;
    public Text textName = null!,
        textMode = null!,
        textMembers = null!,
        textlevelLimit = null!;
    public GameObject objLocked = null!,
        objLevel = null!;

    private TRoomStub _room = null!;

    public void Initialize(TRoomStub data)
    {
        _room = data;
        modeImage.Show(data.mode);
        textName.Text = data.name;
        textMode.Text =
            data.mode == RoomMode.CUSTOM ? $"{data.customMapName} - {ModeInfo.NameOf(data.customMapMode)}" : ModeInfo.NameOf(data.mode);
        textMembers.Text = $"{data.players}/{data.maxPlayers}";
        objLocked.SetActive(data.hasSecret);
        objLevel.SetActive(data.levelLimit > 1);
        textlevelLimit.Text = LocalizerUtility.L("Scene_Lobby_Room_LevelLimit", data.levelLimit);
    }

    public override void OnClickToButton()
    {
        GameManager.Get().PlayClick_Default();
        RoomDoor.KnockWithTicket(_room);
    }
}

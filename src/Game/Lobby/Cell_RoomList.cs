using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Account;
using Hubbub.Game.Core;
using network;

namespace Hubbub.Game.Lobby;

/// <summary>One room of a list; a click joins it.</summary>
public sealed class Cell_RoomList : UICell
{
    private const int LongestSecret = 255;

    public ModePlate modeImage = null!;
    public Text textName = null!, textMode = null!, textMembers = null!, textlevelLimit = null!;
    public GameObject objLocked = null!, objLevel = null!;

    private TRoomStub _room = null!;

    public void Initialize(TRoomStub data)
    {
        _room = data;
        modeImage.Show(data.mode);
        textName.Text = data.name;
        textMode.Text = data.mode == RoomMode.CUSTOM
            ? $"{data.customMapName} - {ModeInfo.NameOf(data.customMapMode)}" : ModeInfo.NameOf(data.mode);
        textMembers.Text = $"{data.players}/{data.maxPlayers}";
        objLocked.SetActive(data.hasSecret);
        objLevel.SetActive(data.levelLimit > 1);
        textlevelLimit.Text = LocalizerUtility.L("Scene_Lobby_Room_LevelLimit", data.levelLimit);
    }

    public override void OnClickToButton()
    {
        GameManager.Get().PlayClick_Default();
        PlatformManager.Get().LogEvent("join_room", $"mode_{_room.mode}", "", 0);
        if (!_room.hasSecret)
        {
            GameManager.Get().JoinRoom(_room, "");
            return;
        }
        if (GameManager.Get().ShowPopup<Popup_Input>() is not { } question) return;
        var room = _room; // the list may show another one here by the time the player has typed
        question.Initialize(LocalizerUtility.L("Popup_RoomList_Secret"), "", secret =>
        {
            GameManager.Get().JoinRoom(room, secret);
            return true;
        }, LongestSecret, setFocus: true);
        question.SetDesc(room.name);
    }
}

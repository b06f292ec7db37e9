/*
 * Shows a room as a row and hands it to RoomDoor when the row is clicked. Initialize keeps the
 * stub, from which RoomId and OnJoinRoom read, so a click joins the room that was shown last. A
 * layout may leave out any of the widgets.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>One room of a list; a click joins it.</summary>
public sealed class Cell_RoomList : UICell
{
    public ModePlate? modeImage;
    public Text? textName,
        textMode,
        textMembers,
        textlevelLimit;
    public GameObject? objLocked;

    private TRoomStub? data;

    public long RoomId => data?.id ?? -1;

    public void Initialize(TRoomStub? data)
    {
        // Null leaves the row as it was, with its earlier room if it had one.
        if (data == null)
            return;
        this.data = data;
        modeImage?.Show(data.mode);
        SetName(data.name);
        // The room's own mode says only that the map is player-made, so the text names the map and
        // the mode it is played in.
        if (data.mode == RoomMode.CUSTOM)
            SetCustomMode(data.customMapName, data.customMapMode);
        else
            SetMode(data.mode);
        SetMembers(data.players, data.maxPlayers);
        SetLock(data.hasSecret);
        SetLevelLimit(data.levelLimit);
    }

    public void SetName(string value) => textName?.Text = value;

    public void SetMode(int value) => textMode?.Text = ModeInfo.NameOf(value);

    public void SetCustomMode(string customMapName, int value) => textMode?.Text = $"{customMapName} - {ModeInfo.NameOf(value)}";

    public void SetMembers(int players, int maxPlayers) =>
        textMembers?.Text = LocalizerUtility.L("Popup_CustomMode_Room_Members", players, maxPlayers);

    public void SetLock(bool value) => objLocked?.SetActive(value);

    public void SetLevelLimit(int levelLimit)
    {
        textlevelLimit?.SetActive(levelLimit > 1);
        textlevelLimit?.Text = LocalizerUtility.L("Scene_Lobby_Room_LevelLimit", levelLimit);
    }

    public void OnJoinRoom()
    {
        // Only a true from HasJustMoved holds the join back. In a scene that is no Scene_LobbyBase
        // the left side is null, which is not true either, so the join goes ahead.
        if (data != null && (GameManager.Get().scene as Scene_LobbyBase)?.HasJustMoved(data) != true)
            RoomDoor.JoinListed(data);
    }
}

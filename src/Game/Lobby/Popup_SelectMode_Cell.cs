/*
 * A mode card whose picture, texts and click callback are set by Initialize. The room count is
 * filled separately by RefreshRoomCount, which the owner of the card repeats when the room list
 * changes.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The card of a mode, with the number of rooms that wait for players.</summary>
[Rectangle]
public sealed class Popup_SelectMode_Cell : Component
{
    public ModePlate modeImage = null!;
    public Text textTitle = null!,
        textShort = null!,
        textRoomCount = null!;
    public Button btHelp = null!;

    /// <summary>The number of rooms, hidden while there are none.</summary>
    public GameObject objRooms = null!;

    private Action<int>? callbackButton;

    public int Mode { get; private set; } = -1;

    public void Initialize(Action<int> callbackButton, int modeId)
    {
        this.callbackButton = callbackButton;
        // Must precede RefreshTitle, which reads Mode to choose between the shared story title and
        // the mode's own name.
        Mode = modeId;
        modeImage.Show(modeId);
        RefreshTitle();
        textShort.Text = LocalizerUtility.LRaw($"Mode_{modeId}_Short", null) ?? "";
    }

    public void RefreshTitle() =>
        textTitle.Text = RoomMode.isStoryMode(Mode) ? LocalizerUtility.L("Popup_StoryMode") : ModeInfo.NameOf(Mode);

    public void RefreshRoomCount()
    {
        // Rooms of this mode in another state are left out: with three in state 0 and one in state
        // 1, the card shows 3.
        var count = Scene_NewLobby.rooms.Count(room => room.mode == Mode && room.state == 0);
        objRooms.SetActive(count > 0);
        textRoomCount.Text = Utility.ToMoneyNum(count);
    }

    public void OnClickToButton() => callbackButton?.Invoke(Mode);
}

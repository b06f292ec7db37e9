using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The card of a mode, with the number of rooms that wait for players.</summary>
[Rectangle]
public sealed class Popup_SelectMode_Cell : Component
{
    public ModePlate modeImage = null!;
    public Text textTitle = null!,
        textRoomCount = null!;
    public Button btHelp = null!;

    private Action<int>? callbackButton;

    public int Mode { get; private set; } = -1;

    public void Initialize(Action<int> callbackButton, int modeId)
    {
        this.callbackButton = callbackButton;
        Mode = modeId;
        modeImage.Show(modeId);
        RefreshTitle();
    }

    public void RefreshTitle() =>
        textTitle.Text = RoomMode.isStoryMode(Mode) ? LocalizerUtility.L("Popup_StoryMode") : ModeInfo.NameOf(Mode);

    public void RefreshRoomCount() =>
        textRoomCount.Text = Utility.ToMoneyNum(Scene_NewLobby.rooms.Count(room => room.mode == Mode && room.state == 0));

    public void OnClickToButton() => callbackButton?.Invoke(Mode);
}

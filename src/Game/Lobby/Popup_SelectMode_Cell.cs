using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The card of a mode, with the number of rooms that wait for players.</summary>
public sealed class Popup_SelectMode_Cell : UICell
{
    private const float RingGap = 5,
        RingWidth = 7;

    public ModePlate modeImage = null!;
    public Text textTitle = null!,
        textRoomCount = null!;

    public Panel badgeNew = null!;

    private Action<int>? callbackButton;

    public int Mode { get; private set; } = -1;

    /// <summary>The mode that was picked last.</summary>
    [RuntimeState]
    public bool IsChosen
    {
        set => (Card.HaloGap, Card.Halo) = value ? (RingGap, RingWidth) : (0, 0);
    }

    private Button Card => GetComponent<Button>()!;

    public void Initialize(Action<int> callbackButton, int modeId)
    {
        (this.callbackButton, Mode) = (callbackButton, modeId);
        modeImage.Show(modeId);
        textTitle.Text = RoomMode.isStoryMode(modeId) ? LocalizerUtility.L("Popup_StoryMode") : ModeInfo.NameOf(modeId);
        badgeNew.GameObject.SetActive(GameData.Get().GetIntArray("NewModes")?.Contains(modeId) == true);
    }

    public void RefreshRoomCount(IEnumerable<TRoomStub> rooms) =>
        textRoomCount.Text = Utility.ToMoneyNum(rooms.Count(room => room.mode == Mode && room.state == 0));

    public override void OnClickToButton() => callbackButton?.Invoke(Mode);
}

using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>One mode: how it goes, what there is to win, and the two ways in.</summary>
[PopupFolder("GameMode")]
public sealed class Popup_GameMode : UIPopup_Base
{
    public Text textTitle = null!,
        textDesc = null!;
    public ModePlate modeImage = null!;

    /// <summary>A step of the explanation, with the children "icon" and "dec", and the arrow to the next one.</summary>
    public GameObject Cell_help = null!,
        Cell_next = null!;

    public RewardRow reward = null!;

    private readonly List<GameObject> _steps = [];

    [RuntimeState]
    public int Mode { get; private set; } = -1;

    public void Initialize(int mode)
    {
        Mode = mode;
        textTitle.Text = ModeInfo.NameOf(mode);
        textDesc.Text = ModeInfo.DescOf(mode);
        modeImage.Show(mode);
        ShowSteps((int)GameData.Get().GetInt($"Mode_{mode}_help", 0));
        reward.Show(ModeInfo.MapOf(mode));
    }

    public void OnClickToRoom_Create()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().SpawnPopup_Normal<Popup_CreateRoom>().Initialize(Mode, 0);
    }

    public void OnClickToRoom_QuickJoin()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().JoinRoom(Mode + Constants.QUICK_JOIN_ROOM_ID);
    }

    private void ShowSteps(int count)
    {
        foreach (var step in _steps)
            step.Destroy();
        _steps.Clear();
        Cell_help.SetActive(false);
        Cell_next.SetActive(false);
        for (var n = 1; n <= count; n++)
        {
            var step = Utility.Clone(Cell_help);
            step.Get<Image>("icon")?.Sprite = Utility.LoadResource<Sprite>($"ModeIcon/modeicon_{Mode}_help_{n}.png");
            step.Get<Text>("dec")?.Text = LocalizerUtility.L($"Mode_{Mode}_help_{n}");
            _steps.Add(step);
            if (n < count)
                _steps.Add(Utility.Clone(Cell_next));
        }
    }
}

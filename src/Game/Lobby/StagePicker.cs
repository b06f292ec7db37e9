using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// Stages in a list, each a mode of its own, and a sheet about the selected one. The world server tells how far the player has come; the
/// stages beyond that are locked.
/// </summary>
public abstract class StagePicker : UIPopup_Base
{
    public UITabBar tab = null!;
    public UITableView tableModes = null!;
    public ModePlate imgMode = null!;

    /// <summary>For a stage without a picture.</summary>
    public Sprite? spriteModeUnknown;

    public Text txtName = null!,
        txtDesc = null!,
        textLimitLevel_1 = null!,
        textLimitLevel_2 = null!;
    public ScrollView scrollRectReward = null!;
    public GameObject objRewards = null!,
        objModeGradation_HardBack = null!,
        objModeGradation_HardTabBack = null!;
    public Button objButton_QuckStart = null!;

    /// <summary>Stands in the place of the buttons while the stage is locked.</summary>
    public GameObject objButton_Lock = null!;

    private readonly List<ItemUI> items = [];

    /// <summary>-1 before the first list, 0 when the list has nothing to select.</summary>
    [RuntimeState]
    public int selectedMode { get; protected set; } = -1;

    /// <summary>None also when the tables give the stage no map; nothing can be started then.</summary>
    protected ResourceMap? SelectedMap => selectedMode > 0 ? ModeInfo.MapOf(selectedMode) : null;

    protected abstract bool ShowsHardStage { get; }

    /// <summary>Lists the stages of the chosen difficulty and selects the first.</summary>
    public abstract void RefreshMode();

    public void OnClickToTab() => RefreshMode();

    public override void Refresh()
    {
        if (selectedMode < 0)
            return;
        tableModes.ReloadData();
        imgMode.Show(selectedMode, Utility.LoadResource<Sprite>($"Units/Modes/mode_{selectedMode}.png") ?? spriteModeUnknown);
        objModeGradation_HardBack.SetActive(ShowsHardStage);
        objModeGradation_HardTabBack.SetActive(ShowsHardStage);
        var map = SelectedMap;
        txtName.Text = map?.name ?? "";
        txtDesc.Text = map?.desc ?? "";
        if (map != null)
            ShowAccess(map);
        else
            HideAccess();
        RefreshReward(map);
    }

    public void RefreshReward(ResourceMap? resMap)
    {
        RewardIcons.Replace(items, scrollRectReward.Content!, resMap);
        objRewards.SetActive(items.Count > 0);
    }

    /// <summary>Shows the buttons that start the stage, or its lock and what opens it.</summary>
    protected abstract void ShowAccess(ResourceMap resMap);

    protected virtual void HideAccess()
    {
        textLimitLevel_1.Text = "";
        textLimitLevel_2.Text = "";
        objButton_QuckStart.SetActive(false);
        objButton_Lock.SetActive(false);
    }

    /// <summary>
    /// Asks how far the player has come. Meanwhile he can look around; without an answer most stages stay locked, and he is told so.
    /// </summary>
    protected void AskForProgress<T>(Message request, Action<T> take)
        where T : Message, IOutcome, new() =>
        WorldClient
            .Get()
            .Ask<T>(
                request,
                progress =>
                {
                    take(progress);
                    if (GameManager.Get().IsOpen(this))
                        Refresh();
                },
                judge: Judge.Quiet,
                onReply: progress =>
                {
                    if (progress is not { status: >= 0 } && GameManager.Get().IsOpen(this))
                        Prompts.ShowNoAnswer();
                }
            );

    /// <summary>Joins any room of the selected stage.</summary>
    protected void JoinAnyRoom()
    {
        Play_Sub();
        GameManager.Get().JoinRoom(selectedMode + Constants.QUICK_JOIN_ROOM_ID);
    }
}

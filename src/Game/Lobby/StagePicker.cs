using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// Stages in a list, each a mode of its own, and a sheet about the chosen one. There are easy and hard ones. How far the player has come,
/// the world server tells; until then all but the first are locked.
/// </summary>
public abstract class StagePicker : UIPopup_Base
{
    /// <summary>The easy stages and the hard ones.</summary>
    public UITabBar tabBar = null!;

    public UITableView tableModes = null!;
    public ModePlate imgMode = null!;
    public Text txtName = null!,
        txtDesc = null!;
    public RewardRow rewards = null!;

    /// <summary>The ways in, and what stands there instead while the stage is locked.</summary>
    public GameObject objButtons = null!,
        objButton_Lock = null!;

    public Text textLimitLevel = null!;

    private int[] _stages = [];

    /// <summary>0 when there is none to choose.</summary>
    protected int SelectedMode { get; private set; }

    /// <summary>Lists the stages of the chosen difficulty and picks the first one that can be played at all.</summary>
    public void RefreshMode()
    {
        _stages = [.. StagesOf(hard: tabBar.selected == 1)];
        SelectedMode = Array.Find(_stages, IsWritten);
        tableModes.Initialize(_stages.Length, Fill, row => OnClickToMode(_stages[row]));
        tableModes.ScrollsToTop();
        ShowStage();
    }

    /// <summary>Another stage is chosen, or other ones are open.</summary>
    protected void ShowChange()
    {
        tableModes.ReloadData();
        ShowStage();
    }

    protected void OnClickToMode(int mode)
    {
        GameManager.Get().PlayClick_Default();
        if (IsWritten(mode))
        {
            SelectedMode = mode;
            ShowChange();
        }
        else
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_StoryMode_ComingSoon_Alert"));
    }

    /// <summary>Into any room of the chosen stage.</summary>
    protected void JoinAnyRoom()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().JoinRoom(SelectedMode + Constants.QUICK_JOIN_ROOM_ID);
    }

    protected abstract IEnumerable<int> StagesOf(bool hard);

    /// <summary>What the player has to do before that stage, or null when it is open.</summary>
    protected abstract string? LockOf(ResourceMap map);

    /// <summary>False for one that is announced and not there yet.</summary>
    protected virtual bool IsWritten(int mode) => true;

    private void Fill(int row, GameObject cell)
    {
        var (mode, map) = (_stages[row], ModeInfo.MapOf(_stages[row]));
        cell.GetComponent<StageCell>()!
            .Show(
                map?.name ?? ModeInfo.NameOf(mode),
                IsWritten(mode) ? map?.shortDesc ?? "" : LocalizerUtility.L("Popup_StoryMode_ComingSoon"),
                isChosen: mode == SelectedMode,
                isLocked: !IsWritten(mode) || map == null || LockOf(map) != null
            );
    }

    private void ShowStage()
    {
        var map = SelectedMode == 0 ? null : ModeInfo.MapOf(SelectedMode);
        var condition = map == null ? "" : LockOf(map);
        txtName.Text = map?.name ?? "";
        txtDesc.Text = map?.desc ?? "";
        if (map != null)
            imgMode.Show(SelectedMode);
        textLimitLevel.Text = condition ?? "";
        objButtons.SetActive(condition == null);
        objButton_Lock.SetActive(condition != null);
        rewards.Show(map);
    }
}

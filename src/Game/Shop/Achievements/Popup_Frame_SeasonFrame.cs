/*
 * Shows how far the player is with a season's frame: tasks, time left and two rows of rewards by
 * piece. Initialize must run first; it stores the frame, clones the templates and calls Refresh,
 * which reads the player's item anew through FrameState and redraws everything from it. The
 * buttons lead to Use, which sends an action code to the server and, on success, refreshes the
 * parent and then this panel. In the item, exp counts the pieces gained, param1 those whose
 * rewards were taken, and param2 to param4 hold task ids.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// What there is besides to a season's picture: the tasks that bring its next pieces, and two rows of rewards, one for everybody and one
/// for those who have paid.
/// </summary>
[Rectangle]
public sealed class Popup_Frame_SeasonFrame : EventBehaviour
{
    // What the server is asked to do with the player's picture
    private const int TakeRewards = 0,
        ChangeTasks = 1,
        CompleteNow = 2;

    public Text txtDesc = null!,
        txtUntilAt = null!,
        txtPaidPrice = null!;

    /// <summary>The tasks of the moment.</summary>
    public UITableView table = null!;

    /// <summary>Templates, copied for each piece: its number, and its rewards in the first and the second row.</summary>
    public Text cellRewardHeader = null!;

    public Cell_SeasonReward cellRewardFree = null!,
        cellRewardPaid = null!;

    public Button btnChangeAchievements = null!,
        btnTakeAll = null!;
    public GameObject panelDoing = null!,
        panelExpired = null!;

    /// <summary>
    /// Index 0 belongs to piece 1. A list stays empty when its row has no rewards at all.
    /// </summary>
    private readonly List<Cell_SeasonReward> rewardCells1 = [],
        rewardCells2 = [];
    private Popup_Frame _parent = null!;
    private ResourceItem? _resFrame;
    private TItem _item = new();

    /// <summary>
    /// Call this once per instance: it adds clones to the rows and lists without removing earlier
    /// ones.
    /// </summary>
    public void Initialize(Popup_Frame parent, ResourceItem resFrame)
    {
        _parent = parent;
        _resFrame = resFrame;
        cellRewardHeader.SetActive(false);
        cellRewardFree.SetActive(false);
        cellRewardPaid.SetActive(false);
        for (var piece = 1; piece <= resFrame.param1; piece++)
        {
            cellRewardHeader.Clone(cellRewardHeader.Transform.Parent, active: true).Text = LocalizerUtility.L("SeasonFrame_Piece_F", piece);
            if (RewardRow(0).Count > 0)
                rewardCells1.Add(cellRewardFree.Clone(cellRewardFree.Transform.Parent, active: true));
            if (RewardRow(1).Count > 0)
                rewardCells2.Add(cellRewardPaid.Clone(cellRewardPaid.Transform.Parent, active: true));
        }
        Refresh();
    }

    public override void Refresh()
    {
        if (_resFrame == null)
            return;
        _item = FrameState.ItemOf(_resFrame) ?? new TItem();
        var left = _resFrame.untilAt - WorldClient.Get().serverDateTime;
        var isMissingPieces = _item.exp < _resFrame.param1;
        // Without an end date left is null, and comparing null with <= gives false, so the
        // negation treats an endless frame as running. Writing left > TimeSpan.Zero instead would
        // show it as expired.
        panelDoing.SetActive(isMissingPieces && !(left <= TimeSpan.Zero));
        // Reads the state that was just set on panelDoing, so the order matters. Once no piece is
        // missing, both panels are hidden.
        panelExpired.SetActive(isMissingPieces && !panelDoing.ActiveSelf);
        txtDesc.Text = _resFrame.desc;
        txtUntilAt.Text = left is { } time ? Utility.ToLeftTimeFormat(time) : "";
        txtPaidPrice.Text = LocalizerUtility.L(_item.level == 1 ? "Purchased" : "SeasonFrame_Paid");

        // An id of 0 is an empty slot, and OfType drops the nulls of ids that have no achievement.
        ResourceAchievement[] tasks =
        [
            .. new[] { _item.param2, _item.param3, _item.param4 }
                .Where(static id => id != 0)
                .Select(ResourceAchievement.Get)
                .OfType<ResourceAchievement>(),
        ];
        table.Initialize(tasks.Length, (row, cell) => cell.GetComponent<Cell_SeasonTask>()!.Show(tasks[row]));
        // With exp 5 and param1 3, the rewards of pieces 4 and 5 are waiting; when both are equal
        // there is nothing to take.
        btnTakeAll.Interactable = _item.exp > _item.param1;
        btnChangeAchievements.SetActive(AdvertisementManager.Get().hasVideos);
        // At least one task must have no record yet or still be in progress; an empty list
        // disables the button, too.
        btnChangeAchievements.Interactable = tasks.Any(static task =>
            AchievementList.RecordOf(task) is null or { state: ResourceAchievement.State.DOING }
        );
        RefreshRewards(rewardCells1, RewardRow(0), isUnlocked: true);
        RefreshRewards(rewardCells2, RewardRow(1), isUnlocked: _item.level >= 1);
    }

    public void OnGetAllRewards()
    {
        GameManager.Get().PlayClick();
        Use(TakeRewards);
    }

    /// <summary>Other tasks, for a video.</summary>
    public void OnResetAchievements()
    {
        GameManager.Get().PlayClick();
        MopubController.Instance.ShowRewardVideo(isWatched =>
        {
            if (!isWatched)
                return;
            PlatformManager.Get().SendAdViewEventLog("reward");
            Use(ChangeTasks);
        });
    }

    public void OnCompleteNow()
    {
        GameManager.Get().PlayClick();
        Prompts.Confirm(LocalizerUtility.L("SeasonFrame_BuyAlert"), () => Use(CompleteNow));
    }

    private IReadOnlyList<ResourceItem.AddItem> RewardRow(int row) => _resFrame?.addItemGroups.GetSafe(row)?.addItems ?? [];

    /// <summary>
    /// Pieces count from 0 here, so the comparisons are strict. A locked row never marks a piece as
    /// taken, even if param1 already covers it.
    /// </summary>
    private void RefreshRewards(List<Cell_SeasonReward> cells, IReadOnlyList<ResourceItem.AddItem> rewards, bool isUnlocked)
    {
        foreach (var (piece, cell) in cells.Index())
            cell.Show(
                rewards.GetSafe(piece),
                isTaken: isUnlocked && piece < _item.param1,
                isThere: piece < _item.exp,
                isLocked: !isUnlocked
            );
    }

    private void Use(int action) =>
        WorldClient
            .Get()
            .Ask<UseCashItem.Result>(new UseCashItem { itemID = _item.id, param1 = action }, withLoading: true, onSuccess: _ =>
            {
                // The popup may have been closed while the request was under way.
                if (!this.IsAlive())
                    return;
                _parent.Refresh();
                Refresh();
            });
}

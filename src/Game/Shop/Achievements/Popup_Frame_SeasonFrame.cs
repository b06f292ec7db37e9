using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>
/// What there is besides to a season's picture: the tasks that bring its next pieces, and two rows of rewards, one for everybody and one for
/// those who have paid.
/// </summary>
[Rectangle]
public sealed class Popup_Frame_SeasonFrame : Component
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

    /// <summary>A column for each piece.</summary>
    public Cell_SeasonPiece cellPiece = null!;

    public Button btnGetAll = null!,
        btnChangeAchievements = null!;
    public GameObject panelDoing = null!,
        panelExpired = null!;

    private readonly List<Cell_SeasonPiece> _pieces = [];
    private Popup_Frame _parent = null!;
    private ResourceItem _resFrame = null!;
    private TItem _item = new();

    public void Initialize(Popup_Frame parent, ResourceItem resFrame)
    {
        (_parent, _resFrame) = (parent, resFrame);
        cellPiece.SetActive(false);
        for (var i = 0; i < resFrame.param1; i++)
            _pieces.Add(cellPiece.Clone(cellPiece.Transform.Parent, active: true));
        Refresh();
    }

    public void Refresh()
    {
        _item = FrameState.ItemOf(_resFrame) ?? new TItem();
        var left = _resFrame.untilAt - WorldClient.Get().serverDateTime;
        var isMissingPieces = _item.exp < _resFrame.param1;
        panelDoing.SetActive(isMissingPieces && !(left <= TimeSpan.Zero));
        panelExpired.SetActive(isMissingPieces && !panelDoing.ActiveSelf);
        txtDesc.Text = _resFrame.desc;
        txtUntilAt.Text = left is { } time ? Utility.ToLeftTimeFormat(time) : "";
        txtPaidPrice.Text = LocalizerUtility.L(_item.level == 1 ? "Purchased" : "SeasonFrame_Paid");

        ResourceAchievement[] tasks =
        [
            .. new[] { _item.param2, _item.param3, _item.param4 }
                .Where(static id => id != 0)
                .Select(ResourceAchievement.Get)
                .OfType<ResourceAchievement>(),
        ];
        table.Initialize(tasks.Length, (row, cell) => cell.GetComponent<Cell_SeasonTask>()!.Show(tasks[row]));
        btnChangeAchievements.SetActive(AdvertisementManager.Get().hasVideos);
        btnChangeAchievements.Interactable = tasks.Any(static task =>
            AchievementList.RecordOf(task) is null or { state: ResourceAchievement.State.DOING }
        );
        btnGetAll.Interactable = _item.param1 < _item.exp;
        foreach (var (i, piece) in _pieces.Index())
            piece.Show(
                i,
                _item,
                _resFrame.addItemGroups.GetSafe(0)?.addItems.GetSafe(i),
                _resFrame.addItemGroups.GetSafe(1)?.addItems.GetSafe(i)
            );
    }

    public void OnGetAllRewards()
    {
        GameManager.Get().PlayClick_Default();
        Use(TakeRewards);
    }

    /// <summary>Other tasks, for a video.</summary>
    public void OnResetAchievements()
    {
        GameManager.Get().PlayClick_Default();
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
        GameManager.Get().PlayClick_Default();
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("SeasonFrame_BuyAlert"), answer =>
            {
                if (answer == 1)
                    Use(CompleteNow);
            });
    }

    private void Use(int action) =>
        WorldClient
            .Get()
            .SendPacket(
                new UseCashItem { itemID = _item.id, param1 = action },
                reply =>
                {
                    if (
                        reply?.Get<UseCashItem.Result>() is not { } result
                        || !GameManager.Get().HandleCommonStatus(result)
                        || !this.IsAlive()
                    )
                        return;
                    _parent.Refresh();
                    Refresh();
                },
                withLoading: true
            );
}

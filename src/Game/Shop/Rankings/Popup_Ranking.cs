/*
 * Shows the leader boards in a popup, while a RankingBoard, built on first use from the popup's
 * own controls, sends the requests and fills the list. A change of tab or period settles weekly
 * first, then requests the board and relabels the period button. Game events lead to a new request
 * only while the popup is open and the board counts as outdated.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The leader boards, a tab for each. It opens on the escape mode's.</summary>
public sealed class Popup_Ranking : UIPopup_Base
{
    private const int FirstTab = 3;

    public UITabBar tabBar = null!;
    public UITableView table = null!;
    public GameObject myCell = null!;
    public Text txtScoring = null!;

    /// <summary>Switches between this week and all time.</summary>
    public Button btDateRange = null!;

    [RuntimeState]
    public bool weekly = true;

    public Text txtMyRanking = null!,
        txtMyWeeklyRanking = null!;

    private bool _isTabBarWired;

    private RankingBoard Board => field ??= new RankingBoard(tabBar, table, myCell, txtScoring);

    public override void Initialize()
    {
        base.Initialize();
        if (MyPlayer.Get() == null)
            return;
        // A second listener would send two requests for one change of tab.
        if (!_isTabBarWired)
            tabBar.onChanged.Add(OnTabChanged);
        _isTabBarWired = true;
        tabBar.selected = FirstTab;
    }

    public override void Refresh() => btDateRange.Label = RankingBoard.PeriodText(weekly);

    public override void HandleEvent(GameEvent e)
    {
        // An accepted reply itself raises MY_PLAYER_UPDATED. This does not go round in circles,
        // because the board ignores that event while the level is the one it last asked at.
        if (GameManager.Get().IsOpen(this) && Board.IsOutdatedBy(e))
            RequestGet();
    }

    public void RequestGet() => Board.Request(weekly, result =>
        {
            txtMyRanking.Text = RankText(result.myRank);
            txtMyWeeklyRanking.Text = RankText(result.myWeeklyRank);
        });

    public void OnToggleWeekly()
    {
        weekly = !weekly;
        RequestGet();
        Refresh();
    }

    /// <param name="rank">0 for somebody who has not scored yet.</param>
    private static string RankText(int rank) => rank > 0 ? Utility.ToMoneyNum((long)rank) : "-";

    private void OnTabChanged()
    {
        var isLevelTab = tabBar.selected == RankingBoard.LevelTab;
        // Only the level tab has an all-time board, so every other tab forces weekly back on, and
        // it is still on when the player returns to the level tab.
        weekly |= !isLevelTab;
        btDateRange.SetActive(isLevelTab);
        RequestGet();
        Refresh();
    }
}

/*
 * Shows the leader boards as a lobby page, with a RankingBoard doing the asking and filling. A
 * change of tab or period requests the board at once. Events that make it outdated set a flag,
 * which is acted on immediately if the page is active, and otherwise when it is next enabled.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The leader boards as a page of the room-list lobby.</summary>
[Rectangle]
public sealed class Tab_Rankings : EventBehaviour
{
    public UITabBar tabBar = null!;
    public UITableView table = null!;
    public GameObject myCell = null!;
    public Text txtScoring = null!;

    /// <summary>Switches between this week and all time.</summary>
    public Button btDateRange = null!;

    [RuntimeState]
    public bool weekly = true;

    /// <summary>The places may have changed while the page was out of sight.</summary>
    private bool _isOutdated;

    private RankingBoard Board => field ??= new RankingBoard(tabBar, table, myCell, txtScoring);

    public override void HandleEvent(GameEvent e)
    {
        // The flag is only added to here, so a later harmless event cannot wipe out an earlier one
        // that came while the page was hidden. Before the first request the board never counts as
        // outdated.
        _isOutdated |= Board.IsOutdatedBy(e);
        RequestIfOutdated();
    }

    public override void Refresh() => btDateRange.Label = RankingBoard.PeriodText(weekly);

    public void RequestGet()
    {
        _isOutdated = false;
        Board.Request(weekly);
    }

    public void OnToggleWeekly()
    {
        weekly = !weekly;
        RequestGet();
        Refresh();
    }

    protected override void OnCreate()
    {
        if (MyPlayer.Get() != null)
            tabBar.onChanged.Add(OnTabChanged);
    }

    protected override void OnEnable() => RequestIfOutdated();

    private void RequestIfOutdated()
    {
        if (_isOutdated && IsActiveAndEnabled)
            RequestGet();
    }

    private void OnTabChanged()
    {
        var isLevelTab = tabBar.selected == RankingBoard.LevelTab;
        // Boards other than the level board exist by the week only, so leaving the level tab drops
        // a choice of all time.
        weekly |= !isLevelTab;
        btDateRange.SetActive(isLevelTab);
        RequestGet();
        Refresh();
    }
}

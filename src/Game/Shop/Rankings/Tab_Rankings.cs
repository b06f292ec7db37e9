using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>The boards, a tab for each, with the player's own entry below the list.</summary>
[Rectangle]
public sealed class Tab_Rankings : EventBehaviour
{
    private const int LevelTab = 0;

    private static readonly int[] rankingIDs =
    [
        RankingIDs.ALL_LEVEL,
        RankingIDs.WEEK_HUMAN,
        RankingIDs.WEEK_ZOMBIE,
        RankingIDs.WEEK_ESCAPE_MODE,
        RankingIDs.WEEK_INFECTION,
        RankingIDs.WEEK_STORY_MODE,
        RankingIDs.WEEK_CLAN_CONTRIBUTION,
    ];

    public UITabBar tabBar = null!;
    public UITableView table = null!;

    /// <summary>The player's own entry, or that of his clan.</summary>
    public Cell_Ranking myCell = null!;

    /// <summary>Changes between this week and all time, where there are both.</summary>
    public Button btDateRange = null!;

    public Text? txtMyRanking,
        txtMyWeeklyRanking;

    /// <summary>This week, not all time.</summary>
    [RuntimeState]
    public bool weekly = true;

    protected override void OnCreate() => tabBar.onChanged.Add(OnTabChanged);

    public override void Refresh()
    {
        btDateRange.SetActive(tabBar.selected == LevelTab);
        btDateRange.Label = LocalizerUtility.L(weekly ? "Ranking_Weekly" : "Ranking_All");
    }

    public void OnToggleWeekly()
    {
        GameManager.Get().Play_Sub();
        weekly = !weekly;
        RequestGet();
        Refresh();
    }

    /// <summary>Asks for the board of the chosen tab.</summary>
    public void RequestGet()
    {
        if (MyPlayer.Get() == null)
            return;
        myCell.SetActive(false);
        var type = rankingIDs.ElementAtOrDefault(tabBar.selected) + (tabBar.selected == LevelTab && weekly ? 1 : 0);
        WorldClient
            .Get()
            .SendPacket(
                new GetRankings { type = type, weekly = weekly },
                reply =>
                {
                    if (reply?.Get<GetRankings.Result>() is not { } result || !this.IsAlive())
                        return;
                    GameManager.Get().HandleCommonStatus(result);
                    Show(type, result);
                    GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
                },
                withLoading: true
            );
    }

    internal void Show(int type, GetRankings.Result board)
    {
        txtMyRanking?.Text = Utility.ToMoneyNum(board.myRank);
        txtMyWeeklyRanking?.Text = Utility.ToMoneyNum(board.myWeeklyRank);

        var isClanBoard = type == RankingIDs.WEEK_CLAN_CONTRIBUTION;
        table.Initialize(
            board.rankings.Count,
            (row, cell) => cell.GetComponent<Cell_Ranking>()!.Show(type, row + 1, board.rankings[row]),
            isClanBoard ? null : row => Popup_PlayerInfo.Open(board.rankings[row].id)
        );
        table.ScrollsToTop();

        var mine = FindMine(board.rankings, isClanBoard);
        myCell.SetActive(true);
        if (mine < 0)
            myCell.Show(type, -1, board.myRanking);
        else
            myCell.Show(type, mine + 1, board.rankings[mine]);
    }

    private void OnTabChanged()
    {
        weekly |= tabBar.selected != LevelTab;
        RequestGet();
        Refresh();
    }

    private static int FindMine(List<TRanking> rankings, bool isClanBoard)
    {
        if (MyPlayer.Get() is not { } player)
            return -1;
        if (!isClanBoard)
            return rankings.FindIndex(entry => entry.id == player.id);
        return player.@public.clanID == 0 ? -1 : rankings.FindIndex(entry => entry.name == player.@public.clanName);
    }
}

using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>Asks for a leader board and fills a list with it, for the popup and for the lobby's page alike.</summary>
/// <param name="tabBar">Chooses the board.</param>
/// <param name="myCell">The fixed row with the entry of the player, or of the player's clan.</param>
/// <param name="txtScoring">Says what the scores count.</param>
internal sealed class RankingBoard(UITabBar tabBar, UITableView table, GameObject myCell, Text txtScoring)
{
    public const int LevelTab = 0;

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

    private int _askedAtLevel;

    public static string PeriodText(bool weekly) => LocalizerUtility.L(weekly ? "Ranking_Weekly" : "Ranking_All");

    /// <summary>The server tells nobody of new scores, but with a new day or a new level the player's place may be another.</summary>
    public bool IsOutdatedBy(GameEvent e) =>
        _askedAtLevel > 0
        && (
            e.type == GameEventType.CHANGE_DAY
            || e.type == GameEventType.MY_PLAYER_UPDATED && MyPlayer.Get()?.@public.level != _askedAtLevel
        );

    /// <param name="onResult">Runs before the list is filled.</param>
    public void Request(bool weekly, Action<GetRankings.Result>? onResult = null)
    {
        _askedAtLevel = MyPlayer.Get()?.@public.level ?? 0;
        myCell.SetActive(false);
        var tab = tabBar.selected;
        var type = rankingIDs.ElementAtOrDefault(tab) + (tab == LevelTab && weekly ? 1 : 0);
        WorldClient
            .Get()
            .Ask<GetRankings.Result>(
                new GetRankings { type = type, weekly = weekly },
                withLoading: true,
                judge: Judge.None,
                onReply: result =>
                {
                    if (!table.IsAlive())
                        return;
                    if (result is null or { status: < StatusCode.SUCCESS, rankings.Count: 0 })
                    {
                        ShowNone();
                        if (result != null)
                            Prompts.TellOfRefusal(result);
                        return;
                    }
                    onResult?.Invoke(result);
                    Show(type, result);
                    GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
                }
            );
    }

    /// <param name="rank">From 1; -1 for somebody who is not on the board.</param>
    public static void RefreshCell(int type, int rank, GameObject rowObject, TRanking? entry) =>
        rowObject.GetComponent<Cell_Ranking>()!.Show(type, rank, entry);

    /// <summary>What is there belongs to another board, and nobody has said that this one is empty.</summary>
    private void ShowNone()
    {
        table.Initialize(0, static (_, _) => { });
        table.emptyCell?.SetActive(false);
        tabBar.ShowNone();
    }

    private void Show(int type, GetRankings.Result board)
    {
        tabBar.Refresh(); // no tab is lit after a board that did not come
        txtScoring.Text = LocalizerUtility.LRaw($"Ranking_Scoring_{type}", null) ?? "";
        var isClanBoard = type == RankingIDs.WEEK_CLAN_CONTRIBUTION;
        table.Initialize(
            board.rankings.Count,
            (row, cell) => RefreshCell(type, row + 1, cell, board.rankings[row]),
            isClanBoard ? null : row => Popup_PlayerInfo.Open(board.rankings[row].id)
        );
        table.ScrollsToTop();

        var mine = FindMine(board.rankings, isClanBoard);
        myCell.SetActive(true);
        if (mine < 0)
            RefreshCell(type, -1, myCell, board.myRanking);
        else
            RefreshCell(type, mine + 1, myCell, board.rankings[mine]);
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

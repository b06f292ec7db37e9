using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>One place of a board. The player's own is marked.</summary>
public sealed class Cell_Ranking : UICell
{
    public Text txtRank = null!,
        txtName = null!,
        txtScore = null!;
    public Image imgRank = null!;
    public Tab_Rankings_Reward reward = null!;
    public GameObject objMine = null!;

    /// <summary>Medals for the first places, where the screen has any.</summary>
    public Sprite?[] spriteRanks = [];

    /// <param name="rank">From 1; -1 for somebody who is not on the board.</param>
    /// <param name="entry">None when the server knows nothing about the player there.</param>
    public void Show(int type, int rank, TRanking? entry)
    {
        var player = MyPlayer.Get()?.@public;
        var isClanBoard = type == RankingIDs.WEEK_CLAN_CONTRIBUTION;
        objMine.SetActive(entry != null && entry.id == (isClanBoard ? player?.clanID : MyPlayer.Get()?.id));

        imgRank.Sprite = spriteRanks.GetSafe(rank - 1);
        imgRank.SetActive(imgRank.Sprite != null);
        txtRank.Text = rank < 0 ? "-" : $"{rank}";
        txtName.Text = entry != null ? $"LV.{entry.level} {entry.name}" : (isClanBoard ? player?.clanName : player?.name) ?? "";
        txtScore.Text = entry == null ? "0" : ScoreText(type, entry.score);
        reward.Initialize(ResourceItem.Get(entry?.rewardDataID ?? 0));
    }

    private static string ScoreText(int type, long score) =>
        type != RankingIDs.WEEK_STORY_MODE ? Utility.ToMoneyNum(score)
        : score > 0 ? Utility.BeautyTimeMilliseconds(score)
        : "-";
}

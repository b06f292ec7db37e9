/*
 * Builds a fixed board of ten rows, best first, in the shape of a server reply, and gives one row
 * to the current player if there is one.
 */
namespace Hubbub.Game.Shop;

/// <summary>A board to look at, without any server.</summary>
internal static class RankingSamples
{
    private static readonly string[] Names = ["Bao", "민아", "Captain Sock", "Otto", "もち", "Juno", "Grub", "Waffle", "하루", "Jerome"];
    private static readonly int[] Prizes = [9101, 9102, 9103];

    public static GetRankings.Result Make()
    {
        var board = new GetRankings.Result { myRank = 27, myWeeklyRank = 6 };
        // Level falls by 2 and score by 1,130 per row, so the last row (i = 9) has level 13 and
        // score 2,310; rows past the three prizes get reward 0.
        foreach (var (i, name) in Names.Index())
            board.rankings.Add(
                new TRanking
                {
                    id = i,
                    name = name,
                    level = 31 - 2 * i,
                    score = 12_480 - 1_130 * i,
                    rewardDataID = i < Prizes.Length ? Prizes[i] : 0,
                }
            );
        // Index 5 is place 6, in step with myWeeklyRank above. The id is what marks the row as the
        // player's own.
        if (MyPlayer.Get() is { } player)
            (board.rankings[5].id, board.rankings[5].name) = (player.id, player.@public.name);
        return board;
    }
}

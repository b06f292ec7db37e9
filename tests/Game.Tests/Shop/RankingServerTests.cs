/*
 * Sends ranking requests to the server as a RichPlayer and checks that a finished week is paid out
 * once the date is known, and that the order of places survives a new friendship.
 */
using Hubbub.Game.Tests.Network;
using network;

namespace Hubbub.Game.Tests.Shop;

public sealed class RankingServerTests
{
    [Fact]
    public void TheBestOfAWeekThatIsOverGetsAPrizeAndIsTold()
    {
        // The week's number is kept as a currency amount under the bare base type, and the level
        // score lies at base plus WEEK_LEVEL. An old week number beside a score of 1,000,000 is
        // what makes that score last week's.
        const int scores = 10_000,
            anOldWeek = 19_996;
        using var player = new RichPlayer([
            new TCurrency { type = scores, amount = anOldWeek },
            new TCurrency { type = scores + RankingIDs.WEEK_LEVEL, amount = 1_000_000 },
        ]);
        player.Sleep(1); // a server that has just begun is not sure of the date
        Assert.Equal(RichPlayer.Gold + 3000, player.Record.player!.@private!.gameMoney);
        var letter = Assert.Single(player.Ask<GetNotices.Result>(new GetNotices()).mails, static mail => mail.text.Contains("“Level”"));
        Assert.StartsWith("Last week you were number 1 ", letter.text);

        var board = player.Ask<GetRankings.Result>(new GetRankings { type = RankingIDs.WEEK_LEVEL });
        Assert.Equal((0, 0L), (board.myWeeklyRank, board.myRanking!.score)); // a new week has begun
    }

    [Fact]
    public void ANewFriendChangesNobodysPlace()
    {
        using var player = new RichPlayer();
        var before = Places();
        player.Ask<AddFriend.Result>(new AddFriend { playerID = before.Max() }); // somebody met in a room, who becomes one of the regulars
        Assert.Equal(before, Places());

        // Each call asks the server afresh, and the ids keep their order, so a swap fails as well.
        long[] Places() =>
            [.. player.Ask<GetRankings.Result>(new GetRankings { type = RankingIDs.WEEK_HUMAN }).rankings.Select(static entry => entry.id)];
    }
}

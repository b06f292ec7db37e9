/*
 * Moves the calendar while the server is down and checks that rented things and weekly rankings
 * neither end too early nor pay out twice. Both tests pass the jump to RestartServer and then call
 * Return, which brings the player back to the new server. The first test counts its days from the
 * start of the test, the second from the step before.
 */
using Hubbub.Game.Tests.Network;
using Hubbub.Shared;
using network;

namespace Hubbub.Game.Tests.LocalServer;

/// <summary>The date is another one at each start of the server.</summary>
public sealed class DateJumpTests
{
    private const double Day = 86_400;

    /// <summary>On whichever date something was borrowed, right or wrong, it is there for its own week and no longer.</summary>
    [Theory]
    [InlineData(0, 365, 0)]
    [InlineData(0, -2000, 0)]
    [InlineData(365, 0, 0)]
    [InlineData(365, 0, 1)]
    [InlineData(-2000, 0, 0)]
    [InlineData(0, 2, 0)]
    public void WhatIsBorrowedStaysForItsOwnTime(int daysWhenBought, int daysBetween, int daysAtEnd)
    {
        const int sodaRockets = 53007,
            week = 7;
        using var player = new RichPlayer();
        var today = 0;
        SetDate(daysWhenBought);
        Assert.Equal(
            0,
            player
                .Ask<BuyCashItem.Result>(
                    new BuyCashItem
                    {
                        itemID = sodaRockets,
                        days = week,
                        cnt = 1,
                    }
                )
                .status
        );
        SetDate(daysBetween);
        SetDate(daysAtEnd);
        // With the case (365, 0, 1), the rocket is bought on day 365, and on day 1 it has 6 days
        // left, as if bought on day 0. The 0.01, about 14 minutes, allows for the time that the
        // test itself takes.
        Assert.InRange(DaysLeft(), week - daysAtEnd - 0.01, week - daysAtEnd);
        SetDate(daysAtEnd + 2);
        Assert.InRange(DaysLeft(), week - daysAtEnd - 2.01, week - daysAtEnd - 2);

        void SetDate(int days)
        {
            // Advance wants a difference in seconds: from day 365 back to day 0 it is -365 *
            // 86,400. The variable today must change only afterwards, as the jump is reckoned from
            // it.
            player.World.RestartServer(() => player.World.Calendar.Advance((days - today) * Day));
            today = days;
            player.Return();
        }

        double DaysLeft() =>
            (
                player.Record.player!.privateBag!.items.Find(static item => item.dataID == sodaRockets)!.untilAt
                - (player.World.Calendar.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds
            ) / Day;
    }

    /// <summary>The date is a year ahead for a session, and later, when the prizes are given, once a day back.</summary>
    [Fact]
    public void AWeekClosesOnceWhenItIsReallyOver()
    {
        const int scores = 10_000;
        var monday = (int)(new DateTime(2026, 6, 1) - DateTime.UnixEpoch).TotalDays; // when each test begins
        // The type holds the week's Monday and the kind of ranking in one number: day 20,605 gives
        // 206,050,000 plus the ranking's id.
        using var player = new RichPlayer([new TCurrency { type = monday * scores + RankingIDs.WEEK_LEVEL, amount = 1_000_000 }]);
        // The days add up to 0, 365, 0, 3, 6, 7, 6, 7 and 14. The year ahead shows no score but
        // closes nothing, and day 6 still belongs to the week. Day 7 closes it, and neither going
        // back to day 6 nor reaching day 7 again pays a second time.
        foreach (
            var (days, score, prizes) in (ReadOnlySpan<(int, long, int)>)
                [
                    (0, 1_000_000, 0),
                    (365, 0, 0),
                    (-365, 1_000_000, 0),
                    (3, 1_000_000, 0),
                    (3, 1_000_000, 0),
                    (1, 0, 1),
                    (-1, 0, 1),
                    (1, 0, 1),
                    (7, 0, 1),
                ]
        )
        {
            player.World.RestartServer(() => player.World.Calendar.Advance(days * Day));
            // The third number of a row is the total of prizes so far, not those of that step.
            Assert.Equal(RichPlayer.Gold + prizes * 3000, player.Return().player!.@private!.gameMoney);
            Assert.Equal(score, player.Ask<GetRankings.Result>(new GetRankings { type = RankingIDs.WEEK_LEVEL }).myRanking!.score);
        }
    }
}

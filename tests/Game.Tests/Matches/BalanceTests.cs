using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>How hard the modes are, measured with the simulated players of the balance survey.</summary>
public sealed class BalanceTests
{
    private const int Matches = 8; // with fewer, chance decides

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.NO_RULE)]
    [InlineData(RoomMode.NEW_ESCAPE)]
    [InlineData(RoomMode.PVE_01_2)]
    public void WhoPlaysWellWinsMoreThanWhoStandsStillAndHoldsTheButton(int mode) =>
        Assert.True(CountWins(mode, "plays well") > CountWins(mode, "holds the button"));

    /// <summary>A held button used to be as good as anything else there.</summary>
    [Fact]
    public void InThePlaygroundWhoStepsOutOfTheCirclesWinsAndWhoOnlyStrikesDoesNot()
    {
        Assert.InRange(CountWins(RoomMode.NO_RULE, "reads the signs"), Matches / 2, Matches);
        Assert.InRange(CountWins(RoomMode.NO_RULE, "holds the button"), 0, Matches / 4);
    }

    /// <summary>Running at a bot used to drive it on, and the player out of each circle: nobody who did so was ever knocked out.</summary>
    [Fact]
    public void InThePlaygroundWhoRunsAtTheNearestAndMindsNoCircleFalls() =>
        Assert.InRange(
            Enumerable.Range(1, Matches).Average(static seed => BalanceSurvey.Play(RoomMode.NO_RULE, "only attacks", seed).Falls),
            2,
            8
        );

    /// <summary>The humans used to run into the arms of a zombie that stood there, and past it, which was enough for a win.</summary>
    [Fact]
    public void ABittenPlayerHasToGoAfterTheHumans() =>
        Assert.InRange(
            Enumerable
                .Range(1, Matches)
                .Count(static seed => BalanceSurvey.Play(RoomMode.ZOMBIE_INFECTION, "holds the button", seed).HasWon),
            0,
            Matches / 8
        );

    /// <summary>After a bite they used to wait beside their victim, who could stand among them for minutes.</summary>
    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.NEW_ESCAPE)]
    [InlineData(RoomMode.ESCAPE)]
    [InlineData(RoomMode.ESCAPE_EASY)]
    public void ZombiesPutAnEndToStandingStillAndDoNotStandStillThemselves(int mode)
    {
        BalanceSurvey.Outcome[] all = [.. Enumerable.Range(1, Matches).Select(seed => BalanceSurvey.Play(mode, "does nothing", seed))];
        Assert.InRange(all.Average(static one => one.SecondsBeset!.Value), 5, 65);
        Assert.InRange(all.Sum(static one => one.SecondsIdle) / all.Sum(static one => one.SecondsBeside), 0, 0.05);
    }

    /// <summary>Zombies used to come one by one before the eyes of a player who did not even turn round, for a minute and a half.</summary>
    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.ESCAPE)]
    public void WhoFacesAWallAndHoldsTheButtonIsSoonBitten(int mode) =>
        Assert.InRange(
            Enumerable.Range(1, Matches).Average(seed => BalanceSurvey.Play(mode, "faces a wall", seed).SecondsBeset!.Value),
            10,
            85
        );

    /// <summary>
    /// Nobody used to be in the way of a player who ran in circles for the whole match, and who came first with that. One in three still gets
    /// through.
    /// </summary>
    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.ESCAPE_EASY)]
    public void ZombiesCutOffWhoOnlyRunsInCircles(int mode) => Assert.InRange(CountWins(mode, "runs in circles"), 0, Matches / 2);

    /// <summary>Leaves used to hide a player for the whole match.</summary>
    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.ESCAPE_EASY)]
    public void WhoLiesLowIsFound(int mode) => Assert.Equal(0, CountWins(mode, "lies low"));

    /// <summary>Without a human player the last half of a match used to pass without a catch.</summary>
    [Fact]
    public void AnInfectionGoesOnToTheEnd()
    {
        BalanceSurvey.Outcome[] all =
        [
            .. Enumerable.Range(1, Matches).Select(static seed => BalanceSurvey.Play(RoomMode.ZOMBIE_INFECTION, "does nothing", seed)),
        ];
        Assert.InRange(all.Average(static one => one.LongestLull), 10, 50);
    }

    /// <summary>A held button used to keep everybody away for a whole round.</summary>
    [Fact]
    public void WhoStandsStillOnTheTempleAndHoldsTheButtonIsPushedOffAgainAndAgain() =>
        Assert.InRange(
            Enumerable.Range(1, Matches).Sum(static seed => BalanceSurvey.Play(RoomMode.TEMPLE, "holds the button", seed).Falls),
            2 * Matches,
            int.MaxValue
        );

    /// <summary>A side that was ahead used to stay so.</summary>
    [Theory]
    [InlineData(RoomMode.TEMPLE)]
    [InlineData(RoomMode.NO_RULE)]
    public void TheLeadChangesAndTheEndIsClose(int mode)
    {
        BalanceSurvey.Outcome[] all = [.. Enumerable.Range(1, Matches).Select(seed => BalanceSurvey.Play(mode, "is new here", seed))];
        Assert.InRange(all.Average(static one => one.LeadChanges), 2, double.PositiveInfinity);
        Assert.InRange(all.Average(static one => one.LeadInFinale), 0, 8);
    }

    /// <summary>Friends used to lose what a good player gained, and to win nearly half of the match for one who did nothing.</summary>
    [Fact]
    public void InThePlaygroundItIsThePlayerWhoDecidesTheMatch()
    {
        Assert.InRange(CountWins(RoomMode.NO_RULE, "plays well"), Matches * 3 / 4, Matches);
        Assert.InRange(CountWins(RoomMode.NO_RULE, "does nothing"), 0, Matches / 8);
    }

    /// <summary>
    /// The friends of a player who was not in the fight yet used to lose all their duels at once. They are one less, and the player's own fall
    /// counts.
    /// </summary>
    [Fact]
    public void TheFirstClashInThePlaygroundIsOpen() =>
        Assert.InRange(
            Enumerable.Range(1, Matches).Average(static seed => BalanceSurvey.Play(RoomMode.NO_RULE, "does nothing", seed).LeadAfterClash),
            -3,
            2
        );

    /// <summary>Bots used to wait for an opponent of their own, alone on a lawn, while friends were beaten a few steps away.</summary>
    [Theory]
    [InlineData(RoomMode.NO_RULE)]
    [InlineData(RoomMode.CUSTOM)]
    public void InABrawlNobodyStandsAboutForLong(int mode) =>
        Assert.InRange(
            Enumerable
                .Range(1, Matches)
                .SelectMany(seed => CompanySurvey.Play(mode, seed))
                .SelectMany(static round => round.Stats)
                .Where(static each => !each.IsPlayer)
                .Max(static each => each.LongestIdle),
            0,
            12
        );

    /// <summary>
    /// Who was pushed down the stairs used to get up again as if nothing had happened, and blows at those who were behind moved nobody.
    /// </summary>
    [Fact]
    public void ABlowOnTheTempleMovesItsTargetAndAFallIsToldAtOnce()
    {
        PushStats[] all =
        [
            .. Enumerable
                .Range(1, Matches)
                .SelectMany(static seed => CompanySurvey.Play(RoomMode.TEMPLE, seed))
                .SelectMany(static round => round.Stats)
                .Select(static each => each.Pushes),
        ];
        Assert.InRange(all.Average(static one => one.Falls), 3, double.PositiveInfinity);
        Assert.InRange((double)all.Sum(static one => one.UntoldFalls) / all.Sum(static one => one.Falls), 0, 0.03);
        Assert.InRange((double)all.Sum(static one => one.InVain) / all.Sum(static one => one.Taken), 0, 0.05);
        Assert.Equal(0, all.Sum(static one => one.Burials)); // in a statue
    }

    /// <summary>A boss that stood between them used to keep the friends from a fallen player until it fell.</summary>
    [Fact]
    public void AFriendWhoCannotGetThroughHelpsFromFartherAway() =>
        Assert.InRange(Enumerable.Range(1, Matches).Average(static seed => HelpSurvey.Play(RoomMode.STORY1, seed)), 2, 12);

    [Theory]
    [InlineData(RoomMode.PVE_01_1)]
    [InlineData(RoomMode.PVE_01_2)]
    public void AnAngryBossIsFoughtForAWhileEvenWithTheZombiePower(int mode) =>
        Assert.InRange(BalanceSurvey.Play(mode, "plays well", seed: 1).SecondsOfAngryBoss, 12, 60);

    /// <summary>With good equipment one used to come to the boss in full health, and learned there that one has to dodge.</summary>
    [Theory]
    [InlineData(RoomMode.PVE_01_1)]
    [InlineData(RoomMode.PVE_01_2)]
    public void WhoNeverDodgesInAKitchenIsBadlyHurtBeforeTheBossComes(int mode) =>
        Assert.InRange(
            Enumerable
                .Range(1, Matches)
                .Average(seed => BalanceSurvey.Play(mode, "holds the button", seed, isRegular: true).LowestBeforeBoss),
            0,
            0.3f
        );

    /// <summary>As a human, in modes where one can be bitten.</summary>
    private static int CountWins(int mode, string habit) =>
        Enumerable.Range(1, Matches).Count(seed => BalanceSurvey.Play(mode, habit, seed) is { HasWon: true, BittenAt: null });
}

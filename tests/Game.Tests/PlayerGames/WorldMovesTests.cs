using System.Numerics;

namespace Hubbub.Game.Tests.PlayerGames;

public class WorldMovesTests
{
    [Theory]
    [InlineData(0.05f, 0.15)]
    [InlineData(0.12f, 0.2)]
    [InlineData(99f, 1.6)]
    public void UnitsAreShownAsLongAgoAsTheirMovesNeed(float latency, double delay)
    {
        var moves = new WorldMoves();
        moves.Add(Sample(0, 0, latency));
        Assert.Equal(delay, moves.Delay, 1e-3);
    }

    [Theory]
    [InlineData(10.65, 5f, 2f)] // half way between the two
    [InlineData(12.15, 12f, 2f)] // a second on from the last one
    [InlineData(13.65, null, 0f)] // nobody knows any more
    public void AUnitStandsBetweenItsMovesAndGoesOnForAWhile(double now, float? place, float speed)
    {
        var moves = new WorldMoves();
        moves.Add(Sample(10, 0));
        moves.Add(Sample(11, 10));
        Assert.True(moves.TryPlace(now, out var shown));
        Assert.Equal(place, shown.Position?.X);
        Assert.Equal(speed, shown.Velocity.X);
    }

    [Fact]
    public void WhoReportsNoSpeedGoesOnAsHeCame()
    {
        var moves = new WorldMoves();
        foreach (var (time, x) in ((double, float)[])[(10, 0), (10.2, 1), (10.2, 1)])
            moves.Add(Sample(time, x) with { velocity = default });
        Assert.True(moves.TryPlace(10.45, out var shown));
        Assert.Equal(1.5f, shown.Position!.Value.X, 0.01f);
        Assert.Equal(5, shown.Velocity.X, 0.01f);
    }

    private static NetworkState Sample(double time, float x, float latency = 0) =>
        new(valid: true, state: 0, new Vector3(x, 0, 0), new Vector3(2, 0, 0), default, time, latency);
}

using System.Numerics;

namespace Hubbub.Game.Tests.Matches;

/// <summary>How far somebody has come on a piece of a jump course.</summary>
public sealed class CourseTests
{
    [Theory]
    [InlineData(3, 4, 10)] // at its start
    [InlineData(3, 9, 15)]
    [InlineData(-2, 9, 15)] // beside it counts like on it
    [InlineData(3, 14, 20)]
    public void TheWayIsMeasuredAlongThePiece(float x, float z, float expected)
    {
        var piece = new ModeManagerJump.MapData(new Vector2(3, 4), new Vector2(3, 14)) { prevLength = 10 };
        Assert.Equal(expected, piece.GetCurrentDistance(x, z), 0.001f);
    }

    [Fact]
    public void APieceWithoutLengthBreaksNothing() =>
        Assert.Equal(5, new ModeManagerJump.MapData(default, default).GetCurrentDistance(5, 5));
}

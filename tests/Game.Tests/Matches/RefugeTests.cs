using System.Numerics;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Who stood where no way leads, such as in a pond, on a cart or on a platform that moves, used to win without playing.</summary>
public sealed class RefugeTests
{
    private const int Places = 12;

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION)]
    [InlineData(RoomMode.ESCAPE_EASY)]
    [InlineData(RoomMode.HIDEANDSEEK)]
    [InlineData(RoomMode.NO_RULE)]
    public void NobodyIsSafeWhereNoWayLeads(int mode) =>
        Assert.Empty(RefugeSurvey.FindSafe(mode, map: 0, RefugeSurvey.PickAside(mode, map: 0, Places)));

    /// <summary>It carries a player now nearer to one side of a house, now to the other, and zombies ran to and fro between the two.</summary>
    [Fact]
    public void NobodyIsSafeOnAPlatformThatMoves() =>
        Assert.Empty(
            RefugeSurvey.FindSafe(RoomMode.ZOMBIE_INFECTION, map: 0, [new Foothold(new Vector3(-8.6f, 4.7f, -6), Vector3.UnitX * 0.6f)])
        );
}

using System.Numerics;
using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;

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

    /// <summary>Only those counted as out of reach who had been within it before.</summary>
    [Fact]
    public void NobodyIsSafeWhoBeginsHighUpOnAPlayersMap()
    {
        using var world = new TestWorld();
        var player = new Contestant(world);
        var map = player.Ask<CreateCustomMap.Result>(new CreateCustomMap { name = "Tree House", mode = RoomMode.ZOMBIE_INFECTION }).mapID;
        PreparedServer.LayBlocks(
            world.Server,
            map,
            "size 64 24 64\nbox grass 0 0 0  64 2 64\nbox stone 30 2 46  5 8 5\nbox red-start 32 10 48  1 1 1"
        );
        player.Open(RoomMode.CUSTOM, map);
        player.PlayFor(60);
        Assert.Contains(player.Heard.OfType<UnitAttacked>(), hit => hit.targetID == player.Me.id);
    }
}

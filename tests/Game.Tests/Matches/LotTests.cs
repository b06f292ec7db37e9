/*
 * Checks that unusual custom maps can be played: random ones through a LotSurvey, and hand-written
 * extremes through a Contestant who creates a map, lays its blocks, opens it and plays to the end.
 */
using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Maps as players build them, with hills, holes and rooms, and flags in odd places: everybody can play there.</summary>
public sealed class LotTests
{
    [Theory]
    [InlineData(12)]
    [InlineData(4)]
    [InlineData(8)]
    public void AMapBuiltAtRandomCanBePlayed(int seed)
    {
        using var survey = new LotSurvey(seed);
        Assert.Empty(survey.Faults);
    }

    [Theory]
    [InlineData(RoomMode.ZOMBIE_INFECTION, "box cactus 0 2 0  64 1 64")]
    [InlineData(RoomMode.NO_RULE, "box stone 0 2 0  64 22 64\nbox red-start 32 2 48  1 1 1\nbox blue-start 32 2 16  1 1 1")]
    [InlineData(RoomMode.ESCAPE_EASY, "box air 0 1 0  64 1 64\nbox red-start 32 1 48  1 1 1\nbox goal 32 1 16  1 1 1")]
    public void AMapThatIsFullOrEmptyCanBeTriedOutAndPlayed(int mode, string blocks)
    {
        using var world = new TestWorld();
        var maker = new Contestant(world);
        var map = maker.Ask<CreateCustomMap.Result>(new CreateCustomMap { name = "Cactus Field", mode = mode }).mapID;
        // The ground comes first and the case's own boxes last, so "box air 0 1 0" covers the same
        // cells as the grass.
        PreparedServer.LayBlocks(world.Server, map, $"size 64 24 64\nbox soil 0 0 0  64 1 64\nbox grass 0 1 0  64 1 64\n{blocks}");
        maker.Open(RoomMode.CUSTOM, map, builds: true);
        // Opened once as a builder and then again without that, since both ways have to work.
        maker.Open(RoomMode.CUSTOM, map);
        maker.PlayToTheEnd();
    }
}

using Hubbub.Game.Tests.Network;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Maps as players build them, with hills, holes and rooms, and flags in odd places: everybody can play there.</summary>
public sealed class LotTests
{
    private const string Lawn = "size 64 24 64\nbox soil 0 0 0  64 1 64\nbox grass 0 1 0  64 1 64\n",
        Flags = "\nbox red-start 32 2 48  1 1 1\nbox blue-start 32 2 16  1 1 1\n",
        FlagAndGoal = "\nbox red-start 32 2 48  1 1 1\nbox goal 32 2 16  1 1 1\n";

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
    [InlineData("")]
    [InlineData("box cactus 0 2 0  64 1 64")]
    [InlineData("box stone 0 2 0  64 22 64")]
    [InlineData("box stone 0 2 0  64 22 64\nbox air 30 2 46  3 2 3")]
    [InlineData("box air 0 1 0  64 1 64")]
    [InlineData("box water 0 1 0  64 1 64")]
    public void AMatchRunsWhateverFillsTheMap(string blocks)
    {
        foreach (
            var (mode, needs) in new[]
            {
                (RoomMode.ZOMBIE_INFECTION, ""),
                (RoomMode.NO_RULE, Flags),
                (RoomMode.ESCAPE_EASY, FlagAndGoal),
            }
        )
        {
            using var world = new TestWorld();
            var maker = new Contestant(world);
            var map = maker.Ask<CreateCustomMap.Result>(new CreateCustomMap { name = "Cactus Field", mode = mode }).mapID;
            PreparedServer.LayBlocks(world.Server, map, Lawn + blocks + needs);
            maker.Open(RoomMode.CUSTOM, map);
            maker.PlayToTheEnd();
        }
    }
}

/*
 * Checks the walk plan that bots follow against small maps written as text: which cells are free
 * to stand on, where the goal and the starts lie, and where a player is trapped. MapWith lays a
 * floor of 16 by 12 cells, two layers high, and adds the things a test names. PlanWith then gives
 * the map and the cells covered by tile models to WalkPlan. A count of free cells is therefore 16
 * * 12 = 192 less what is in the way, and the ground is at height 2.
 */
using System.Numerics;
using System.Xml.Linq;
using Hubbub.LocalServer.Maps;
using Hubbub.LocalServer.Matches;
using network;

namespace Hubbub.Game.Tests.LocalServer;

public sealed class TileModelTests
{
    /// <summary>
    /// Margins are cells covered beyond the tile's own, so the shop's 3 + 1 + 3 make it seven wide.
    /// The maps below write a name in lower case with a hyphen for the space: Red Start is
    /// red-start.
    /// </summary>
    private static readonly XElement Table = XElement.Parse(
        """
        <Tiles>
          <Tile ID="1"><Name>Grass</Name></Tile>
          <Tile ID="46"><Name>Door</Name><Prefab>Door</Prefab><MarginUp>1</MarginUp></Tile>
          <Tile ID="56"><Name>Goal</Name><Prefab>Goal</Prefab><MarginLeft>1</MarginLeft><MarginRight>1</MarginRight></Tile>
          <Tile ID="20004"><Name>Red Start</Name><Prefab>Flag</Prefab><MarginUp>1</MarginUp></Tile>
          <Tile ID="20005"><Name>Blue Start</Name><Prefab>Flag</Prefab><MarginUp>1</MarginUp></Tile>
          <Tile ID="2"><Name>Shop</Name><Prefab>Shop</Prefab><MarginLeft>3</MarginLeft><MarginRight>3</MarginRight><MarginBack>2</MarginBack></Tile>
        </Tiles>
        """
    );

    /// <summary>Bots neither walk through it nor stand on it.</summary>
    [Theory]
    [InlineData(0, 3, 2)]
    [InlineData(1, 2, 3)]
    public void AHouseIsInTheWayAsFarAsItReaches(int turns, int alongX, int alongZ)
    {
        var plan = PlanWith($"make one\nbox shop 0 0 0  1 1 1\nend\nput one 8 2 5 {turns}");
        Assert.Equal(16 * 12 - 7 * 5, plan.Free.Count);
        // A quarter turn swaps the reaches: the far corner is at (11.5, 3.5) unturned and at
        // (10.5, 2.5) after one turn.
        Assert.False(plan.IsFree(8.5f + alongX, 5.5f - alongZ));
    }

    /// <summary>It stands between the cells, and is in the way, too.</summary>
    [Theory]
    [InlineData(63002, 2)]
    [InlineData(63005, 4)]
    public void BotsGoRoundFurniture(uint piece, int breadth)
    {
        var map = MapWith("");
        var placed = new TFIeldObject
        {
            dataID = piece,
            posX = 8,
            posY = 2,
            posZ = 5,
        };
        // Furniture is placed on the map as an object and is no tile, so its cells come from
        // Furniture and not through PlanWith.
        var plan = WalkPlan.Of(map, Furniture.CoveredCells(map, [placed]).ToHashSet());
        Assert.Equal(16 * 12 - breadth * breadth, plan.Free.Count);
        // The piece is centred on the corner where four cells meet, at (8, 5), so this cell beside
        // it is covered at either breadth.
        Assert.False(plan.IsFree(8.5f, 4.5f));
    }

    [Fact]
    public void OneWalksThroughAGoalButNotThroughItsPosts()
    {
        var plan = PlanWith("box goal 8 2 5  1 1 1");
        Assert.Equal(new Vector3(8.5f, 2, 5.5f), plan.Goal);
        Assert.Contains(plan.Goal!.Value, plan.Free);
        // Only the two margins, left and right, are taken from the 192 cells; the goal's own cell
        // stays free.
        Assert.Equal(16 * 12 - 2, plan.Free.Count);
        Assert.Equal(new Vector3(8.5f, 4, 5.5f), PlanWith("box goal 8 4 5  1 1 1").Goal); // out of a bot's reach, but a player may jump
    }

    [Fact]
    public void EverybodyBeginsBesideTheFlags()
    {
        var (red, blue) = (new Vector3(2.5f, 2, 5.5f), new Vector3(12.5f, 2, 5.5f));
        var plan = PlanWith("box red-start 2 2 5  1 1 1\nbox blue-start 12 2 5  1 1 1");
        Assert.Equal((red, blue), (plan.Camps!.Value.Red.Middle, plan.Camps.Value.Blue.Middle));
        Assert.Equal(16, plan.Starts.Count);
        // The eight cells around a flag are 1 or about 1.41 away from it, so the range shuts out
        // the flag's own cell and anything farther.
        Assert.All(plan.Starts, start => Assert.InRange(Math.Min(Vector3.Distance(start, red), Vector3.Distance(start, blue)), 1, 1.5f));
    }

    /// <summary>On a bridge, on one that is too narrow to stand beside the flag, and over a pit.</summary>
    [Theory]
    [InlineData("box grass 1 5 4  3 1 3", 6, 8)]
    [InlineData("box grass 2 5 5  1 1 1", 2, 1)]
    [InlineData("box air 0 0 0  5 2 12", 2, 1)]
    public void AFlagOutOfReachHasItsStarts(string ground, float height, int starts)
    {
        var plan = PlanWith($"{ground}\nbox red-start 2 6 5  1 1 1\nbox blue-start 12 2 5  1 1 1");
        // The red flag is at 2.5 and the blue one at 12.5, so 8 parts their starts. Blue stands on
        // plain ground and keeps its eight in each case.
        var beside = plan.Starts.Where(start => start.X < 8).ToArray();
        Assert.Equal((starts, 8), (beside.Length, plan.Starts.Count - beside.Length));
        Assert.All(beside, start => Assert.Equal(height, start.Y));
    }

    [Fact]
    public void BotsGoThroughADoor()
    {
        // Later boxes replace earlier ones, so the order matters: a solid block, the room hollowed
        // out of it, a gap in its wall, and the door in that gap.
        var plan = PlanWith("box grass 4 2 4  5 3 5\nbox air 5 2 5  3 3 3\nbox air 6 2 4  1 2 1\nbox door 6 2 4  1 1 1");
        Assert.Contains(new Vector3(6.5f, 2, 6.5f), plan.Free);
    }

    /// <summary>In the corner of a wall one would be alone, with no way on.</summary>
    [Fact]
    public void AllGroundIsWithinReach()
    {
        // Four posts close the sides of cell (5, 5) and leave only its corners open.
        var plan = PlanWith("box grass 4 2 5  1 3 1\nbox grass 5 2 4  1 3 1\nbox grass 6 2 5  1 3 1\nbox grass 5 2 6  1 3 1");
        var way = plan.To(plan.Free[0]);
        Assert.All(plan.Free, place => Assert.True(way.Reaches(place)));
    }

    /// <summary>The bottom, where one has dug through all there is; a post to jump on from; a roof, from which one can fall.</summary>
    [Theory]
    [InlineData("box air 4 1 4  3 1 3", 0, true)]
    [InlineData("box air 4 1 4  3 1 3\nbox grass 5 1 5  1 1 1", 2, false)]
    [InlineData("box grass 4 2 4  3 4 3", 6, false)]
    [InlineData("box grass 4 2 4  3 4 3\nbox air 5 2 5  1 4 1", 2, true)]
    public void FromADeepHoleNoWayLeadsOut(string things, float height, bool isTrap) =>
        Assert.Equal(isTrap, PlanWith(things).IsTrap(new Vector3(5.5f, height, 5.5f)));

    private static WalkPlan PlanWith(string things)
    {
        var map = MapWith(things);
        return WalkPlan.Of(map, TileModels.CoveredCells(map, Table));
    }

    private static TGameMap MapWith(string things)
    {
        var names = TileNames.Read(Table);
        return MapText.Read($"size 16 12 12\nbox grass 0 0 0  16 2 12\n{things}", name => names[name]);
    }
}

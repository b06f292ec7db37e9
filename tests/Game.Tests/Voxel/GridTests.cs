/*
 * Pins down how the voxel containers treat coordinates: a List3D grows its bounds, a Map3D answers
 * with its default until a chunk exists, a ColumnMap looks for the nearest unbuilt column, and
 * Chunk splits cells into chunk and local positions, below zero as well. The tests build their own
 * objects and share no state.
 */
namespace Hubbub.Game.Tests.Voxel;

public class GridTests
{
    [Fact]
    public void ATableGrowsAroundWhatItHolds()
    {
        var list = new List3D<string>();
        list.AddOrReplace("first", -3, 0, 5);
        // The upper bound is exclusive and the origin counts as a bound too: x runs from -3 up to
        // 0, and z from 0 up to 6 to hold the cell at 5.
        Assert.Equal((new Vector3i(-3, 0, 0), new Vector3i(0, 1, 6)), (list.min, list.max));

        list.AddOrReplace("second", 2, 2, 2);
        Assert.Equal((new Vector3i(-3, 0, 0), new Vector3i(3, 3, 6)), (list.min, list.max));
        Assert.Equal(("first", "second"), (list.Get(-3, 0, 5), list.Get(2, 2, 2)));

        Assert.Null(list.SafeGet(3, 0, 0));
        Assert.Throws<ArgumentOutOfRangeException>(() => list.Set("outside", 3, 0, 0));
    }

    [Fact]
    public void AMapMakesItsPiecesWithTheFirstWrite()
    {
        var map = new Map3D<byte>(7);
        Assert.Equal(7, map.Get(-1, -1, -1));
        Assert.Empty(map.chunks.list);

        map.Set(9, -1, -1, -1);
        // Cell -1 lies in chunk -1 at local 15, because -1 * 16 + 15 = -1.
        Assert.Equal(9, map.GetChunk(new Vector3i(-1, -1, -1))!.Get(15, 15, 15));
        // The write made a whole chunk, whose untouched cells still have to read as 7.
        Assert.Equal(7, map.Get(-2, -1, -1));
    }

    [Fact]
    public void AWorldGrowsAtTheNearestGap()
    {
        var columns = new ColumnMap();
        Assert.Equal(new Vector3i(4, 0, -2), columns.GetClosestEmptyColumn(4, -2, 1));

        columns.SetBuilt(4, -2);
        Assert.Equal((true, false), (columns.IsBuilt(4, -2), columns.IsBuilt(4, -3)));
        Assert.Equal(new Vector3i(4, 0, -3), columns.GetClosestEmptyColumn(4, -2, 1)); // of four that are as near, the first
        Assert.Null(columns.GetClosestEmptyColumn(4, -2, 0));

        foreach (var (x, z) in new[] { (4, -3), (3, -2), (5, -2), (4, -1) })
            columns.SetBuilt(x, z);
        Assert.Null(columns.GetClosestEmptyColumn(4, -2, 1)); // the corners are further away
    }

    /// <summary>
    /// The division has to round down: 17 is 1 * 16 + 1, and -17 is -2 * 16 + 15.
    /// </summary>
    [Theory]
    [InlineData(-1, 0, 17, -1, 0, 1, 15, 0, 1)]
    [InlineData(15, 16, -17, 0, 1, -2, 15, 0, 15)]
    public void ACellHasItsPlaceInAChunk(int x, int y, int z, int cx, int cy, int cz, int lx, int ly, int lz)
    {
        var (cell, chunk, local) = (new Vector3i(x, y, z), new Vector3i(cx, cy, cz), new Vector3i(lx, ly, lz));
        Assert.Equal((chunk, local), (Chunk.ToChunkPosition(cell), Chunk.ToLocalPosition(cell)));
        Assert.Equal(cell, Chunk.ToWorldPosition(chunk, local));
    }

    [Fact]
    public void AStepOutOfAChunkLeadsIntoItsNeighbour()
    {
        var (chunk, local) = (Vector3i.zero, new Vector3i(-1, 16, 5));
        Assert.True(Chunk.FixCoords(ref chunk, ref local));
        Assert.Equal((new Vector3i(-1, 1, 0), new Vector3i(15, 0, 5)), (chunk, local));
        // Both values are in range after the first call, so the second moves nothing and says so
        // with false.
        Assert.False(Chunk.FixCoords(ref chunk, ref local));
    }

    [Fact]
    public void TheWorldEndsBelowAndFarAway()
    {
        var world = new BlockWorld();
        world.Put(BlockWorld.Stone, 0, -1, 0);
        world.Put(BlockWorld.Stone, int.MaxValue, 5, int.MinValue);
        Assert.Empty(world.Map.chunks.list);
        Assert.True(world.Map.GetBlock(int.MaxValue, 5, int.MinValue).IsEmpty());
    }
}

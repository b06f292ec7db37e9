/*
 * Covers the three layers of ray casting against voxels: the hit on a whole map, the distance to a
 * single cell, and the walk that lists the cells along a line. In the first two a block is centred
 * on its whole coordinates, so block 1 reaches from 0.5 to 1.5; the walk counts cell 0 from 0 to
 * 1.
 */
using System.Numerics;
using Hubbub.Engine.Maths;
using static Hubbub.Game.Tests.Voxel.BlockWorld;

namespace Hubbub.Game.Tests.Voxel;

public class RayTests
{
    [Fact]
    public void ARayEndsAtTheFirstBlockThatIsNoWater()
    {
        var world = new BlockWorld();
        world.Put(Stone, 0, 1, 0);
        world.Put(Water, 0, 3, 0);
        var down = new Ray(new Vector3(0, 5, 0), -Vector3.UnitY);
        Assert.Equal(new Vector3(0, 1.5f, 0), MapRayIntersection.Intersection(world.Map, down, 100));
        Assert.Null(MapRayIntersection.Intersection(world.Map, down, 3.5f)); // a hit at the full distance is none

        var inside = new Ray(new Vector3(0, 1.2f, 0), Vector3.UnitY);
        // The ray starts inside the block, so it ends where it leaves it, at the upper side.
        Assert.Equal(new Vector3(0, 1.5f, 0), MapRayIntersection.Intersection(world.Map, inside, 100)!.Value);
    }

    /// <summary>
    /// The cell at x 5 reaches from 4.5 to 5.5 and half a block to its other sides. A ray from x 0
    /// meets it after 4.5, and one from its centre leaves it after 0.5.
    /// </summary>
    [Theory]
    [InlineData(0, 0.5f, 0, 1, 0, 0, 4.5f)] // along the very side of the cell
    [InlineData(0, 0.6f, 0, 1, 0, 0, MapRayIntersection.NoHit)]
    [InlineData(9, 0, 0, 1, 0, 0, MapRayIntersection.NoHit)] // it lies behind
    [InlineData(5, 0, 0, 1, 0, 0, 0.5f)] // from within to the way out
    public void TheWayToACell(float x, float y, float z, float dx, float dy, float dz, float distance) =>
        Assert.Equal(
            distance,
            MapRayIntersection.BlockRayIntersection(new Vector3(5, 0, 0), new Ray(new Vector3(x, y, z), new Vector3(dx, dy, dz)))
        );

    [Fact]
    public void AWalkNamesEveryCellInOrder()
    {
        // The walk also names the first cell past its distance: from 0.5 it crosses sides after
        // 0.5, 1.5 and 2.5, and cell 3 is still listed though 2.5 exceeds 2.
        Assert.Equal([new(0, 0, 0), new(1, 0, 0), new(2, 0, 0), new(3, 0, 0)], Walk(Vector3.UnitX, 2));
        Assert.Equal([new(0, 0, 0), new(0, 0, 1), new(0, 1, 1), new(0, 1, 2)], Walk(new Vector3(0, 1, 1), 0.8f)); // at a tie z comes first
        Assert.Equal([new(0, 0, 0), new(0, -1, 0)], Walk(-Vector3.UnitY, 0.2f));
    }

    /// <summary>
    /// With an endless distance the direction alone has to stop the walk, or the loop over the
    /// cells would not finish.
    /// </summary>
    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    [InlineData(0)]
    public void AWalkWithoutADirectionEnds(float direction) =>
        Assert.Equal([new(0, 0, 0)], Walk(new Vector3(direction), float.PositiveInfinity));

    private static List<Vector3i> Walk(Vector3 direction, float distance)
    {
        var cells = new List<Vector3i>();
        foreach (var cell in new CellWalk(new Vector3(0.5f), direction, distance))
            cells.Add(cell);
        return cells;
    }
}

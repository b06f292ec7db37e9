/*
 * Checks how SolidBoxes merges the cells of one chunk into boxes, first by counting the boxes
 * around each cell of a random chunk, then by the exact result for flat ground. Box corners are
 * inclusive, and the bottom layer is left out.
 */
using static Hubbub.Game.Tests.Voxel.BlockWorld;

namespace Hubbub.Game.Tests.Voxel;

public class SolidBoxesTests
{
    [Fact]
    public void BoxesHoldEveryCubeAndAllWaterOnceAndNothingElse()
    {
        var world = new BlockWorld();
        world.Fill(Stone, new Vector3i(0, 0, 0), new Vector3i(15, 6, 15));
        var random = new Random(5);
        // The fixed seed repeats the same chunk on each run; y stays below 12, so the upper cells
        // must come out without a box.
        for (var i = 0; i < 900; i++)
            world.Map.SetBlock(world.Blocks.GetBlock(random.Next(7)), new Vector3i(random.Next(16), random.Next(12), random.Next(16)));

        var boxes = Find(world);
        for (var x = 0; x < 16; x++)
        for (var y = 0; y < 16; y++)
        for (var z = 0; z < 16; z++)
        {
            var holders = boxes.Count(box =>
                box.Min.x <= x && x <= box.Max.x && box.Min.y <= y && y <= box.Max.y && box.Min.z <= z && z <= box.Max.z
            );
            // A count of 1 rules out gaps and overlaps alike, and 0 rules out boxes that reach
            // over air, plants or the layer at y 0.
            Assert.Equal(y > 0 && world.Map.GetBlock(x, y, z).block is Cube or Fluid ? 1 : 0, holders);
        }
    }

    [Fact]
    public void FlatGroundIsOneBox()
    {
        var world = new BlockWorld();
        world.Fill(Stone, new Vector3i(0, 0, 0), new Vector3i(15, 6, 15));
        world.Fill(Grass, new Vector3i(3, 7, 3), new Vector3i(5, 7, 5));
        // The box starts at y 1, above the bottom layer, and the grass on top adds none of its
        // own.
        Assert.Equal([new CellBox(Vector3i.up, new Vector3i(15, 6, 15))], Find(world));
    }

    private static List<CellBox> Find(BlockWorld world)
    {
        var found = new SolidBoxes();
        found.Find(world.Map.GetChunk(Vector3i.zero)!);
        return found.Boxes;
    }
}

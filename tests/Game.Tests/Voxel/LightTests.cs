/*
 * Checks sunlight and lamplight in small worlds made of blocks. Relight computes the light of a
 * finished world, while Put changes a single block and has to bring the light around it up to
 * date. The last test ties the two together: levels kept up through many puts must equal those of
 * a fresh Relight. Full light is 15, and dark cells read 1 rather than 0.
 */
using static Hubbub.Game.Tests.Voxel.BlockWorld;

namespace Hubbub.Game.Tests.Voxel;

public class LightTests
{
    [Fact]
    public void TheSunFallsStraightDownAndFadesUnderARoof()
    {
        var world = new BlockWorld();
        world.Fill(Stone, new Vector3i(0, 0, 0), new Vector3i(40, 0, 40));
        world.Fill(Stone, new Vector3i(0, 5, 0), new Vector3i(40, 5, 40));
        world.Map.Relight();
        // The open column at x -1 keeps 15, and a step sideways costs one: 14 at x 0, 13 at x 1.
        // At x 20 the nearest edge is 21 steps away, so the level rests at its floor of 1.
        Assert.Equal(
            (15, 15, 14, 13, 1),
            (world.Sun(20, 6, 20), world.Sun(-1, 3, 20), world.Sun(0, 3, 20), world.Sun(1, 3, 20), world.Sun(20, 3, 20))
        );

        world.Put(0, 20, 5, 20); // a hole in the roof
        Assert.Equal((15, 15, 14, 13), (world.Sun(20, 3, 20), world.Sun(20, 1, 20), world.Sun(21, 3, 20), world.Sun(22, 3, 20)));

        world.Put(Glass, 20, 5, 20); // glass takes two on its way through, and one on the way in
        Assert.Equal((14, 12, 11), (world.Sun(20, 5, 20), world.Sun(20, 4, 20), world.Sun(20, 3, 20)));
    }

    [Fact]
    public void TheSunSpreadsOnlyFromColumnsThatAreBuilt()
    {
        var world = new BlockWorld();
        world.Fill(Stone, new Vector3i(0, 5, 0), new Vector3i(40, 5, 40));
        var columns = new ColumnMap();
        columns.SetBuilt(-1, 1);
        world.Map.Relight(columns);
        // Column (-1, 1) holds x -16 to -1 and z 16 to 31. Its light enters x 0 but goes no
        // further, since the column of that cell isn't built itself.
        Assert.Equal((14, 1, 1), (world.Sun(0, 3, 20), world.Sun(1, 3, 20), world.Sun(40, 3, 20)));
    }

    [Fact]
    public void ALampLightsTheDarkAroundIt()
    {
        var world = new BlockWorld();
        world.Put(Lamp, 20, 5, 20);
        world.Put(Stone, 20, 6, 20);
        // At a distance of d cells the level is 14 - d: 13 beside the lamp, 2 at twelve cells and
        // the floor of 1 at thirteen.
        Assert.Equal(
            (15, 13, 12, 2, 1),
            (
                world.Lamplight(20, 5, 20),
                world.Lamplight(21, 5, 20),
                world.Lamplight(22, 5, 20),
                world.Lamplight(32, 5, 20),
                world.Lamplight(33, 5, 20)
            )
        );
        Assert.Equal(1, world.Lamplight(20, 6, 20)); // an opaque block lets none in

        world.Put(0, 20, 5, 20);
        Assert.Equal((1, 1), (world.Lamplight(20, 5, 20), world.Lamplight(21, 5, 20)));
    }

    /// <summary>Whatever was built in whatever order: light that was kept up to date equals light computed anew.</summary>
    [Fact]
    public void ChangesKeepTheLightTrue()
    {
        var world = new BlockWorld();
        world.Fill(Stone, new Vector3i(0, 0, 0), new Vector3i(31, 8, 31));
        world.Fill(0, new Vector3i(4, 2, 4), new Vector3i(27, 6, 27));
        world.Map.Relight();

        var random = new Random(7);
        // About half of the puts write 0 and so clear a cell; y starts at 1, which leaves the
        // bottom layer whole.
        for (var change = 0; change < 600; change++)
            world.Put(random.Next(2) * random.Next(1, 7), random.Next(32), random.Next(1, 14), random.Next(32));

        var kept = Levels(world);
        world.Map.Relight();
        Assert.Equal(Levels(world), kept);
    }

    /// <summary>
    /// Reads two cells beyond the built area on its four sides and well above it, so that light
    /// spilling over the edges is compared too.
    /// </summary>
    private static List<(Vector3i, int, int)> Levels(BlockWorld world)
    {
        var levels = new List<(Vector3i, int, int)>();
        for (var x = -2; x < 34; x++)
        for (var y = 0; y < 30; y++)
        for (var z = -2; z < 34; z++)
            levels.Add((new Vector3i(x, y, z), world.Sun(x, y, z), world.Lamplight(x, y, z)));
        return levels;
    }
}

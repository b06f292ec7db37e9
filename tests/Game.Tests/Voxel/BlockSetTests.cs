/*
 * Checks how rows of the tile table become a BlockSet, whose list is indexed by tile id. The tests
 * build small tables in memory and look at the resulting list, at the renumbering after a removal
 * and at the rows that are refused. Two more cover what a player sees of a block: its clickable
 * preview and the sides of a turned cube.
 */
using Hubbub.Engine.Maths;

namespace Hubbub.Game.Tests.Voxel;

public class BlockSetTests
{
    [Fact]
    public void EveryTileHasItsBlockAtItsId()
    {
        var blocks = new BlockSet { atlases = [new Atlas { width = 8, height = 4 }] };
        blocks.Build([
            new ResourceTile { id = 5, cubeType = "Fluid" },
            new ResourceTile { id = 2, cubeType = "Cross" },
            new ResourceTile
            {
                id = 1,
                cubeType = "AbsoluteCube",
                forward = new Rect(2, 3, 1, 1),
            },
            new ResourceTile { id = 9, cubeType = "Sphere" }, // no kind of block and no template
        ]);
        // The list is as long as the highest usable id plus one, here 6, with null for ids without
        // a block. Row 9 is dropped and doesn't lengthen it.
        Type?[] kinds = [null, typeof(Cube), typeof(Cross), null, null, typeof(Fluid)];
        Assert.Equal(kinds, blocks.blockSet.Select(block => block?.GetType()));
        Assert.Equal(5, blocks.GetBlock(5)!.blockId);
        // The face is given in tiles and comes back as a share of the 8 by 4 atlas: 2/8, 3/4, 1/8
        // and 1/4.
        Assert.Equal(new Rect(0.25f, 0.75f, 0.125f, 0.25f), blocks.GetBlock(1)!.GetPreviewFace());
    }

    [Fact]
    public void TheFirstEntryIsABlockLikeAnyOtherAndLaterOnesMoveDown()
    {
        var blocks = new BlockSet { atlases = [new Atlas()] };
        blocks.Build([new ResourceTile { id = 0, cubeType = "Cube" }, new ResourceTile { id = 2, cubeType = "Cross" }]);
        var map = new Map { blockSet = blocks };
        map.SetBlock(blocks.GetBlock(0), Vector3i.one);
        Assert.IsType<Cube>(map.GetBlock(Vector3i.one).block);

        // Index 1 is the gap between ids 0 and 2. Removing it moves the Cross from 2 to 1, and its
        // blockId has to follow.
        blocks.Remove(1);
        Assert.Equal(1, Assert.IsType<Cross>(blocks.GetBlock(1)).blockId);
    }

    [Fact]
    public void APreviewIsDrawnIntoItsRectangleAndNoticesAPress()
    {
        using var world = new Core.GameWorld();
        var blocks = Engine.Templates.Template.Create<BlockSet>("Prefabs/Terrain/BlockSet");
        // Atlas 3 counts from 0, so the template must bring at least four atlases, or the row
        // would be skipped.
        blocks.Build([
            new ResourceTile
            {
                id = 1,
                cubeType = "Fluid",
                atlas = 3,
                face = new Rect(0, 0, 1, 1),
            },
        ]);
        using var pixels = new SkiaSharp.SKBitmap(100, 100);
        using var screen = new SkiaSharp.SKCanvas(pixels);
        screen.Clear();
        // Mouse heights count from the bottom and rectangles from the top. On 100 rows, 90 is 10
        // below the upper edge, inside the first preview and left of the second.
        world.Host.Host.Input.Post(Engine.Input.InputEvent.MouseDown(new(10, 90)));
        bool[] pressed = [];
        world.Host.Host.Dispatcher.Post(() => pressed = [PreviewAt(0), PreviewAt(20)]); // a press lasts only for its frame
        world.Host.Step();
        Assert.Equal([true, false], pressed);
        Assert.Equal((true, false), (pixels.GetPixel(10, 10).Alpha > 0, pixels.GetPixel(10, 30).Alpha > 0));

        bool PreviewAt(float x) => blocks.GetBlock(1)!.DrawPreview(screen, new Rect(x, 0, 20, 20));
    }

    [Fact]
    public void ARowThatNamesNothingRealIsSkippedWithAWarning()
    {
        using var host = new TestHost();
        var blocks = new BlockSet { atlases = [new Atlas()] };
        blocks.Build([
            new ResourceTile { id = -1, cubeType = "Cube" },
            new ResourceTile { id = int.MaxValue, cubeType = "Cube" },
            new ResourceTile
            {
                id = 3,
                cubeType = "Cube",
                atlas = 1,
            },
            new ResourceTile { id = 2, cubeType = "Cube" },
        ]);
        // Only id 2 is left, which makes three entries, 0 to 2. The others fail for a negative id,
        // an id far too large for a list, and atlas 1 where only atlas 0 exists.
        Assert.Equal(3, blocks.blockSet.Count);
        Assert.Equal(3, host.Lines.Count(line => line.StartsWith("warning: Tile")));
    }

    [Theory]
    [InlineData(BlockDirection.Z_PLUS, CubeFace.Front, CubeFace.Back, CubeFace.Right, CubeFace.Left)]
    [InlineData(BlockDirection.X_PLUS, CubeFace.Left, CubeFace.Right, CubeFace.Front, CubeFace.Back)]
    [InlineData(BlockDirection.Z_MINUS, CubeFace.Back, CubeFace.Front, CubeFace.Left, CubeFace.Right)]
    [InlineData(BlockDirection.X_MINUS, CubeFace.Right, CubeFace.Left, CubeFace.Back, CubeFace.Front)]
    public void ATurnedCubeShowsItsSidesTurned(BlockDirection direction, CubeFace front, CubeFace back, CubeFace right, CubeFace left)
    {
        // In the order of the enum's values, which the loop below follows. Turned to X_PLUS, a
        // cube asked for its Front gives its Left, while top and bottom stay the same in all four
        // directions.
        CubeFace[] expected = [front, back, right, left, CubeFace.Top, CubeFace.Bottom];
        Assert.Equal(expected, Enum.GetValues<CubeFace>().Select(face => Cube.TransformFace(face, direction)));
    }
}

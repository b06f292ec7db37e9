/*
 * Checks the meshes that ChunkBuilder makes from blocks: which faces are built, which way they
 * look and how their corners are lit. Most tests place blocks in a BlockWorld, call Build and
 * count or search the vertices. Only the chunk at the origin is built, so blocks under test lie
 * between 0 and 15 on each axis, and those beyond matter only as neighbours. A block is centred on
 * its whole coordinates, so the one at 5 reaches from 4.5 to 5.5.
 */
using System.Numerics;
using static Hubbub.Game.Tests.Voxel.BlockWorld;

namespace Hubbub.Game.Tests.Voxel;

public class ChunkMeshTests
{
    /// <summary>
    /// A face has 4 vertices and 6 indices, so a lone cube has 24 and 36. Two stones lose one face
    /// each: 10 faces, 40 and 60. Beside glass only the glass loses its face: 11 faces, 44 and 66.
    /// Grass adds 8 vertices but 24 indices, as its two crossed faces are indexed from both sides.
    /// A bench adds nothing to the mesh.
    /// </summary>
    [Theory]
    [InlineData(Stone, 0, 24, 36)]
    [InlineData(Stone, Stone, 40, 60)] // the touching faces are left out
    [InlineData(Stone, Glass, 44, 66)] // the stone is seen through the glass, not the other way round
    [InlineData(Glass, Glass, 40, 60)]
    [InlineData(Stone, Grass, 32, 60)]
    [InlineData(Stone, Pricks, 48, 72)]
    [InlineData(Stone, Water, 44, 66)]
    [InlineData(Water, Water, 40, 60)]
    [InlineData(Stone, Bench, 24, 36)]
    public void OnlyFacesThatCanBeSeenAreBuilt(int block, int neighbour, int vertices, int indices)
    {
        var world = new BlockWorld();
        world.Put(block, 5, 3, 5);
        world.Put(neighbour, 6, 3, 5);
        var mesh = Build(world);
        Assert.Equal((vertices, indices), (mesh.vertices.Count, mesh.indices.Sum(list => list.Count)));
        Assert.Equal((vertices, vertices, vertices), (mesh.normals.Count, mesh.uv.Count, mesh.colors.Count));
    }

    [Fact]
    public void AStackedCactusHasNoCapsInBetween()
    {
        var world = new BlockWorld();
        world.Put(Pricks, 5, 3, 5);
        world.Put(Pricks, 5, 4, 5);
        // Two cacti have 48 vertices, less the two caps of 4 that touch.
        Assert.Equal(40, Build(world).vertices.Count);
    }

    /// <summary>It lies a little below its cell's top. One sees it under a bridge and between the stalks of flowers.</summary>
    [Theory]
    [InlineData(Stone, true)]
    [InlineData(Grass, true)]
    [InlineData(Bench, true)]
    [InlineData(Water, false)]
    public void OnlyMoreWaterHidesTheSurface(int above, bool isSeen)
    {
        var world = new BlockWorld();
        world.Put(Water, 5, 3, 5);
        world.Put(above, 5, 4, 5);
        var mesh = Build(world);
        // The water's cell ends at 3.5, and the block above has no vertices below that, so an
        // upward face under 3.5 can only be the water's surface.
        Assert.Equal(
            isSeen,
            Enumerable.Range(0, mesh.vertices.Count).Any(i => mesh.normals[i] == Vector3.UnitY && mesh.vertices[i].Y < 3.5f)
        );
    }

    [Fact]
    public void AWaterfallReachesTheSurfaceOfItsPool()
    {
        var world = new BlockWorld();
        world.Fill(Water, new Vector3i(5, 3, 5), new Vector3i(5, 4, 5));
        world.Put(Water, 6, 3, 5);
        var mesh = Build(world);
        var besidePool = Enumerable
            .Range(0, mesh.vertices.Count)
            .Where(i => mesh.normals[i] == Vector3.UnitX && mesh.vertices[i].X == 5.5f);
        // The pool's surface lies 0.125 below its cell's top of 3.5. If the falling water's side
        // ended at 3.5, a gap would show above the pool.
        Assert.Equal(3.375f, besidePool.Min(i => mesh.vertices[i].Y));
    }

    [Fact]
    public void TheBottomLayerOfTheWorldAndBuriedBlocksAreNotBuilt()
    {
        var world = new BlockWorld();
        world.Fill(Stone, new Vector3i(0, 0, 0), new Vector3i(15, 0, 15));
        Assert.Empty(Build(world).vertices);

        world.Fill(Stone, new Vector3i(0, 1, 0), new Vector3i(15, 15, 15));
        // This wall stands in the next chunk and still hides the side at x 15, so neighbours are
        // looked up across the border.
        world.Fill(Stone, new Vector3i(16, 0, 0), new Vector3i(16, 15, 15));
        // The sides are only 15 high because layer 0 isn't built: 256 faces on top and 3 * 240 at
        // the sides, 976 in all.
        Assert.Equal(4 * (16 * 16 + 3 * 16 * 15), Build(world).vertices.Count); // the top and the three sides in the open
    }

    [Fact]
    public void FacesLookOutwards()
    {
        var world = new BlockWorld();
        world.Put(Stone, 5, 3, 5);
        world.Put(Grass, 5, 5, 5);
        var mesh = Build(world);
        foreach (var list in mesh.indices)
            for (var i = 0; i < list.Count; i += 3)
            {
                var (a, b, c) = (mesh.vertices[list[i]], mesh.vertices[list[i + 1]], mesh.vertices[list[i + 2]]);
                var clockwise = Vector3.Cross(b - a, c - a); // in a left-handed world it points at who sees the corners run clockwise
                var outwards = (a + b + c) / 3 - new Vector3(5, 3, 5);
                // Leaves out the grass, which starts at 4.5 and is seen from both sides, so half
                // its triangles would fail.
                if (a.Y < 4)
                    Assert.True(Vector3.Dot(clockwise, outwards) > 0);
            }
    }

    [Fact]
    public void CornersBesideAWallAreShaded()
    {
        var world = new BlockWorld();
        world.Fill(Stone, new Vector3i(0, 1, 0), new Vector3i(9, 1, 9));
        world.Fill(Stone, new Vector3i(5, 2, 0), new Vector3i(5, 2, 9));
        // Fill sets no light, so without this there would be no sunlight to measure.
        world.Map.Relight();
        Assert.Equal(1, SunAt(world, new Vector3(2.5f, 1.5f, 4.5f)), 3); // open ground
        // A corner takes the mean of the four cells that meet above it. Here the two open ones
        // give 15 each and the two in the wall 1 each, so 32 of 60.
        Assert.Equal((15 + 15 + 1 + 1) / 60f, SunAt(world, new Vector3(4.5f, 1.5f, 4.5f)), 3); // two of four cells are wall
    }

    /// <summary>New colours go to a mesh that keeps its vertices, so both must come in the same order.</summary>
    [Fact]
    public void NewColoursFitTheMeshThatStands()
    {
        using var host = new Testing.TestHost();
        var world = new BlockWorld();
        var random = new Random(3);
        // The fixed seed gives the same blocks on each run. Ids 1 to 6 leave out the benches, and
        // heights start at 1 because the bottom layer isn't built.
        for (var i = 0; i < 300; i++)
            world.Put(random.Next(1, 7), random.Next(16), random.Next(1, 16), random.Next(16));

        var builder = new ChunkBuilder();
        var mesh = builder.BuildChunk(null, world.Map.GetChunk(Vector3i.zero)!)!;
        // Copied, because the next call fills the same meshData again.
        Vector4[] colours = [.. builder.meshData.colors];
        builder.BuildChunkLighting(mesh, world.Map.GetChunk(Vector3i.zero)!);
        Assert.Equal(colours, builder.meshData.colors);
        // Shows that the second pass made colours alone, so the comparison above isn't with
        // leftovers of the first.
        Assert.Empty(builder.meshData.vertices);
    }

    /// <summary>Its edges and its shade show on faces in all of them.</summary>
    [Fact]
    public void ABlockInACornerHasEveryChunkAroundBuiltAnew()
    {
        var world = new BlockWorld();
        // One stone goes into each of the eight chunks that meet here.
        world.Fill(Stone, new Vector3i(15, 15, 15), new Vector3i(16, 16, 16));
        // Empties a cell of the chunk at 1 0 1, which touches the other seven at this corner.
        world.Put(0, 16, 15, 16);
        Assert.Equal(8, world.Map.chunks.list.Count(chunk => chunk!.dirty));
    }

    private static MeshBuilder Build(BlockWorld world)
    {
        var builder = new ChunkBuilder();
        builder.Build(world.Map.GetChunk(Vector3i.zero)!, onlyLight: false);
        return builder.meshData;
    }

    private static float SunAt(BlockWorld world, Vector3 corner)
    {
        var mesh = Build(world);
        // Several faces may share a corner, so the normal picks the ground's upper side and not
        // the foot of a wall.
        var at = Enumerable.Range(0, mesh.vertices.Count).First(i => mesh.vertices[i] == corner && mesh.normals[i] == Vector3.UnitY);
        // The share of sunlight is in W, from 0 to 1.
        return mesh.colors[at].W;
    }
}

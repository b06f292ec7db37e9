/*
 * Times what a client does with a map: a made-up town is encoded and zipped, loaded by a
 * WorldTerrain into a Map, then relit, meshed, changed in one cell and crossed by rays. Run does
 * all this in turn on one map, so the later races need what the first load left there. Town and
 * rays come from formulas and a fixed seed, which keeps runs comparable.
 */
using System.Diagnostics;
using System.IO.Compression;
using System.Numerics;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using network;

namespace Hubbub.Bench;

/// <summary>
/// A map of a small town, 128 x 32 x 128 cells: from the bytes of the wire to meshes, and what one change and many rays cost.
/// Beside each stands one plain pass over the tile ids of the same cells.
/// </summary>
internal static class VoxelTopic
{
    private const int Width = 128,
        Height = 32;

    public static void Run()
    {
        using var host = new Host(
            new HostOptions { LogSink = _ => { }, ContentRoots = ContentLibrary.FoldersAbove(AppContext.BaseDirectory) }
        );
        var town = BuildTown();
        uint[] ids = [.. town.tiles.Select(tile => tile.tileID)];
        var welcome = new WelcomeField { mapData = Zip(networkSerializer.Encode(town)) };

        ResourceManager.Get().Reload();
        // The set stays switched off until its atlases are assigned, so nothing that runs on
        // enabling finds them missing.
        var blocks = AddInactive<BlockSet>();
        blocks.atlases = [new Atlas { width = 8, height = 8 }, new Atlas(), new Atlas(), new Atlas()];
        blocks.GameObject.SetActive(true);
        var terrain = new GameObject("terrain").AddComponent<WorldTerrain>();
        var map = new GameObject("map").AddComponent<Map>();
        (terrain.map, terrain.blockSet) = (map, blocks);

        // Timed apart from the races, because one-time costs such as JIT compilation fall into it.
        var first = Stopwatch.StartNew();
        terrain.Load(welcome);
        host.Step(0);
        Console.WriteLine($"\nThe first load in this process took {first.Elapsed.TotalMilliseconds:0} ms.");

        long sum = 0;
        void PlainPass()
        {
            foreach (var id in ids)
                sum += id;
        }

        Race.Header($"map of {Width} x {Height} x {Width} cells", "plain pass", "ours");
        Race.Run("decode, lay and light", PlainPass, () => terrain.Load(welcome));
        Race.Run("only the light", PlainPass, () => map.Relight());
        Race.Run("all meshes and colliders", PlainPass, () =>
        {
            map.Recompute();
            host.Step(0);
        });

        // The ground here is 8 high and the roof lies at 13, so 14 is the empty cell on top of it.
        var roof = new Vector3i(63, 14, 63);
        var on = false;
        Race.Run("change one cell, until it shows", PlainPass, () =>
        {
            // The flip makes each run a real change: block 1 first, then 0, then 1 again.
            map.SetBlockAndRecompute(new BlockData(blocks.GetBlock((on = !on) ? 1 : 0)), roof, recompute: true);
            host.Step(0);
        });
        var rays = Rays();
        Race.Run("10,000 rays of up to 100 cells", PlainPass, () =>
        {
            foreach (var ray in rays)
                MapRayIntersection.Intersection(map, ray, 100);
        });
    }

    private static T AddInactive<T>()
        where T : Component, new()
    {
        var made = new GameObject(typeof(T).Name);
        made.SetActive(false);
        return made.AddComponent<T>();
    }

    /// <summary>Hills with hollow houses on them: half the cells are ground, and there is shade to light.</summary>
    private static TGameMap BuildTown()
    {
        var town = new TGameMap
        {
            sizeX = Width,
            sizeY = Height,
            sizeZ = Width,
        };
        // A tile gets only its id, so its place in the list stands for its cell: x + 128 * (z +
        // 128 * y). Another nesting would move cells.
        for (var y = 0; y < Height; y++)
        for (var z = 0; z < Width; z++)
        for (var x = 0; x < Width; x++)
        {
            // Stays within 4 and 12, so the highest roof, at ground + 5, is still below Height.
            var ground = 8 + (int)(4 * Math.Sin(x * 0.1) * Math.Cos(z * 0.13));
            var (inX, inZ) = (x % 12, z % 12);
            // Also true outside houses; the next condition limits it to 7 x 7 cells in each 12 x
            // 12.
            var wall = inX is 0 or 6 || inZ is 0 or 6 || y == ground + 5;
            var house = inX < 7 && inZ < 7 && y < ground + 6 && wall;
            town.tiles.Add(
                new TGameMapTile
                {
                    tileID =
                        y < ground ? 1u
                        : house ? (uint)(2 + (x + z) % 5)
                        : 0,
                }
            );
        }
        return town;
    }

    private static Ray[] Rays()
    {
        var random = new Random(1);
        var rays = new Ray[10_000];
        foreach (ref var ray in rays.AsSpan())
        {
            // Starts above all roofs, which reach 17 at most, and never points upwards.
            var origin = new Vector3(random.NextSingle() * Width, 25, random.NextSingle() * Width);
            ray = new Ray(
                origin,
                Vector3.Normalize(new Vector3(random.NextSingle() - 0.5f, -random.NextSingle(), random.NextSingle() - 0.5f))
            );
        }
        return rays;
    }

    private static byte[] Zip(byte[] data)
    {
        using var zipped = new MemoryStream();
        // The inner block closes the compressor before the bytes are taken; otherwise the end of
        // the data would be missing.
        using (var zlib = new ZLibStream(zipped, CompressionLevel.Optimal))
            zlib.Write(data);
        return zipped.ToArray();
    }
}

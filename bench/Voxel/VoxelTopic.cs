using System.IO.Compression;
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Game.Data;
using Hubbub.Game.Voxel;
using network;

namespace Hubbub.Bench;

/// <summary>
/// A map of a small town, 128 x 32 x 128 cells: from the bytes of the wire to meshes, and what one change and many rays cost.
/// Beside each stands one plain pass over the tile ids of the same cells.
/// </summary>
internal static class VoxelTopic
{
    private const int Width = 128, Height = 32;

    public static void Run()
    {
        using var host = new Host(new HostOptions { LogSink = _ => { } });
        var town = BuildTown();
        uint[] ids = [.. town.tiles.Select(tile => tile.tileID)];
        var welcome = new WelcomeField { mapData = Zip(networkSerializer.Encode(town)) };

        var link = new NoLink();
        var blocks = new BlockSet { atlases = [new Atlas()] };
        blocks.Build(link.Tiles.Values);
        var terrain = new WorldTerrain { map = new Map { blockSet = blocks }, blockSet = blocks, link = link };
        terrain.Load(welcome);

        var builders = new ThreadLocal<ChunkBuilder>(() => new ChunkBuilder());
        void Mesh() => Parallel.ForEach(terrain.map.chunks.list, chunk => { if (chunk != null) builders.Value!.Build(chunk, onlyLight: false); });
        long sum = 0;
        void PlainPass() { foreach (var id in ids) sum += id; }

        Race.Header($"map of {Width} x {Height} x {Width} cells", "plain pass", "ours");
        Race.Run("decode, lay and light", PlainPass, () => terrain.Load(welcome));
        Race.Run("only the light", PlainPass, terrain.map.Relight);
        Race.Run("meshes on all cores", PlainPass, Mesh);

        var roof = new Vector3i(63, 14, 63);
        var on = false;
        var builder = new ChunkBuilder();
        Race.Run("change one cell, relight, rebuild its chunk", PlainPass, () =>
        {
            terrain.map.SetBlockAndRecompute(new BlockData(blocks.GetBlock((on = !on) ? 1 : 0)), roof, recompute: true);
            builder.Build(terrain.map.GetChunk(Chunk.ToChunkPosition(roof))!, onlyLight: false);
        });
        var rays = Rays();
        Race.Run("10,000 rays of up to 100 cells", PlainPass, () =>
        {
            foreach (var ray in rays) MapRayIntersection.Intersection(terrain.map, ray, 100);
        });
    }

    /// <summary>Hills with hollow houses on them: half the cells are ground, and there is shade to light.</summary>
    private static TGameMap BuildTown()
    {
        var town = new TGameMap { sizeX = Width, sizeY = Height, sizeZ = Width };
        for (var y = 0; y < Height; y++)
        for (var z = 0; z < Width; z++)
        for (var x = 0; x < Width; x++)
        {
            var ground = 8 + (int)(4 * Math.Sin(x * 0.1) * Math.Cos(z * 0.13));
            var (inX, inZ) = (x % 12, z % 12);
            var wall = inX is 0 or 6 || inZ is 0 or 6 || y == ground + 5;
            var house = inX < 7 && inZ < 7 && y < ground + 6 && wall;
            town.tiles.Add(new TGameMapTile { tileID = y < ground ? 1u : house ? (uint)(2 + (x + z) % 5) : 0 });
        }
        return town;
    }

    private static Ray[] Rays()
    {
        var random = new Random(1);
        var rays = new Ray[10_000];
        foreach (ref var ray in rays.AsSpan())
        {
            var origin = new Vector3(random.NextSingle() * Width, 25, random.NextSingle() * Width);
            ray = new Ray(origin, Vector3.Normalize(new Vector3(random.NextSingle() - 0.5f, -random.NextSingle(), random.NextSingle() - 0.5f)));
        }
        return rays;
    }

    private static byte[] Zip(byte[] data)
    {
        using var zipped = new MemoryStream();
        using (var zlib = new ZLibStream(zipped, CompressionLevel.Optimal)) zlib.Write(data);
        return zipped.ToArray();
    }

    private sealed class NoLink : ITerrainLink
    {
        private static readonly Rect Face = new(0, 0, 1, 1);

        public readonly Dictionary<int, ResourceTile> Tiles = Enumerable.Range(1, 6).ToDictionary(id => id, id => new ResourceTile
        {
            id = id, cubeType = "Cube", forward = Face, back = Face, right = Face, left = Face, up = Face, down = Face,
        });

        public ResourceTile? GetTile(int id) => Tiles.GetValueOrDefault(id);
        public void Send(PutMapTile request, Action<PutMapTile.Result?> reply) { }
        public void OnTileModified() { }
        public void OnTileSelected(TGameMapTile? tile) { }
    }
}

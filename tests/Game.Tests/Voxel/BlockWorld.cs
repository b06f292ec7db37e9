/*
 * Gives the voxel tests a ready block set and a map to build in. The constants are the ids of the
 * tiles, and so also the indices of their blocks. Each BlockWorld builds its own Blocks and Map
 * from the shared Tiles, so a test may change its map freely but should leave the tiles as they
 * are. Put updates the light around a block at once, whereas Fill doesn't, so light is read after
 * Put or after Map.Relight.
 */
using Hubbub.Engine.Maths;

namespace Hubbub.Game.Tests.Voxel;

/// <summary>A small tile table with one of each kind of block, and an empty map to put them into.</summary>
internal sealed class BlockWorld
{
    public const int Stone = 1,
        Glass = 2,
        Grass = 3,
        Water = 4,
        Pricks = 5,
        Lamp = 6,
        Bench = 7,
        WideBench = 8,
        LostBench = 9;

    /// <summary>
    /// Has to stand above Tiles: static fields are set in the order of the text, and Stone would
    /// otherwise copy a Face that isn't set yet.
    /// </summary>
    private static readonly Rect Face = new(0, 0, 1, 1);

    /// <summary>
    /// LostBench has no entry here, only a row in TileRows.
    /// </summary>
    public static readonly Dictionary<int, ResourceTile> Tiles = new ResourceTile[]
    {
        new()
        {
            id = Stone,
            cubeType = "Cube",
            forward = Face,
            back = Face,
            right = Face,
            left = Face,
            up = Face,
            down = Face,
        },
        new()
        {
            id = Glass,
            cubeType = "Cube",
            atlas = 1,
        },
        new()
        {
            id = Grass,
            cubeType = "Cross",
            atlas = 1,
        },
        new()
        {
            id = Water,
            cubeType = "Fluid",
            atlas = 1,
        },
        new() { id = Pricks, cubeType = "Cactus" },
        new() { id = Lamp, cubeType = "Cube" },
        new() { id = Bench, prefab = new("Tiles/Bench") },
        new()
        {
            id = WideBench,
            prefab = new("Tiles/WideBench"),
            marginLeft = 1,
            marginUp = 1,
            marginFoward = 2,
        },
    }.ToDictionary(tile => tile.id);

    /// <summary>The same as text, and a tile whose template is missing.</summary>
    public const string TileRows = """
        <Tile ID="1"><Faces Type="Cube"/></Tile>
        <Tile ID="2"><Faces Type="Cube" Atlas="1"/></Tile>
        <Tile ID="3"><Faces Type="Cross" Atlas="1"/></Tile>
        <Tile ID="4"><Faces Type="Fluid" Atlas="1"/></Tile>
        <Tile ID="5"><Faces Type="Cactus"/></Tile>
        <Tile ID="6"><Faces Type="Cube"/></Tile>
        <Tile ID="7"><Tag>TILE_DOOR</Tag><Prefab>Bench</Prefab></Tile>
        <Tile ID="8"><Prefab>Bench</Prefab><MarginLeft>1</MarginLeft><MarginUp>1</MarginUp><MarginFoward>2</MarginFoward></Tile>
        <Tile ID="9"><Faces Type="Cube"/><Prefab>Lost</Prefab></Tile>
        """;

    /// <summary>
    /// Tiles with atlas 1, which are glass, grass and water, get the glass surface. Those that name
    /// no atlas use the first.
    /// </summary>
    public readonly BlockSet Blocks = new() { atlases = [new Atlas { width = 8, height = 4 }, new Atlas { surface = Surface.Glass }] };
    public readonly Map Map;

    public BlockWorld()
    {
        Blocks.Build(Tiles.Values);
        // No tile carries a light value, so the lamp gets its light here, once Build has made its
        // block.
        Blocks.GetBlock(Lamp)!.SetLight(15);
        Map = new Map { blockSet = Blocks };
    }

    /// <summary>
    /// No tile has id 0, so GetBlock(0) gives null and putting 0 empties the cell.
    /// </summary>
    public void Put(int block, int x, int y, int z, BlockDirection direction = default) =>
        Map.SetBlockAndRecompute(new BlockData(Blocks.GetBlock(block), direction), new Vector3i(x, y, z), recompute: true);

    /// <summary>Fills a box, both ends included, without light.</summary>
    public void Fill(int block, Vector3i from, Vector3i to)
    {
        // Nothing is filled if an end lies below its start on any axis.
        for (var x = from.x; x <= to.x; x++)
        for (var y = from.y; y <= to.y; y++)
        for (var z = from.z; z <= to.z; z++)
            Map.SetBlock(Blocks.GetBlock(block), new Vector3i(x, y, z));
    }

    public int Sun(int x, int y, int z) => Map.sunLightmap.GetLight(new Vector3i(x, y, z));

    public int Lamplight(int x, int y, int z) => Map.lightmap.GetLight(new Vector3i(x, y, z));
}

/*
 * Fills the block map from the tile grid one chunk at a time and brings the objects and covered
 * cells of tiles that need them. LayTiles shares one dictionary of kinds among all LayChunk calls,
 * so KindOf looks up each id once, and the counts gathered there go to tileCnt at the end. Init
 * has to clear the old state and resize the chunks before, and relight and recompute the map
 * after.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Hubbub.Game.Voxel;

/// <summary>Laying all tiles of a map, while a player waits.</summary>
public sealed partial class WorldTerrain
{
    private void LayTiles()
    {
        var kinds = new Dictionary<uint, TileKind>();
        for (var z = 0; z < _tiles.SizeZ; z += Chunk.SIZE_Z)
        for (var y = 0; y < _tiles.Height; y += Chunk.SIZE_Y)
        for (var x = 0; x < _tiles.SizeX; x += Chunk.SIZE_X)
            LayChunk(new Vector3i(x, y, z), kinds);

        var unknown = 0;
        // A tile without a row still counts as known here if the block set has a block for it.
        foreach (var kind in kinds.Values)
            if (kind.Row != null)
                tileCnt[kind.Row.id] = kind.Count;
            else if (kind.Cell == 0)
                unknown += kind.Count;
        if (unknown > 0)
            Log.Warning($"The map names {unknown} tiles that this game does not know; they stay invisible.");
        // Only records need the check: a packed cell has two bits for its facing, so it stays
        // within 0 to 3.
        var turned = _tiles.Records.Count(tile => !HasFacing(tile));
        if (turned > 0)
            Log.Warning($"{turned} tiles of the map face no known way; they stand unturned.");
    }

    // It runs once over half a million cells: until the runtime noticed that it is worth optimising, it would be done.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void LayChunk(Vector3i first, Dictionary<uint, TileKind> kinds)
    {
        // Fetched at the first visible block, so a chunk without one is not asked for.
        Chunk? chunk = null;
        var kind = TileKind.None;
        var cells = CollectionsMarshal.AsSpan(_tiles.Cells);
        var (endX, endY, endZ) = (
            Math.Min(first.x + Chunk.SIZE_X, _tiles.SizeX),
            Math.Min(first.y + Chunk.SIZE_Y, _tiles.Height),
            Math.Min(first.z + Chunk.SIZE_Z, _tiles.SizeZ)
        );
        for (var y = first.y; y < endY; y++)
        for (var z = first.z; z < endZ; z++)
        for (var x = first.x; x < endX; x++)
        {
            var index = _tiles.Index(x, y, z);
            // Height rounds up to a whole layer, so the list can end inside the last one; the rest
            // is empty.
            var tile = index < cells.Length ? cells[index] : 0;
            if (tile == 0)
                continue;
            if (tile >> 2 != kind.Id)
                kind = KindOf(tile >> 2, kinds); // neighbours are mostly alike
            kind.Count++;
            // Enter would also raise tileCnt, which LayTiles sets from kind.Count.
            if (kind.TakesPlace)
                TakePlace(kind.Row!, new Vector3i(x, y, z), (BlockDirection)(tile & 3));
            if (kind.Cell == 0)
                continue;
            chunk ??= map.GetChunkInstance(Chunk.ToChunkPosition(first))!;
            // The facing goes into the low two bits: tile 31 is id 7 with facing 3.
            chunk.Fill(Chunk.LocalIndex(x, y, z), kind.Cell | (int)(tile & 3));
        }
    }

    private TileKind KindOf(uint id, Dictionary<uint, TileKind> kinds)
    {
        if (kinds.TryGetValue(id, out var known))
            return known;
        var row = ResourceTile.Get((int)id);
        // A tile with a template is shown by its object, so its cell gets no block.
        var block = row is { HasTemplate: true } ? null : blockSet.GetBlock((int)id);
        return kinds[id] = new TileKind(id, row, Chunk.Pack(new BlockData(block)));
    }

    /// <summary>All tiles of one id.</summary>
    /// <param name="Cell">What the map's cells hold; 0 when it shows nothing.</param>
    private sealed record TileKind(uint Id, ResourceTile? Row, int Cell)
    {
        public static readonly TileKind None = new(0, null, 0);

        public readonly bool TakesPlace = Row is { HasMargins: true } or { HasTemplate: true };
        public int Count;
    }
}

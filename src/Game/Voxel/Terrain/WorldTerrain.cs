using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using network;

namespace Hubbub.Game.Voxel;

/// <summary>
/// The tiles of a play field: what stands in which cell, shown through the block map. Cell (x, y, z) of the field is cell (x, y, z)
/// of the map.
/// </summary>
public sealed partial class WorldTerrain : Component
{
    private TGameMapTile?[] _tiles = [];
    private int _sizeX, _sizeY, _sizeZ;

    public Map map = null!;
    public BlockSet blockSet = null!;
    public ITerrainLink link = null!;

    public TField? tfield { get; private set; }

    /// <summary>How many cells hold a tile of each row.</summary>
    public Dictionary<int, int> tileCnt { get; } = [];

    /// <summary>
    /// Takes over the field that a player enters. A map that cannot be laid is refused: the one that stands stays, and the answer
    /// is false. A field without a map of its own has only its blocks taken away.
    /// </summary>
    public bool Load(WelcomeField l)
    {
        TGameMap? loaded = null;
        try
        {
            if (l.mapData != null) loaded = MapReader.Read(l.mapData);
        }
        catch (InvalidDataException refused)
        {
            Log.Warning($"A map was refused: {refused.Message}");
            return false;
        }
        tfield = l.field;
        ForgetRequests();
        map.ClearChunks();
        if (loaded != null) Init(loaded);
        return true;
    }

    /// <summary>The tile of a cell; none for an empty one and outside the field.</summary>
    public TGameMapTile? GetMapTile(Vector3i pos) => IsInside(pos) ? _tiles[Index(pos)] : null;

    public BlockData GetMapBlock(Vector3i pos) => map.GetBlock(pos);

    private void Init(TGameMap loaded)
    {
        (_sizeX, _sizeY, _sizeZ) = (loaded.sizeX, loaded.sizeY, loaded.sizeZ);
        _tiles = new TGameMapTile?[_sizeX * _sizeY * _sizeZ];
        tileCnt.Clear();
        marginSource.Clear();

        map.chunks.Resize(Vector3i.zero, Chunk.ToChunkPosition(_sizeX + Chunk.SIZE_X - 1, _sizeY + Chunk.SIZE_Y - 1, _sizeZ + Chunk.SIZE_Z - 1));
        LayTiles(loaded.tiles);
        map.Relight();
        map.Recompute();
        link.OnTileModified();
    }

    private void LayTiles(List<TGameMapTile> tiles)
    {
        var (unknown, turned) = (0, 0);
        var i = 0;
        for (var y = 0; y < _sizeY; y++)
        for (var z = 0; z < _sizeZ; z++)
        for (var x = 0; x < _sizeX; x++, i++)
        {
            var tile = tiles[i];
            if (tile.tileID == 0) continue; // most cells are air: their records are let go

            _tiles[i] = tile;
            var pos = new Vector3i(x, y, z);
            var row = Count(tile, pos);
            var block = BlockOf(tile);
            if (row == null && block.IsEmpty()) unknown++;
            if (!HasFacing(tile)) turned++;
            map.SetBlock(block, pos);
        }
        if (unknown > 0) Log.Warning($"The map names {unknown} tiles that this game does not know; they stay invisible.");
        if (turned > 0) Log.Warning($"{turned} tiles of the map face no known way; they stand unturned.");
    }

    private bool IsInside(Vector3i pos) => (uint)pos.x < (uint)_sizeX && (uint)pos.y < (uint)_sizeY && (uint)pos.z < (uint)_sizeZ;
    private int Index(Vector3i pos) => pos.x + _sizeX * (pos.z + _sizeZ * pos.y);
}

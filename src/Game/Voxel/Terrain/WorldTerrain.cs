using Hubbub.Game.Core;
using Hubbub.Game.Network;
using network;

namespace Hubbub.Game.Voxel;

/// <summary>
/// The tiles of a play field: what stands in which cell, shown through the block map and by objects. Cell (x, y, z) of the field is cell
/// (x, y, z) of the map.
/// </summary>
public sealed partial class WorldTerrain : EventBehaviour
{
    private TGameMapTile?[] _tiles = [];
    private int _sizeX, _sizeY, _sizeZ;

    public Map map = null!;
    public BlockSet blockSet = null!;

    protected override bool listenEdgeEvents => true;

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

    /// <summary>Takes up what other players build.</summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.type != GameEventType.SOCKET_GOT_PACKET || e.args[0] is not Packet { type: Packet.Type.UpdateMapTile } packet) return;
        if (packet.Get<UpdateMapTile>() is { } update) PutBlock(update.tile, new Vector3i(update.posX, update.posY, update.posZ), sendPacket: false);
    }

    protected override void OnUpdate() => RefreshTileObjects();

    private void Init(TGameMap loaded)
    {
        (_sizeX, _sizeY, _sizeZ) = (loaded.sizeX, loaded.sizeY, loaded.sizeZ);
        _tiles = new TGameMapTile?[_sizeX * _sizeY * _sizeZ];
        tileCnt.Clear();
        marginSource.Clear();
        ClearObjects();

        map.chunks.Resize(Vector3i.zero, Chunk.ToChunkPosition(_sizeX + Chunk.SIZE_X - 1, _sizeY + Chunk.SIZE_Y - 1, _sizeZ + Chunk.SIZE_Z - 1));
        LayTiles(loaded.tiles);
        map.Relight();
        map.Recompute();
        foreach (var e in loaded.events) PutEvent((int)e.posX, (int)e.posY, (int)e.posZ, e);
        CreateBoundary(_sizeX, _sizeZ);
        GameManager.Get().DispatchEvent(GameEventType.TILE_MODIFIED);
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
            var row = Enter(tile, pos);
            var block = BlockOf(tile, row);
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

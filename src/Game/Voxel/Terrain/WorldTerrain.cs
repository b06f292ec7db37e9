namespace Hubbub.Game.Voxel;

/// <summary>
/// The tiles of a play field: what stands in which cell, shown through the block map and by objects. Cell (x, y, z) of the field is cell
/// (x, y, z) of the map.
/// </summary>
public sealed partial class WorldTerrain : Component
{
    private TileGrid _tiles = new(0, 0, 0, new PackedTiles());

    public Map map = null!;
    public BlockSet blockSet = null!;

    public TField? tfield { get; private set; }

    /// <summary>How many cells hold a tile of each row.</summary>
    public Dictionary<int, int> tileCnt { get; } = [];

    /// <summary>
    /// Takes over the field that a player enters. A map that cannot be laid is refused: the one that stands stays, and the answer
    /// is false. A field without a map of its own has only its blocks taken away.
    /// </summary>
    public bool Load(WelcomeField l)
    {
        (TGameMap Map, PackedTiles Tiles)? loaded = null;
        try
        {
            if (l.mapData is { Length: > 0 } mapData)
                loaded = MapReader.Read(mapData);
        }
        catch (InvalidDataException refused)
        {
            Log.Warning($"A map was refused: {refused.Message}");
            return false;
        }
        tfield = l.field;
        ForgetRequests();
        map.ClearChunks();
        if (loaded is not var (field, tiles))
            return true;
        Init(field.sizeX, field.sizeY, field.sizeZ, tiles);
        foreach (var e in field.events)
            PutEvent((int)e.posX, (int)e.posY, (int)e.posZ, e);
        CreateBoundary(field.sizeX, field.sizeZ);
        return true;
    }

    /// <summary>Whether something can stand in a cell.</summary>
    public bool Contains(Vector3i pos) => _tiles.Contains(pos);

    /// <summary>The tile of a cell; none for an empty one and outside the field.</summary>
    public TGameMapTile? GetMapTile(Vector3i pos) => _tiles.Get(pos);

    public BlockData GetMapBlock(Vector3i pos) => map.GetBlock(pos);

    /// <summary>Takes up what other players build. The scene hands it on: while a map loads, it has to wait for that.</summary>
    public void HandleEvent(GameEvent e)
    {
        if (e.type != GameEventType.SOCKET_GOT_PACKET || e.args[0] is not Packet { type: Packet.Type.UpdateMapTile } packet)
            return;
        if (packet.Get<UpdateMapTile>() is { } update)
            PutBlock(update.tile, new Vector3i(update.posX, update.posY, update.posZ), sendPacket: false);
    }

    protected override void OnUpdate() => RefreshTileObjects();

    /// <summary>Lays the tiles in place of all that stood.</summary>
    public void Init(int sizeX, int sizeY, int sizeZ, PackedTiles tiles)
    {
        _tiles = new TileGrid(sizeX, sizeY, sizeZ, tiles);
        map.ClearChunks();
        tileCnt.Clear();
        marginSource.Clear();
        ClearObjects();

        map.chunks.Resize(
            Vector3i.zero,
            Chunk.ToChunkPosition(sizeX + Chunk.SIZE_X - 1, sizeY + Chunk.SIZE_Y - 1, sizeZ + Chunk.SIZE_Z - 1)
        );
        LayTiles();
        map.Relight();
        map.Recompute();
        GameManager.Get().DispatchEvent(GameEventType.TILE_MODIFIED);
    }
}

namespace Hubbub.Game.Voxel;

/// <summary>Changing one cell, and agreeing on it with the server.</summary>
public sealed partial class WorldTerrain
{
    /// <summary>Cells whose change the server has not answered; until then nobody else changes them.</summary>
    private readonly HashSet<Vector3i> _lockedBlocks = [];

    /// <summary>What the server last announced for a locked cell. It counts when the player's own change is not confirmed.</summary>
    private readonly Dictionary<Vector3i, TGameMapTile?> _deferredTiles = [];

    /// <summary>Tells the answers of this map from late ones that belong to an earlier map.</summary>
    private int _loadNumber;

    /// <summary>Puts a block as the player does, none to empty the cell.</summary>
    public void PutBlock(BlockData blockData, Vector3i pos, bool sendPacket, long itemID = 0) =>
        PutTile(
            blockData.block == null
                ? null
                : new TGameMapTile { tileID = (uint)blockData.block.blockId, direction = (int)blockData.direction },
            pos,
            sendPacket,
            itemID
        );

    /// <summary>Puts a tile as the server describes it.</summary>
    public void PutBlock(TGameMapTile? tMapTile, Vector3i pos, bool sendPacket) => PutTile(tMapTile, pos, sendPacket, itemID: 0);

    /// <summary>Puts the tile that an item stands for; an item without one empties the cell.</summary>
    public void PutBlock(ResourceItem resItem, Vector3i pos, bool sendPacket) =>
        PutBlock(new BlockData(ResourceTile.Get(resItem.tileID) is { } row ? blockSet.GetBlock(row.id) : null), pos, sendPacket);

    private void PutTile(TGameMapTile? tile, Vector3i pos, bool sendPacket, long itemID)
    {
        if (!_tiles.Contains(pos))
            return;
        if (_lockedBlocks.Contains(pos))
        {
            if (!sendPacket)
                _deferredTiles[pos] = tile;
            return;
        }
        if (tile?.tileID == 0)
            tile = null;

        var old = _tiles.Get(pos);
        if (old != null)
            Leave(old, pos);
        _tiles.Set(pos, tile);

        var isBlock = tile != null && Enter(tile, pos) is not { HasTemplate: true }; // an object stands in an empty cell
        map.SetBlockAndRecompute(isBlock ? new BlockData(blockSet.GetBlock(IdOf(tile!)), FacingOf(tile!)) : default, pos, recompute: true);
        if (sendPacket)
            Request(tile, old, pos, itemID);
        GameManager.Get().DispatchEvent(GameEventType.TILE_MODIFIED);
    }

    private void Request(TGameMapTile? tile, TGameMapTile? old, Vector3i pos, long itemID)
    {
        _lockedBlocks.Add(pos);
        var load = _loadNumber;
        EdgeClient
            .Get()
            .Ask<PutMapTile.Result>(
                new PutMapTile
                {
                    posX = pos.x,
                    posY = pos.y,
                    posZ = pos.z,
                    tile = tile,
                    itemID = itemID,
                },
                judge: Judge.None,
                onReply: result =>
                {
                    if (!IsAlive)
                        return;
                    if (load == _loadNumber)
                        Settle(result, tile, old, pos);
                    else
                        Debug.Log($"The answer for the tile at {pos} came after its map was gone.");
                }
            );
    }

    private void Settle(PutMapTile.Result? reply, TGameMapTile? tile, TGameMapTile? old, Vector3i pos)
    {
        _lockedBlocks.Remove(pos);
        var hasChanged = _deferredTiles.Remove(pos, out var announced);
        if (reply == null && !hasChanged)
            return; // nobody objected: the tile stays as the player put it
        if (reply is not { status: >= 0 })
        {
            PutBlock(hasChanged ? announced : old, pos, sendPacket: false);
            return;
        }
        if (reply.tile is not { } answer)
            return;
        if (tile != null && tile.tileID == answer.tileID)
            _tiles.Set(pos, answer);
        else
            PutBlock(answer, pos, sendPacket: false);
        GameManager.Get().DispatchEvent(GameEventType.WORLD_TILE_SELECTED, _tiles.Get(pos));
    }

    private void ForgetRequests()
    {
        _loadNumber++;
        _lockedBlocks.Clear();
        _deferredTiles.Clear();
    }

    private static int IdOf(TGameMapTile tile) => (int)Math.Min(tile.tileID, int.MaxValue);

    private static bool HasFacing(TGameMapTile tile) => tile.direction is >= 0 and <= 3;

    internal static BlockDirection FacingOf(TGameMapTile tile) => HasFacing(tile) ? (BlockDirection)tile.direction : BlockDirection.Z_PLUS;
}

namespace network;

/// <summary>
/// The tiles of a map without an object for each. A map has hundreds of thousands, and nearly all of them say nothing but which tile it is
/// and how it is turned, which fits into a number.
/// </summary>
public sealed class PackedTiles
{
    /// <summary>The largest id that fits beside a direction; larger ones are found in <see cref="Records"/>.</summary>
    public const uint LargestId = uint.MaxValue >> 2;

    private const int TilesField = 25,
        IdField = 2,
        DirectionField = 9;

    private readonly List<uint> _cells = [];

    /// <summary>For each cell in the order of the map's list, the id times four plus the direction; 0 for an empty one.</summary>
    public List<uint> Cells => _cells;

    /// <summary>Those that say more, or something strange, by their place in the list.</summary>
    public Dictionary<int, TGameMapTile> Records { get; } = [];

    /// <summary>Decodes a map, whose own list of tiles stays empty.</summary>
    /// <exception cref="InvalidDataException">The data is no map.</exception>
    public static (TGameMap Map, PackedTiles Tiles) Read(ReadOnlySpan<byte> data)
    {
        var (tiles, rest) = (new PackedTiles(), new ExtensionData());
        var reader = new WireReader(data);
        ReadOnlySpan<byte> last = default;
        for (int field; (field = reader.NextField()) != 0; )
        {
            if (field != TilesField)
            {
                rest.Append(reader.SkipField());
                continue;
            }
            var tile = reader.Content();
            // Neighbours are mostly alike.
            if (tiles._cells.Count > 0 && tile.SequenceEqual(last) && !tiles.Records.ContainsKey(tiles._cells.Count - 1))
                tiles._cells.Add(tiles._cells[^1]);
            else
                tiles.Add(tile);
            last = tile;
        }
        return (networkSerializer.Decode<TGameMap>(rest.Bytes), tiles);
    }

    public static uint Pack(TGameMapTile tile) =>
        Math.Min(tile.tileID, LargestId) << 2 | (tile is { tileID: > 0, direction: >= 0 and <= 3 } ? (uint)tile.direction : 0);

    private void Add(ReadOnlySpan<byte> encoded)
    {
        uint id = 0;
        var direction = 0;
        var isPlain = true;
        var reader = new WireReader(encoded);
        for (int field; isPlain && (field = reader.NextField()) != 0; )
            if (field == IdField)
                id = reader.ReadUInt32();
            else if (field == DirectionField)
                direction = reader.ReadInt32();
            else
                isPlain = false;

        if (isPlain && id <= LargestId && direction is >= 0 and <= 3)
        {
            _cells.Add(id == 0 ? 0 : id << 2 | (uint)direction);
            return;
        }
        var record = networkSerializer.Decode<TGameMapTile>(encoded);
        if (record.tileID != 0)
            Records.Add(_cells.Count, record);
        _cells.Add(Pack(record));
    }
}

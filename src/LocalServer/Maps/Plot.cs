using network;

namespace Hubbub.LocalServer.Maps;

/// <summary>A map that players build: its tiles, and what they put on them.</summary>
internal sealed class Plot(TGameMap map, IEnumerable<TFIeldObject> objects)
{
    private readonly Dictionary<uint, TFIeldObject> _objects = objects.ToDictionary(placed => placed.id);
    private byte[]? _packed;

    public TGameMap Map => map;
    public IReadOnlyCollection<TFIeldObject> Objects => _objects.Values;

    /// <summary>Something changed since it was last saved.</summary>
    public bool IsChanged { get; set; }

    /// <summary>The heights at which there are other tiles since then.</summary>
    public HashSet<int> ChangedLayers { get; } = [];

    /// <summary>As clients get it with the field.</summary>
    public byte[] Packed => _packed ??= Zlib.Compress(networkSerializer.Encode(map), level: 1);

    public TGameMapTile? TileAt(int x, int y, int z) =>
        (uint)x < (uint)map.sizeX && (uint)y < (uint)map.sizeY && (uint)z < (uint)map.sizeZ ? map.tiles[IndexOf(x, y, z)] : null;

    /// <summary>The same, whatever is built here later.</summary>
    public Plot Copy() =>
        new(networkSerializer.Clone(map), _objects.Values.Select(static placed => networkSerializer.Clone(placed))) { _packed = Packed };

    /// <summary>The bottom layer, which nobody sees, is never emptied: clients put a block only where something is behind it.</summary>
    /// <returns>False there, and outside the map.</returns>
    public bool Put(int x, int y, int z, TGameMapTile tile)
    {
        if (TileAt(x, y, z) == null || y == 0 && tile.tileID == 0)
            return false;
        map.tiles[IndexOf(x, y, z)] = tile;
        ChangedLayers.Add(y);
        Change();
        return true;
    }

    /// <summary>Replaces an object, or adds one, which gets an id.</summary>
    public void Put(TFIeldObject placed)
    {
        if (!_objects.ContainsKey(placed.id))
            placed.id = _objects.Keys.DefaultIfEmpty().Max() + 1;
        _objects[placed.id] = placed;
        Change();
    }

    public void Change() => (_packed, IsChanged) = (null, true);

    /// <summary>All tiles at one height. Saving them after each block is cheap, and the whole map would not be.</summary>
    public TGameMap Layer(int y)
    {
        var layer = new TGameMap
        {
            sizeX = map.sizeX,
            sizeY = 1,
            sizeZ = map.sizeZ,
        };
        layer.tiles.AddRange(map.tiles.GetRange(IndexOf(0, y, 0), map.sizeX * map.sizeZ));
        return layer;
    }

    private int IndexOf(int x, int y, int z) => x + map.sizeX * (z + map.sizeZ * y);
}

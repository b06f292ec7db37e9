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

    /// <summary>As clients get it with the field.</summary>
    public byte[] Packed => _packed ??= Zlib.Compress(networkSerializer.Encode(map), level: 1);

    public TGameMapTile? TileAt(int x, int y, int z) =>
        (uint)x < (uint)map.sizeX && (uint)y < (uint)map.sizeY && (uint)z < (uint)map.sizeZ ? map.tiles[IndexOf(x, y, z)] : null;

    /// <returns>False outside the map.</returns>
    public bool Put(int x, int y, int z, TGameMapTile tile)
    {
        if (TileAt(x, y, z) == null)
            return false;
        map.tiles[IndexOf(x, y, z)] = tile;
        Change();
        return true;
    }

    /// <summary>Adds or replaces an object; a new one gets an id.</summary>
    public void Put(TFIeldObject placed)
    {
        if (placed.id == 0)
            placed.id = _objects.Keys.DefaultIfEmpty().Max() + 1;
        _objects[placed.id] = placed;
        Change();
    }

    public void Change() => (_packed, IsChanged) = (null, true);

    private int IndexOf(int x, int y, int z) => x + map.sizeX * (z + map.sizeZ * y);
}

namespace Hubbub.Game.Voxel;

/// <summary>
/// What stands in the cells of a field. A tile that is nothing but a row and a facing takes four bytes; it gets a record when somebody
/// first asks for one, and keeps it from then on.
/// </summary>
internal sealed class TileGrid(int sizeX, int sizeY, int sizeZ, PackedTiles tiles)
{
    private readonly Dictionary<int, TGameMapTile> _records = tiles.Records;

    public int SizeX => sizeX;
    public int SizeZ => sizeZ;

    /// <summary>For each cell its tile's id times four plus the facing.</summary>
    public List<uint> Cells { get; } = tiles.Cells;

    public IReadOnlyCollection<TGameMapTile> Records => _records.Values;

    /// <summary>How many layers the list reaches into. It may end early: what lies beyond is empty for good.</summary>
    public int Height => sizeX * sizeZ == 0 ? 0 : Math.Min(sizeY, (Cells.Count + sizeX * sizeZ - 1) / (sizeX * sizeZ));

    public bool Contains(Vector3i pos) =>
        (uint)pos.x < (uint)sizeX && (uint)pos.y < (uint)sizeY && (uint)pos.z < (uint)sizeZ && Index(pos.x, pos.y, pos.z) < Cells.Count;

    /// <summary>The place of a cell: x runs fastest, then z, then y.</summary>
    public int Index(int x, int y, int z) => x + sizeX * (z + sizeZ * y);

    /// <summary>Outside the field everything is.</summary>
    public bool IsEmpty(Vector3i pos) => !Contains(pos) || Cells[Index(pos.x, pos.y, pos.z)] == 0;

    public TGameMapTile? Get(Vector3i pos)
    {
        if (IsEmpty(pos))
            return null;
        var index = Index(pos.x, pos.y, pos.z);
        if (!_records.TryGetValue(index, out var record))
            _records[index] = record = new TGameMapTile { tileID = Cells[index] >> 2, direction = (int)(Cells[index] & 3) };
        return record;
    }

    /// <summary>Keeps the record itself; none empties the cell.</summary>
    public void Set(Vector3i pos, TGameMapTile? tile)
    {
        var index = Index(pos.x, pos.y, pos.z);
        Cells[index] = tile == null ? 0 : PackedTiles.Pack(tile);
        if (tile == null)
            _records.Remove(index);
        else
            _records[index] = tile;
    }
}

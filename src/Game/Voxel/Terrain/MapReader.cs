namespace Hubbub.Game.Voxel;

/// <summary>
/// Unpacks the map of a field. It comes from outside: everything that could cost memory or lead past a list is checked here,
/// before the map that stands is touched.
/// </summary>
internal static class MapReader
{
    /// <summary>A field of 256 x 64 x 256 cells, each with a turned tile; a few bytes can inflate to gigabytes.</summary>
    private const int MaxBytes = 40 << 20;

    private const int MaxSide = 1024;

    /// <exception cref="InvalidDataException">The data is no map that can be laid.</exception>
    public static (TGameMap Map, PackedTiles Tiles) Read(byte[] mapData) => Decode(Zlib.Decompress(mapData, MaxBytes));

    /// <summary>A map that is not packed. Its last cells may be without tiles.</summary>
    /// <exception cref="InvalidDataException">The data is no map, or has no size for one.</exception>
    public static (TGameMap Map, PackedTiles Tiles) Decode(ReadOnlySpan<byte> data)
    {
        var (map, tiles) = PackedTiles.Read(data);
        var (x, y, z) = (map.sizeX, map.sizeY, map.sizeZ);
        if (Math.Min(x, Math.Min(y, z)) < 0 || Math.Max(x, Math.Max(y, z)) > MaxSide)
            throw new InvalidDataException($"{x} x {y} x {z} cells is no size for a map.");
        return (map, tiles);
    }
}

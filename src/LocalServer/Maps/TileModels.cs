using System.Xml.Linq;
using network;

namespace Hubbub.LocalServer.Maps;

/// <summary>Tiles that are models instead of blocks. A house is kept in one cell, but its margins fill many.</summary>
public static class TileModels
{
    // What hangs on the wall behind it, and what is low
    private const uint Window = 44,
        ShopWindow = 50,
        CoralFlowers = 57,
        SunFlowers = 59;

    /// <summary>One walks through it.</summary>
    public static bool IsBodiless(uint tile) => tile is (>= Window and <= ShopWindow) or (>= CoralFlowers and <= SunFlowers);

    /// <param name="table">The tile table.</param>
    public static HashSet<(int X, int Y, int Z)> CoveredCells(TGameMap map, XElement table)
    {
        var sizes = table
            .Elements()
            .Where(static row => row.Element("Prefab") != null)
            .ToDictionary(static row => (uint)row.Attribute("ID")!, Margins.Of);
        var cells = new HashSet<(int, int, int)>();
        foreach (var (i, tile) in map.tiles.Index())
        {
            if (IsBodiless(tile.tileID) || !sizes.TryGetValue(tile.tileID, out var margins))
                continue;
            var (x, y, z) = (i % map.sizeX, i / (map.sizeX * map.sizeZ), i / map.sizeX % map.sizeZ);
            var (alongX, alongZ) = tile.direction % 2 == 0 ? (margins.Side, margins.Depth) : (margins.Depth, margins.Side);
            for (var dx = -alongX; dx <= alongX; dx++)
            for (var dy = 0; dy <= margins.Up; dy++)
            for (var dz = -alongZ; dz <= alongZ; dz++)
                cells.Add((x + dx, y + dy, z + dz));
        }
        return cells;
    }

    /// <summary>Of two opposite margins the larger one counts for both.</summary>
    private readonly record struct Margins(int Side, int Depth, int Up)
    {
        public static Margins Of(XElement row)
        {
            return new Margins(Math.Max(At("Left"), At("Right")), Math.Max(At("Back"), At("Foward")), At("Up"));

            int At(string side) => (int?)row.Element($"Margin{side}") ?? 0;
        }
    }
}

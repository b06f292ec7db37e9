using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>The cells of a map of blocks, floor above floor: where there is room for somebody, and where players jump.</summary>
/// <param name="covered">Cells that are filled by the model of a tile, or by furniture. They are in the way, and no floor.</param>
internal sealed class Cells(TGameMap map, IReadOnlySet<(int X, int Y, int Z)> covered)
{
    // Plants and flags are in the way but no floor; the opening of a goal is neither
    private const uint Cactus = 37,
        PinkFlower = 41;
    public const uint Goal = 56;

    /// <summary>The ways to all cells within a jump, which is at most four blocks long.</summary>
    private static readonly (int X, int Z)[] Leaps =
    [
        .. from x in Enumerable.Range(-4, 9) from z in Enumerable.Range(-4, 9) where x * x + z * z is > 0 and <= 16 select (x, z),
    ];

    /// <summary>Somebody can stand there: the cell is where the feet are.</summary>
    public bool CanStand(int x, int y, int z) => IsFloor(x, y - 1, z) && HasRoom(x, y, z);

    /// <summary>The cell on top of the highest block of a column.</summary>
    public int TopOf(int x, int z)
    {
        var y = map.sizeY;
        while (!Carries(x, y - 1, z))
            y--;
        return y;
    }

    /// <summary>There is room for a body, from the feet to the head.</summary>
    public bool HasRoom(Vector3 position) => CellOf(position) is var (x, y, z) && HasRoom(x, y, z);

    private bool HasRoom(int x, int y, int z) => IsEmpty(x, y, z) && IsEmpty(x, y + 1, z);

    /// <summary>
    /// Whether one gets from there to such a place. People jump a block high, over gaps and on furniture, and fall from any height. Null
    /// where that is not sure, as for somebody in the air.
    /// </summary>
    public bool? LeadsTo(Vector3 from, Func<(int X, int Y, int Z), bool> isThere)
    {
        var start = CellOf(from);
        if (start.Y > 1 && (!HasRoom(start.X, start.Y, start.Z) || !Carries(start.X, start.Y - 1, start.Z)))
            return null;
        var (seen, open) = (new HashSet<(int, int, int)> { start }, new Queue<(int X, int Y, int Z)>([start]));
        while (open.TryDequeue(out var at))
        {
            if (isThere(at))
                return true;
            var isLow = at.Y == 1 || !IsEmpty(at.X, at.Y + 2, at.Z); // on the bottom the feet are a block lower
            foreach (var (x, z) in Leaps)
            {
                var to = (X: at.X + x, Y: isLow ? at.Y : at.Y + 1, Z: at.Z + z);
                if (!isLow && !IsOpen(at, to))
                    to.Y--;
                if (!IsOpen(at, to))
                {
                    if (at.Y > 1 && x * x + z * z == 1 && covered.Contains(to))
                        return null; // a model seldom fills all of its cells
                    continue;
                }
                while (!Carries(to.X, to.Y - 1, to.Z))
                    to.Y--;
                if (seen.Add(to))
                    open.Enqueue(to);
            }
        }
        return false;
    }

    /// <summary>Nothing is in the way between the two cells, at the height of the second.</summary>
    private bool IsOpen((int X, int Y, int Z) from, (int X, int Y, int Z) to)
    {
        var steps = Math.Max(Math.Abs(to.X - from.X), Math.Abs(to.Z - from.Z));
        for (var step = 1; step <= steps; step++)
        {
            var (x, z) = (from.X + (to.X - from.X) * step / steps, from.Z + (to.Z - from.Z) * step / steps);
            if (!IsInside(x, z) || !HasRoom(x, to.Y, z))
                return false;
        }
        return true;
    }

    private static (int X, int Y, int Z) CellOf(Vector3 position) =>
        ((int)position.X, Math.Max(1, (int)MathF.Round(position.Y)), (int)position.Z);

    private bool IsInside(int x, int z) => (uint)x < (uint)map.sizeX && (uint)z < (uint)map.sizeZ;

    private bool Carries(int x, int y, int z) => y == 0 || !IsEmpty(x, y, z);

    private bool IsEmpty(int x, int y, int z) =>
        TileAt(x, y, z) is var tile && (tile == Goal || (tile == 0 || TileModels.IsBodiless(tile)) && !covered.Contains((x, y, z)));

    /// <summary>The lowest layer is always floor: nobody can remove it.</summary>
    private bool IsFloor(int x, int y, int z) =>
        y == 0 || Carries(x, y, z) && TileAt(x, y, z) is > 0 and (< Cactus or > PinkFlower) && !covered.Contains((x, y, z));

    private uint TileAt(int x, int y, int z) =>
        IsInside(x, z) && (uint)y < (uint)map.sizeY ? map.tiles[x + map.sizeX * (z + map.sizeZ * y)].tileID : 0;
}

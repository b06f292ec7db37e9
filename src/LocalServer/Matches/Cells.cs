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

    private static readonly (int X, int Z)[] Sides = [(1, 0), (-1, 0), (0, 1), (0, -1)];

    /// <summary>The feet are in that cell.</summary>
    public bool CanStand(int x, int y, int z) => IsFloor(x, y - 1, z) && HasRoom(x, y, z);

    /// <summary>For a body from the feet to the head.</summary>
    public bool HasRoom(Vector3 place) => CellOf(place) is var (x, y, z) && HasRoom(x, y, z);

    private bool HasRoom(int x, int y, int z) => IsEmpty(x, y, z) && IsEmpty(x, y + 1, z);

    /// <summary>
    /// Whoever stands there gets to such a place: one jumps a block high, also on furniture, and falls from any height. Nobody knows that of
    /// who is not on the ground.
    /// </summary>
    public bool? LeadsTo(Vector3 from, Func<(int X, int Y, int Z), bool> isThere)
    {
        var start = CellOf(from);
        if (!HasRoom(start.X, start.Y, start.Z) || !Carries(start.X, start.Y - 1, start.Z))
            return null;
        var (seen, open) = (new HashSet<(int, int, int)> { start }, new Queue<(int X, int Y, int Z)>([start]));
        while (open.TryDequeue(out var at))
        {
            if (isThere(at))
                return true;
            foreach (var side in Sides)
            {
                var (x, y, z) = (at.X + side.X, at.Y + 1, at.Z + side.Z);
                if (at.Y == 1 || !HasRoom(x, y, z) || !IsEmpty(at.X, at.Y + 2, at.Z)) // the feet are a block lower on the bottom
                    y--;
                if (!IsInside(x, z) || !HasRoom(x, y, z))
                    continue;
                while (!Carries(x, y - 1, z))
                    y--;
                if (seen.Add((x, y, z)))
                    open.Enqueue((x, y, z));
            }
        }
        return false;
    }

    private static (int X, int Y, int Z) CellOf(Vector3 place) => ((int)place.X, Math.Max(1, (int)MathF.Round(place.Y)), (int)place.Z);

    private bool IsInside(int x, int z) => (uint)x < (uint)map.sizeX && (uint)z < (uint)map.sizeZ;

    private bool Carries(int x, int y, int z) => y == 0 || !IsEmpty(x, y, z);

    private bool IsEmpty(int x, int y, int z) =>
        TileAt(x, y, z) is var tile && (tile == Goal || (tile == 0 || TileModels.IsBodiless(tile)) && !covered.Contains((x, y, z)));

    /// <summary>The map lies on one that nobody can take away.</summary>
    private bool IsFloor(int x, int y, int z) =>
        y == 0 || Carries(x, y, z) && TileAt(x, y, z) is > 0 and (< Cactus or > PinkFlower) && !covered.Contains((x, y, z));

    private uint TileAt(int x, int y, int z) =>
        IsInside(x, z) && (uint)y < (uint)map.sizeY ? map.tiles[x + map.sizeX * (z + map.sizeZ * y)].tileID : 0;
}

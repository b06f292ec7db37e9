/*
 * Gives integer pairs the arithmetic with which List2D places and grows its bounds; for columns, y
 * holds the world's z.
 */
namespace Hubbub.Game.Voxel;

/// <summary>A column of cells, or of chunks, seen from above.</summary>
public readonly record struct Vector2i(int x, int y)
{
    public static readonly Vector2i zero = new(0, 0);
    public static readonly Vector2i one = new(1, 1);
    public static readonly Vector2i up = new(0, 1);
    public static readonly Vector2i down = new(0, -1);
    public static readonly Vector2i left = new(-1, 0);
    public static readonly Vector2i right = new(1, 0);

    /// <summary>
    /// Takes each axis apart, so the result may be neither argument: (1, 5) and (3, 2) give (1, 2).
    /// </summary>
    public static Vector2i Min(Vector2i a, Vector2i b) => new(Math.Min(a.x, b.x), Math.Min(a.y, b.y));

    public static Vector2i Max(Vector2i a, Vector2i b) => new(Math.Max(a.x, b.x), Math.Max(a.y, b.y));

    public static Vector2i operator +(Vector2i a, Vector2i b) => new(a.x + b.x, a.y + b.y);

    public static Vector2i operator -(Vector2i a, Vector2i b) => new(a.x - b.x, a.y - b.y);

    /// <summary>
    /// The shift binds before the xor: (1, 2) gives 1 ^ 8 = 9. Different pairs may collide, as (4,
    /// 0) and (0, 1) do.
    /// </summary>
    public override int GetHashCode() => x ^ y << 2;

    public override string ToString() => $"Vector2i({x} {y})";
}

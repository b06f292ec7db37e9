namespace Hubbub.Game.Voxel;

/// <summary>A cell of the block world, or a chunk of it; y is up.</summary>
public readonly record struct Vector3i(int x, int y, int z)
{
    public static readonly Vector3i zero = new(0, 0, 0);
    public static readonly Vector3i one = new(1, 1, 1);
    public static readonly Vector3i forward = new(0, 0, 1);
    public static readonly Vector3i back = new(0, 0, -1);
    public static readonly Vector3i up = new(0, 1, 0);
    public static readonly Vector3i down = new(0, -1, 0);
    public static readonly Vector3i left = new(-1, 0, 0);
    public static readonly Vector3i right = new(1, 0, 0);

    /// <summary>The ways to the six neighbours, in the order in which light visits them.</summary>
    private static readonly Vector3i[] Ways = [left, right, back, forward, down, up];

    public static ReadOnlySpan<Vector3i> directions => Ways;

    public Vector3i(int x, int y)
        : this(x, y, 0) { }

    public static Vector3i Min(Vector3i a, Vector3i b) => new(Math.Min(a.x, b.x), Math.Min(a.y, b.y), Math.Min(a.z, b.z));

    public static Vector3i Max(Vector3i a, Vector3i b) => new(Math.Max(a.x, b.x), Math.Max(a.y, b.y), Math.Max(a.z, b.z));

    /// <summary>The cell whose centre is nearest; halves go to the even neighbour.</summary>
    public static Vector3i Round(Vector3 point) => new((int)MathF.Round(point.X), (int)MathF.Round(point.Y), (int)MathF.Round(point.Z));

    public static int DistanceSquared(Vector3i a, Vector3i b)
    {
        var way = b - a;
        return way.x * way.x + way.y * way.y + way.z * way.z;
    }

    public int DistanceSquared(Vector3i other) => DistanceSquared(this, other);

    public static Vector3i operator +(Vector3i a, Vector3i b) => new(a.x + b.x, a.y + b.y, a.z + b.z);

    public static Vector3i operator -(Vector3i a, Vector3i b) => new(a.x - b.x, a.y - b.y, a.z - b.z);

    public static implicit operator Vector3(Vector3i cell) => new(cell.x, cell.y, cell.z);

    public override int GetHashCode() => x ^ y << 2 ^ z >> 2;

    public override string ToString() => $"Vector3i({x} {y} {z})";
}

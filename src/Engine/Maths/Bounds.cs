namespace Hubbub.Engine.Maths;

/// <summary>A box along the axes of the world.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    public static Bounds FromCenter(Vector3 center, Vector3 extents) => new(center - extents, center + extents);

    public Vector3 Center => (Min + Max) / 2;
    public Vector3 Size => Max - Min;

    /// <summary>Half the size.</summary>
    public Vector3 Extents => (Max - Min) / 2;

    public bool Contains(Vector3 point) => Vector3.Clamp(point, Min, Max) == point;

    public bool Overlaps(in Bounds other) => Vector3.LessThanOrEqualAll(Min, other.Max) && Vector3.LessThanOrEqualAll(other.Min, Max);

    /// <summary>The straight way from one point to the other leads through it, begins in it or ends there.</summary>
    public bool IsOnWay(Vector3 from, Vector3 to)
    {
        var (one, other) = ((Min - from) / (to - from), (Max - from) / (to - from));
        var (enter, leave) = (Vector3.Min(one, other), Vector3.Max(one, other));
        return Math.Max(0, Math.Max(enter.X, Math.Max(enter.Y, enter.Z))) <= Math.Min(1, Math.Min(leave.X, Math.Min(leave.Y, leave.Z)));
    }

    public Bounds Union(in Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public Bounds Grown(float by) => new(Min - new Vector3(by), Max + new Vector3(by));
}

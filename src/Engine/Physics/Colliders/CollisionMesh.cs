using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

/// <summary>
/// Many triangles or boxes as <see cref="MeshCollider"/>s use them. It never changes, so that colliders can share one and a worker
/// thread can make one. Blocks are best given as boxes, a joined row of them as one.
/// </summary>
public sealed class CollisionMesh
{
    private readonly Convex[] _parts;
    private readonly PartTree _tree;

    internal CollisionMesh(List<Convex> parts)
    {
        _parts = [.. parts];
        _tree = new PartTree(Array.ConvertAll(_parts, part => part.Bounds));
    }

    public Bounds Bounds => _tree.Bounds;

    /// <param name="boxes">Along the axes of the object that will carry them; empty ones are left out.</param>
    /// <param name="indices">Three for each triangle. They are solid from both sides; those without an area are left out.</param>
    public static CollisionMesh From(
        ReadOnlySpan<Bounds> boxes,
        ReadOnlySpan<Vector3> corners = default,
        ReadOnlySpan<int> indices = default
    )
    {
        var parts = new List<Convex>(boxes.Length + indices.Length / 3);
        foreach (var box in boxes)
            if (Directions.IsFinite(box.Size) && Vector3.LessThanAll(box.Min, box.Max))
                parts.Add(Convex.Box(box));
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            Vector3 a = corners[indices[i]],
                b = corners[indices[i + 1]],
                c = corners[indices[i + 2]];
            if (Vector3.Cross(b - a, c - a).LengthSquared() is > 1e-12f and < float.PositiveInfinity)
                parts.Add(Convex.Triangle(a, b, c));
        }
        return new CollisionMesh(parts);
    }

    internal void Find(in Reach area, List<int> found) => _tree.Find(area, found);

    internal Convex Part(int part, in Matrix4x4 place) => _parts[part].In(place);
}

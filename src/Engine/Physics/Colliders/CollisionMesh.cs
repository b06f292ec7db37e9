using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

/// <summary>
/// Many triangles or boxes as <see cref="MeshCollider"/>s use them. It never changes, so that colliders can share one and a worker
/// thread can make one. Blocks are best given as boxes, a joined row of them as one.
/// </summary>
public sealed class CollisionMesh
{
    private readonly Bounds[] _boxes = [];
    private readonly Vector3[] _corners = [];
    private readonly PartTree _tree;

    private CollisionMesh(Bounds[] boxes)
    {
        _boxes = boxes;
        _tree = new PartTree(boxes);
    }

    private CollisionMesh(Vector3[] corners)
    {
        _corners = corners;
        var parts = new Bounds[corners.Length / 3];
        for (var i = 0; i < parts.Length; i++)
        {
            Vector3 a = corners[i * 3], b = corners[i * 3 + 1], c = corners[i * 3 + 2];
            parts[i] = new Bounds(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        }
        _tree = new PartTree(parts);
    }

    public Bounds Bounds => _tree.Bounds;

    /// <summary>Boxes along the axes of the object that will carry them; empty ones are left out.</summary>
    public static CollisionMesh FromBoxes(ReadOnlySpan<Bounds> boxes)
    {
        var solid = new List<Bounds>(boxes.Length);
        foreach (var box in boxes)
            if (Directions.IsFinite(box.Size) && Vector3.LessThanAll(box.Min, box.Max))
                solid.Add(box);
        return new CollisionMesh([.. solid]);
    }

    /// <summary>Triangles, three indices each, solid from both sides; those without an area are left out.</summary>
    public static CollisionMesh FromTriangles(ReadOnlySpan<Vector3> corners, ReadOnlySpan<int> indices)
    {
        var solid = new List<Vector3>(indices.Length);
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            Vector3 a = corners[indices[i]], b = corners[indices[i + 1]], c = corners[indices[i + 2]];
            if (Vector3.Cross(b - a, c - a).LengthSquared() is > 1e-12f and < float.PositiveInfinity) solid.AddRange([a, b, c]);
        }
        return new CollisionMesh([.. solid]);
    }

    internal void Find(in Reach area, List<int> found) => _tree.Find(area, found);

    internal Convex Part(int part, in Matrix4x4 place) => _corners.Length == 0
        ? Placed(_boxes[part], place)
        : Convex.Triangle(
            Vector3.Transform(_corners[part * 3], place),
            Vector3.Transform(_corners[part * 3 + 1], place),
            Vector3.Transform(_corners[part * 3 + 2], place));

    internal static Convex Placed(in Bounds box, in Matrix4x4 place)
    {
        var half = box.Extents;
        return Convex.Box(
            Vector3.Transform(box.Center, place),
            new Vector3(place.M11, place.M12, place.M13) * half.X,
            new Vector3(place.M21, place.M22, place.M23) * half.Y,
            new Vector3(place.M31, place.M32, place.M33) * half.Z);
    }
}

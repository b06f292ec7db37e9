namespace Hubbub.Engine.Rendering.Models;

/// <summary>Builds the mesh of a model's boxes, with edges as round as one can see at a certain size.</summary>
internal static class BoxMesher
{
    private const float Darkest = 0.84f,
        Brightest = 1; // a box is lighter at its top than at its underside

    public static Mesh Build(PlacedBox[] boxes, float pixelsPerUnit, MeshDraft draft)
    {
        var vertices = 0;
        var indices = 0;
        foreach (ref readonly var box in boxes.AsSpan())
        {
            var shape = ShapeOf(box, pixelsPerUnit);
            vertices += shape.Vertices.Length;
            indices += shape.Triangles.Length;
        }
        draft.Begin(vertices, indices);
        foreach (ref readonly var box in boxes.AsSpan())
            Add(box, ShapeOf(box, pixelsPerUnit), draft);
        return draft.ToMesh();
    }

    /// <summary>The fewest triangles with which an edge of that width still looks round.</summary>
    public static CubeShape ShapeOf(in PlacedBox box, float pixelsPerUnit) =>
        (box.Radius * box.Scale * pixelsPerUnit) switch
        {
            < 1.3f => CubeShape.Plain,
            < 4 => CubeShape.Cut,
            < 14 => CubeShape.Rounded,
            _ => CubeShape.Smooth,
        };

    private static void Add(in PlacedBox box, CubeShape shape, MeshDraft draft)
    {
        var first = draft.Positions.Count;
        var bottom = box.Bounds.Min.Y;
        var flat = box.Half - new Vector3(box.Radius);
        foreach (var (corner, direction) in shape.Vertices)
        {
            var place =
                shape == CubeShape.Plain ? box.CornerAt(corner) : Vector3.Transform(corner * flat + direction * box.Radius, box.Place);
            draft.Positions.Add(place);
            draft.Normals.Add(Vector3.Normalize(Vector3.TransformNormal(direction, box.Place)));
            draft.Uv.Add(new Vector2(box.Dye, box.Glow ? 1 : 0));
            var height = (corner.Y * flat.Y + direction.Y * box.Radius) / Math.Max(2 * box.Half.Y, 1e-6f) + 0.5f;
            var light = box.Color * (box.Glow ? 1 : float.Lerp(Darkest, Brightest, height));
            draft.Colors.Add(light with { W = bottom });
        }
        foreach (var index in shape.Triangles)
            draft.Indices.Add(first + index);
    }
}

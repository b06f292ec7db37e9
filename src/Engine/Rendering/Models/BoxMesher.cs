using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering.Models;

/// <summary>
/// Builds meshes from boxes. Near by, edges are rounded in two steps; the plain form, with an eighth of the triangles, is for what is
/// far away and for shadows.
/// </summary>
internal sealed class BoxMesher
{
    private const float Darkest = 0.84f,
        Brightest = 1; // a box is lighter at its top than at its underside

    private readonly bool _isPlain;
    private readonly MeshDraft _draft;
    private Matrix4x4 _place = Matrix4x4.Identity;

    private float _rounding;

    private BoxMesher(MeshDraft draft, bool isPlain) => (_draft, _isPlain) = (draft, isPlain);

    public static ModelMeshes Build(ModelGroup model, MeshDraft draft)
    {
        var (near, far) = (new BoxMesher(draft, isPlain: false), new BoxMesher(draft, isPlain: true));
        var (nearMesh, farMesh) = (near.ToMesh(model), far.ToMesh(model));
        return new ModelMeshes(nearMesh, farMesh, near._rounding, far.ToCorners());
    }

    private Mesh ToMesh(ModelGroup model)
    {
        Begin(model);
        Add(model);
        return _draft.ToMesh();
    }

    private Vector3[]? ToCorners()
    {
        var count = _draft.Positions.Count / CubeShape.PlainVerticesOfACorner;
        if (count > BoxBatch.MostBoxesOfAModel * BoxBatch.CornersOfABox)
            return null;
        var corners = new Vector3[count];
        for (var i = 0; i < count; i++)
            corners[i] = _draft.Positions[i * CubeShape.PlainVerticesOfACorner];
        return corners;
    }

    private void Begin(ModelGroup model)
    {
        var vertices = 0;
        var indices = 0;
        Count(model);
        _draft.Begin(vertices, indices);

        void Count(ModelGroup group)
        {
            foreach (var box in group.Boxes)
            {
                var shape = ShapeOf(RadiusOf(box));
                vertices += shape.Vertices.Length;
                indices += shape.Triangles.Length;
            }
            foreach (var inner in group.Groups)
                Count(inner);
        }
    }

    private static float RadiusOf(ModelBox box)
    {
        var smallest = Math.Min(box.Size.X, Math.Min(box.Size.Y, box.Size.Z));
        return Math.Clamp(box.Round ?? Math.Min(0.03f, smallest / 5), 0, smallest / 2);
    }

    private CubeShape ShapeOf(float radius)
    {
        if (radius <= 0 || _isPlain)
            return CubeShape.Plain;
        return radius < 0.06f ? CubeShape.Rounded : CubeShape.Smooth;
    }

    private void Add(ModelGroup group)
    {
        var outer = _place;
        _place = group.ToMatrix() * outer;
        foreach (var box in group.Boxes)
            Add(box);
        foreach (var inner in group.Groups)
            Add(inner);
        _place = outer;
    }

    private void Add(ModelBox box)
    {
        var radius = RadiusOf(box);
        var shape = ShapeOf(radius);
        _rounding = Math.Max(_rounding, radius);

        // A sharp edge in the place of a round one goes through its middle: it would cast a shadow on the round one otherwise.
        var (inset, bulge) = _isPlain ? (radius * (1 - MathF.Sqrt(0.5f)), 0) : (radius, radius);
        var first = _draft.Positions.Count;
        var color = box.Color.ToLinear();
        var half = box.Size / 2 - new Vector3(inset);
        foreach (var (corner, direction) in shape.Vertices)
            AddVertex(box, color, corner * half + direction * bulge, direction);
        foreach (var index in shape.Triangles)
            _draft.Indices.Add(first + index);
    }

    private void AddVertex(ModelBox box, Vector4 color, Vector3 fromMiddle, Vector3 normal)
    {
        var height = fromMiddle.Y / Math.Max(box.Size.Y, 1e-6f) + 0.5f;
        var light = color * (box.Glow ? 1 : float.Lerp(Darkest, Brightest, height));
        _draft.Positions.Add(Vector3.Transform(box.At + fromMiddle + Vector3.UnitY * box.Size.Y / 2, _place));
        _draft.Normals.Add(Vector3.Normalize(Vector3.TransformNormal(normal, _place)));
        _draft.Uv.Add(new Vector2(box.Dye, box.Glow ? 1 : 0));
        _draft.Colors.Add(light with { W = 1 });
    }
}

using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering.Models;

/// <summary>What models of the same boxes share: a mesh for each size at which one sees them, built when it is first needed.</summary>
internal sealed class ModelMeshes
{
    /// <summary>How many pixels of the picture a unit takes at most, for each mesh but the last. The first is never seen.</summary>
    private static readonly float[] Sizes = [0, 12, 40, 120, 250];

    private readonly PlacedBox[] _boxes;
    private readonly MeshDraft _draft;
    private readonly Mesh?[] _meshes = new Mesh?[Sizes.Length];

    public ModelMeshes(ModelGroup model, MeshDraft draft)
    {
        (_boxes, _draft) = (PlacedBox.ListOf(model), draft);
        for (var i = 0; i < _boxes.Length; i++)
            Bounds = i == 0 ? _boxes[i].Bounds : Bounds.Union(_boxes[i].Bounds);
        if (_boxes.Length <= BoxBatch.MaxBoxesOfAModel)
            Corners = ListCorners();
    }

    public Bounds Bounds { get; }

    /// <summary>Of the boxes with sharp edges, for the batch of shadows; none when they are too many for that.</summary>
    public Vector3[]? Corners { get; }

    /// <summary>With sharp edges: for the shadow, and for what is cut.</summary>
    public Mesh Plain => At(0);

    public Mesh For(float pixelsPerUnit)
    {
        var size = 0;
        while (size < Sizes.Length - 1 && pixelsPerUnit > Sizes[size])
            size++;
        return At(size);
    }

    /// <summary>Whether one of its boxes is on that way, or so near beside it. Both points are in the model's own space.</summary>
    public bool IsOnWay(Vector3 from, Vector3 to, Vector3 beside)
    {
        foreach (ref readonly var box in _boxes.AsSpan())
            if (new Bounds(box.Bounds.Min - beside, box.Bounds.Max + beside).IsOnWay(from, to))
                return true;
        return false;
    }

    private Mesh At(int size) => _meshes[size] ??= FindEqual(size) ?? BoxMesher.Build(_boxes, Sizes[size], _draft);

    /// <summary>Small and sharp edges look the same at several sizes.</summary>
    private Mesh? FindEqual(int size)
    {
        for (var other = 0; other < Sizes.Length; other++)
            if (_meshes[other] is { } mesh && LooksLike(Sizes[size], Sizes[other]))
                return mesh;
        return null;
    }

    private bool LooksLike(float size, float other)
    {
        foreach (ref readonly var box in _boxes.AsSpan())
            if (BoxMesher.ShapeOf(box, size) != BoxMesher.ShapeOf(box, other))
                return false;
        return true;
    }

    private Vector3[] ListCorners()
    {
        var corners = new Vector3[_boxes.Length * BoxBatch.CornersOfABox];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = _boxes[i / BoxBatch.CornersOfABox].CornerAt(CubeShape.SignsOf(i % BoxBatch.CornersOfABox));
        return corners;
    }
}

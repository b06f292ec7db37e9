using Hubbub.Engine.Physics;
using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Rendering.Models;

/// <summary>Turns the boxes of a model into something to bump into.</summary>
internal static class ModelSolid
{
    /// <summary>Thinner boxes are paint on others; nobody stumbles over them.</summary>
    private const float Paint = 0.05f;

    public static CollisionMesh Build(ModelGroup model)
    {
        var parts = new List<Convex>();
        Add(model, Matrix4x4.Identity, parts);
        return new CollisionMesh(parts);
    }

    private static void Add(ModelGroup group, in Matrix4x4 outer, List<Convex> parts)
    {
        var place = group.ToMatrix() * outer;
        foreach (var box in group.Boxes)
            if (MathF.Min(box.Size.X, MathF.Min(box.Size.Y, box.Size.Z)) > Paint)
                parts.Add(Convex.Box(Bounds.FromCenter(box.At + Vector3.UnitY * box.Size.Y / 2, box.Size / 2)).In(place));
        foreach (var inner in group.Groups)
            Add(inner, place, parts);
    }
}

using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;

namespace Hubbub.Workshop;

/// <summary>
/// What a camera sees of the models, found with rays against the boxes that are drawn. Colliders are coarser, and much that hides a player
/// has none.
/// </summary>
internal sealed class DrawnBoxes
{
    private readonly Dictionary<BlockModel, Drawn> _known = [];
    private readonly List<(Drawn Model, Matrix4x4 ToModel)> _near = [];

    /// <summary>Takes up all that is drawn within so many blocks of a place. Later rays look only there.</summary>
    public void Collect(Vector3 place, float distance)
    {
        _near.Clear();
        foreach (var model in Host.Current.Objects.FindAll<BlockModel>())
        {
            if (!model.Enabled || !model.GameObject.ActiveInHierarchy)
                continue;
            var drawn = _known.TryGetValue(model, out var known) && known.Boxes == model.Boxes ? known : _known[model] = new Drawn(model);
            var world = model.Transform.ToWorldMatrix;
            var reach = drawn.Bounds.Extents.Length() * model.Transform.LossyScale.Y;
            if (
                Vector3.Distance(Vector3.Transform(drawn.Bounds.Center, world), place) < distance + reach
                && Matrix4x4.Invert(world, out var toModel)
            )
                _near.Add((drawn, toModel));
        }
    }

    /// <summary>The first model on the way whose surface hides what is behind it, and where.</summary>
    public (BlockModel Model, Vector3 Point)? FindFirst(Vector3 from, Vector3 to, Predicate<BlockModel> counts)
    {
        var (first, nearest) = ((BlockModel?)null, 1f);
        foreach (var (drawn, toModel) in _near)
        {
            var (start, end) = (Vector3.Transform(from, toModel), Vector3.Transform(to, toModel));
            if (Enter(drawn.Bounds.Center, drawn.Bounds.Extents, start, end - start) is not (>= 0 and < 1) || !counts(drawn.Model))
                continue;
            foreach (var box in drawn.Solids)
            {
                var (inner, way) = (Vector3.Transform(start, box.ToBox), Vector3.TransformNormal(end - start, box.ToBox));
                if (
                    Enter(default, box.Half, inner, way) is > 0 and { } part // from inside one sees out
                    && part < nearest
                    && !IsCutOff(drawn.Model, from, Vector3.Lerp(from, to, part))
                )
                    (first, nearest) = (drawn.Model, part);
            }
        }
        return first == null ? null : (first, Vector3.Lerp(from, to, nearest));
    }

    /// <summary>The point's surface is not drawn, since the model is open there or on the way.</summary>
    public static bool IsCutOff(BlockModel model, Vector3 eye, Vector3 point) => IsCutOff(model.Material, eye, point);

    public static bool IsCutOff(Material? material, Vector3 eye, Vector3 point)
    {
        if (material?.Cut is not { } cut)
            return false;
        Matrix4x4.Invert(cut.Body, out var toBody);
        var root = Vector3.Transform(Vector3.Clamp(Vector3.Transform(point, toBody), -Vector3.One, Vector3.One), cut.Body);
        var overhang = Vector3.Distance(root, point);
        if (cut.Window is { W: > 0 } window)
        {
            var (sight, way) = (window.AsVector3() - eye, point - eye);
            var part = Vector3.Dot(way, sight) / sight.LengthSquared();
            return part is > 0 and < 1 && Vector3.Distance(way / part, sight) < window.W && overhang >= cut.Trim;
        }
        if (overhang > Cut.LongestOverhang)
            root = point;
        var (near, far) = (Plane.DotCoordinate(cut.Plane, eye), Plane.DotCoordinate(cut.Plane, root));
        var opening = Vector3.Abs(Vector3.Transform(Vector3.Lerp(eye, root, near / (near - far)), toBody));
        return far < 0 || Math.Max(opening.X, Math.Max(opening.Y, opening.Z)) < 1;
    }

    /// <summary>The part of the way after which a line is in the box; none if it never is.</summary>
    private static float? Enter(Vector3 center, Vector3 half, Vector3 start, Vector3 way)
    {
        var (enter, leave) = (0f, 1f);
        for (var axis = 0; axis < 3; axis++)
        {
            var (low, high) = (center[axis] - half[axis] - start[axis], center[axis] + half[axis] - start[axis]);
            if (MathF.Abs(way[axis]) < 1e-6f)
            {
                if (low > 0 || high < 0)
                    return null;
                continue;
            }
            var (one, other) = (low / way[axis], high / way[axis]);
            (enter, leave) = (Math.Max(enter, Math.Min(one, other)), Math.Min(leave, Math.Max(one, other)));
        }
        return enter <= leave ? enter : null;
    }

    private sealed class Drawn(BlockModel model)
    {
        public BlockModel Model => model;
        public List<ModelBox> Boxes { get; } = model.Boxes;
        public Bounds Bounds { get; } = model.Bounds;
        public List<(Matrix4x4 ToBox, Vector3 Half)> Solids { get; } =
        [.. Find(new ModelGroup { Boxes = model.Boxes, Groups = model.Groups }, Matrix4x4.Identity)];

        private static IEnumerable<(Matrix4x4 ToBox, Vector3 Half)> Find(ModelGroup group, Matrix4x4 outer)
        {
            var place = group.ToMatrix() * outer;
            foreach (var box in group.Boxes)
                if (Matrix4x4.Invert(Matrix4x4.CreateTranslation(box.At + Vector3.UnitY * box.Size.Y / 2) * place, out var toBox))
                    yield return (toBox, box.Size / 2);
            foreach (var found in group.Groups.SelectMany(inner => Find(inner, place)))
                yield return found;
        }
    }
}

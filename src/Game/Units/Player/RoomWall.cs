using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a model that is a wall or a ceiling: one looks into the room from behind it, as into a doll's house. What hangs on it or stands
/// against it goes with it.
/// </summary>
public sealed class RoomWall : Component
{
    private const float Gap = 0.3f,
        Deepest = 2,
        Edge = 0.1f,
        Grazing = 1.2f,
        Beside = 4,
        Above = 1;

    private BlockModel[]? _things;

    /// <summary>The wall itself and all that is on it.</summary>
    public ReadOnlySpan<BlockModel> Things =>
        _things ??= [.. GameObject.Scene.Roots.SelectMany(static root => root.GetComponentsInChildren<BlockModel>()).Where(IsOnIt)];

    /// <summary>
    /// It is between the two, or so near their line that it would hide what goes on around that point. One that the eye slides along would
    /// fill half the picture.
    /// </summary>
    public bool Hides(Vector3 point, Vector3 eye)
    {
        var box = GetComponent<Collider>()!.Bounds;
        var axis = ThinSide(box);
        var side = point[axis] < box.Center[axis] ? -1 : 1;
        var face = box.Center[axis] + side * (box.Extents[axis] + Edge);
        var gap = (eye[axis] - face) * side;
        if (gap > Grazing)
            return false;
        var cut = gap > 0 ? eye : Vector3.Lerp(point, eye, Math.Clamp((point[axis] - face) / (point[axis] - eye[axis]), 0, 1));
        var reach = new Vector3(Beside, Above, Beside);
        reach[axis] = box.Size[axis] + Edge + Grazing;
        return new Bounds(box.Min - reach, box.Max + reach).Contains(cut);
    }

    private bool IsOnIt(BlockModel thing)
    {
        if (thing.GameObject == GameObject)
            return true;
        if (thing.GetComponent<RoomWall>() != null)
            return false;
        var box = GetComponent<Collider>()!.Bounds;
        var axis = ThinSide(box);
        var its = BoxOf(thing);
        return its.Size[axis] < Deepest && box.Grown(Gap).Overlaps(its);
    }

    private static Bounds BoxOf(BlockModel model)
    {
        var (world, half) = (model.Transform.ToWorldMatrix, model.Bounds.Extents);
        var extents =
            Vector3.Abs(Vector3.TransformNormal(half with { Y = 0, Z = 0 }, world))
            + Vector3.Abs(Vector3.TransformNormal(half with { X = 0, Z = 0 }, world))
            + Vector3.Abs(Vector3.TransformNormal(half with { X = 0, Y = 0 }, world));
        return Bounds.FromCenter(Vector3.Transform(model.Bounds.Center, world), extents);
    }

    private static int ThinSide(in Bounds box) =>
        box.Size.Y < Math.Min(box.Size.X, box.Size.Z) ? 1
        : box.Size.X < box.Size.Z ? 0
        : 2;
}

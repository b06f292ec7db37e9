using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>
/// Beside a model that is a wall or a ceiling: one looks into the room from behind it, as into a doll's house. What hangs on it or stands
/// against it goes with it.
/// </summary>
public sealed class RoomWall : Component
{
    // In blocks. What is so near the wall hangs on it, unless it reaches so far into the room that it stands there by itself
    private const float DistanceOfHanging = 0.3f,
        DepthOfHanging = 2;

    /// <summary>A point on the wall's face counts as before it.</summary>
    private const float Margin = 0.1f;

    // It also goes when the eye looks past its ends by so little: what is around the unit should be seen, too
    private const float DistanceBeside = 4,
        DistanceAbove = 1;

    private BlockModel[]? _things;

    /// <summary>The wall itself and all that is on it, also what only appears there later, such as behind a door.</summary>
    public ReadOnlySpan<BlockModel> Things =>
        _things ??= [.. GameObject.Scene.Roots.SelectMany(static root => root.GetComponentsInChildren<BlockModel>(true)).Where(IsOnIt)];

    /// <summary>Some wall carries it, or has it standing against it.</summary>
    public static bool HasOnIt(BlockModel thing) =>
        thing.GetComponent<RoomWall>() == null && Host.Current.Objects.FindAll<RoomWall>().Exists(wall => wall.IsOnIt(thing));

    /// <summary>Both are before the same face of it, as in a room: there it hides nothing, however near it is.</summary>
    public bool IsBeside(Vector3 point, Vector3 eye)
    {
        var (axis, side, face) = FaceTo(point);
        return (eye[axis] - face) * side > 0;
    }

    /// <summary>It is between the two, or so near their line that it would hide what goes on around that point.</summary>
    public bool Hides(Vector3 point, Vector3 eye)
    {
        if (IsBeside(point, eye))
            return false;
        var (axis, _, face) = FaceTo(point);
        var cut = Vector3.Lerp(point, eye, Math.Clamp((point[axis] - face) / (point[axis] - eye[axis]), 0, 1));
        var box = GetComponent<Collider>()!.Bounds;
        var reach = new Vector3(DistanceBeside, DistanceAbove, DistanceBeside);
        reach[axis] = box.Size[axis] + Margin;
        return new Bounds(box.Min - reach, box.Max + reach).Contains(cut);
    }

    private (int Axis, int Side, float Face) FaceTo(Vector3 point)
    {
        var box = GetComponent<Collider>()!.Bounds;
        var axis = ThinSide(box);
        var side = point[axis] < box.Center[axis] ? -1 : 1;
        return (axis, side, box.Center[axis] + side * (box.Extents[axis] + Margin));
    }

    private bool IsOnIt(BlockModel thing)
    {
        if (thing.GameObject == GameObject)
            return true;
        if (thing.GetComponent<RoomWall>() != null || thing.GetComponent<ModelFoot>() != null)
            return false;
        if (thing.Transform.Parent?.GameObject.GetComponentInParent<BlockModel>() is { } whole && IsOnIt(whole))
            return true; // such as a jar on a fireplace
        var box = GetComponent<Collider>()!.Bounds;
        var axis = ThinSide(box);
        var its = BoxOf(thing);
        return its.Size[axis] < DepthOfHanging && box.Grown(DistanceOfHanging).Overlaps(its);
    }

    /// <summary>Around the model in the world.</summary>
    internal static Bounds BoxOf(BlockModel model)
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

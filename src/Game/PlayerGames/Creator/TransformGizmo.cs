using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Moves, scales and turns a thing by handles around it. A click chooses the thing; the handles are as large on the screen however far
/// it is away.
/// </summary>
public sealed class TransformGizmo : Component
{
    /// <summary>
    /// How long a handle is, as a share of its distance, and how far beside it a click still takes it, as a share of its length.
    /// </summary>
    private const float Length = 0.16f,
        Grip = 0.14f;

    private const float SmallestScale = 0.1f;

    private readonly Vector3[] _ways = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ];
    private Drag? _drag;

    public Camera view = null!;

    /// <summary>The handles of each type, in the order of <see cref="TransformType"/>; each set has one for x, y and z.</summary>
    public GameObject[] handles = [];

    /// <summary>Whether a click chooses at all.</summary>
    public Func<bool> MaySelect { get; set; } = () => true;

    /// <summary>What a click there chooses; none leaves nothing chosen.</summary>
    public Func<Ray, GameObject?> Pick { get; set; } = _ => null;

    /// <summary>Hears of every thing that was let go of.</summary>
    public Action<GameObject> Done { get; set; } = _ => { };

    public TransformType type { get; set; }
    public GameObject? Selected
    {
        get => field.OrNull();
        private set;
    }
    public bool isDragging => _drag != null;

    private float Size => Vector3.Distance(view.Transform.Position, Transform.Position) * Length;

    public void Select(GameObject? thing) => (Selected, _drag) = (thing, null);

    protected override void OnCreate()
    {
        foreach (var model in GameObject.GetComponentsInChildren<BlockModel>(includeInactive: true))
            (model.CastsShadow, model.OwnMaterial.DepthTest, model.OwnMaterial.Order) = (false, DepthTest.Always, 1);
    }

    protected override void OnUpdate()
    {
        if (Selected == null)
            _drag = null;
        Place();
        var (input, ray) = (Host.Current.Input, view.ScreenToRay(Inputs.MousePosition));
        if (input.IsPressed(MouseButton.Left))
        {
            _drag = Grab(ray);
            if (_drag == null && MaySelect())
                Select(Pick(ray));
        }
        else if (_drag != null)
        {
            Follow(_drag, ray);
            if (input.IsHeld(MouseButton.Left))
                return;
            _drag = null;
            Done(Selected!);
        }
    }

    protected override void OnLateUpdate()
    {
        Place();
        for (var set = 0; set < handles.Length; set++)
        {
            handles[set].SetActive(Selected != null && set == (int)type);
            for (var way = 0; way < _ways.Length; way++)
                handles[set].Transform.Children[way].GameObject.SetActive(_drag == null || _drag.Way == way);
        }
    }

    private void Place()
    {
        if (Selected == null)
            return;
        Transform.Position = Selected.Transform.Position;
        Transform.Rotation = type == TransformType.Scale ? Selected.Transform.Rotation : Quaternion.Identity; // scales are the thing's own
        Transform.LocalScale = new Vector3(Size);
    }

    private GizmoAxis AxisOf(int way) => new(Transform.Position, Transform.TransformDirection(_ways[way]));

    /// <summary>Takes hold of the handle that the ray meets.</summary>
    private Drag? Grab(in Ray ray)
    {
        if (Selected == null)
            return null;
        var (best, grip) = ((Drag?)null, Size * Grip);
        for (var way = 0; way < _ways.Length; way++)
        {
            if (Hold(way, ray) is not { } held || held.Miss >= grip)
                continue;
            (best, grip) = (new Drag(way, AxisOf(way), held.Place, Selected.Transform.LocalScale, Selected.Transform.Rotation), held.Miss);
        }
        return best;
    }

    /// <summary>The place of a handle that the ray comes nearest to, and by how much it misses it.</summary>
    private (Vector3 Place, float Miss)? Hold(int way, in Ray ray)
    {
        var axis = AxisOf(way);
        if (type == TransformType.Rotate)
            return axis.Across(ray) is { } place ? (place, MathF.Abs(place.Length() - Size)) : null;
        if (axis.Along(ray) is not { } along)
            return null;
        var held = axis.Direction * Math.Clamp(along, 0, Size);
        return (axis.Direction * along, Vector3.Cross(axis.Origin + held - ray.Origin, ray.Direction).Length());
    }

    private void Follow(Drag drag, in Ray ray)
    {
        var thing = Selected!.Transform;
        if (type == TransformType.Rotate)
        {
            if (drag.Axis.Across(ray) is { } place)
                thing.Rotation = Quaternion.CreateFromAxisAngle(drag.Axis.Direction, drag.Axis.Angle(drag.Place, place)) * drag.Rotation;
            return;
        }
        if (drag.Axis.Along(ray) is not { } along)
            return;
        var way = along - Vector3.Dot(drag.Place, drag.Axis.Direction);
        if (type == TransformType.Move)
            thing.Position = drag.Axis.Origin + drag.Axis.Direction * way;
        else
            thing.LocalScale = Vector3.Max(drag.Scale * (Vector3.One + _ways[drag.Way] * way / Size), new Vector3(SmallestScale));
    }

    /// <summary>How things stood when a handle was taken hold of.</summary>
    private sealed record Drag(int Way, GizmoAxis Axis, Vector3 Place, Vector3 Scale, Quaternion Rotation);
}

public enum TransformType
{
    Move,
    Scale,
    Rotate,
}

using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

/// <summary>Where a character touched something during its last move.</summary>
[Flags]
public enum TouchedSides
{
    None = 0,
    Sides = 1,
    Above = 2,
    Below = 4,
}

/// <summary>Something that a character ran into.</summary>
/// <param name="Normal">Of the surface, out of the collider. On the rim of a block a character stands on its top.</param>
/// <param name="Direction">Where the character was going; straight down for the ground, nowhere for a move of no length.</param>
public readonly record struct ControllerHit(
    CharacterController Controller,
    Collider Collider,
    Vector3 Point,
    Vector3 Normal,
    Vector3 Direction
);

public interface IControllerListener
{
    /// <summary>Called at the end of a move, once for each collider and direction.</summary>
    void OnControllerHit(in ControllerHit hit);
}

/// <summary>
/// An upright capsule that walks: it slides along walls, climbs low steps and gentle slopes, and is in the way of others. It knows no
/// gravity and no speed of its own; its driver calls <see cref="Move"/>, downwards, too, as long as it should keep to the ground.
/// </summary>
public sealed class CharacterController : ConvexCollider
{
    private readonly CapsuleWalk _walk = new();

    public float Radius
    {
        get;
        set
        {
            field = value;
            OnReshaped();
        }
    } = 0.5f;

    /// <summary>From the soles to the crown, both round ends included.</summary>
    public float Height
    {
        get;
        set
        {
            field = value;
            OnReshaped();
        }
    } = 2;

    /// <summary>The highest step it takes without a jump.</summary>
    public float StepOffset { get; set; } = 0.3f;

    /// <summary>The steepest ground that it walks up, in degrees.</summary>
    public float SlopeLimit { get; set; } = 45;

    /// <summary>How far it goes aside by itself, at most, to get round what it runs into. At 0 it stays before it.</summary>
    public float SlipWidth { get; set; }

    /// <summary>How hard it pushes bodies in its way, in newtons.</summary>
    public float PushForce { get; set; } = 100;

    /// <summary>The way of the last move over the time of its frame.</summary>
    [RuntimeState]
    public Vector3 Velocity { get; private set; }

    [RuntimeState]
    public TouchedSides Touched { get; private set; }

    public bool IsGrounded => Touched.HasFlag(TouchedSides.Below);

    internal override bool IsMover => true;

    private protected override Convex Shape
    {
        get
        {
            var scale = Vector3.Abs(Transform.LossyScale);
            var radius = MathF.Abs(Radius) * MathF.Max(scale.X, scale.Z);
            var half = MathF.Max(0, MathF.Abs(Height) * scale.Y / 2 - radius);
            return Convex.Capsule(Transform.TransformPoint(Center), Vector3.UnitY * half, radius);
        }
    }

    /// <summary>
    /// Goes as far as it can and tells the <see cref="IControllerListener"/>s beside it what was in the way. A move of no length
    /// tells what it touches where it stands. Switched off, or for numbers that are none, it does nothing.
    /// </summary>
    public TouchedSides Move(Vector3 offset)
    {
        if (!IsActiveAndEnabled || !Directions.IsFinite(offset))
            return TouchedSides.None;
        var start = Transform.Position;
        Settle();
        var way = _walk.Go(this, MassShape, offset);
        if (way != default)
            Transform.Position = start + way;
        Touched = _walk.Touched;
        Velocity = Time.Delta > 0 ? way / Time.Delta : default;
        _walk.Tell();
        return Touched;
    }
}

/*
 * Builds a world-space capsule from its measures and the transform each time Shape is read, while
 * the setters only report that it was reshaped.
 */
using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

public enum Axis
{
    X,
    Y,
    Z,
}

/// <summary>A line with a thickness, along one axis of its object.</summary>
public sealed class CapsuleCollider : ConvexCollider
{
    public float Radius
    {
        get;
        set
        {
            field = value;
            OnReshaped();
        }
    } = 0.5f;

    /// <summary>From end to end, both round caps included.</summary>
    public float Height
    {
        get;
        set
        {
            field = value;
            OnReshaped();
        }
    } = 2;

    public Axis Direction
    {
        get;
        set
        {
            field = value;
            OnReshaped();
        }
    } = Axis.Y;

    private protected override Convex Shape
    {
        get
        {
            var scale = Vector3.Abs(Transform.LossyScale);
            // The cross-section stays round, so the larger scale across the axis counts: scale (1,
            // 2, 3) along Y gives length 2 and thickness 3.
            var (axis, length, thickness) = Direction switch
            {
                Axis.X => (Vector3.UnitX, scale.X, MathF.Max(scale.Y, scale.Z)),
                Axis.Y => (Vector3.UnitY, scale.Y, MathF.Max(scale.X, scale.Z)),
                _ => (Vector3.UnitZ, scale.Z, MathF.Max(scale.X, scale.Y)),
            };
            var radius = MathF.Abs(Radius) * thickness;
            // From the centre to the middle of a cap: height 2 and radius 0.5 unscaled give 0.5. A
            // height below twice the radius gives 0, a sphere.
            var half = MathF.Max(0, MathF.Abs(Height) * length / 2 - radius);
            return Convex.Capsule(Transform.TransformPoint(Center), Transform.TransformDirection(axis) * half, radius);
        }
    }
}

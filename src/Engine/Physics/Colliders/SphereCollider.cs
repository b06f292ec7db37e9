/*
 * Builds a world-space ball from Center, Radius and the object's scale whenever the base class
 * places it.
 */
using Hubbub.Engine.Physics.Geometry;

namespace Hubbub.Engine.Physics;

/// <summary>Stays round when its object is stretched: the longest side counts.</summary>
public sealed class SphereCollider : ConvexCollider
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

    private protected override Convex Shape
    {
        get
        {
            // Signs are dropped, so a mirrored object keeps a positive radius: scale (1, -3, 2)
            // with radius 0.5 gives 1.5.
            var scale = Vector3.Abs(Transform.LossyScale);
            return Convex.Sphere(Transform.TransformPoint(Center), MathF.Abs(Radius) * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
        }
    }
}

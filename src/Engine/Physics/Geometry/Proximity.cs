using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Hubbub.Engine.Physics.Geometry;

/// <summary>How two shapes stand to each other.</summary>
/// <param name="Gap">The room between their surfaces; below zero the depth of the overlap.</param>
/// <param name="Normal">Leads from the other shape to this one: the way out.</param>
/// <param name="Point">The place on the other shape's surface.</param>
internal readonly record struct Proximity(float Gap, Vector3 Normal, Vector3 Point)
{
    public static Proximity Of(in Convex shape, in Convex other)
    {
        var apart = (other.Center - shape.Center).ToJitter();
        var radii = shape.Radius + other.Radius;
        // The quick way works while the cores are apart, and round things always are.
        if (
            !NarrowPhase.Distance(
                shape,
                other,
                JQuaternion.Identity,
                apart,
                out var onShape,
                out var onOther,
                out var towards,
                out var distance
            )
            || distance < 1e-4f
        )
        {
            NarrowPhase.Collision(shape, other, JQuaternion.Identity, apart, out _, out onOther, out towards, out var depth);
            distance = -depth;
        }
        else if (onShape == onOther)
            onOther = apart; // the search begins with the centers, and names no places when nothing is nearer
        var normal = -towards.ToVector3();
        if (normal == default)
            normal = Vector3.UnitY;
        return new Proximity(distance - radii, normal, shape.Center + onOther.ToVector3() + normal * other.Radius);
    }

    /// <summary>
    /// Moves the shape until it touches the other. It steps forward by what the gap allows at the speed at which it closes, which
    /// cannot jump over anything. An overlap at the start counts as a touch at 0.
    /// </summary>
    /// <param name="fraction">The part of the motion that is free.</param>
    public static bool Sweep(in Convex shape, Vector3 motion, in Convex other, out float fraction, out Proximity touch)
    {
        const float touching = 2e-5f; // about what numbers can tell apart 200 blocks from the origin
        const int steps = 32;
        fraction = 0;
        touch = default;
        for (var i = 0; i < steps; i++)
        {
            touch = Of(shape.MovedBy(motion * fraction), other);
            if (touch.Gap <= touching)
                return true;
            var closing = -Vector3.Dot(motion, touch.Normal);
            if (closing <= 0)
                return false; // between convex shapes there is no way back
            fraction += touch.Gap / closing;
            if (fraction > 1)
                return false;
        }
        return true; // passes so narrowly that it still came no nearer than a hair
    }
}

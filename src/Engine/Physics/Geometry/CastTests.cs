/*
 * Answers exactly where a ray or a moving shape first meets one convex shape. A cast collects the
 * shapes near its way and calls Hits on each; the struct holds the cast's own data, so nothing is
 * shared between calls. SweepTest leaves the work to Proximity.Sweep, while RayTest picks a
 * formula by the kind of shape. Both expect a direction of length 1, since distances are measured
 * along it. After a false answer the out values mean nothing.
 */
namespace Hubbub.Engine.Physics.Geometry;

/// <summary>What a cast asks of every shape on its way.</summary>
internal interface ICastTest
{
    bool Hits(in Convex shape, out float distance, out Vector3 point, out Vector3 normal);
}

/// <summary>A convex shape that moves straight on. What it touches at the start it hits at distance 0.</summary>
internal readonly struct SweepTest(Convex moving, Vector3 direction, float length) : ICastTest
{
    public bool Hits(in Convex shape, out float distance, out Vector3 point, out Vector3 normal)
    {
        // The sweep works in fractions of the whole motion: 0.25 of a length of 8 is a distance of
        // 2.
        var hits = Proximity.Sweep(moving, direction * length, shape, out var fraction, out var touch);
        (distance, point, normal) = (fraction * length, touch.Point, touch.Normal);
        return hits;
    }
}

/// <summary>A line without thickness. Shapes that it begins in are not in its way.</summary>
internal readonly struct RayTest(Vector3 origin, Vector3 direction, float length) : ICastTest
{
    public bool Hits(in Convex shape, out float distance, out Vector3 point, out Vector3 normal)
    {
        var hits =
            shape.IsTriangle ? HitsTriangle(shape, out distance, out normal)
            : shape.IsRound ? HitsCapsule(shape, out distance, out normal)
            : HitsBox(shape, out distance, out normal);
        // On a miss the distance may be infinite and this point useless, which is why callers must
        // look at the result first.
        point = origin + direction * distance;
        return hits && distance <= length;
    }

    private bool HitsTriangle(in Convex shape, out float distance, out Vector3 normal)
    {
        distance = 0;
        normal = default;
        Vector3 along = shape.Y - shape.X,
            across = shape.Z - shape.X;
        // Solves for the crossing point as X + u * along + v * across; it lies in the triangle
        // while u and v are not negative and their sum is at most 1.
        var p = Vector3.Cross(direction, across);
        var volume = Vector3.Dot(along, p);
        // The line runs along the triangle's plane, or the triangle has no area, and dividing by
        // this would blow up.
        if (MathF.Abs(volume) < 1e-12f)
            return false;
        // Corners are stored relative to the centre, so both have to be taken off.
        var start = origin - shape.Center - shape.X;
        var u = Vector3.Dot(start, p) / volume;
        var q = Vector3.Cross(start, along);
        var v = Vector3.Dot(direction, q) / volume;
        const float seam = -1e-6f; // two triangles that share an edge leave no slit between them
        if (u < seam || v < seam || u + v > 1 - seam)
            return false;
        distance = Vector3.Dot(across, q) / volume;
        normal = shape.TriangleNormal;
        // Triangles are solid from both sides, so the normal is turned to face the ray's start.
        if (Vector3.Dot(normal, direction) > 0)
            normal = -normal;
        return distance >= 0;
    }

    private bool HitsBox(in Convex shape, out float distance, out Vector3 normal)
    {
        normal = default;
        float enter = float.NegativeInfinity,
            leave = float.PositiveInfinity;
        var start = origin - shape.Center;
        var hits = Slab(shape.X, direction, ref normal) && Slab(shape.Y, direction, ref normal) && Slab(shape.Z, direction, ref normal);
        distance = enter;
        // A negative entry means that the ray begins inside the box.
        return hits && enter >= 0;

        // Between the two planes of one axis: when the line comes in, and when it goes out.
        bool Slab(Vector3 axis, Vector3 direction, ref Vector3 normal)
        {
            // The axis is not of length 1, so at and speed both carry its length and the faces lie
            // at its square. With a half axis of (2, 0, 0), a start at x = -5 and direction +X:
            // size 4, at -10, speed 2, and near is (-4 + 10) / 2 = 3.
            var size = axis.LengthSquared();
            float at = Vector3.Dot(start, axis),
                speed = Vector3.Dot(direction, axis);
            // Parallel to both planes: the line is between them all the way or not at all.
            if (MathF.Abs(speed) < 1e-12f)
                return MathF.Abs(at) <= size;
            var near = (-MathF.CopySign(size, speed) - at) / speed;
            if (near > enter)
            {
                // The latest entry of the three axes is where the box is really entered, so its
                // face gives the normal.
                enter = near;
                normal = Directions.Unit(speed > 0 ? -axis : axis);
            }
            leave = MathF.Min(leave, (MathF.CopySign(size, speed) - at) / speed);
            return enter <= leave && leave >= 0;
        }
    }

    private bool HitsCapsule(in Convex shape, out float distance, out Vector3 normal)
    {
        normal = default;
        distance = float.PositiveInfinity;
        var start = origin - shape.Center;
        var half = shape.X.Length();
        var axis = Directions.Unit(shape.X);
        var nearest = Math.Clamp(Vector3.Dot(start, axis), -half, half) * axis;
        if ((start - nearest).LengthSquared() < shape.Radius * shape.Radius)
            return false;

        if (half > 0)
        {
            // The round side, seen along the axis; it only counts between the two ends.
            var flatStart = start - axis * Vector3.Dot(start, axis);
            // Shorter than 1 when the ray is slanted, but EntersCircle divides by its length, so
            // the result still counts along the ray itself.
            var flatDirection = direction - axis * Vector3.Dot(direction, axis);
            if (
                EntersCircle(flatStart, flatDirection, shape.Radius, out var side)
                && MathF.Abs(Vector3.Dot(start + direction * side, axis)) <= half
            )
                distance = side;
        }
        // The balls at both ends close the capsule; a sphere has a zero axis and is hit here
        // alone.
        if (EntersCircle(start - shape.X, direction, shape.Radius, out var end))
            distance = MathF.Min(distance, end);
        if (EntersCircle(start + shape.X, direction, shape.Radius, out end))
            distance = MathF.Min(distance, end);
        if (float.IsInfinity(distance))
            return false;

        var at = start + direction * distance;
        normal = Directions.Unit(at - Math.Clamp(Vector3.Dot(at, axis), -half, half) * axis);
        return true;
    }

    private static bool EntersCircle(Vector3 start, Vector3 direction, float radius, out float distance)
    {
        distance = 0;
        var a = direction.LengthSquared();
        if (a < 1e-12f)
            return false;
        var b = Vector3.Dot(start, direction);
        // The line's nearest point first: the textbook form loses all precision far away from a small circle.
        var miss = start - direction * (b / a);
        var inside = radius * radius - miss.LengthSquared();
        if (inside < 0)
            return false;
        // Start (-5, 0, 0), direction +X and radius 1 give b = -5, inside = 1 and a distance of 5
        // - 1 = 4.
        distance = -b / a - MathF.Sqrt(inside / a);
        return distance >= 0;
    }
}

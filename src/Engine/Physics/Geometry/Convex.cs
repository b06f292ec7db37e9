using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Hubbub.Engine.Physics.Geometry;

/// <summary>
/// Any solid that the world is made of, placed in the world: a point, a line, a box or a triangle, swollen by a radius.
/// So a sphere is a swollen point and a capsule a swollen line, and one algorithm serves them all. Distances between the cores
/// stay well above zero while round things touch, which keeps normals exact.
/// </summary>
internal readonly struct Convex : ISupportMappable
{
    /// <summary>Half axes of a point, line or box; the corners of a triangle. All seen from the centre.</summary>
    public readonly Vector3 X,
        Y,
        Z;
    public readonly Vector3 Center;
    public readonly float Radius;
    public readonly bool IsTriangle;

    private Convex(Vector3 center, Vector3 x, Vector3 y, Vector3 z, float radius, bool isTriangle = false) =>
        (Center, X, Y, Z, Radius, IsTriangle) = (center, x, y, z, radius, isTriangle);

    public static Convex Sphere(Vector3 center, float radius) => new(center, default, default, default, radius);

    public static Convex Capsule(Vector3 center, Vector3 halfAxis, float radius) => new(center, halfAxis, default, default, radius);

    public static Convex Box(Vector3 center, Vector3 x, Vector3 y, Vector3 z) => new(center, x, y, z, 0);

    public static Convex Box(in Bounds box)
    {
        var half = box.Extents;
        return Box(box.Center, new Vector3(half.X, 0, 0), new Vector3(0, half.Y, 0), new Vector3(0, 0, half.Z));
    }

    public static Convex Triangle(Vector3 a, Vector3 b, Vector3 c)
    {
        var center = (a + b + c) / 3;
        return new Convex(center, a - center, b - center, c - center, 0, isTriangle: true);
    }

    /// <summary>A sphere or a capsule.</summary>
    public bool IsRound => !IsTriangle && Y == default;

    public bool IsBall => IsRound && X == default;

    public Bounds Bounds
    {
        get
        {
            var swelling = new Vector3(Radius);
            if (IsTriangle)
                return new Bounds(
                    Center + Vector3.Min(X, Vector3.Min(Y, Z)) - swelling,
                    Center + Vector3.Max(X, Vector3.Max(Y, Z)) + swelling
                );
            return Bounds.FromCenter(Center, Vector3.Abs(X) + Vector3.Abs(Y) + Vector3.Abs(Z) + swelling);
        }
    }

    /// <summary>The side of a triangle that its corners run clockwise around.</summary>
    public Vector3 TriangleNormal => Directions.Unit(Vector3.Cross(Y - X, Z - X));

    /// <summary>
    /// The same part of a mesh seen from where its object is; boxes and triangles have no radius that could be stretched.
    /// </summary>
    public Convex In(in Matrix4x4 place) =>
        new(
            Vector3.Transform(Center, place),
            Vector3.TransformNormal(X, place),
            Vector3.TransformNormal(Y, place),
            Vector3.TransformNormal(Z, place),
            Radius,
            IsTriangle
        );

    public Convex MovedBy(Vector3 offset) => new(Center + offset, X, Y, Z, Radius, IsTriangle);

    public Convex WithRadius(float radius) => new(Center, X, Y, Z, radius, IsTriangle);

    /// <summary>The core's outermost point that way.</summary>
    public Vector3 Support(Vector3 direction)
    {
        if (!IsTriangle)
            return Towards(X, direction) + Towards(Y, direction) + Towards(Z, direction);
        float x = Vector3.Dot(X, direction),
            y = Vector3.Dot(Y, direction),
            z = Vector3.Dot(Z, direction);
        return x >= y && x >= z ? X
            : y >= z ? Y
            : Z;

        static Vector3 Towards(Vector3 axis, Vector3 direction) => Vector3.Dot(axis, direction) < 0 ? -axis : axis;
    }

    void ISupportMappable.SupportMap(in JVector direction, out JVector result) => result = Support(direction.ToVector3()).ToJitter();

    void ISupportMappable.GetCenter(out JVector point) => point = default;

    /// <summary>
    /// The face that <paramref name="point"/> lies on. On an edge it is the face that stands most against <paramref name="against"/>:
    /// feet on the rim of a block stand on its top. Round shapes have no faces and answer <paramref name="normal"/>.
    /// </summary>
    public Vector3 FaceAt(Vector3 point, Vector3 normal, Vector3 against)
    {
        const float onFace = 1e-3f;
        if (IsTriangle)
        {
            var face = TriangleNormal;
            var side = Vector3.Dot(face, normal);
            return MathF.Abs(side) < 1e-3f ? normal
                : side < 0 ? -face
                : face;
        }
        if (IsRound)
            return normal;

        var best = normal;
        var bestOpposition = float.NegativeInfinity;
        var local = point - Center;
        Consider(X);
        Consider(Y);
        Consider(Z);
        return best;

        void Consider(Vector3 axis)
        {
            var length = axis.Length();
            var unit = axis / length;
            var along = Vector3.Dot(local, unit);
            if (MathF.Abs(along) < length - onFace)
                return;
            if (along < 0)
                unit = -unit;
            var opposition = -Vector3.Dot(unit, against);
            if (opposition <= bestOpposition || Vector3.Dot(unit, normal) < 1e-3f)
                return;
            (best, bestOpposition) = (unit, opposition);
        }
    }
}

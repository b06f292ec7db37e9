using Hubbub.Engine.Physics.Geometry;
using Jitter2.LinearMath;

namespace Hubbub.Engine.Physics;

/// <summary>Adds up shapes of equal density to one weight.</summary>
internal struct MassSum
{
    private Vector3 _moment;
    private JSymmetricMatrix _aboutOrigin;

    public float Volume { get; private set; }
    public readonly Vector3 Center => Volume > 0 ? _moment / Volume : default;

    public void Add(in Convex shape)
    {
        var r = shape.Radius;
        var volume =
            8 * MathF.Abs(Vector3.Dot(shape.X, Vector3.Cross(shape.Y, shape.Z))) + MathF.PI * r * r * (2 * shape.X.Length() + r * 4 / 3);
        Volume += volume;
        _moment += shape.Center * volume;
        // A sphere's share for the swelling and a rod's for every axis: exact for spheres and boxes, close for capsules.
        _aboutOrigin +=
            JSymmetricMatrix.Identity * (volume * 0.4f * r * r)
            + (Rod(shape.X) + Rod(shape.Y) + Rod(shape.Z)) * (volume / 3)
            + Rod(shape.Center) * volume;
    }

    /// <summary>How hard it is to turn about its centre, seen from an object that is itself turned.</summary>
    public readonly JSymmetricMatrix Inertia(Quaternion rotation, float mass)
    {
        if (Volume <= 0)
            return JSymmetricMatrix.Identity * (0.1f * mass);
        var aboutCenter = (_aboutOrigin - Rod(Center) * Volume) * (mass / Volume);
        return JSymmetricMatrix.Transform(aboutCenter, JMatrix.CreateFromQuaternion(Quaternion.Inverse(rotation).ToJitter()));
    }

    private static JSymmetricMatrix Rod(Vector3 axis) =>
        JSymmetricMatrix.Identity * axis.LengthSquared() - JSymmetricMatrix.Outer(axis.ToJitter());
}

/*
 * Small vector helpers, and conversions between the engine's and Jitter's types that reinterpret
 * the same bytes.
 */
using System.Runtime.CompilerServices;
using Jitter2.LinearMath;

namespace Hubbub.Engine.Physics.Geometry;

internal static class Directions
{
    /// <summary>The vector with length 1; a vector too short to have a direction gives zero.</summary>
    public static Vector3 Unit(Vector3 vector)
    {
        var length = vector.Length();
        // Callers compare with default to notice a missing direction, instead of getting NaN.
        return length > 1e-10f ? vector / length : default;
    }

    public static Vector3 Flat(Vector3 vector) => vector with { Y = 0 };

    /// <summary>
    /// One NaN or infinity spoils the sum, so one check covers three; huge finite values that
    /// overflow it also fail.
    /// </summary>
    public static bool IsFinite(Vector3 vector) => float.IsFinite(vector.X + vector.Y + vector.Z);

    public static JVector ToJitter(this Vector3 vector) => Unsafe.BitCast<Vector3, JVector>(vector);

    public static Vector3 ToVector3(this JVector vector) => Unsafe.BitCast<JVector, Vector3>(vector);

    public static JQuaternion ToJitter(this Quaternion rotation) => Unsafe.BitCast<Quaternion, JQuaternion>(rotation);

    public static Quaternion ToQuaternion(this JQuaternion rotation) => Unsafe.BitCast<JQuaternion, Quaternion>(rotation);
}

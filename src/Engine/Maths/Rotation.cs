namespace Hubbub.Engine.Maths;

/// <summary>
/// Angles as the world counts them: left-handed, y up, z forward. A heading grows from +z towards +x.
/// Euler angles turn about z first, then x, then y.
/// </summary>
public static class Rotation
{
    private const float Degrees = 180 / MathF.PI;

    public static Quaternion FromEuler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y / Degrees, degrees.X / Degrees, degrees.Z / Degrees);

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>Angles in degrees from 0 up to 360.</summary>
    public static Vector3 ToEuler(Quaternion q)
    {
        q = Normalised(q);
        var sinPitch = 2 * (q.W * q.X - q.Y * q.Z);
        if (MathF.Abs(sinPitch) > 0.99999f) // looking straight up or down: heading and roll are one turn
        {
            var heading = 2 * MathF.Atan2(q.Y, q.W) * Degrees;
            return new Vector3(Wrap(MathF.CopySign(90, sinPitch)), Wrap(heading), 0);
        }
        return new Vector3(
            Wrap(MathF.Asin(sinPitch) * Degrees),
            Wrap(MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)) * Degrees),
            Wrap(MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z)) * Degrees)
        );
    }

    /// <summary>The rotation that turns +z to <paramref name="forward"/>; none for a zero vector.</summary>
    public static Quaternion LookAt(Vector3 forward) => LookAt(forward, Vector3.UnitY);

    public static Quaternion LookAt(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-10f)
            return Quaternion.Identity;
        forward = Vector3.Normalize(forward);
        var right = Vector3.Cross(up, forward);
        if (right.LengthSquared() < 1e-10f)
            right = Vector3.Cross(MathF.Abs(forward.Z) < 0.9f ? Vector3.UnitZ : Vector3.UnitX, forward);
        right = Vector3.Normalize(right);
        up = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(
            new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1)
        );
    }

    /// <summary>An all-zero quaternion, as records carry it, means no rotation.</summary>
    public static Quaternion Normalised(Quaternion rotation) =>
        rotation.LengthSquared() is var length && length is > 1e-12f and < float.PositiveInfinity
            ? Quaternion.Normalize(rotation)
            : Quaternion.Identity;

    /// <summary>Brings an angle into 0 up to 360.</summary>
    public static float Wrap(float degrees)
    {
        degrees %= 360;
        if (degrees < 0)
            degrees += 360;
        return degrees >= 360 ? 0 : degrees;
    }

    /// <summary>The shortest way from one angle to another, -180 to 180.</summary>
    public static float Difference(float from, float to) => Wrap(to - from + 180) - 180;
}

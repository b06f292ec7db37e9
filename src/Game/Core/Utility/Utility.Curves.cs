namespace Hubbub.Game.Core;

// Curves through four values, from the second (mu 0) to the third (mu 1); the outer ones say how it comes and goes.
public static partial class Utility
{
    public static float CubicInterpolation(float y0, float y1, float y2, float y3, float mu)
    {
        var a0 = y3 - y2 - y0 + y1;
        return Cubic(a0, y0 - y1 - a0, y2 - y0, y1, mu);
    }

    /// <summary>Catmull and Rom's: it runs smoothly into the next piece.</summary>
    public static float ScalarCubicInterpolate(float y0, float y1, float y2, float y3, float mu) =>
        Cubic(-0.5f * y0 + 1.5f * y1 - 1.5f * y2 + 0.5f * y3, y0 - 2.5f * y1 + 2 * y2 - 0.5f * y3, -0.5f * y0 + 0.5f * y2, y1, mu);

    public static Vector2 Vector2CubicInterpolate(Vector2 y0, Vector2 y1, Vector2 y2, Vector2 y3, float mu) =>
        new(ScalarCubicInterpolate(y0.X, y1.X, y2.X, y3.X, mu), ScalarCubicInterpolate(y0.Y, y1.Y, y2.Y, y3.Y, mu));

    public static Vector3 Vector3CubicInterpolate(Vector3 y0, Vector3 y1, Vector3 y2, Vector3 y3, float mu) =>
        new(
            ScalarCubicInterpolate(y0.X, y1.X, y2.X, y3.X, mu),
            ScalarCubicInterpolate(y0.Y, y1.Y, y2.Y, y3.Y, mu),
            ScalarCubicInterpolate(y0.Z, y1.Z, y2.Z, y3.Z, mu)
        );

    /// <summary>Straight from one point to another, slower in the middle.</summary>
    public static Vector3 CubicInterpolationWithTwoPoints(Vector3 p1, Vector3 p2, float mu) => p1 + (p2 - p1) * Cubic(2, -3, 2, 0, mu);

    /// <param name="tension">1 is tight, -1 is loose.</param>
    /// <param name="bias">Leans towards the first piece when it is above 0, else towards the last.</param>
    public static Vector3 HermiteInterpolate(Vector3 y0, Vector3 y1, Vector3 y2, Vector3 y3, float mu, float tension, float bias)
    {
        var (before, after) = ((1 + bias) * (1 - tension) / 2, (1 - bias) * (1 - tension) / 2);
        var m0 = (y1 - y0) * before + (y2 - y1) * after;
        var m1 = (y2 - y1) * before + (y3 - y2) * after;
        return Cubic(2, -3, 0, 1, mu) * y1 + Cubic(1, -2, 1, 0, mu) * m0 + Cubic(1, -1, 0, 0, mu) * m1 + Cubic(-2, 3, 0, 0, mu) * y2;
    }

    /// <summary>Turns a point about another one, in degrees, as seen on the screen.</summary>
    public static Vector3 RotateVector2D(Vector3 pt, Vector3 origin, float angle) =>
        origin + Vector3.Transform(pt - origin, Rotation.FromEuler(0, 0, angle));

    /// <summary>What a box covers, seen from the front.</summary>
    public static Rect ToRect(Bounds b) => new(b.Min.X, b.Min.Y, b.Size.X, b.Size.Y);

    public static Vector2 ToVector2(IReadOnlyList<float> lst) => new(lst[0], lst[1]);

    private static float Cubic(float a, float b, float c, float d, float mu) => ((a * mu + b) * mu + c) * mu + d;
}

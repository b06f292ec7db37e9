namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>The six planes that bound a view; their normals point inwards.</summary>
internal readonly record struct Frustum(Vector4 Left, Vector4 Right, Vector4 Bottom, Vector4 Top, Vector4 Near, Vector4 Far)
{
    public static Frustum Of(in Matrix4x4 toScreen)
    {
        var (m, w) = (toScreen, new Vector4(toScreen.M14, toScreen.M24, toScreen.M34, toScreen.M44));
        var (x, y, z) = (
            new Vector4(m.M11, m.M21, m.M31, m.M41),
            new Vector4(m.M12, m.M22, m.M32, m.M42),
            new Vector4(m.M13, m.M23, m.M33, m.M43)
        );
        return new Frustum(Plane(w + x), Plane(w - x), Plane(w + y), Plane(w - y), Plane(w + z), Plane(w - z));

        static Vector4 Plane(Vector4 plane) => plane / new Vector3(plane.X, plane.Y, plane.Z).Length();
    }

    /// <summary>True for every ball that is at least partly inside, and for a few near the corners that are not.</summary>
    public bool Touches(in Ball ball)
    {
        var (at, radius) = (new Vector4(ball.Center, 1), ball.Radius);
        return Vector4.Dot(Left, at) > -radius
            && Vector4.Dot(Right, at) > -radius
            && Vector4.Dot(Bottom, at) > -radius
            && Vector4.Dot(Top, at) > -radius
            && Vector4.Dot(Near, at) > -radius
            && Vector4.Dot(Far, at) > -radius;
    }
}

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>The space in which something may be seen.</summary>
internal readonly record struct Ball(Vector3 Center, float Radius)
{
    /// <summary>Around a box that stands in the world somehow.</summary>
    public static Ball Around(in Bounds local, in Matrix4x4 world) =>
        new(Vector3.Transform(local.Center, world), local.Extents.Length() * world.LargestScale());

    /// <summary>It comes so near to the line between both.</summary>
    public bool IsOnWay(Vector3 from, Vector3 to, float beside)
    {
        var way = to - from;
        var part = Math.Clamp(Vector3.Dot(Center - from, way) / way.LengthSquared(), 0, 1);
        return Vector3.Distance(from + way * part, Center) < Radius + beside;
    }
}

internal static class MatrixExtensions
{
    /// <summary>The scale of the axis that is stretched most.</summary>
    public static float LargestScale(this in Matrix4x4 matrix) =>
        MathF.Sqrt(
            Math.Max(
                new Vector3(matrix.M11, matrix.M12, matrix.M13).LengthSquared(),
                Math.Max(
                    new Vector3(matrix.M21, matrix.M22, matrix.M23).LengthSquared(),
                    new Vector3(matrix.M31, matrix.M32, matrix.M33).LengthSquared()
                )
            )
        );
}

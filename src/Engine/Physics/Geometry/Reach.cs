namespace Hubbub.Engine.Physics.Geometry;

/// <summary>The room that a box passes through while it moves straight on: what a search through a tree has to look at.</summary>
internal readonly struct Reach
{
    private readonly Vector3 _start,
        _extents,
        _motion;
    private readonly Bounds _whole;
    private readonly bool _isLong;

    public Reach(in Bounds start, Vector3 motion = default)
    {
        (_start, _extents, _motion) = (start.Center, start.Extents, motion);
        _whole = start.Union(new Bounds(start.Min + motion, start.Max + motion));
        // A short way fills most of the box around it; only for a long one a closer look pays.
        _isLong = motion.LengthSquared() > 4 * _extents.LengthSquared();
    }

    /// <summary>The same room in another space, grown to whatever box holds it there.</summary>
    public Reach In(in Matrix4x4 space)
    {
        var center = Vector3.Transform(_start, space);
        var extents =
            Vector3.Abs(new Vector3(space.M11, space.M12, space.M13)) * _extents.X
            + Vector3.Abs(new Vector3(space.M21, space.M22, space.M23)) * _extents.Y
            + Vector3.Abs(new Vector3(space.M31, space.M32, space.M33)) * _extents.Z;
        return new Reach(Bounds.FromCenter(center, extents), Vector3.TransformNormal(_motion, space));
    }

    public bool Touches(in Bounds box) => _whole.Overlaps(box) && (!_isLong || Passes(box));

    private bool Passes(in Bounds box)
    {
        var extents = box.Extents + _extents;
        var start = _start - box.Center;
        return Vector3.LessThanOrEqualAll(Vector3.Abs(start + _motion / 2), extents + Vector3.Abs(_motion) / 2)
            && IsBetween(start.X, _motion.X, extents.X, start.Y, _motion.Y, extents.Y)
            && IsBetween(start.Y, _motion.Y, extents.Y, start.Z, _motion.Z, extents.Z)
            && IsBetween(start.Z, _motion.Z, extents.Z, start.X, _motion.X, extents.X);

        // Seen along one axis, a box and a line are apart when the line runs by beyond the farthest corner.
        static bool IsBetween(float x, float dx, float width, float y, float dy, float height) =>
            MathF.Abs(x * dy - y * dx) <= width * MathF.Abs(dy) + height * MathF.Abs(dx);
    }
}

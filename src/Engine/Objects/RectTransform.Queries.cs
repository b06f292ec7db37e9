namespace Hubbub.Engine.Objects;

// Between the screen and the rectangle's own space.
public sealed partial class RectTransform
{
    /// <summary>The point of this rectangle's space that lies at a pixel of the screen; false when it is flattened and has none.</summary>
    public bool TryFromScreen(Vector2 pixel, out Vector2 local)
    {
        // Only the two axes of the screen count: a rectangle may be scaled to nothing along z.
        var m = ToWorldMatrix;
        var size = m.M11 * m.M22 - m.M12 * m.M21;
        var offset = pixel - new Vector2(m.M41, m.M42);
        local =
            MathF.Abs(size) < 1e-12f
                ? default
                : new Vector2(offset.X * m.M22 - offset.Y * m.M21, offset.Y * m.M11 - offset.X * m.M12) / size;
        return MathF.Abs(size) >= 1e-12f;
    }

    public Vector2 ToScreen(Vector2 local) => new(Vector2.Transform(local, ToWorldMatrix).X, Vector2.Transform(local, ToWorldMatrix).Y);

    public bool ContainsScreenPoint(Vector2 pixel) => TryFromScreen(pixel, out var local) && Rect.Contains(local);

    /// <summary>What this rectangle and everything active below it cover, in the space of <paramref name="other"/>.</summary>
    public Rect BoundsIn(RectTransform other)
    {
        var bounds = default(Rect?);
        Add(this);
        return bounds!.Value;

        void Add(RectTransform part)
        {
            var rect = part.Rect;
            ReadOnlySpan<Vector2> corners = [rect.Min, rect.Max, new(rect.X, rect.Max.Y), new(rect.Max.X, rect.Y)];
            foreach (var corner in corners)
            {
                var point = other.InverseTransformPoint(part.TransformPoint(new Vector3(corner, 0)));
                var spot = new Rect(point.X, point.Y, 0, 0);
                bounds = bounds?.Union(spot) ?? spot;
            }
            foreach (var child in part.Children)
                if (child is RectTransform { GameObject: { ActiveSelf: true, IsAlive: true } } rectangle)
                    Add(rectangle);
        }
    }

    /// <summary>From the upper left corner, with y down, as painting and text count.</summary>
    internal Vector2 FromTopLeft(Vector2 local) => new(local.X - Rect.X, Rect.Y + Rect.Height - local.Y);
}

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>A part of a picture that has to be drawn. The whole reaches from -1 to 1 on both axes.</summary>
internal readonly record struct Region(Vector2 Min, Vector2 Max)
{
    /// <summary>For soft edges of shadows and for lines around things.</summary>
    private const float Margin = 0.1f;

    public static Region Whole => new(-Vector2.One, Vector2.One);
    public static Region Nothing => new(new Vector2(float.MaxValue), new Vector2(float.MinValue));

    public bool IsNothing => Min.X >= Max.X || Min.Y >= Max.Y;

    /// <summary>Where a view shows something of that size, also beyond its edges; everywhere when it reaches behind the eye.</summary>
    public static Region Of(in Ball ball, in Matrix4x4 toView)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        var reach = ball.Radius + Margin;
        for (var corner = 0; corner < 8; corner++)
        {
            var signs = new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);
            var seen = Vector4.Transform(new Vector4(ball.Center + signs * reach, 1), toView);
            if (seen.W < 0.05f)
                return Whole;
            var place = new Vector2(seen.X, seen.Y) / seen.W;
            (min, max) = (Vector2.Min(min, place), Vector2.Max(max, place));
        }
        return new Region(min, max);
    }

    /// <summary>Both, and what lies between them.</summary>
    public Region And(in Region other) => new(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));

    /// <summary>What of it is inside the picture.</summary>
    public Region Clip()
    {
        var clipped = new Region(Vector2.Max(Min, -Vector2.One), Vector2.Min(Max, Vector2.One));
        return clipped.IsNothing ? Nothing : clipped;
    }

    /// <summary>Narrows a view to this part.</summary>
    public Matrix4x4 Of(in Matrix4x4 toView)
    {
        var size = Max - Min;
        var narrow = Matrix4x4.Identity;
        (narrow.M11, narrow.M22) = (2 / size.X, 2 / size.Y);
        (narrow.M41, narrow.M42) = (-(Min.X + Max.X) / size.X, -(Min.Y + Max.Y) / size.Y);
        return toView * narrow;
    }

    /// <summary>The same and a little more, so that it ends between pixels.</summary>
    public Region ToPixels(Vector2 pixels)
    {
        var low = Vector2.Max(Floor((Min + Vector2.One) / 2 * pixels) - Vector2.One, Vector2.Zero);
        var high = Vector2.Min(Floor((Max + Vector2.One) / 2 * pixels) + Vector2.One * 2, pixels);
        return new Region(low / pixels * 2 - Vector2.One, high / pixels * 2 - Vector2.One);

        static Vector2 Floor(Vector2 value) => new(MathF.Floor(value.X), MathF.Floor(value.Y));
    }

    /// <summary>Its pixels, when the whole is that area.</summary>
    public (int X, int Y, uint Width, uint Height) In(in Rect area)
    {
        var (low, high) = (area.Min + (Min + Vector2.One) / 2 * area.Size, area.Min + (Max + Vector2.One) / 2 * area.Size);
        var (x, y) = ((int)MathF.Round(low.X), (int)MathF.Round(low.Y));
        return (x, y, (uint)((int)MathF.Round(high.X) - x), (uint)((int)MathF.Round(high.Y) - y));
    }
}

using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>The way from a rectangle's own space to the pixels of a picture whose first row is the top one.</summary>
internal readonly record struct Projection(float Left, float Top, float Scale)
{
    /// <summary>The whole screen: world positions are its pixels, with y up.</summary>
    public static Projection Screen(Size size) => new(0, size.Height, 1);

    /// <summary>From 0, 0 in the rectangle's upper left corner, with y down.</summary>
    public SKMatrix Of(RectTransform rectangle)
    {
        var m = rectangle.ToWorldMatrix;
        var rect = rectangle.Rect;
        var (left, top) = (rect.X, rect.Y + rect.Height);
        return new SKMatrix(
            Scale * m.M11,
            -Scale * m.M21,
            Scale * (m.M41 + m.M11 * left + m.M21 * top - Left),
            -Scale * m.M12,
            Scale * m.M22,
            Scale * (Top - m.M42 - m.M12 * left - m.M22 * top),
            0,
            0,
            1
        );
    }

    /// <summary>The point that the rectangle grows and turns about.</summary>
    public SKPoint PivotOf(RectTransform rectangle)
    {
        var m = rectangle.ToWorldMatrix;
        return new SKPoint(Scale * (m.M41 - Left), Scale * (Top - m.M42));
    }

    /// <summary>The pixels that the rectangle touches, with a margin around it, also when it is painted up to half a pixel aside.</summary>
    public SKRectI AreaOf(RectTransform rectangle, in Edges margin)
    {
        var size = rectangle.Size;
        var area = Of(rectangle).MapRect(new SKRect(-margin.Left, -margin.Top, size.X + margin.Right, size.Y + margin.Bottom));
        area.Inflate(0.5f, 0.5f);
        return SKRectI.Create(
            (int)MathF.Floor(area.Left),
            (int)MathF.Floor(area.Top),
            (int)(MathF.Ceiling(area.Right) - MathF.Floor(area.Left)),
            (int)(MathF.Ceiling(area.Bottom) - MathF.Floor(area.Top))
        );
    }
}

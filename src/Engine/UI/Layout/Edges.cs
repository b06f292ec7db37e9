using System.Globalization;

namespace Hubbub.Engine.UI;

/// <summary>A distance for each side. Written as one number for all, two for the sides and for above and below, or four: left, top, right, bottom.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all) : this(all, all, all, all) { }
    public Edges(float sides, float aboveAndBelow) : this(sides, aboveAndBelow, sides, aboveAndBelow) { }

    public float Horizontal => Left + Right;
    public float Vertical => Top + Bottom;

    public static implicit operator Edges(float all) => new(all);

    public static Edges Parse(string text) => Numbers.Read(text) switch
    {
        [var all] => new Edges(all),
        [var sides, var aboveAndBelow] => new Edges(sides, aboveAndBelow),
        [var left, var top, var right, var bottom] => new Edges(left, top, right, bottom),
        _ => throw new FormatException($"'{text}' should be one, two or four numbers"),
    };
}

/// <summary>The radii of a plate's corners. Written as one number, or four clockwise from the upper left.</summary>
public readonly record struct Corners(float TopLeft, float TopRight, float BottomRight, float BottomLeft)
{
    public Corners(float all) : this(all, all, all, all) { }

    public static implicit operator Corners(float all) => new(all);

    public static Corners operator +(Corners corners, float more) => new(
        Grow(corners.TopLeft, more), Grow(corners.TopRight, more), Grow(corners.BottomRight, more), Grow(corners.BottomLeft, more));

    public static Corners Parse(string text) => Numbers.Read(text) switch
    {
        [var all] => new Corners(all),
        [var topLeft, var topRight, var bottomRight, var bottomLeft] => new Corners(topLeft, topRight, bottomRight, bottomLeft),
        _ => throw new FormatException($"'{text}' should be one or four numbers"),
    };

    // A sharp corner stays one, whatever lies around it.
    private static float Grow(float radius, float more) => radius == 0 ? 0 : Math.Max(0, radius + more);
}

internal static class Numbers
{
    public static float[] Read(string text)
    {
        var parts = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        return Array.ConvertAll(parts, part =>
        {
            var isShare = part.EndsWith('%');
            if (!float.TryParse(part.AsSpan(0, part.Length - (isShare ? 1 : 0)), CultureInfo.InvariantCulture, out var number) || !float.IsFinite(number))
                throw new FormatException($"'{part}' is no number");
            return isShare ? number / 100 : number;
        });
    }
}

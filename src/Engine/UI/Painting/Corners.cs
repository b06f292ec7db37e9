namespace Hubbub.Engine.UI;

/// <summary>The radii of a plate's corners. Written as one number, or four clockwise from the upper left.</summary>
public readonly record struct Corners(float TopLeft, float TopRight, float BottomRight, float BottomLeft)
{
    public Corners(float all)
        : this(all, all, all, all) { }

    public static implicit operator Corners(float all) => new(all);

    /// <summary>The corners of a line that far outside; inside when it is less than 0.</summary>
    public static Corners operator +(Corners corners, float distance) =>
        new(
            Move(corners.TopLeft, distance),
            Move(corners.TopRight, distance),
            Move(corners.BottomRight, distance),
            Move(corners.BottomLeft, distance)
        );

    public static Corners operator *(Corners corners, float scale) =>
        new(corners.TopLeft * scale, corners.TopRight * scale, corners.BottomRight * scale, corners.BottomLeft * scale);

    internal bool AreAlike => TopLeft == TopRight && TopRight == BottomRight && BottomRight == BottomLeft;

    internal static Corners From(float[] numbers) =>
        numbers.Length == 1 ? new Corners(numbers[0]) : new Corners(numbers[0], numbers[1], numbers[2], numbers[3]);

    // A sharp corner stays one, whatever lies around it.
    private static float Move(float radius, float distance) => radius == 0 ? 0 : Math.Max(0, radius + distance);
}

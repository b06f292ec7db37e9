namespace Hubbub.Engine.UI;

/// <summary>
/// A distance for each side. Written as one number for all, two for the sides and for above and below, or four: left, top, right, bottom.
/// </summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all)
        : this(all, all, all, all) { }

    public Edges(float sides, float aboveAndBelow)
        : this(sides, aboveAndBelow, sides, aboveAndBelow) { }

    public float Horizontal => Left + Right;
    public float Vertical => Top + Bottom;

    public static implicit operator Edges(float all) => new(all);

    internal static Edges From(float[] numbers) =>
        numbers switch
        {
            [var all] => new Edges(all),
            [var sides, var aboveAndBelow] => new Edges(sides, aboveAndBelow),
            _ => new Edges(numbers[0], numbers[1], numbers[2], numbers[3]),
        };
}

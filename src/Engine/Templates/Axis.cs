namespace Hubbub.Engine.Templates;

/// <summary>One axis of a rectangle: the part of its parent that it hangs on, 0 to 1.</summary>
internal readonly record struct Axis(float Min, float Max)
{
    public static readonly Axis Start = new(0, 0),
        Centre = new(0.5f, 0.5f),
        End = new(1, 1),
        Full = new(0, 1);

    public float Middle => (Min + Max) / 2;

    /// <summary>The anchored position and size delta that leave these margins, whatever the pivot.</summary>
    public (float At, float Size) Place(float size, float pivot, float near, float far)
    {
        if (Min == Max)
            return (near * (1 - Min) - far * Min + size * (pivot - Min), size);
        var delta = -near - far;
        return (near + delta * pivot, delta);
    }

    /// <summary>Both axes from words such as "top-left", "bottom-stretch" and "center".</summary>
    public static bool TryParse(string text, out Axis x, out Axis y)
    {
        Axis? horizontal = null,
            vertical = null,
            rest = null;
        var isValid = true;
        foreach (var word in text.Split('-'))
            switch (word)
            {
                case "left" when horizontal == null:
                    horizontal = Start;
                    break;
                case "right" when horizontal == null:
                    horizontal = End;
                    break;
                case "bottom" when vertical == null:
                    vertical = Start;
                    break;
                case "top" when vertical == null:
                    vertical = End;
                    break;
                case "center" when rest == null:
                    rest = Centre;
                    break;
                case "stretch" when rest == null:
                    rest = Full;
                    break;
                default:
                    isValid = false;
                    break;
            }
        x = horizontal ?? rest ?? Centre;
        y = vertical ?? rest ?? Centre;
        return isValid;
    }
}

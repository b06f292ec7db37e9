namespace Hubbub.Engine.UI;

/// <summary>Where something lies in its box.</summary>
public enum Align
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,
}

public enum TextOverflow
{
    /// <summary>First becomes up to a fifth smaller, a number up to a half, then ends with an ellipsis.</summary>
    Shrink,

    /// <summary>Ends with an ellipsis.</summary>
    Cut,

    /// <summary>Runs over the edge.</summary>
    Spill,
}

internal static class AlignShares
{
    /// <summary>0 for left, 1 for right.</summary>
    public static float X(this Align align) => (int)align % 3 / 2f;

    /// <summary>0 for top, 1 for bottom.</summary>
    public static float Y(this Align align) => (int)align / 3 / 2f;
}

namespace Hubbub.Engine.UI;

/// <summary>
/// What text and icons take from the panel they stand on, unless they have their own: a button turns its label grey by changing its ink.
/// </summary>
internal static class InheritedInk
{
    public static Color InkAt(RectTransform at)
    {
        Canvas? canvas = null;
        for (var above = at.Parent as RectTransform; above != null; above = above.Parent as RectTransform)
        {
            if (above.Graphic is Panel { ShownInk: { } ink })
                return ink;
            canvas = above.Canvas ?? canvas;
        }
        return (canvas ?? Default)?.Ink ?? Color.White;
    }

    public static Color AccentAt(RectTransform at)
    {
        Canvas? canvas = null;
        for (var above = at.Parent as RectTransform; above != null; above = above.Parent as RectTransform)
        {
            if (above.Graphic is Panel { ShownAccent: { } accent })
                return accent;
            canvas = above.Canvas ?? canvas;
        }
        return (canvas ?? Default)?.Accent ?? Color.White;
    }

    /// <summary>The colour behind, in which icons have their holes.</summary>
    public static Color GroundAt(RectTransform at)
    {
        for (var above = at.Parent as RectTransform; above != null; above = above.Parent as RectTransform)
            if (above.Graphic is Panel { ShownColor.A: > 0.5f } panel)
                return panel.ShownColor;
        return Color.Black;
    }

    public static float TextSizeAt(RectTransform at)
    {
        Canvas? canvas = null;
        for (var above = at.Parent as RectTransform; above != null; above = above.Parent as RectTransform)
        {
            if (above.Graphic is Panel { TextSize: { } size })
                return size;
            canvas = above.Canvas ?? canvas;
        }
        return (canvas ?? Default)?.TextSize ?? 30;
    }

    /// <summary>For labels of the world, which stand in no canvas.</summary>
    private static Canvas? Default => Host.Current.Interface.Canvases is [var first, ..] ? first : null;

    public static float IconSizeAt(RectTransform at)
    {
        for (var above = at.Parent as RectTransform; above != null; above = above.Parent as RectTransform)
            if (above.Graphic is Panel panel && (panel.IconSize ?? panel.TextSize * 1.25f) is { } size)
                return size;
        return TextSizeAt(at) * 1.25f;
    }
}

using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>
/// Gives its rectangle a place for each shape of the screen. Landscape and portrait have the attributes that begin with "tall." for that;
/// this one also tells wide screens from narrow ones. Where it has no place for a shape, the rectangle stays as it is.
/// </summary>
public sealed class SuperLayoutElement : Fitter
{
    /// <summary>Below this share of width to height a screen is narrow, and so is every portrait one.</summary>
    private const float NARROW_RATIO = 5f / 3;

    public SuperLayoutControl? landscapeData,
        portraitData;

    /// <summary>The places on narrow screens.</summary>
    public SuperLayoutControl? landscapeData2,
        portraitData2;

    /// <summary>Chooses the second pair by the screen instead of by <see cref="index"/>.</summary>
    public bool supportNarrowRatio;

    /// <summary>1 takes the second pair.</summary>
    public int index;

    public static Vector2 size => new(Host.Current.Display.Size.Width, Host.Current.Display.Size.Height);
    public static float ratio => size.X / size.Y;
    public static bool landscape => size.X > size.Y;

    protected override void Fit(RectTransform rectangle)
    {
        if (supportNarrowRatio)
            index = ratio < NARROW_RATIO ? 1 : 0;
        var (wide, tall) = index == 1 ? (landscapeData2, portraitData2) : (landscapeData, portraitData);
        (landscape ? wide : tall)?.Place(rectangle);
    }
}

/// <summary>Where a rectangle lies in its parent.</summary>
[TemplateData]
public sealed class SuperLayoutControl
{
    public SuperLayoutControl() { }

    /// <summary>The place that a rectangle has now.</summary>
    public SuperLayoutControl(RectTransform rectangle)
    {
        (anchorMin, anchorMax, pivot) = (rectangle.AnchorMin, rectangle.AnchorMax, rectangle.Pivot);
        (sizeDelta, anchoredPosition) = (rectangle.SizeDelta, rectangle.AnchoredPosition);
        (rotation, localScale) = (rectangle.LocalEuler, rectangle.LocalScale);
    }

    public Vector2 anchorMin { get; set; }
    public Vector2 anchorMax { get; set; }
    public Vector2 pivot { get; set; }
    public Vector2 sizeDelta { get; set; }
    public Vector2 anchoredPosition { get; set; }

    /// <summary>In degrees.</summary>
    public Vector3 rotation { get; set; }

    public Vector3 localScale { get; set; } = Vector3.One;

    internal void Place(RectTransform rectangle)
    {
        (rectangle.AnchorMin, rectangle.AnchorMax, rectangle.Pivot) = (anchorMin, anchorMax, pivot);
        (rectangle.SizeDelta, rectangle.AnchoredPosition) = (sizeDelta, anchoredPosition);
        (rectangle.LocalEuler, rectangle.LocalScale) = (rotation, localScale);
    }
}

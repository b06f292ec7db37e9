using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>
/// On a part of the interface that lies over the world: the world's labels do not slide under it. They stop at its side, and only what is
/// itself behind it loses its label.
/// </summary>
[Rectangle]
public sealed class LabelFence : Component
{
    private RectTransform Rectangle => (RectTransform)Transform;

    /// <summary>What of it shows, in pixels from the top left.</summary>
    internal SKRect AreaOn(float screenHeight)
    {
        var area = ScreenRectOf(Rectangle, screenHeight);
        return Rectangle.Parent is RectTransform parent && !area.IsEmpty
            ? SKRect.Intersect(area, ScreenRectOf(parent, screenHeight))
            : area;
    }

    protected internal override void OnEnable() => Host.Current.Interface.Add(this);

    protected internal override void OnDisable() => Host.Current.Interface.Remove(this);

    private static SKRect ScreenRectOf(RectTransform rectangle, float screenHeight)
    {
        var (min, max) = (rectangle.ToScreen(rectangle.Rect.Min), rectangle.ToScreen(rectangle.Rect.Max));
        return new SKRect(min.X, screenHeight - max.Y, max.X, screenHeight - min.Y);
    }
}

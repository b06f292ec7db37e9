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

    /// <summary>How far something hangs out below it, such as the keys of its buttons.</summary>
    public float Overhang { get; set; }

    /// <summary>What of it shows, in pixels from the top left.</summary>
    internal SKRect AreaOn(float screenHeight)
    {
        var area = ScreenRectOf(Rectangle, screenHeight);
        // One without extent only says where it is
        if (Rectangle.Parent is RectTransform { Rect.Size: { X: > 0, Y: > 0 } } parent && !area.IsEmpty)
            area = SKRect.Intersect(area, ScreenRectOf(parent, screenHeight));
        if (Overhang > 0 && !area.IsEmpty)
            area.Bottom += Overhang * area.Height / Rectangle.Rect.Size.Y;
        return area;
    }

    protected internal override void OnEnable() => Host.Current.Interface.Add(this);

    protected internal override void OnDisable() => Host.Current.Interface.Remove(this);

    private static SKRect ScreenRectOf(RectTransform rectangle, float screenHeight)
    {
        var (min, max) = (rectangle.ToScreen(rectangle.Rect.Min), rectangle.ToScreen(rectangle.Rect.Max));
        return new SKRect(min.X, screenHeight - max.Y, max.X, screenHeight - min.Y);
    }
}

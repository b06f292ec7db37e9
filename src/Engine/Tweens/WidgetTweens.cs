using Hubbub.Engine.UI;

namespace Hubbub.Engine.Tweens;

public static class WidgetTweens
{
    /// <summary>Fades a part of the interface as one.</summary>
    public static Tween TweenAlpha(this CanvasGroup group, float to, float seconds) =>
        Tween.Start(group, static g => g.Alpha, static (g, value) => g.Alpha = value, to, seconds);

    public static Tween TweenAlpha(this Graphic graphic, float to, float seconds) =>
        Tween.Start(graphic, static g => g.Alpha, static (g, value) => g.Alpha = value, to, seconds);

    public static Tween TweenColor(this Graphic graphic, Color to, float seconds) =>
        Tween.Start(graphic, static g => g.ShownColor, static (g, value) => g.Color = value, to, seconds);

    /// <summary>Moves a bar or a slider; everybody hears of each step.</summary>
    public static Tween TweenValue(this Bar bar, float to, float seconds) =>
        Tween.Start(bar, static b => b.Value, static (b, value) => b.Value = value, to, seconds);

    /// <summary>Fills or empties a picture.</summary>
    public static Tween TweenAmount(this PictureGraphic picture, float to, float seconds) =>
        Tween.Start(picture, static p => p.Amount, static (p, value) => p.Amount = value, to, seconds);

    /// <summary>Lets the dark part of a cool-down run on.</summary>
    public static Tween TweenAmount(this Sweep sweep, float to, float seconds) =>
        Tween.Start(sweep, static s => s.Amount, static (s, value) => s.Amount = value, to, seconds);
}

using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Shrinks its object as a whole on screens that are less long than 16 to 9.</summary>
public sealed class AutoSizeLayout : Fitter
{
    private const float BASE_WIDTH = 1920,
        BASE_HEIGHT = 1080;

    public bool activeLandscape = true,
        activePortrait;

    /// <summary>So much of the long side never shrinks, as it belongs to others.</summary>
    public float exceptSize;

    protected override void Fit(RectTransform rectangle)
    {
        var screen = SuperLayoutElement.size;
        var longer = Math.Max(screen.X, screen.Y);
        var shorter = Math.Min(screen.X, screen.Y);
        if (shorter <= 0)
            return; // minimised
        var isActive = SuperLayoutElement.landscape ? activeLandscape : activePortrait;
        var isLong = (int)(longer / shorter * 100) > 176; // about 16:9 or longer
        var scale =
            !isActive || isLong || exceptSize >= BASE_WIDTH
                ? 1
                : Math.Max(0, BASE_HEIGHT * longer / shorter - exceptSize) / (BASE_WIDTH - exceptSize);
        rectangle.LocalScale = new Vector3(scale, scale, 1);
    }
}

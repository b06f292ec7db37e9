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
        var (longer, shorter) = (
            Math.Max(SuperLayoutElement.size.X, SuperLayoutElement.size.Y),
            Math.Min(SuperLayoutElement.size.X, SuperLayoutElement.size.Y)
        );
        if (shorter <= 0)
            return; // minimised
        var isActive = SuperLayoutElement.landscape ? activeLandscape : activePortrait;
        var isLong = longer / shorter >= BASE_WIDTH / BASE_HEIGHT - 0.01f; // a pixel more or less is nobody's fault
        var scale =
            !isActive || isLong || exceptSize >= BASE_WIDTH
                ? 1
                : Math.Max(0, BASE_HEIGHT * longer / shorter - exceptSize) / (BASE_WIDTH - exceptSize);
        rectangle.LocalScale = new Vector3(scale, scale, 1);
    }
}

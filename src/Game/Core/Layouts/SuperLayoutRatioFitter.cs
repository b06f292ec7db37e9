using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>
/// Fills its parent, but is never narrower than its ratio: on such a screen it keeps the ratio and shrinks as a whole, so that what was
/// laid out for a wide screen still fits side by side.
/// </summary>
public sealed class SuperLayoutRatioFitter : Fitter
{
    public float _hAspectRatio = 16f / 9;

    protected override void Fit(RectTransform rectangle)
    {
        if (rectangle.Parent is not RectTransform { Size: var room } || room.Y <= 0)
            return;
        rectangle.Stretch();
        var width = room.Y * _hAspectRatio;
        var isNarrow = room.X > room.Y && room.X < width;
        if (isNarrow)
        {
            (rectangle.AnchorMin, rectangle.AnchorMax) = (new Vector2(0.5f, 0), new Vector2(0.5f, 1));
            rectangle.SizeDelta = new Vector2(width, 0);
        }
        rectangle.LocalScale = new Vector3(isNarrow ? room.X / width : 1);
    }
}

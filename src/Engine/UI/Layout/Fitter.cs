namespace Hubbub.Engine.UI;

/// <summary>Gives its own rectangle its place whenever the parent's size changes.</summary>
[Rectangle]
public abstract class Fitter : Component
{
    protected internal override void OnEnable() => Refresh();

    /// <summary>Places the rectangle at the next layout.</summary>
    public void Refresh() => GameObject?.Rectangle?.InvalidateLayout();

    protected internal abstract void Fit(RectTransform rectangle);
}

/// <summary>Keeps clear of what covers the screen's edges: cut-outs and rounded corners.</summary>
public sealed class SafeArea : Fitter
{
    /// <summary>Keeps clear at the top and the bottom, too, and not only at the sides.</summary>
    public bool ConformY { get; set; }

    protected internal override void Fit(RectTransform rectangle)
    {
        var margins = Host.Current.Interface.SafeMargins;
        var scale = GetComponentInParent<Canvas>()?.Scale ?? 1;
        var (bottom, top) = ConformY ? (margins.Bottom, margins.Top) : (0, 0);
        rectangle.Stretch(margins.Left / scale, bottom / scale, margins.Right / scale, top / scale);
    }
}

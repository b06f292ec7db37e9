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

public enum AspectMode
{
    None,
    WidthFromHeight,
    HeightFromWidth,
    Inside,
    Envelope,
}

/// <summary>Keeps a ratio of width to height, alone or against the parent's size.</summary>
public sealed class AspectFitter : Fitter
{
    private AspectMode _mode = AspectMode.Inside;
    private float _ratio = 1;

    public AspectMode Mode
    {
        get => _mode;
        set
        {
            _mode = value;
            Refresh();
        }
    }

    /// <summary>Width divided by height.</summary>
    public float Ratio
    {
        get => _ratio;
        set
        {
            _ratio = Math.Clamp(value, 0.001f, 1000);
            Refresh();
        }
    }

    protected internal override void Fit(RectTransform rectangle)
    {
        switch (Mode)
        {
            case AspectMode.WidthFromHeight:
                rectangle.Width = rectangle.Height * Ratio;
                break;
            case AspectMode.HeightFromWidth:
                rectangle.Height = rectangle.Width / Ratio;
                break;
            case AspectMode.Inside or AspectMode.Envelope when rectangle.Parent is RectTransform parent:
                var room = parent.Size;
                var isWider = room.X > room.Y * Ratio;
                rectangle.Size =
                    isWider == (Mode == AspectMode.Envelope) ? new Vector2(room.X, room.X / Ratio) : new Vector2(room.Y * Ratio, room.Y);
                break;
        }
    }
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

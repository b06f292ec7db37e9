using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>A row of small blocks that says a number without a figure, such as how rare something is.</summary>
public sealed class Dots : Graphic
{
    private const float Size = 10,
        Gap = 5,
        Corner = 3;

    private int _count;

    public int Count
    {
        get => _count;
        set => SetContent(ref _count, Math.Max(0, value));
    }

    public override Color ShownColor => Color ?? InheritedInk.InkAt(Rectangle);
    protected internal override bool IsTouchable => false;

    protected internal override Vector2? Measure(float width) => new Vector2(Math.Max(0, Count * (Size + Gap) - Gap), Size);

    protected internal override void Paint(Painter painter)
    {
        var (color, top) = (ShownColor.WithAlpha(ShownColor.A * Alpha), (painter.Height - Size) / 2);
        for (var i = 0; i < Count; i++)
            painter.Fill(SKRect.Create(i * (Size + Gap), top, Size, Size), Corner, color);
    }
}

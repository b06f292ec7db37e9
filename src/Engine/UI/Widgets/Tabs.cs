/*
 * Paints one plate behind the chosen toggle, which leaves out its own while it is on in such a
 * row. Toggles report each switch through Follow, which sets where the slide starts and ends;
 * Advance then repaints until the glide is over, and Place gives the plate's box in between.
 */
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>A trough of toggles in which the chosen one's plate slides from tab to tab.</summary>
public sealed class Tabs : Row
{
    private const float SlideSeconds = 0.16f;

    private Glide _way = new(1);
    private SKRect _from;
    private Toggle? _chosen;

    protected internal override Edges Bleed =>
        _chosen.IsAlive() && _chosen.ChosenPlate.Bleed is var tab
            ? base.Bleed with
            {
                Bottom = Math.Max(base.Bleed.Bottom, tab.Bottom),
            }
            : base.Bleed;

    protected internal override bool IsBlank => false;

    protected internal override void Paint(Painter painter)
    {
        base.Paint(painter);
        if (_chosen.IsAlive() && _chosen is { IsOn: true, GameObject.ActiveInHierarchy: true })
            painter.Draw(_chosen.ChosenPlate, Place);
    }

    internal void Follow(Toggle toggle)
    {
        if (!toggle.IsOn)
        {
            // In a group the new toggle reports before the old one goes off, so this matches only
            // when the chosen one goes off without a successor and its plate must vanish.
            if (toggle == _chosen)
                Repaint();
            return;
        }
        // Has to run before _way and _chosen are replaced, since Place reads both: a choice made
        // in mid-slide sets out from where the plate is now.
        _from = _chosen.IsAlive() ? Place : BoxOf(toggle);
        _way = new Glide(0);
        _way.To(1, _chosen == null || !IsActiveAndEnabled ? 0 : SlideSeconds);
        _chosen = toggle;
        Repaint();
        Host.Current.Interface.Start(this);
    }

    private protected override bool Advance(float seconds)
    {
        if (!_way.Advance(seconds))
            return base.Advance(seconds);
        Repaint();
        return true;
    }

    private SKRect Place
    {
        get
        {
            var (to, t) = (BoxOf(_chosen!), _way.Value);
            // Only the sides glide; top and bottom are the target's at once. From left 0 to 120, t
            // = 0.25 gives 30.
            return new SKRect(_from.Left + (to.Left - _from.Left) * t, to.Top, _from.Right + (to.Right - _from.Right) * t, to.Bottom);
        }
    }

    private SKRect BoxOf(Toggle toggle)
    {
        var rectangle = toggle.GameObject.Rectangle!;
        var corner = Rectangle.FromTopLeft(new Vector2(rectangle.LocalPosition.X, rectangle.LocalPosition.Y) + rectangle.Rect.Min);
        // The corner is the lower left one with y down, so the top lies a height less: 50 - 40 =
        // 10.
        return SKRect.Create(corner.X, corner.Y - rectangle.Height, rectangle.Width, rectangle.Height);
    }
}

/*
 * Paints the scroll bars over the content and tells a drag which bar it has caught. When the
 * offset has changed, OnLateUpdate calls ShowBar, which sets the slim bar to full and starts the
 * Advance that waits, then fades it. Fixed bars do not fade and are only repainted. OnDragBegin
 * keeps the answer of BarAt in _grabbedBar, by which OnDrag scales its steps.
 */
using Hubbub.Engine.Tweens;
using SkiaSharp;

namespace Hubbub.Engine.UI;

// The slim bar that shows how far one is. It comes with a movement and fades again; a mouse can drag it.
public partial class ScrollView
{
    private const float BarWidth = 10,
        FixedBarWidth = 20,
        BarMargin = 6,
        BarReach = 30,
        ShortestBar = 48;
    private const float StaySeconds = 0.8f,
        FadeSeconds = 0.3f;

    private Glide _bar = new(0);
    private float _stay;
    private Axes _grabbedBar;
    private Axes _fixedBars;

    public bool ShowsBar { get; set; } = true;

    /// <summary>Bars in a grey track that stay, below and at the right.</summary>
    public Axes FixedBars
    {
        get => _fixedBars;
        set => Set(ref _fixedBars, value);
    }

    protected internal override bool PaintsOver => FixedBars != Axes.None || HasSlimBar;

    private bool HasSlimBar => ShowsBar && _bar.Value > 0 && Vertical && Room.Y > 0;

    protected internal override void PaintOver(Painter painter)
    {
        if (FixedBars.HasFlag(Axes.Horizontal))
            PaintFixedBar(painter, Axes.Horizontal);
        if (FixedBars.HasFlag(Axes.Vertical))
            PaintFixedBar(painter, Axes.Vertical);
        else if (HasSlimBar)
            PaintSlimBar(painter);
    }

    private void PaintFixedBar(Painter painter, Axes axis)
    {
        var isUpright = axis == Axes.Vertical;
        var view = isUpright ? painter.Height : painter.Width;
        // With both bars fixed, each track ends one bar's width early, so that they don't overlap
        // in the corner.
        var track = view - (FixedBars == axis ? 0 : FixedBarWidth);
        var room = isUpright ? Room.Y : Room.X;
        // The thumb takes the share of the content that is in view: a view and track of 400 with
        // room for 600 more give 400 * 400 / 1000 = 160.
        var length = room > 0 ? Math.Min(track, Math.Max(FixedBarWidth, track * view / (view + room))) : track;
        var start = (track - length) * Math.Clamp(isUpright ? 1 - VerticalShare : HorizontalShare, 0, 1);
        painter.Fill(Stretch(0, track), default, new Color(0.5f, 0.5f, 0.5f, 1));
        painter.Fill(Stretch(start, length), default, Maths.Color.White);

        SKRect Stretch(float from, float size) =>
            isUpright
                ? SKRect.Create(painter.Width - FixedBarWidth, from, FixedBarWidth, size)
                : SKRect.Create(from, painter.Height - FixedBarWidth, size, FixedBarWidth);
    }

    private void PaintSlimBar(Painter painter)
    {
        // The margins come off after the minimum, so the shortest bar painted is 48 - 12 = 36
        // high.
        var length = Math.Max(ShortestBar, painter.Height * painter.Height / Content!.Height) - BarMargin * 2;
        var top = BarMargin + (painter.Height - BarMargin * 2 - length) * Math.Clamp(1 - VerticalShare, 0, 1);
        var bar = SKRect.Create(painter.Width - BarMargin - BarWidth, top, BarWidth, length);
        painter.Fill(bar, BarWidth / 2, new Color(1, 1, 1, 0.35f * _bar.Value));
    }

    private protected override bool Advance(float seconds)
    {
        // A drag skips the subtraction, so the wait only runs down once the finger has let go.
        if (IsDragging || (_stay -= seconds) > 0)
            return true;
        if (_bar.Target > 0)
            _bar.To(0, FadeSeconds, Ease.Linear);
        if (!_bar.Advance(seconds))
            return false;
        Repaint();
        return true;
    }

    private void ShowBar()
    {
        if (FixedBars != Axes.None)
            Repaint();
        if (!Vertical || Room.Y <= 0)
            return;
        _stay = StaySeconds;
        // A new glide drops a fade already under way, so the bar is back at full strength at once.
        _bar = new Glide(1);
        Repaint();
        Host.Current.Interface.Start(this);
    }

    private Axes BarAt(Vector2 pixel)
    {
        if (!PaintsOver || !Rectangle.TryFromScreen(pixel, out var local))
            return Axes.None;
        // Tested first, so the vertical bar wins where both reaches meet in the corner.
        if ((HasSlimBar || FixedBars.HasFlag(Axes.Vertical)) && Rectangle.Rect.Max.X - local.X < BarReach)
            return Axes.Vertical;
        // Local Y grows upwards, unlike the painter's, so the lower edge is at Rect.Y.
        return FixedBars.HasFlag(Axes.Horizontal) && local.Y - Rectangle.Rect.Y < BarReach ? Axes.Horizontal : Axes.None;
    }
}

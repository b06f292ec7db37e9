using Hubbub.Engine.Tweens;
using SkiaSharp;

namespace Hubbub.Engine.UI;

// The slim bar that shows how far one is. It comes with a movement and fades again; a mouse can drag it.
public partial class ScrollView
{
    private const float BarWidth = 10,
        BarMargin = 6,
        BarReach = 30,
        ShortestBar = 48;
    private const float StaySeconds = 0.8f,
        FadeSeconds = 0.3f;

    private Glide _bar = new(0);
    private float _stay;
    private bool _grabsBar;

    public bool ShowsBar { get; set; } = true;

    protected internal override bool PaintsOver => ShowsBar && _bar.Value > 0 && Vertical && Room.Y > 0;

    protected internal override void PaintOver(Painter painter)
    {
        var length = Math.Max(ShortestBar, painter.Height * painter.Height / Content!.Height) - BarMargin * 2;
        var top = BarMargin + (painter.Height - BarMargin * 2 - length) * Math.Clamp(1 - VerticalShare, 0, 1);
        var bar = SKRect.Create(painter.Width - BarMargin - BarWidth, top, BarWidth, length);
        painter.Fill(bar, BarWidth / 2, new Color(1, 1, 1, 0.35f * _bar.Value));
    }

    private protected override bool Advance(float seconds)
    {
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
        if (!Vertical || Room.Y <= 0)
            return;
        _stay = StaySeconds;
        _bar = new Glide(1);
        Repaint();
        Host.Current.Interface.Start(this);
    }

    private bool IsOnBar(Vector2 pixel) =>
        PaintsOver && Rectangle.TryFromScreen(pixel, out var local) && Rectangle.Rect.Max.X - local.X < BarReach;
}

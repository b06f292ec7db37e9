using Hubbub.Engine.Rendering;
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>How much of a picture shows, and how the rest disappears.</summary>
public enum FillShape
{
    Whole,

    /// <summary>From one side to the other.</summary>
    Straight,

    /// <summary>Around a corner.</summary>
    Quarter,

    /// <summary>Around the middle of a side.</summary>
    Half,

    /// <summary>Around the middle.</summary>
    Circle,
}

/// <summary>
/// What <see cref="Image"/> and <see cref="RawImage"/> have in common. Without a picture nothing shows, but touches still end here.
/// </summary>
public abstract class PictureGraphic : Graphic
{
    private bool _keepsAspect,
        _greyscale,
        _clockwise = true;
    private Corners _corners;
    private FillShape _fill;
    private Align _fillFrom = Align.Top;
    private float _amount = 1;
    private PictureEffect? _effect;

    /// <summary>Fits into the rectangle instead of filling it.</summary>
    public bool KeepsAspect
    {
        get => _keepsAspect;
        set => Set(ref _keepsAspect, value);
    }

    public bool Greyscale
    {
        get => _greyscale;
        set => Set(ref _greyscale, value);
    }

    public Corners Corners
    {
        get => _corners;
        set => Set(ref _corners, value);
    }

    public FillShape Fill
    {
        get => _fill;
        set => Set(ref _fill, value);
    }

    /// <summary>The side or corner where the shown part begins.</summary>
    public Align FillFrom
    {
        get => _fillFrom;
        set => Set(ref _fillFrom, value);
    }

    /// <summary>The share that shows.</summary>
    public float Amount
    {
        get => _amount;
        set => Set(ref _amount, Math.Clamp(value, 0, 1));
    }

    public bool Clockwise
    {
        get => _clockwise;
        set => Set(ref _clockwise, value);
    }

    /// <summary>Paints the picture in a way of its own. Several graphics may share one.</summary>
    [RuntimeState]
    public PictureEffect? Effect
    {
        get => _effect;
        set
        {
            _effect?.Changed -= Repaint;
            _effect = value;
            _effect?.Changed += Repaint;
            Repaint();
        }
    }

    /// <summary>Gives the rectangle the size that the picture has in pixels.</summary>
    public void SetNativeSize()
    {
        if (Picture is { } picture)
            Rectangle.Size = picture.Area.Size;
    }

    protected abstract Sprite? Picture { get; }

    protected internal override bool IsBlank => Effect == null && ShownColor.A * Alpha == 0;

    protected internal override Vector2? Measure(float width) => Picture?.Area.Size;

    protected internal override void OnDestroy() => Effect = null;

    protected internal override void Paint(Painter painter)
    {
        Picture?.Texture.Request(this);
        if (Picture is not { } picture || picture.Texture.Image is not { } image || Amount == 0 && Fill != FillShape.Whole)
            return;
        var box = painter.Box;
        if (KeepsAspect)
            box = box.AspectFit(new SKSize(picture.Area.Width, picture.Area.Height));
        var isClipped = Corners != default || Fill != FillShape.Whole;
        if (isClipped)
        {
            painter.Canvas.Save();
            if (Corners != default)
                painter.Clip(box, Corners);
            if (Fill != FillShape.Whole)
                painter.Clip(box, Fill, FillFrom, Amount, Clockwise);
        }
        painter.BeginPicture(ShownColor.WithAlpha(ShownColor.A * Alpha), Greyscale);
        if (Effect is { } effect)
            painter.Draw(image, picture, box, effect);
        else
            Draw(painter, image, picture, box);
        if (isClipped)
            painter.Canvas.Restore();
    }

    protected virtual void Draw(Painter painter, SKImage image, Sprite picture, SKRect box) => painter.Draw(image, picture, box);
}

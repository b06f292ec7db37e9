using Hubbub.Engine.Rendering;
using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>Shows a sprite. One with borders keeps them as they are when it is stretched.</summary>
public sealed class Image : PictureGraphic
{
    private Sprite? _sprite;
    private bool _tiled,
        _covers;

    public Sprite? Sprite
    {
        get => _sprite;
        set => SetContent(ref _sprite, value);
    }

    /// <summary>Repeats the sprite instead of stretching it.</summary>
    public bool Tiled
    {
        get => _tiled;
        set => Set(ref _tiled, value);
    }

    /// <summary>Fills the rectangle without stretching the sprite: what is over on two sides is cut off.</summary>
    public bool Covers
    {
        get => _covers;
        set => Set(ref _covers, value);
    }

    protected override Sprite? Picture => _sprite;

    protected override void Draw(Painter painter, SKImage image, Sprite picture, SKRect box)
    {
        if (Tiled)
            painter.DrawTiled(image, picture, box);
        else if (picture.Border != Vector4.Zero)
            painter.DrawSliced(image, picture, box);
        else
            painter.Draw(image, Covers ? picture.Cut(box.Width, box.Height) : picture, box);
    }
}

/// <summary>Shows a whole texture, also one that a camera draws into.</summary>
public sealed class RawImage : PictureGraphic, IMoving
{
    private Texture? _texture;
    private Sprite? _whole;
    private int _version;

    public Texture? Texture
    {
        get => _texture;
        set
        {
            if (_texture == value)
                return;
            _texture = value;
            _whole = value == null ? null : new Sprite(value);
            OnContentChanged();
            Watch();
        }
    }

    protected override Sprite? Picture => _whole;

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Watch();
    }

    /// <summary>A camera's picture changes without a word.</summary>
    private void Watch()
    {
        if (_texture is RenderTexture && GameObject != null && IsActiveAndEnabled)
            Host.Current.Interface.Start(this);
    }

    bool IMoving.Advance(float seconds)
    {
        if (_texture is not RenderTexture texture || !IsActiveAndEnabled)
            return false;
        if (texture.Version == _version)
            return true;
        _version = texture.Version;
        Repaint();
        return true;
    }
}

/// <summary>Darkens a part of whatever lies below it, like the hand of a clock: a cool-down.</summary>
public sealed class Sweep : Graphic
{
    private Corners _corners;
    private float _amount;

    public Corners Corners
    {
        get => _corners;
        set => Set(ref _corners, value);
    }

    /// <summary>The share that is covered.</summary>
    public float Amount
    {
        get => _amount;
        set => Set(ref _amount, Math.Clamp(value, 0, 1));
    }

    protected internal override bool IsTouchable => false;

    protected internal override void Paint(Painter painter)
    {
        if (Amount == 0)
            return;
        painter.Canvas.Save();
        // What is over uncovers clockwise from the top.
        painter.Clip(painter.Box, FillShape.Circle, Align.Top, Amount, clockwise: false);
        painter.Fill(painter.Box, Corners, ShownColor.WithAlpha(ShownColor.A * Alpha));
        painter.Canvas.Restore();
    }
}

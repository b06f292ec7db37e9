/*
 * Draws sprites with Skia and limits drawing to a rounded box or to the share of a box that a fill
 * shows. BeginPicture must come first: it puts tint, opacity and greyscale into the one paint that
 * the sprite draws share, where they stay until its next call. Each sprite draw finds its pixels
 * with AreaOf and its filtering with SamplingOf. The Clip methods narrow the canvas's clip, which
 * lasts until the caller restores the canvas.
 */
using Hubbub.Engine.Rendering;
using SkiaSharp;

namespace Hubbub.Engine.UI;

// Sprites: whole, sliced, tiled, or showing only a part.
public sealed partial class Painter
{
    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    /// <summary>For what a camera draws on and on: smaller copies would be made once and never again.</summary>
    private static readonly SKSamplingOptions Live = new(SKFilterMode.Linear);

    private readonly SKPaint _picture = new() { IsAntialias = true };
    private readonly SKPathBuilder _sector = new();
    private readonly Dictionary<(Color Tint, bool Greyscale), SKColorFilter> _tints = [];

    /// <summary>Paints an icon on a ground of its own instead of on the screen.</summary>
    internal SKImage PaintIcon(IReadOnlyList<IconBook.Part> icon, int side, Color main, Color accent, Color ground)
    {
        using var surface = SKSurface.Create(new SKImageInfo(side, side));
        // The canvas is swapped while the icon is drawn, so that the usual drawing code paints
        // into this surface. A fifth of the side stays free all round: with a side of 100 the icon
        // gets the square from 20 to 80.
        var screen = Canvas;
        Canvas = surface.Canvas;
        Canvas.Clear(ToSkia(ground));
        Draw(icon, SKRect.Inflate(SKRect.Create(side, side), -side / 5f, -side / 5f), main, accent, ground);
        Canvas = screen;
        return surface.Snapshot();
    }

    internal void BeginPicture(Color tint, bool greyscale)
    {
        // Opacity goes into the paint and only the opaque tint into the filter, so a picture that
        // fades needs one cached filter for all its steps.
        _picture.Color = ToSkia(Color.White.WithAlpha(tint.A));
        _picture.ColorFilter = TintOf(tint with { A = 1 }, greyscale);
    }

    internal void Draw(SKImage image, Sprite sprite, SKRect box) =>
        Canvas.DrawImage(image, AreaOf(sprite), box, SamplingOf(sprite), _picture);

    internal void DrawSliced(SKImage image, Sprite sprite, SKRect box)
    {
        var area = AreaOf(sprite);
        var (left, bottom, right, top) = (sprite.Border.X, sprite.Border.Y, sprite.Border.Z, sprite.Border.W);
        // Borders that have no room become smaller together.
        var scale = Math.Min(1, Math.Min(box.Width / Math.Max(1, left + right), box.Height / Math.Max(1, top + bottom)));
        // Four cuts along each axis bound three pieces: the outer two keep their size times scale,
        // and the middle takes what is left. With borders of 20 and 20 in a box 20 wide and high
        // enough, scale is 0.5, each border gets 10, and the middle has no width and is skipped.
        ReadOnlySpan<float> fromX = [area.Left, area.Left + left, area.Right - right, area.Right];
        ReadOnlySpan<float> fromY = [area.Top, area.Top + top, area.Bottom - bottom, area.Bottom];
        ReadOnlySpan<float> toX = [box.Left, box.Left + left * scale, box.Right - right * scale, box.Right];
        ReadOnlySpan<float> toY = [box.Top, box.Top + top * scale, box.Bottom - bottom * scale, box.Bottom];
        _picture.IsAntialias = false; // soft edges would show as seams between the pieces
        for (var y = 0; y < 3; y++)
        for (var x = 0; x < 3; x++)
        {
            var to = new SKRect(toX[x], toY[y], toX[x + 1], toY[y + 1]);
            if (to.Width > 0 && to.Height > 0)
                Canvas.DrawImage(image, new SKRect(fromX[x], fromY[y], fromX[x + 1], fromY[y + 1]), to, SamplingOf(sprite), _picture);
        }
        _picture.IsAntialias = true;
    }

    /// <summary>
    /// Tiles start at the upper left in their own size, and the last column and row are cut off,
    /// not squeezed: a tile 32 wide in a box of 80 gives 32, 32 and 16.
    /// </summary>
    internal void DrawTiled(SKImage image, Sprite sprite, SKRect box)
    {
        var area = AreaOf(sprite);
        for (var y = box.Top; y < box.Bottom; y += area.Height)
        for (var x = box.Left; x < box.Right; x += area.Width)
        {
            var to = SKRect.Create(x, y, Math.Min(area.Width, box.Right - x), Math.Min(area.Height, box.Bottom - y));
            Canvas.DrawImage(image, SKRect.Create(area.Left, area.Top, to.Width, to.Height), to, SamplingOf(sprite), _picture);
        }
    }

    internal void Draw(SKImage image, Sprite sprite, SKRect box, PictureEffect effect)
    {
        var area = AreaOf(sprite);
        // This stretches the sprite's area over the box, while the origin below moves the area's
        // upper left corner to 0, 0, where the stretching starts.
        var place = SKMatrix.CreateScaleTranslation(box.Width / area.Width, box.Height / area.Height, box.Left, box.Top);
        var origin = SKMatrix.CreateTranslation(-area.Left, -area.Top);
        using var picture = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SamplingOf(sprite), origin);
        using var shader = effect.Build(picture, place, sprite.Area.Size);
        _picture.Shader = shader;
        Canvas.DrawRect(box, _picture);
        // The paint outlives this call but the shader does not, so the paint has to let go of it.
        _picture.Shader = null;
    }

    internal void Clip(SKRect box, in Corners corners)
    {
        SetRound(_clip, box, corners);
        Canvas.ClipRoundRect(_clip, SKClipOperation.Intersect, antialias: true);
    }

    /// <summary>Lets through only the share of a box that a fill shows.</summary>
    internal void Clip(SKRect box, FillShape fill, Align from, float amount, bool clockwise)
    {
        if (fill == FillShape.Whole || amount >= 1)
            return;
        if (fill == FillShape.Straight)
        {
            // X is asked before Y, so a start in a corner fills sideways. A box from 20 to 120
            // filled to a quarter from the left ends at 45.
            var part = box;
            if (from.X() == 0)
                part.Right = box.Left + box.Width * amount;
            else if (from.X() == 1)
                part.Left = box.Right - box.Width * amount;
            else if (from.Y() == 0)
                part.Bottom = box.Top + box.Height * amount;
            else
                part.Top = box.Bottom - box.Height * amount;
            Canvas.ClipRect(part, SKClipOperation.Intersect, antialias: true);
            return;
        }
        // A sector large enough to cover the box from wherever it turns about.
        var corner = new SKPoint(box.Left + box.Width * from.X(), box.Top + box.Height * from.Y());
        var middle = fill == FillShape.Circle ? new SKPoint(box.MidX, box.MidY) : corner;
        var reach = (box.Width + box.Height) * 1.5f;
        var sweep =
            fill switch
            {
                FillShape.Circle => 360,
                FillShape.Half => 180,
                _ => 90,
            } * amount;
        var towards =
            fill == FillShape.Circle
                ? MathF.Atan2(corner.Y - middle.Y, corner.X - middle.X) * 180 / MathF.PI
                : EdgeFrom(fill, from, clockwise);
        _sector.MoveTo(middle);
        _sector.ArcTo(SKRect.Create(middle.X - reach, middle.Y - reach, reach * 2, reach * 2), towards, clockwise ? sweep : -sweep, false);
        _sector.Close();
        using var sector = _sector.Detach();
        Canvas.ClipPath(sector, SKClipOperation.Intersect, antialias: true);
    }

    /// <summary>The direction, in degrees clockwise from the right, of the edge that a quarter or a half begins at.</summary>
    private static float EdgeFrom(FillShape fill, Align from, bool clockwise)
    {
        // Points from the start to the box's middle, then steps back by half the opening. A
        // quarter from the upper left points to 45 degrees; clockwise it begins at 0 and ends at
        // 90, straight down, and the other way it begins at 90.
        var inwards = MathF.Atan2(0.5f - from.Y(), 0.5f - from.X()) * 180 / MathF.PI;
        var half = fill == FillShape.Half ? 90 : 45;
        return inwards + (clockwise ? -half : half);
    }

    /// <summary>
    /// The sprite's area counts Y from the bottom of the texture, Skia from the top: in a texture
    /// 256 high, an area at Y 0 with a height of 64 begins at row 192.
    /// </summary>
    private static SKRect AreaOf(Sprite sprite) =>
        SKRect.Create(sprite.Area.X, sprite.Texture.Height - sprite.Area.Y - sprite.Area.Height, sprite.Area.Width, sprite.Area.Height);

    private static SKSamplingOptions SamplingOf(Sprite sprite) =>
        sprite.Texture switch
        {
            ImageTexture { IsSmooth: false } => SKSamplingOptions.Default,
            RenderTexture => Live,
            _ => Smooth,
        };

    private SKColorFilter? TintOf(Color tint, bool greyscale)
    {
        if (tint == Color.White)
            return greyscale ? Greyscale : null;
        if (_tints.TryGetValue((tint, greyscale), out var known))
            return known;
        if (_tints.Count > 100)
            ForgetTints();
        var filter = SKColorFilter.CreateBlendMode(ToSkia(tint), SKBlendMode.Modulate);
        // The second filter of a composition runs first: the picture turns grey and then takes the
        // tint, which would itself turn grey the other way round.
        return _tints[(tint, greyscale)] = greyscale ? SKColorFilter.CreateCompose(filter, Greyscale) : filter;
    }

    private void ForgetTints()
    {
        foreach (var tint in _tints.Values)
            tint.Dispose();
        _tints.Clear();
    }
}

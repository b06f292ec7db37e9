/*
 * Draws glyph runs and icons onto the current canvas with paints kept between calls, so each draw
 * first sets the colour and stroke it depends on.
 */
using SkiaSharp;

namespace Hubbub.Engine.UI;

// Glyphs and icons.
public sealed partial class Painter
{
    private readonly SKPaint _type = new() { IsAntialias = true };
    private readonly SKPaint _line = new()
    {
        IsAntialias = true,
        Style = SKPaintStyle.Stroke,
        StrokeCap = SKStrokeCap.Round,
        StrokeJoin = SKStrokeJoin.Round,
    };

    /// <param name="stroke">How much heavier than the typeface.</param>
    internal void Draw(SKTextBlob glyphs, Color color, float stroke)
    {
        _type.Color = ToSkia(color);
        // A stroke lies centred on the outline, so a stroke of 2 thickens each glyph by 1 on every
        // side.
        _type.Style = stroke > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
        _type.StrokeWidth = stroke;
        Canvas.DrawText(glyphs, 0, 0, _type);
    }

    /// <summary>Paints an icon as large as fits into the middle of a box.</summary>
    internal void Draw(IReadOnlyList<IconBook.Part> icon, SKRect box, Color main, Color accent, Color cut)
    {
        var size = Math.Min(box.Width, box.Height);
        Canvas.Save();
        // Centres the square: a box 40 by 20 gives size 20, moved in by 10 from the left and 0
        // from the top.
        Canvas.Translate(box.MidX - size / 2, box.MidY - size / 2);
        // From here on paths and stroke widths count in grid units, so lines thicken along with
        // the icon.
        Canvas.Scale(size / IconBook.Grid);
        for (var i = 0; i < icon.Count; i++)
        {
            var part = icon[i];
            var paint = part.Stroke > 0 ? _line : _fill;
            paint.Color = ToSkia(
                part.Tone switch
                {
                    IconBook.Tone.Main => main,
                    IconBook.Tone.Accent => accent,
                    IconBook.Tone.Cut => cut,
                    _ => part.Color.WithAlpha(main.A),
                }
            );
            _line.StrokeWidth = part.Stroke;
            Canvas.DrawPath(part.Path, paint);
        }
        Canvas.Restore();
    }
}

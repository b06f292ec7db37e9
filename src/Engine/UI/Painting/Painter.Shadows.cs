/*
 * Paints the soft shadow under a plate from a small blurred picture. DrawShadow sets colour and
 * opacity in a paint and, for a plate one can see through, keeps the shadow out of the plate's
 * shape; ShadowCache.Draw then finds or blurs the picture and lays it round the plate in up to
 * eight pieces. The picture holds only coverage, so colour, opacity and distance need no pictures
 * of their own. The cache owns its pictures, and it can be used again after Dispose has emptied
 * it.
 */
using SkiaSharp;

namespace Hubbub.Engine.UI;

public sealed partial class Painter
{
    private readonly ShadowCache _shadows = new();
    private readonly SKPaint _shade = new();
    private static readonly SKColor Tint = new(0x0A, 0x1C, 0x24);

    private void DrawShadow(in Plate plate, SKRect box)
    {
        var isThin = plate.Color is not { A: 1 } || plate.ColorBelow is { A: < 1 }; // what one can see through must not show its own shadow
        if (isThin)
        {
            Canvas.Save();
            CutOut(box, plate.Corners);
        }
        _shade.Color = Tint.WithAlpha((byte)MathF.Round(plate.Shadow.Opacity * 255));
        _shadows.Draw(Canvas, box, plate.Corners, plate.Shadow, _shade);
        if (isThin)
            Canvas.Restore();
    }

    /// <summary>
    /// Blurring costs far more than all the rest, so each kind of shadow is blurred once, in a small picture without colours. Its corners
    /// are copied and its edges stretched; what the plate covers is left out.
    /// </summary>
    private sealed class ShadowCache : IDisposable
    {
        private const int Most = 200;

        private readonly Dictionary<(Corners Corners, float Blur, int Width, int Height), SKImage> _pictures = [];

        public void Draw(SKCanvas canvas, SKRect box, in Corners corners, in Shadow shadow, SKPaint paint)
        {
            // Blur takes half of the shadow's blur as its sigma, so this is three sigmas, past
            // which almost nothing of a shadow is left: a blur of 10 gives a sigma of 5 and a
            // reach of 15.
            var reach = (int)MathF.Ceiling(shadow.Blur * 1.5f);
            var radius = Math.Max(Math.Max(corners.TopLeft, corners.TopRight), Math.Max(corners.BottomLeft, corners.BottomRight));
            // A plate too small for stretched edges has a picture of its own size.
            var corner = reach + (int)MathF.Ceiling(radius);
            // Room for both corners and one pixel that neither of them affects. With a reach of 15
            // and a radius of 8, corner is 23, so plates of 47 pixels and more share a picture
            // that is 47 wide plus 15 on each side.
            var width = Math.Min((int)MathF.Round(box.Width), corner * 2 + 1);
            var height = Math.Min((int)MathF.Round(box.Height), corner * 2 + 1);
            if (width <= 0 || height <= 0)
                return;

            if (_pictures.Count > Most)
                Dispose(); // small plates that change their size leave many behind
            var key = (corners, shadow.Blur, width, height);
            if (!_pictures.TryGetValue(key, out var picture))
                _pictures[key] = picture = Blur(corners, shadow.Blur, width, height, reach);

            var dark = SKRect.Inflate(box, reach, reach);
            dark.Offset(0, shadow.Distance);
            Span<Piece> columns = stackalloc Piece[3],
                rows = stackalloc Piece[3];
            Cut(picture.Width, dark.Left, dark.Right, columns);
            Cut(picture.Height, dark.Top, dark.Bottom, rows);
            var sampling = canvas.TotalMatrix.ScaleX == 1 ? SKSamplingOptions.Default : new SKSamplingOptions(SKFilterMode.Linear);
            for (var i = 0; i < 9; i++)
            {
                var (x, y) = (columns[i % 3], rows[i / 3]);
                // The four side pieces end one pixel inside the plate, so that little is painted
                // beneath it and no gap opens along its edge.
                switch (i)
                {
                    case 1:
                        y = y.EndAt(box.Top + 1);
                        break;
                    case 3:
                        x = x.EndAt(box.Left + 1);
                        break;
                    case 4:
                        continue;
                    case 5:
                        x = x.BeginAt(box.Right - 1);
                        break;
                    case 7:
                        y = y.BeginAt(box.Bottom - 1);
                        break;
                }
                // A shadow that lies far below leaves nothing of the upper piece: with a reach of
                // 15 and a distance of 20 it would begin 5 pixels below the box's top, past its
                // cut at 1.
                if (x.To >= x.ToEnd || y.To >= y.ToEnd)
                    continue;
                var from = new SKRect(x.From, y.From, x.FromEnd, y.FromEnd);
                canvas.DrawImage(picture, from, new SKRect(x.To, y.To, x.ToEnd, y.ToEnd), sampling, paint);
            }
        }

        /// <summary>Two ends that are copied, and one pixel in the middle that is stretched.</summary>
        private static void Cut(int length, float start, float end, Span<Piece> pieces)
        {
            // A length of 77 is cut into 38, 1 and 38; an even one of 50 into 25, 1 and 24.
            var half = length / 2;
            var rest = length - half - 1;
            pieces[0] = new Piece(0, half, start, start + half);
            pieces[1] = new Piece(half, half + 1, start + half, end - rest);
            pieces[2] = new Piece(half + 1, length, end - rest, end);
        }

        private static SKImage Blur(in Corners corners, float blur, int width, int height, int reach)
        {
            using var surface = SKSurface.Create(new SKImageInfo(width + reach * 2, height + reach * 2, SKColorType.Alpha8));
            using var filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur / 2);
            using var paint = new SKPaint { IsAntialias = true, MaskFilter = filter };
            using var round = new SKRoundRect();
            round.SetRectRadii(
                SKRect.Create(reach, reach, width, height),
                [
                    new SKPoint(corners.TopLeft, corners.TopLeft),
                    new SKPoint(corners.TopRight, corners.TopRight),
                    new SKPoint(corners.BottomRight, corners.BottomRight),
                    new SKPoint(corners.BottomLeft, corners.BottomLeft),
                ]
            );
            surface.Canvas.DrawRoundRect(round, paint);
            return surface.Snapshot();
        }

        /// <summary>A stretch of the picture along one axis, and where it goes.</summary>
        private readonly record struct Piece(float From, float FromEnd, float To, float ToEnd)
        {
            /// <summary>
            /// Shortens source and target by the same length, which is right only for the ends, as
            /// they are copied one to one. A piece from 0 to 38 that goes to 89 to 127, cut at 101,
            /// keeps 0 to 12.
            /// </summary>
            public Piece EndAt(float edge) => ToEnd <= edge ? this : this with { FromEnd = FromEnd - ToEnd + edge, ToEnd = edge };

            public Piece BeginAt(float edge) => To >= edge ? this : this with { From = From + edge - To, To = edge };
        }

        public void Dispose()
        {
            foreach (var picture in _pictures.Values)
                picture.Dispose();
            _pictures.Clear();
        }
    }
}

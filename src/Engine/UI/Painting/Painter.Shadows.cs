using SkiaSharp;

namespace Hubbub.Engine.UI;

public sealed partial class Painter
{
    private readonly ShadowCache _shadows = new();

    private void DrawShadow(in Plate plate, SKRect box)
    {
        var shadow = plate.Shadow;
        box.Offset(0, shadow.Distance);
        var isThin = plate.Color is not { A: 1 }; // what one can see through must not show its own shadow
        if (isThin)
        {
            Canvas.Save();
            SetRound(_round, box with { Top = box.Top - shadow.Distance, Bottom = box.Bottom - shadow.Distance }, plate.Corners);
            Canvas.ClipRoundRect(_round, SKClipOperation.Difference, antialias: true);
        }
        _fill.Color = SKColors.Black.WithAlpha((byte)MathF.Round(shadow.Opacity * 255));
        _shadows.Draw(Canvas, box, plate.Corners, shadow.Blur, _fill);
        if (isThin) Canvas.Restore();
    }

    /// <summary>
    /// Blurring costs far more than all the rest, so each kind of shadow is blurred once, in a small picture whose middle is stretched.
    /// </summary>
    private sealed class ShadowCache : IDisposable
    {
        private static readonly SKColor Tint = new(0x0A, 0x1C, 0x24);

        private readonly Dictionary<(Corners Corners, int Blur, int Width, int Height), SKImage> _pictures = [];

        public void Draw(SKCanvas canvas, SKRect box, in Corners corners, float blur, SKPaint paint)
        {
            var reach = (int)MathF.Ceiling(blur * 1.5f);
            var radius = Math.Max(Math.Max(corners.TopLeft, corners.TopRight), Math.Max(corners.BottomLeft, corners.BottomRight));
            // A plate too small for a stretched middle has a picture of its own size.
            var corner = reach + (int)MathF.Ceiling(radius);
            var width = Math.Min((int)MathF.Round(box.Width), corner * 2 + 1);
            var height = Math.Min((int)MathF.Round(box.Height), corner * 2 + 1);
            if (width <= 0 || height <= 0) return;

            var key = (corners, (int)MathF.Round(blur), width, height);
            if (!_pictures.TryGetValue(key, out var picture)) _pictures[key] = picture = Blur(corners, blur, width, height, reach);
            var middle = SKRectI.Create(reach + width / 2, reach + height / 2, 1, 1);
            canvas.DrawImageNinePatch(picture, middle, SKRect.Inflate(box, reach, reach), SKFilterMode.Linear, paint);
        }

        private static SKImage Blur(in Corners corners, float blur, int width, int height, int reach)
        {
            using var surface = SKSurface.Create(new SKImageInfo(width + reach * 2, height + reach * 2, SKColorType.Rgba8888, SKAlphaType.Premul));
            using var filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur / 2);
            using var paint = new SKPaint { IsAntialias = true, Color = Tint, MaskFilter = filter };
            using var round = new SKRoundRect();
            round.SetRectRadii(SKRect.Create(reach, reach, width, height),
            [
                new SKPoint(corners.TopLeft, corners.TopLeft), new SKPoint(corners.TopRight, corners.TopRight),
                new SKPoint(corners.BottomRight, corners.BottomRight), new SKPoint(corners.BottomLeft, corners.BottomLeft),
            ]);
            surface.Canvas.DrawRoundRect(round, paint);
            return surface.Snapshot();
        }

        public void Dispose()
        {
            foreach (var picture in _pictures.Values) picture.Dispose();
            _pictures.Clear();
        }
    }
}

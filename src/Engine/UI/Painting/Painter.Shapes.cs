using SkiaSharp;

namespace Hubbub.Engine.UI;

// Plates and the simple shapes of the house.
public sealed partial class Painter
{
    private const float ShineHeight = 3;
    internal const float TailHeight = 31;

    private static readonly Color HaloEdge = new(0.04f, 0.11f, 0.14f, 0.65f);

    private readonly SKPaint _fill = new() { IsAntialias = true };
    private readonly SKRoundRect _round = new(),
        _inner = new();
    private readonly SKPoint[] _radii = new SKPoint[4];
    private readonly Dictionary<(float Top, float Bottom, Color From, Color To), SKShader> _gradients = [];

    /// <summary>Turns colours into their brightness.</summary>
    internal static SKColorFilter Greyscale { get; } =
        SKColorFilter.CreateColorMatrix([
            0.2126f,
            0.7152f,
            0.0722f,
            0,
            0,
            0.2126f,
            0.7152f,
            0.0722f,
            0,
            0,
            0.2126f,
            0.7152f,
            0.0722f,
            0,
            0,
            0,
            0,
            0,
            1,
            0,
        ]);

    /// <summary>Fades the plate as one: what lies below its face does not show through.</summary>
    public void Draw(in Plate plate, SKRect box, float alpha)
    {
        if (alpha < 1)
            BeginSheet(_part, SKMatrix.Identity);
        Draw(plate, box);
        if (alpha < 1)
            EndSheet(alpha, greyscale: false);
    }

    public void Draw(in Plate plate, SKRect box)
    {
        if (plate.Halo > 0)
            DrawHalo(plate, box);
        if (plate.Shadow.Opacity > 0)
            DrawShadow(plate, box);
        if (plate.Color is not { } color)
        {
            if (plate.Ring > 0)
                DrawRing(box, plate.Corners, -plate.Ring, 0, plate.RingColor);
            return;
        }
        var face = box with { Bottom = box.Bottom - plate.Lip };
        if (plate.Lip > 0)
            DrawLip(plate, box, face);
        if (color.A < 1 || plate.ColorBelow is { A: < 1 } || plate.RingColor.A < 1 && plate.Ring > 0)
            DrawThinFace(plate, face, color);
        else
            DrawFace(plate, face, color);
        if (plate.Tail > 0)
            DrawTail(plate, face, plate.ColorBelow ?? color);
    }

    /// <summary>From the outside in, each part over the one before: far cheaper than rings, and no seam shows.</summary>
    private void DrawFace(in Plate plate, SKRect face, Color color)
    {
        var corners = plate.Corners;
        if (plate.Ring > 0)
        {
            Fill(face, corners, plate.RingColor);
            (face, corners) = (SKRect.Inflate(face, -plate.Ring, -plate.Ring), corners + -plate.Ring);
        }
        if (plate.Shine > 0)
        {
            var top = face with { Bottom = Math.Min(face.Bottom, face.Top + Math.Max(corners.TopLeft, corners.TopRight) + ShineHeight) };
            Fill(top, corners with { BottomLeft = 0, BottomRight = 0 }, Color.Lerp(color, Color.White, plate.Shine));
            face.Top += ShineHeight;
        }
        Fill(face, corners, color, plate.ColorBelow);
    }

    /// <summary>What one can see through must not be painted twice anywhere.</summary>
    private void DrawThinFace(in Plate plate, SKRect face, Color color)
    {
        Fill(face, plate.Corners, color, plate.ColorBelow);
        var inside = SKRect.Inflate(face, -plate.Ring, -plate.Ring);
        if (plate.Shine > 0)
            DrawShine(inside, plate.Corners + -plate.Ring, ShineHeight, plate.Shine);
        if (plate.Ring > 0)
            DrawRing(face, plate.Corners, -plate.Ring, 0, plate.RingColor);
    }

    /// <summary>A rounded rectangle in one colour, or fading to another one at its lower edge.</summary>
    public void Fill(SKRect box, in Corners corners, Color color, Color? below = null)
    {
        if (box.Width <= 0 || box.Height <= 0)
            return;
        SetColor(color);
        if (below is { } end && end != color)
        {
            _fill.Color = SKColors.White;
            _fill.Shader = Gradient(box, color, end);
        }
        if (corners == default)
            Canvas.DrawRect(box, _fill);
        else
        {
            SetRound(_round, box, corners);
            Canvas.DrawRoundRect(_round, _fill);
        }
        _fill.Shader = null;
    }

    /// <summary>A line along the edge of a box, from <paramref name="inside"/> to <paramref name="outside"/> of it.</summary>
    private void DrawRing(SKRect box, in Corners corners, float inside, float outside, Color color)
    {
        SetColor(color);
        // Skia has one program for all such lines, but one more for each way in which rounding bends a hole.
        if (corners.AreAlike && corners.TopLeft + inside > 0)
        {
            var middle = (inside + outside) / 2;
            _fill.Style = SKPaintStyle.Stroke;
            _fill.StrokeWidth = outside - inside;
            SetRound(_round, SKRect.Inflate(box, middle, middle), corners + middle);
            Canvas.DrawRoundRect(_round, _fill);
            _fill.Style = SKPaintStyle.Fill;
            return;
        }
        SetRound(_round, SKRect.Inflate(box, outside, outside), corners + outside);
        SetRound(_inner, SKRect.Inflate(box, inside, inside), corners + inside);
        Canvas.DrawRoundRectDifference(_round, _inner, _fill);
    }

    private void DrawHalo(in Plate plate, SKRect box)
    {
        // Without a gap the plate covers the middle, and no seam shows between the two.
        if (plate.HaloGap == 0 && plate.Color is { A: 1 })
            Fill(SKRect.Inflate(box, plate.Halo, plate.Halo), plate.Corners + plate.Halo, plate.HaloColor);
        else
        {
            if (plate.HaloGap > 0)
                DrawRing(box, plate.Corners, 0, plate.HaloReach, HaloEdge);
            DrawRing(box, plate.Corners, plate.HaloGap, plate.HaloGap + plate.Halo, plate.HaloColor);
        }
    }

    private void DrawLip(in Plate plate, SKRect box, SKRect face)
    {
        var corners = plate.Corners;
        var top = Math.Max(box.Top, face.Bottom - Math.Max(corners.BottomLeft, corners.BottomRight));
        var isThin = plate.Color is { A: < 1 }; // what lies below such a face would show through it
        if (isThin)
        {
            Canvas.Save();
            CutOut(face, corners);
        }
        Fill(box with { Top = top }, corners with { TopLeft = 0, TopRight = 0 }, plate.LipColor);
        if (isThin)
            Canvas.Restore();
    }

    /// <summary>A light line along the upper edge of a box.</summary>
    internal void DrawShine(SKRect box, Corners corners, float height, float opacity)
    {
        var radius = Math.Max(corners.TopLeft, corners.TopRight);
        var below = new SKRect(box.Left, box.Top + height, box.Right, box.Top + height + radius * 2);
        box.Bottom = Math.Min(box.Bottom, below.Top + radius);
        Canvas.Save();
        CutOut(below, corners with { BottomRight = corners.TopRight, BottomLeft = corners.TopLeft });
        Fill(box, corners with { BottomRight = 0, BottomLeft = 0 }, new Color(1, 1, 1, opacity));
        Canvas.Restore();
    }

    /// <summary>Two blocks that fall out of the bubble.</summary>
    private void DrawTail(in Plate plate, SKRect face, Color color)
    {
        var s = plate.Tail;
        var left = face.Left + plate.TailAt;
        var bottom = face.Bottom;
        var (first, second) = (Math.Clamp(plate.TailShown * 2, 0, 1), Math.Clamp(plate.TailShown * 2 - 1, 0, 1));
        Fill(new SKRect(left, bottom - 1, left + 28 * s, bottom + MathF.Round(15 * s) * first), new Corners(0, 0, 7 * s, 7 * s), color);
        var block = SKRect.Create(left - MathF.Round(8 * s), bottom + MathF.Round(18 * s), MathF.Round(15 * s), MathF.Round(13 * s));
        if (second > 0)
            Fill(SKRect.Inflate(block, block.Width * (second - 1) / 2, block.Height * (second - 1) / 2), 4 * s * second, color);
    }

    /// <summary>
    /// Leaves a rounded rectangle out of what is painted next. It is measured in pixels here: Skia would turn equal corners into slightly
    /// different ones, for which it has programs of their own.
    /// </summary>
    private void CutOut(SKRect box, in Corners corners)
    {
        var place = Canvas.TotalMatrix;
        if (place is { SkewX: 0, SkewY: 0, ScaleX: > 0 } && place.ScaleX == place.ScaleY)
        {
            Canvas.ResetMatrix();
            SetRound(_round, place.MapRect(box), corners * place.ScaleX);
        }
        else
            SetRound(_round, box, corners);
        Canvas.ClipRoundRect(_round, SKClipOperation.Difference, antialias: true);
        Canvas.SetMatrix(place);
    }

    private void SetColor(Color color) => _fill.Color = ToSkia(color);

    internal static SKColor ToSkia(Color color) => new(color.ToArgb());

    private void SetRound(SKRoundRect round, SKRect box, in Corners corners)
    {
        _radii[0] = new SKPoint(corners.TopLeft, corners.TopLeft);
        _radii[1] = new SKPoint(corners.TopRight, corners.TopRight);
        _radii[2] = new SKPoint(corners.BottomRight, corners.BottomRight);
        _radii[3] = new SKPoint(corners.BottomLeft, corners.BottomLeft);
        round.SetRectRadii(box, _radii);
    }

    private SKShader Gradient(SKRect box, Color from, Color to)
    {
        var key = (box.Top, box.Bottom, from, to);
        if (_gradients.TryGetValue(key, out var known))
            return known;
        if (_gradients.Count > 200)
            ForgetGradients();
        return _gradients[key] = SKShader.CreateLinearGradient(
            new SKPoint(0, box.Top),
            new SKPoint(0, box.Bottom),
            [ToSkia(from), ToSkia(to)],
            SKShaderTileMode.Clamp
        );
    }

    private void ForgetGradients()
    {
        foreach (var gradient in _gradients.Values)
            gradient.Dispose();
        _gradients.Clear();
    }

    private void DisposeShapes()
    {
        ForgetGradients();
        _shadows.Dispose();
        _fill.Dispose();
        _shade.Dispose();
        _type.Dispose();
        _line.Dispose();
        ForgetTints();
        _picture.Dispose();
        _sector.Dispose();
        _round.Dispose();
        _inner.Dispose();
    }
}

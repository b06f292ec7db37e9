/*
 * Turns the lines that Fit has broken into glyph blobs, keeps them, and paints them as often as
 * needed. The way back leads from a point to a link or a place in the text, and from a place to
 * its caret. Letters, lines and blobs are measured before shrinking; Origin and Scale lead from
 * there to the box. After Set, Fit must run before anything here is asked, since the lines hold
 * indices into the letters.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Hubbub.Engine.UI;

// From lines to something that can be painted again and again, and the way back from a point to a letter.
internal sealed partial class TextBlock
{
    private readonly List<Stretch> _stretches = [];
    /// <summary>
    /// Runs parallel to _points: Add fills both, and EndRun hands them over together and empties
    /// them.
    /// </summary>
    private readonly List<ushort> _glyphs = [];
    private readonly List<SKPoint> _points = [];
    private bool _isBuilt;
    private Align _align;

    /// <summary>Paints the fitted lines into a box of that size.</summary>
    /// <param name="ink">For everything that has no colour of its own.</param>
    public void Paint(Painter painter, Vector2 room, Align align, Color ink)
    {
        // The ink is no reason to build again, since stretches without a colour of their own take
        // it only when drawn.
        if (!_isBuilt || _align != align)
            Build(align);
        var origin = Origin(room, align);
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(origin.X, origin.Y);
        if (Scale != 1)
            canvas.Scale(Scale);
        foreach (var stretch in _stretches)
        {
            // A colour of its own still fades with the ink: 0.5 under an ink of 0.5 is drawn at
            // 0.25.
            var color = stretch.Color is { } own ? own.WithAlpha(own.A * ink.A) : ink;
            if (color.A > 0)
                painter.Draw(stretch.Glyphs, color, stretch.Stroke);
        }
        var top = 0f;
        foreach (var line in _lines)
        {
            PaintRules(painter, line, top, align, ink);
            top += line.Height;
        }
        canvas.Restore();
    }

    /// <summary>The name of the link at a point of the box, or null.</summary>
    public string? LinkAt(Vector2 room, Align align, Vector2 point)
    {
        // Undoes the shift and scale of Paint: at a Scale of 0.8, a point 40 from the origin is 50
        // along the line.
        point = (point - Origin(room, align)) / Scale;
        var top = 0f;
        foreach (var line in _lines)
        {
            var x = Left(line, align);
            if (point.Y >= top && point.Y < top + line.Height)
                for (var i = line.First; i < line.End; x += _letters[i++].Width)
                    if (point.X >= x && point.X < x + _letters[i].Width)
                        return _looks[_letters[i].Look].Link;
            top += line.Height;
        }
        return null;
    }

    /// <summary>The caret in front of the letter at <paramref name="place"/> in the text: its left edge, its top and its height.</summary>
    public (float X, float Top, float Height) CaretAt(Vector2 room, Align align, int place)
    {
        var origin = Origin(room, align);
        var top = 0f;
        for (var number = 0; number < _lines.Count; number++)
        {
            var line = _lines[number];
            var isLast = number == _lines.Count - 1;
            // At a soft break the caret stays at the end of the upper line. In "ab\ncd", place 2
            // is still behind the b, and place 3 begins the second line.
            if (isLast || line.End < _letters.Count && _letters[line.End].Place >= place)
            {
                var x = Left(line, align);
                // Compares places, not indices: marks, surrogate pairs and dropped carriage
                // returns make the two drift apart.
                for (var i = line.First; i < line.End && _letters[i].Place < place; i++)
                    x += _letters[i].Width;
                return (origin.X + x * Scale, origin.Y + top * Scale, line.Height * Scale);
            }
            top += line.Height;
        }
        // Only reached before the first Fit, as Break adds a line even for an empty text.
        return (origin.X, origin.Y, 0);
    }

    /// <summary>The place in the text whose caret is nearest to a point of the box.</summary>
    public int PlaceAt(Vector2 room, Align align, Vector2 point)
    {
        point = (point - Origin(room, align)) / Scale;
        var top = 0f;
        for (var number = 0; number < _lines.Count; number++)
        {
            var line = _lines[number];
            // Points above the text count for the first line, those below it for the last.
            if (point.Y < top + line.Height || number == _lines.Count - 1)
            {
                var x = Left(line, align);
                // The middle of a letter decides: with one from 20 to 30, 24 gives its own place
                // and 25 goes on to the next.
                for (var i = line.First; i < line.End; x += _letters[i++].Width)
                    if (point.X < x + _letters[i].Width / 2)
                        return _letters[i].Place;
                return line.End < _letters.Count ? _letters[line.End].Place : _text.Length;
            }
            top += line.Height;
        }
        return 0;
    }

    /// <summary>The upper left corner of the fitted lines in a box of that size.</summary>
    public Vector2 Origin(Vector2 room, Align align) => new((room.X - Size.X) * align.X(), MathF.Round((room.Y - Size.Y) * align.Y()));

    /// <summary>
    /// Size is already scaled, line widths are not, hence the division: 80 / 0.8 - 60 leaves 40,
    /// and a share of 0.5 starts the line at 20.
    /// </summary>
    private float Left(in Line line, Align align) => (Size.X / Scale - line.Width) * align.X();

    /// <summary>One stretch of glyphs for each change of colour.</summary>
    private void Build(Align align)
    {
        ForgetPainting();
        (_isBuilt, _align) = (true, align);
        using var builder = new SKTextBlobBuilder();
        (Color? Color, float Stroke) paint = default;
        (Face? Face, float Size, bool Slanted) font = default;

        var top = 0f;
        foreach (var line in _lines)
        {
            var x = Left(line, align);
            for (var i = line.First; i < line.End; i++)
                Add(_letters[i], top + line.Baseline, ref x);
            // The dots are not among the letters, so they are added behind the last one that
            // Shorten kept.
            for (var i = 0; line.IsCut && i < DotCount; i++)
                Add(DotAt(line), top + line.Baseline, ref x);
            top += line.Height;
        }
        EndStretch();

        void Add(in Letter letter, float baseline, ref float x)
        {
            if (letter.Face != null && !Script.IsSpace(letter.Rune) && !IsInvisible(letter.Rune))
            {
                var look = _looks[letter.Look];
                // EndRun and EndStretch read the old font and paint, so both must come before the
                // new values are stored.
                if ((letter.Face, look.Size, look.Italic) != font)
                    EndRun();
                if ((look.Color, StrokeOf(letter, look)) != paint)
                    EndStretch();
                font = (letter.Face, look.Size, look.Italic);
                paint = (look.Color, StrokeOf(letter, look));
                _glyphs.Add(letter.Glyph);
                _points.Add(new SKPoint(x, baseline));
            }
            x += letter.Width;
        }

        void EndRun()
        {
            // Also covers the first letter, when font is still default and has no face.
            if (_glyphs.Count == 0)
                return;
            var run = font.Face!.Font(font.Size, font.Slanted);
            builder.AddPositionedRun(CollectionsMarshal.AsSpan(_glyphs), run, CollectionsMarshal.AsSpan(_points));
            _glyphs.Clear();
            _points.Clear();
        }

        void EndStretch()
        {
            EndRun();
            if (builder.Build() is { } glyphs)
                _stretches.Add(new Stretch(glyphs, paint.Color, paint.Stroke));
        }
    }

    /// <summary>
    /// Part of what separates stretches: a letter from another face starts a new one even in the
    /// same colour.
    /// </summary>
    private static float StrokeOf(in Letter letter, in Look look) => letter.Face!.IsHouse && look.Bold ? Typography.Stroke(look.Size) : 0;

    private void PaintRules(Painter painter, in Line line, float top, Align align, Color ink)
    {
        // Lines below and through the text are rare: most texts end at the first look.
        if (_looks.Count == 1)
            return;
        var x = Left(line, align);
        for (var i = line.First; i < line.End; x += _letters[i++].Width)
        {
            var look = _looks[_letters[i].Look];
            if (!look.Underlined && !look.Struck)
                continue;
            // Thicker than 2 only above a size of 26; at 39 it is 3.
            var thickness = MathF.Max(2, look.Size / 13);
            var y = top + line.Baseline + (look.Underlined ? look.Size * 0.14f : -look.Size * 0.27f);
            // The extra half unit lets the pieces under neighbouring letters overlap.
            painter.Fill(SKRect.Create(x, y, _letters[i].Width + 0.5f, thickness), default, look.Color ?? ink);
        }
    }

    /// <summary>
    /// The stretches own their blobs, so these are disposed here, before a rebuild and whenever the
    /// lines are forgotten.
    /// </summary>
    private void ForgetPainting()
    {
        foreach (var stretch in _stretches)
            stretch.Glyphs.Dispose();
        _stretches.Clear();
        _isBuilt = false;
    }

    private readonly record struct Stretch(SKTextBlob Glyphs, Color? Color, float Stroke);
}

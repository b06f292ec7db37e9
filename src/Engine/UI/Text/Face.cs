using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>One typeface with the widths of its glyphs, so that measuring text asks the font only once for each character.</summary>
internal sealed class Face(SKTypeface typeface, bool isHouse) : IDisposable
{
    private const int UnitSize = 1000;

    private readonly Dictionary<int, Glyph> _glyphs = [];
    private readonly Dictionary<(float Size, bool Slanted), SKFont> _fonts = [];
    private readonly Dictionary<int, float> _kerning = [];

    /// <summary>The house face is drawn a little heavier than it is.</summary>
    public bool IsHouse => isHouse;

    public Glyph this[int rune]
    {
        get
        {
            if (_glyphs.TryGetValue(rune, out var glyph))
                return glyph;
            var font = Font(UnitSize, slanted: false);
            var id = font.GetGlyph(rune);
            Span<ushort> ids = [id];
            Span<float> widths = stackalloc float[1];
            Span<SKRect> bounds = stackalloc SKRect[1];
            font.GetGlyphWidths(ids, widths, bounds);
            if (Script.IsSyllable(rune) && bounds[0].IsEmpty)
                id = 0; // a face may name them all and draw only the common ones
            return _glyphs[rune] = new Glyph(id, widths[0] / UnitSize);
        }
    }

    /// <summary>By how much two glyphs move together, as a share of the type size.</summary>
    public float Kerning(ushort left, ushort right)
    {
        if (!typeface.HasGetKerningPairAdjustments)
            return 0;
        var pair = left << 16 | right;
        if (_kerning.TryGetValue(pair, out var known))
            return known;
        Span<int> adjustments = stackalloc int[1];
        typeface.GetKerningPairAdjustments([left, right], adjustments);
        return _kerning[pair] = adjustments[0] / (float)typeface.UnitsPerEm;
    }

    public SKFont Font(float size, bool slanted)
    {
        if (_fonts.TryGetValue((size, slanted), out var font))
            return font;
        if (_fonts.Count > 100)
            ForgetFonts(); // a size that is tweened leaves many behind
        return _fonts[(size, slanted)] = new SKFont(typeface, size)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
            Edging = SKFontEdging.Antialias,
            SkewX = slanted ? -0.2f : 0,
        };
    }

    public void Dispose() => ForgetFonts();

    private void ForgetFonts()
    {
        foreach (var font in _fonts.Values)
            font.Dispose();
        _fonts.Clear();
    }

    /// <param name="Advance">As a share of the type size.</param>
    public readonly record struct Glyph(ushort Id, float Advance);
}

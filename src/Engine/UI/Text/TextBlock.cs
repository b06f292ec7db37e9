using System.Runtime.InteropServices;

namespace Hubbub.Engine.UI;

/// <summary>How a text is set, before its marks have their say.</summary>
internal readonly record struct TextFormat(float Size, bool Bold, bool Italic, bool Rich, float? LineHeight, string? Font);

/// <summary>
/// A text turned into glyphs, broken into lines and ready to paint. Each step is kept until something it depends on changes: a new colour
/// breaks no lines, a new width looks up no glyphs.
/// </summary>
internal sealed partial class TextBlock(FontBook fonts) : IDisposable
{
    private readonly List<Letter> _letters = [];
    private readonly List<Look> _looks = [];
    private readonly List<(RichText.MarkKind Kind, Look Before)> _open = [];
    private string _text = "";
    private string _family = "";
    private TextFormat _format;

    /// <summary>Takes another text; false when everything is as before.</summary>
    public bool Set(string text, in TextFormat format)
    {
        if (text == _text && format == _format)
            return false;
        (_text, _format) = (text, format);
        _letters.Clear();
        _looks.Clear();
        _open.Clear();
        ForgetLines();

        var look = new Look
        {
            Size = format.Size,
            Bold = format.Bold,
            Italic = format.Italic,
        };
        _looks.Add(look);
        for (var i = 0; i < text.Length; )
        {
            if (format.Rich && RichText.TryRead(text, i, out var mark))
            {
                if (mark.Kind == RichText.MarkKind.Break)
                    Add('\n', i);
                else
                    Apply(mark, ref look);
                i += mark.Length;
                continue;
            }
            var rune =
                char.IsHighSurrogate(text[i]) && i + 1 < text.Length && char.IsLowSurrogate(text[i + 1])
                    ? char.ConvertToUtf32(text[i], text[i + 1])
                    : text[i];
            Add(rune == RichText.PlainBracket ? '<' : rune, i);
            i += rune > char.MaxValue ? 2 : 1;
        }
        Shape();
        return true;
    }

    private void Add(int rune, int place)
    {
        if (rune == '\r')
            return;
        if (rune == '\t')
            rune = ' ';
        _letters.Add(
            new Letter
            {
                Rune = rune,
                Place = place,
                Look = (ushort)(_looks.Count - 1),
            }
        );
    }

    private void Apply(in RichText.Mark mark, ref Look look)
    {
        if (!mark.Ends)
        {
            _open.Add((mark.Kind, look));
            switch (mark.Kind)
            {
                case RichText.MarkKind.Color:
                    look.Color = mark.Color;
                    break;
                case RichText.MarkKind.Size:
                    look.Size = mark.IsShare ? Math.Min(look.Size * mark.Size, RichText.LargestSize) : mark.Size;
                    break;
                case RichText.MarkKind.Link:
                    look.Link = mark.Link;
                    break;
                case RichText.MarkKind.Bold:
                    look.Bold = true;
                    break;
                case RichText.MarkKind.Italic:
                    look.Italic = true;
                    break;
                case RichText.MarkKind.Underlined:
                    look.Underlined = true;
                    break;
                case RichText.MarkKind.Struck:
                    look.Struck = true;
                    break;
            }
        }
        else
        {
            // Marks may overlap: only what this one had changed goes back.
            var kind = mark.Kind;
            var place = _open.FindLastIndex(open => open.Kind == kind);
            if (place < 0)
                return;
            var before = _open[place].Before;
            _open.RemoveAt(place);
            switch (kind)
            {
                case RichText.MarkKind.Color:
                    look.Color = before.Color;
                    break;
                case RichText.MarkKind.Size:
                    look.Size = before.Size;
                    break;
                case RichText.MarkKind.Link:
                    look.Link = before.Link;
                    break;
                case RichText.MarkKind.Bold:
                    look.Bold = before.Bold;
                    break;
                case RichText.MarkKind.Italic:
                    look.Italic = before.Italic;
                    break;
                case RichText.MarkKind.Underlined:
                    look.Underlined = before.Underlined;
                    break;
                case RichText.MarkKind.Struck:
                    look.Struck = before.Struck;
                    break;
            }
        }
        _looks.Add(look);
    }

    /// <summary>Looks up glyphs and their widths.</summary>
    private void Shape()
    {
        _family = FontBook.FamilyFor(_text, _format.Font);
        var letters = CollectionsMarshal.AsSpan(_letters);
        for (var i = 0; i < letters.Length; i++)
        {
            ref var letter = ref letters[i];
            if (letter.Rune == '\n')
                continue;
            var look = _looks[letter.Look];
            var face = fonts.Find(_family, look.Bold);
            letter.Face = fonts.Covering(letter.Rune, face, look.Bold);
            var glyph = letter.Face[letter.Rune];
            letter.Glyph = glyph.Id;
            letter.Width = IsInvisible(letter.Rune) ? 0 : glyph.Advance * look.Size + Typography.Spacing(look.Size);
            if (i > 0 && letters[i - 1].Face == letter.Face)
                letters[i - 1].Width += letter.Face.Kerning(letters[i - 1].Glyph, letter.Glyph) * look.Size;
        }
    }

    /// <summary>It has no room and is not drawn, like the skin tone of an emoji: where no font has it, it would be a square.</summary>
    private static bool IsInvisible(int rune) =>
        rune is < ' ' or 0x200B or 0x200D or 0x2060 or >= 0xFE00 and <= 0xFE0F or >= 0x1F3FB and <= 0x1F3FF;

    public void Dispose() => ForgetLines();

    private struct Letter
    {
        public int Rune;

        /// <summary>Where it stands in the text.</summary>
        public int Place;

        public ushort Look;
        public ushort Glyph;
        public Face? Face;
        public float Width;
    }

    /// <summary>What marks can change.</summary>
    private struct Look
    {
        public Color? Color;
        public string? Link;
        public float Size;
        public bool Bold,
            Italic,
            Underlined,
            Struck;
    }
}

/// <summary>What depends on the size of the type.</summary>
internal static class Typography
{
    /// <summary>Large type is set a little closer.</summary>
    public static float Spacing(float size) =>
        size >= 88 ? -1
        : size >= 60 ? -0.5f
        : 0;

    /// <summary>From one line to the next, as a share of the size.</summary>
    public static float LineHeight(float size) => size >= 60 ? 1 : 1.25f;

    /// <summary>The house face is thickened by a stroke in its own colour, so that it holds its own on colourful plates.</summary>
    public static float Stroke(float size) =>
        size switch
        {
            >= 100 => 6,
            >= 88 => 3.5f,
            >= 60 => 2,
            >= 44 => 1,
            >= 36 => 0.8f,
            _ => 0.5f,
        };
}

using System.Runtime.InteropServices;

namespace Hubbub.Engine.UI;

// Lines: where they end, how large they are, and what gives when there is too little room.
internal sealed partial class TextBlock
{
    /// <summary>A text may become this much smaller before it is cut.</summary>
    private const float SmallestScale = 0.8f;

    /// <summary>A number may become smaller still to stay whole: without its last digits it says something else.</summary>
    private const float SmallestNumber = 0.5f;

    /// <summary>With its commas. Longer ones are no numbers but what somebody types into a chat, and go on in the next line.</summary>
    private const int LongestNumber = 26;

    /// <summary>The baseline's place below the line's middle, as a share of the size.</summary>
    private const float BaselineDrop = 0.2975f;

    /// <summary>The ellipsis of Korean typefaces hangs in the middle of the line, so a cut text ends in three full stops.</summary>
    private const int Dot = '.',
        DotCount = 3;

    private const int NoBreakSpace = 0xA0;

    /// <summary>A longer run of marks that must not begin a line is broken all the same.</summary>
    private const int MaxMarks = 8;

    /// <summary>
    /// A line that is filled to this share ends with a phrase, or else with a word, rather than run on into the next one.
    /// </summary>
    private const float WellFilled = 0.6f;

    /// <summary>From here on an early end with a phrase is still better than one inside a word.</summary>
    private const float HardlyFilled = 0.4f;

    private readonly List<Line> _lines = [];
    private readonly List<Line> _measuredLines = [];
    private float _measuredFor = float.NaN;
    private Vector2 _measured;
    private (Vector2 Room, bool Wraps, TextOverflow Overflow, bool Even) _fitted;
    private bool _isFitted;

    /// <summary>By how much the fitted text was made smaller.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>The size of the fitted lines as they are shown.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>A fitted line ends in an ellipsis.</summary>
    public bool IsCut => _lines.Exists(static line => line.IsCut);

    /// <summary>A fitted line ends inside a word that is longer than the line.</summary>
    public bool BreaksAWord =>
        _lines.Exists(line =>
            !line.IsCut
            && line.End > line.First
            && line.End < _letters.Count
            && _letters[line.End].Rune != '\n'
            && _letters[line.End - 1].Rune != NoBreakSpace
            && (
                !Script.MayBreak(_letters[line.End - 1].Rune, _letters[line.End].Rune)
                || Script.SplitsWord(_letters[line.End - 1].Rune, _letters[line.End].Rune)
            )
        );

    /// <summary>All fitted lines do, as far as Japanese shows its words.</summary>
    public bool EndBetweenWords =>
        _lines.TrueForAll(line =>
            line.End - line.First < 2
            || line.End == _letters.Count
            || _letters[line.End].Rune == '\n'
            || Script.EndsPhrase(_letters[line.End - 2].Rune, _letters[line.End - 1].Rune, _letters[line.End].Rune)
            || Script.EndsWord(_letters[line.End - 1].Rune, _letters[line.End].Rune)
        );

    /// <summary>The end of a sentence is also the end of a line, and more lines follow.</summary>
    private bool EndsASentence =>
        _lines.SkipLast(1).Any(line => line.End > 1 && Script.EndsSentence(_letters[line.End - 2].Rune, _letters[line.End - 1].Rune));

    /// <summary>The size it takes when lines may be that long.</summary>
    public Vector2 Measure(float width)
    {
        if (_measuredFor == width)
            return _measured;
        _measuredFor = width;
        return _measured = Break(_measuredLines, width);
    }

    /// <summary>It is a number, also a price, a share or a time, and small type brings all of it into one line of that length.</summary>
    /// <param name="wraps">Then one with spaces, such as a date with its time, rather goes on in the next line.</param>
    public bool StaysWhole(float width, bool wraps, TextOverflow overflow) =>
        overflow == TextOverflow.Shrink
        && _letters.Count <= LongestNumber
        && _letters.TrueForAll(static letter => letter.Rune is >= ' ' and < 'A' or '×' or '−')
        && _letters.Exists(static letter => letter.Rune is >= '0' and <= '9')
        && !(wraps && _letters.Exists(static letter => letter.Rune == ' '))
        && Measure(float.PositiveInfinity).X * SmallestNumber <= width;

    /// <summary>Breaks the lines for a place of that size.</summary>
    /// <param name="even">They get about as long as one another, so that no word is left alone on the last.</param>
    public void Fit(Vector2 room, bool wraps, TextOverflow overflow, bool even = false)
    {
        if (_isFitted && _fitted == (room, wraps, overflow, even))
            return;
        ForgetLines();
        (_fitted, _isFitted) = ((room, wraps, overflow, even), true);
        var isWhole = StaysWhole(room.X, wraps, overflow);
        wraps &= !isWhole;

        Scale = 1;
        BreakAtScale();
        if (even && wraps && _lines.Count > 1)
            Even(room.X);
        if (overflow == TextOverflow.Spill || Fits())
            return;
        if (overflow == TextOverflow.Shrink)
            if (!wraps)
                Scale = Math.Clamp(Math.Min(room.X / Size.X, room.Y / Size.Y), isWhole ? SmallestNumber : SmallestScale, 1);
            else
                while (Scale > SmallestScale + 0.01f && !Fits())
                {
                    Scale -= 0.05f;
                    BreakAtScale();
                }
        Size = Total(_lines) * Scale;
        if (!Fits())
            Cut(room / Scale, wraps);

        bool Fits() => Size.X <= room.X + 0.5f && Size.Y <= room.Y + 0.5f;
        void BreakAtScale() => Size = Break(_lines, wraps ? room.X / Scale : float.PositiveInfinity) * Scale;
    }

    /// <summary>
    /// Takes the shortest lines that are no more of them, and that hold every word. Where it can be, all end between two words, and one with a
    /// sentence.
    /// </summary>
    private void Even(float longest)
    {
        const int steps = 12;
        var (count, shortest) = (_lines.Count, _lines.Sum(static line => line.Width) / _lines.Count);
        foreach (var betweenWords in (bool[])[true, false])
        foreach (var bySentence in (bool[])[true, false])
            for (var step = 0; step <= steps; step++)
            {
                Size = Break(_lines, float.Lerp(shortest, longest, (float)step / steps), bySentence);
                if (_lines.Count <= count && !BreaksAWord && (!betweenWords || EndBetweenWords) && (!bySentence || EndsASentence))
                    return;
            }
    }

    private Vector2 Break(List<Line> lines, float limit, bool bySentence = false)
    {
        lines.Clear();
        limit += 0.01f; // a width that was measured from this very text holds it
        var letters = CollectionsMarshal.AsSpan(_letters);
        var (first, width) = (0, 0f);
        var (best, worth) = (0, 0); // where the line ends if the next letters do not fit
        for (var i = 0; i < letters.Length; i++)
        {
            if (letters[i].Rune == '\n')
            {
                Add(lines, first, i);
                (first, width, worth) = (i + 1, 0, 0);
                continue;
            }
            if (width + letters[i].Width > limit && i > first && !Script.IsSpace(letters[i].Rune))
            {
                var end = worth == 0 ? ForcedEnd(letters, first, i) : best;
                Add(lines, first, end);
                (first, width, worth) = (end, 0, 0);
                i = end - 1;
                continue;
            }
            width += letters[i].Width;
            if (i + 1 == letters.Length || letters[i].Rune != NoBreakSpace && !Script.MayBreak(letters[i].Rune, letters[i + 1].Rune))
                continue;
            if (letters[i].Rune == NoBreakSpace && worth > 0 && Script.IsSpace(letters[best - 1].Rune))
                continue; // it holds where there is another space
            var (before, left) = (i > first ? letters[i - 1].Rune : ' ', letters[i].Rune);
            if (Script.SplitsCount(before, left, letters[i + 1].Rune))
                continue;
            var its =
                bySentence && width > limit * WellFilled && Script.EndsSentence(before, left) ? int.MaxValue
                : Script.IsSpace(left) && Script.Leans(i > first + 1 ? letters[i - 2].Rune : ' ', before) ? 1
                : Script.IsSpace(left) && Script.Trails(letters[i + 1].Rune, i + 2 < letters.Length ? letters[i + 2].Rune : ' ') ? 1
                : WorthOf(before, left, letters[i + 1].Rune, width / limit);
            if (its >= worth)
                (best, worth) = (i + 1, its);
        }
        Add(lines, first, letters.Length);
        return Total(lines);
    }

    /// <summary>
    /// Where a line ends that has no place to break: anywhere, but it takes a letter along rather than let the next one begin with a mark.
    /// </summary>
    private static int ForcedEnd(ReadOnlySpan<Letter> letters, int first, int full)
    {
        var last = full;
        while (last > Math.Max(first + 1, full - MaxMarks) && Script.NeverBegins(letters[last].Rune))
            last--;
        return last;
    }

    /// <summary>How well a line would end between the last two letters, from 1.</summary>
    private static int WorthOf(int before, int left, int right, float filled)
    {
        if (left == NoBreakSpace)
            return filled > HardlyFilled ? 3 : 0; // only better than the middle of a word
        var endsPhrase = Script.EndsPhrase(before, left, right);
        return endsPhrase && filled > WellFilled ? 6
            : Script.EndsWord(left, right) && filled > WellFilled ? 5
            : endsPhrase && filled > HardlyFilled ? 4
            : Script.EndsNoun(before, left, right) && filled > HardlyFilled ? 3
            : Script.SplitsWord(left, right) ? 1
            : 2;
    }

    private void Add(List<Line> lines, int first, int end)
    {
        var (width, seen, size) = (0f, 0f, 0f);
        for (var i = first; i < end; i++)
        {
            width += _letters[i].Width;
            if (!Script.IsSpace(_letters[i].Rune))
                seen = width; // spaces at the end hang over
            size = Math.Max(size, _looks[_letters[i].Look].Size);
        }
        if (size == 0)
            size = _looks[first < _letters.Count ? _letters[first].Look : ^1].Size;
        lines.Add(new Line(first, end, seen, size * (_format.LineHeight ?? Typography.LineHeight(size)), size, IsCut: false));
    }

    private static Vector2 Total(List<Line> lines)
    {
        var size = Vector2.Zero;
        foreach (var line in lines)
            size = new Vector2(Math.Max(size.X, line.Width), size.Y + line.Height);
        return new Vector2(MathF.Ceiling(size.X), size.Y);
    }

    /// <summary>Drops the lines that have no place and ends the last one, and any that is too long, with an ellipsis.</summary>
    private void Cut(Vector2 room, bool wraps)
    {
        var (height, shown) = (0f, 0);
        while (shown < _lines.Count && (shown == 0 || height + _lines[shown].Height <= room.Y + 0.5f))
            height += _lines[shown++].Height;
        var isShortened = wraps && shown < _lines.Count;
        _lines.RemoveRange(shown, _lines.Count - shown);

        for (var i = 0; i < _lines.Count; i++)
            if (_lines[i].Width > room.X + 0.5f || isShortened && i == _lines.Count - 1)
                _lines[i] = Shorten(_lines[i], room.X);
        Size = Total(_lines) * Scale;
    }

    private Line Shorten(Line line, float limit)
    {
        var end = line.End;
        var width = 0f;
        for (var i = line.First; i < end; i++)
            width += _letters[i].Width;
        var dots = DotAt(line).Width * DotCount;
        while (end > line.First && (width + dots > limit || Script.IsSpace(_letters[end - 1].Rune)))
            width -= _letters[--end].Width;
        return line with { End = end, Width = width + dots, IsCut = true };
    }

    private Letter DotAt(in Line line)
    {
        var letter = _letters[line.First < _letters.Count ? line.First : ^1];
        var look = _looks[letter.Look];
        letter.Face = fonts.Covering(Dot, letter.Face ?? fonts.Find(_family, look.Bold), look.Bold);
        var glyph = letter.Face[Dot];
        (letter.Rune, letter.Glyph, letter.Width) = (Dot, glyph.Id, glyph.Advance * look.Size);
        return letter;
    }

    private void ForgetLines()
    {
        _measuredFor = float.NaN;
        _isFitted = false;
        ForgetPainting();
    }

    /// <param name="Size">The largest type on the line, which the others share their baseline with.</param>
    private readonly record struct Line(int First, int End, float Width, float Height, float Size, bool IsCut)
    {
        /// <summary>From the line's upper edge.</summary>
        public float Baseline => Height / 2 + Size * BaselineDrop;
    }
}

/*
 * Matches by backtracking: TryFind tries each start in turn, and Match walks the pattern from
 * there, calling itself through Begin, End, TakeMost and TakeLeast wherever the rest must succeed
 * before a choice is final. The captures are shared state: a branch that fails puts back what it
 * changed, so the next one starts from the same picture. After a successful TryFind, Captures
 * reads that state, so it must be called before the next search. Places in the text count from 0
 * here, and an end lies just past the match.
 */
using MoonSharp.Interpreter;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Finds Lua's patterns in a text. Some patterns try so many ways that they would never come to an end: each try is a step that the
/// <see cref="ScriptWatch"/> counts.
/// </summary>
internal sealed class ScriptPattern(string text, string pattern, ScriptWatch watch)
{
    private const int MaxCaptures = 32;
    private const int NoMatch = -1;

    // Instead of a length
    private const int Open = -1;
    /// <summary>
    /// Both marks are negative, so a capture with a length of 0 or more is one that is closed and
    /// holds text.
    /// </summary>
    private const int Place = -2;

    /// <summary>
    /// Slots below _level are in use, in the order of their opening brackets; what lies above is
    /// left over and must not be read.
    /// </summary>
    private readonly (int Start, int Length)[] _captures = new (int, int)[MaxCaptures];
    private int _level;

    /// <summary>
    /// Only a ^ at the very front anchors. Further on it reaches Fits as a plain letter, or negates
    /// a set when it stands first there.
    /// </summary>
    private bool IsAnchored => pattern.StartsWith('^');

    /// <summary>The first match that begins there or later. Afterwards <see cref="Captures"/> tells what was caught.</summary>
    public bool TryFind(int from, out int start, out int end)
    {
        // The end of the text is a start too, so that an empty match can be found there: "x*" in
        // "abc" from 3 gives start 3 and end 3.
        for (start = from, end = NoMatch; start <= text.Length; start++)
        {
            watch.Check();
            // The match before leaves its captures in place for the caller, so a further search
            // with the same object has to clear them.
            _level = 0;
            end = Match(start, IsAnchored ? 1 : 0);
            if (end != NoMatch)
                return true;
            // Anchored means at the given start, not at the beginning of the text, so a caller
            // that searches on from a later place must mind this itself.
            if (IsAnchored)
                break;
        }
        return false;
    }

    /// <summary>What was caught; without any captures the whole match, if that is wanted.</summary>
    public DynValue[] Captures(int start, int end, bool wholeIfNone) =>
        _level == 0 && wholeIfNone ? [DynValue.NewString(text[start..end])] : [.. Enumerable.Range(0, _level).Select(Capture)];

    /// <summary>
    /// The two marks are matched before the general case, since Substring would fail on a negative
    /// length. A place is given counted from 1, as Lua has it.
    /// </summary>
    private DynValue Capture(int i)
    {
        watch.Check();
        return _captures[i] switch
        {
            (var start, Place) => DynValue.NewNumber(start + 1),
            (_, Open) => throw new ScriptRuntimeException("a capture of the pattern has no end"),
            var (start, length) => DynValue.NewString(text.Substring(start, length)),
        };
    }

    /// <summary>Where a match of the rest of the pattern ends.</summary>
    private int Match(int at, int rest)
    {
        // Parts with a single way to go on are handled in the loop; those with a choice return the
        // result of a deeper call, which has then dealt with the whole rest.
        while (rest < pattern.Length)
        {
            watch.Check();
            switch (pattern[rest])
            {
                case '(' when Next(rest) == ')':
                    return Begin(at, rest + 2, Place);
                case '(':
                    return Begin(at, rest + 1, Open);
                case ')':
                    return End(at, rest + 1);
                // Anywhere but at the end of the pattern, $ is an ordinary letter and falls
                // through to the default below.
                case '$' when rest + 1 == pattern.Length:
                    return at == text.Length ? at : NoMatch;
                case '%' when Next(rest) == 'b':
                    at = SkipBalanced(at, rest + 2);
                    if (at == NoMatch)
                        return NoMatch;
                    // Four characters are used up: the per cent sign, the b and the two letters.
                    rest += 4;
                    continue;
                case '%' when Next(rest) == 'f':
                    var (set, past) = (rest + 2, ItemEnd(rest + 2));
                    // Matches a border without taking a letter: the one before must be outside the
                    // set and the one after inside. For "%f[%a]" in "12ab" that is so at 2,
                    // between '2' and 'a'. Both edges of the text count as '\0'.
                    if (Fits(at > 0 ? text[at - 1] : '\0', set, past) || !Fits(at < text.Length ? text[at] : '\0', set, past))
                        return NoMatch;
                    rest = past;
                    continue;
                case '%' when char.IsAsciiDigit(Next(rest)):
                    // "%1" means slot 0. "%0" gives -1 and is refused, and so is a capture that is
                    // still open or only marks a place, as its length is negative.
                    var (start, length) =
                        Next(rest) - '1' is >= 0 and var known && known < _level && _captures[known].Length >= 0
                            ? _captures[known]
                            : throw new ScriptRuntimeException("the pattern repeats a capture that is not there");
                    // If fewer letters are left than the capture has, the shorter piece compares
                    // as unequal, so no check of the length is needed.
                    if (string.CompareOrdinal(text, at, text, start, length) != 0)
                        return NoMatch;
                    at += length;
                    rest += 2;
                    continue;
            }
            var end = ItemEnd(rest);
            switch (end < pattern.Length ? pattern[end] : '\0')
            {
                case '*':
                    return TakeMost(at, rest, end, min: 0);
                case '+':
                    return TakeMost(at, rest, end, min: 1);
                case '-':
                    return TakeLeast(at, rest, end);
                case '?':
                    // Taking the letter is tried first; if the rest then fails, the loop goes on
                    // behind the question mark without it.
                    if (FitsAt(at, rest, end) && Match(at + 1, end + 1) is not NoMatch and var found)
                        return found;
                    rest = end + 1;
                    continue;
                default:
                    if (!FitsAt(at, rest, end))
                        return NoMatch;
                    at++;
                    rest = end;
                    continue;
            }
        }
        return at;
    }

    /// <summary>
    /// Takes as many as fit, then gives them back one by one until the rest matches. "a+ab" in
    /// "aaab" first takes 3, fails at the b, and with 2 finds the end 4.
    /// </summary>
    private int TakeMost(int at, int item, int end, int min)
    {
        var count = 0;
        while (FitsAt(at + count, item, end))
            count++;
        for (; count >= min; count--)
            if (Match(at + count, end + 1) is not NoMatch and var found)
                return found;
        return NoMatch;
    }

    /// <summary>
    /// The other way round: the rest is tried first and one more letter taken only when that fails,
    /// so "&lt;.-&gt;" in "&lt;a&gt;&lt;b&gt;" ends at 3.
    /// </summary>
    private int TakeLeast(int at, int item, int end)
    {
        for (; ; at++)
        {
            if (Match(at, end + 1) is not NoMatch and var found)
                return found;
            if (!FitsAt(at, item, end))
                return NoMatch;
        }
    }

    private int Begin(int at, int rest, int kind)
    {
        if (_level == MaxCaptures)
            throw new ScriptRuntimeException("the pattern has too many captures");
        _captures[_level++] = (at, kind);
        var found = Match(at, rest);
        // Frees the slot, so that another branch numbers its captures as if this one had never
        // been tried.
        if (found == NoMatch)
            _level--;
        return found;
    }

    private int End(int at, int rest)
    {
        // The innermost open capture closes first, which is what pairs the brackets in "(a(b))".
        var open = Array.FindLastIndex(_captures, _level - 1, _level, static capture => capture.Length == Open);
        if (open < 0)
            throw new ScriptRuntimeException("the pattern ends a capture that has not begun");
        _captures[open].Length = at - _captures[open].Start;
        var found = Match(at, rest);
        // Opened again, because another branch may close it at a different place.
        if (found == NoMatch)
            _captures[open].Length = Open;
        return found;
    }

    private int SkipBalanced(int at, int pair)
    {
        if (pair + 1 >= pattern.Length)
            throw new ScriptRuntimeException("%b in the pattern lacks its two letters");
        if (at >= text.Length || text[at] != pattern[pair])
            return NoMatch;
        // The closing letter is tested first, so a pair of equal letters ends at the next one.
        // With "%b()" in "(a(b))c" the depth goes 1, 2, 1, 0 and the result is 6.
        for (var depth = 1; ++at < text.Length; )
            if (text[at] == pattern[pair + 1])
            {
                if (--depth == 0)
                    return at + 1;
            }
            else if (text[at] == pattern[pair])
                depth++;
        return NoMatch;
    }

    private char Next(int place) => place + 1 < pattern.Length ? pattern[place + 1] : '\0';

    /// <summary>Past a letter, a class or a set.</summary>
    private int ItemEnd(int item)
    {
        if (item >= pattern.Length)
            throw new ScriptRuntimeException("the pattern ends too early");
        if (pattern[item] == '%')
            return item + 1 < pattern.Length ? item + 2 : throw new ScriptRuntimeException("the pattern ends with %");
        if (pattern[item] != '[')
            return item + 1;
        var at = item + (Next(item) == '^' ? 2 : 1);
        // The first character is taken before looking for the end, so "[]]" is a set that holds a
        // closing bracket. Two are skipped after %, so "%]" does not end a set either.
        do
        {
            if (at >= pattern.Length)
                throw new ScriptRuntimeException("a set of the pattern has no end");
            at += pattern[at] == '%' ? 2 : 1;
        } while (at >= pattern.Length || pattern[at] != ']');
        return at + 1;
    }

    /// <summary>
    /// Nothing fits past the end of the text, which is what stops the loops of TakeMost and
    /// TakeLeast.
    /// </summary>
    private bool FitsAt(int at, int item, int end)
    {
        watch.Check();
        return at < text.Length && Fits(text[at], item, end);
    }

    private bool Fits(char letter, int item, int end) =>
        pattern[item] switch
        {
            '.' => true,
            '%' => IsOf(letter, pattern[item + 1]),
            '[' => IsInSet(letter, item + 1, end - 1),
            var own => own == letter,
        };

    /// <summary>
    /// Gets the bounds between the brackets, so end is the place of the closing one.
    /// </summary>
    private bool IsInSet(char letter, int at, int end)
    {
        var isIn = pattern[at] != '^';
        if (!isIn)
            at++;
        for (; at < end; at++)
        {
            if (pattern[at] == '%')
            {
                if (IsOf(letter, pattern[++at]))
                    return isIn;
            }
            else if (at + 2 < end && pattern[at + 1] == '-')
            {
                // A range needs a letter on both sides, so the hyphen in "[a-]" stands for itself.
                // The 2 added below and the loop's own step pass all three characters.
                if (letter >= pattern[at] && letter <= pattern[at + 2])
                    return isIn;
                at += 2;
            }
            else if (pattern[at] == letter)
                return isIn;
        }
        return !isIn;
    }

    /// <summary>A class in capitals holds all that the small one lacks.</summary>
    private static bool IsOf(char letter, char kind) =>
        char.IsAsciiLetterUpper(kind) && IsClass(kind)
            ? !IsOf(letter, char.ToLowerInvariant(kind))
            : kind switch
            {
                'a' => char.IsAsciiLetter(letter),
                'c' => char.IsControl(letter),
                'd' => char.IsAsciiDigit(letter),
                'g' => letter is > ' ' and < '\x7F',
                'l' => char.IsAsciiLetterLower(letter),
                'p' => char.IsAscii(letter) && (char.IsPunctuation(letter) || char.IsSymbol(letter)),
                's' => letter is ' ' or >= '\t' and <= '\r',
                'u' => char.IsAsciiLetterUpper(letter),
                'w' => char.IsAsciiLetterOrDigit(letter),
                'x' => char.IsAsciiHexDigit(letter),
                _ => kind == letter,
            };

    /// <summary>
    /// Other capitals stand for themselves after %. Without this list "%Z" would fit everything but
    /// a small z.
    /// </summary>
    private static bool IsClass(char kind) => "ACDGLPSUWX".Contains(kind);
}

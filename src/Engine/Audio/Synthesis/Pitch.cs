using System.Globalization;

namespace Hubbub.Engine.Audio.Synthesis;

/// <summary>How high a tone is, written as a note ("a4", "f#3", "bb2") or in hertz ("440").</summary>
public readonly record struct Pitch(float Hertz)
{
    private static readonly int[] Semitones = [9, 11, 0, 2, 4, 5, 7]; // of a, b, c, d, e, f, g above the octave's c

    public static Pitch Parse(string text) =>
        TryParse(text, out var pitch)
            ? pitch
            : throw new FormatException($"'{text}' is no pitch; write a note such as c4, f#3 or bb2, or hertz");

    public static bool TryParse(ReadOnlySpan<char> text, out Pitch pitch)
    {
        pitch = default;
        if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var hertz))
        {
            pitch = new Pitch(hertz);
            return hertz > 0 && float.IsFinite(hertz);
        }
        if (
            text.Length is not (2 or 3)
            || char.ToLowerInvariant(text[0]) is not (>= 'a' and <= 'g' and var letter)
            || !char.IsAsciiDigit(text[^1])
        )
            return false;
        var semitone = Semitones[letter - 'a'] + (text[^1] - '4') * 12 - 9;
        if (text.Length == 3)
        {
            if (text[1] is not ('#' or 'b'))
                return false;
            semitone += text[1] == '#' ? 1 : -1;
        }
        pitch = new Pitch(440 * MathF.Pow(2, semitone / 12f));
        return true;
    }
}

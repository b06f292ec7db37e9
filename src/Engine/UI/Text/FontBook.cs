using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>
/// Chooses the typeface for a text. The house face is round and knows Latin and Korean; a text with kana or kanji is set in the Japanese
/// face as a whole, because mixing the two looks like a mistake. Characters that neither has come from whatever the system offers.
/// </summary>
internal sealed class FontBook : IDisposable
{
    private const string House = "NanumSquareRound",
        Japanese = "Noto Sans CJK JP";

    /// <summary>Asking the system for a character is slow, and a stranger's text can hold thousands of odd ones.</summary>
    private const int MostSearches = 1000;

    private readonly Dictionary<(string Family, bool Bold), Face> _faces = [];
    private readonly Dictionary<int, Face> _substitutes = [];
    private int _searches;

    public static string FamilyFor(ReadOnlySpan<char> text) => IsJapanese(text) ? Japanese : House;

    public Face Find(string family, bool bold)
    {
        if (_faces.TryGetValue((family, bold), out var face))
            return face;
        var typeface = SKFontManager.Default.MatchFamily(family, bold ? SKFontStyle.Bold : SKFontStyle.Normal);
        if (typeface == null)
            Log.Warning($"The font '{family}' is not installed; the system's own takes its place.");
        return _faces[(family, bold)] = new Face(typeface ?? SKTypeface.Default, isHouse: family == House);
    }

    /// <summary>The face itself, or another one for a character that it lacks.</summary>
    public Face Covering(int rune, Face face, bool bold)
    {
        if (face[rune].Id != 0 || rune < ' ')
            return face;
        if (_substitutes.TryGetValue(rune, out var substitute))
            return substitute;

        substitute = Find(Japanese, bold);
        if (substitute[rune].Id == 0)
            substitute =
                ++_searches <= MostSearches && SKFontManager.Default.MatchCharacter(rune) is { } found
                    ? Find(found.FamilyName, bold)
                    : face;
        return _substitutes[rune] = substitute;
    }

    public void Dispose()
    {
        foreach (var face in _faces.Values)
            face.Dispose();
        _faces.Clear();
    }

    private static bool IsJapanese(ReadOnlySpan<char> text)
    {
        foreach (var letter in text)
            if (letter >= 0x3040 && Script.IsIdeographic(letter))
                return true;
        return false;
    }
}

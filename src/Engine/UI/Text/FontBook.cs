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

    /// <summary>What Windows and macOS write Japanese with, the nearest to the Japanese face first.</summary>
    private static readonly string[] JapaneseOfSystems = ["Yu Gothic UI", "Meiryo", "Hiragino Sans"];

    /// <summary>A published game brings the house face along.</summary>
    private static readonly string OwnFonts = Path.Combine(AppContext.BaseDirectory, "fonts");

    /// <summary>Asking the system for a character is slow, and a stranger's text can hold thousands of odd ones.</summary>
    private const int MaxSearches = 1000;

    private readonly Dictionary<(string Family, bool Bold), Face> _faces = [];
    private readonly Dictionary<(int Rune, bool Bold), Face> _substitutes = [];
    private int _searches;

    /// <param name="named">A face to take instead of the house's own.</param>
    public static string FamilyFor(ReadOnlySpan<char> text, string? named) => IsJapanese(text) ? Japanese : named ?? House;

    public Face Find(string family, bool bold)
    {
        if (_faces.TryGetValue((family, bold), out var face))
            return face;
        var typeface = family == House ? OpenOwn(bold) : null;
        typeface ??= Match(family, bold);
        if (typeface == null && family == Japanese)
            typeface = JapaneseOfSystems.Select(other => Match(other, bold)).FirstOrDefault(found => found != null);
        if (typeface == null)
        {
            Log.Warning($"The font '{family}' is not installed; the system's own takes its place.");
            typeface = SKTypeface.FromFamilyName(null, Style(bold));
        }
        return _faces[(family, bold)] = new Face(typeface, isHouse: family == House);
    }

    /// <summary>The face itself, or another one for a character that it lacks.</summary>
    public Face Covering(int rune, Face face, bool bold)
    {
        if (face[rune].Id != 0 || rune < ' ')
            return face;
        if (_substitutes.TryGetValue((rune, bold), out var substitute))
            return substitute;

        substitute = Find(Japanese, bold);
        if (substitute[rune].Id == 0)
            substitute = (++_searches <= MaxSearches ? Search(rune, bold) : null) ?? face;
        return _substitutes[(rune, bold)] = substitute;
    }

    public void Dispose()
    {
        foreach (var face in _faces.Values)
            face.Dispose();
        _faces.Clear();
    }

    /// <summary>Many characters are drawn differently in Chinese, so the system is told that the text is Japanese.</summary>
    private Face? Search(int rune, bool bold)
    {
        if (SKFontManager.Default.MatchCharacter(null, Style(bold), ["ja"], rune) is not { } typeface)
            return null;
        // The system's own faces may have names that it does not find them by.
        var key = (typeface.FamilyName, bold);
        return _faces.TryGetValue(key, out var known) && known[rune].Id != 0 ? known : _faces[key] = new Face(typeface, isHouse: false);
    }

    private static SKTypeface? OpenOwn(bool bold)
    {
        var file = Path.Combine(OwnFonts, $"{House}{(bold ? 'B' : 'R')}.ttf");
        return File.Exists(file) ? SKTypeface.FromFile(file) : null;
    }

    private static SKTypeface? Match(string family, bool bold) => SKFontManager.Default.MatchFamily(family, Style(bold));

    private static SKFontStyle Style(bool bold) => bold ? SKFontStyle.Bold : SKFontStyle.Normal;

    private static bool IsJapanese(ReadOnlySpan<char> text)
    {
        foreach (var letter in text)
            if (letter >= 0x3040 && Script.IsIdeographic(letter))
                return true;
        return false;
    }
}

namespace Hubbub.Engine.UI;

/// <summary>Where lines may end: at spaces in Latin and Korean, between almost any two letters in Japanese.</summary>
internal static class Script
{
    /// <summary>These never begin a line: closing marks, small kana, the long sound.</summary>
    private const string NeverFirst =
        "、。，．,.:;!?：；！？)]}）］｝〉》」』】〕’”…‥・ーぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ々ゝゞ%％";

    /// <summary>These never end one.</summary>
    private const string NeverLast = "([{（［｛〈《「『【〔‘“￥＄$";

    private const string Closing = "）］｝〉》」』】〕";

    /// <summary>After a word in kanji or katakana these end a phrase,</summary>
    private const string Particles = "はがをにでとの";

    /// <summary>unless one of these goes on with it: another particle, an ending, or なる and する.</summary>
    private const string Endings = "はがをにでとのもへかねよならりるれろさしすせそ";

    /// <summary>What belongs to the quotation before it begins with one of these: a particle, です, から, だけ, って.</summary>
    private const string AfterQuotation = "はがをにでとのもへやかだっ";

    /// <summary>The last letter of verbs that lead to a noun in kanji, as in 集め方 and あそび場.</summary>
    private const string Stems = "いきぎしじちびみりえけげせぜべめれ";

    /// <summary>Korean words of one syllable that belong to the next one, as in 한 명 and 못 잡다.</summary>
    private const string Leaning = "한두세네몇못안더그이저";

    /// <summary>And those that belong to the one before, as in 볼 수 있다 and 주워 줘.</summary>
    private const string Trailing = "수때줘개명번";

    /// <summary>Kana and Chinese characters, including those written as two halves.</summary>
    public static bool IsIdeographic(int rune) =>
        rune
            is >= 0x3040
                and <= 0x30FF
                or >= 0x31F0
                and <= 0x31FF
                or >= 0x3400
                and <= 0x4DBF
                or >= 0x4E00
                and <= 0x9FFF
                or >= 0xF900
                and <= 0xFAFF
                or >= 0xFF66
                and <= 0xFF9F
                or >= 0xD840
                and <= 0xD884
                or >= 0x20000
                and <= 0x323AF;

    /// <summary>A whole Korean one, made of two or more letters.</summary>
    public static bool IsSyllable(int rune) => rune is >= 0xAC00 and <= 0xD7A3;

    public static bool IsSpace(int rune) => rune is ' ' or 0x200B or 0x3000 or >= 0x2000 and <= 0x2006 or >= 0x2008 and <= 0x200A;

    /// <summary>True for what would look lost at the beginning of a line.</summary>
    public static bool NeverBegins(int rune) => Contains(NeverFirst, rune);

    /// <summary>True when a line may end after <paramref name="left"/>.</summary>
    public static bool MayBreak(int left, int right)
    {
        if (IsSpace(right))
            return false; // it hangs over the end
        if (IsSpace(left))
            return true;
        if (IsGlue(left) || IsGlue(right))
            return false;
        if (NeverBegins(right) || Contains(NeverLast, left))
            return false;
        return IsIdeographic(left) || IsIdeographic(right) || IsWide(left) || left == '-' && IsLetter(right);
    }

    /// <summary>True for a word of that one letter that readers take together with the next.</summary>
    public static bool Leans(int before, int word) => IsSpace(before) && Contains(Leaning, word);

    /// <summary>True for a word of that one letter that readers take together with the one before.</summary>
    public static bool Trails(int word, int after) => Contains(Trailing, word) && (after > char.MaxValue || !char.IsLetter((char)after));

    /// <summary>True after a full stop, or the space that follows one.</summary>
    public static bool EndsSentence(int before, int left) => left is '。' or '！' or '？' || IsSpace(left) && before is '.' or '!' or '?';

    /// <summary>
    /// True when a reader would pause between <paramref name="left"/> and <paramref name="right"/>: at spaces and marks, and in Japanese after
    /// the endings and particles in hiragana.
    /// </summary>
    public static bool EndsPhrase(int before, int left, int right)
    {
        if (IsSpace(left) || !IsIdeographic(left) && !IsIdeographic(right))
            return true;
        if (IsWide(left))
            return !(Contains(Closing, left) && Contains(AfterQuotation, right));
        if (!IsHiragana(left))
            return false;
        if (IsHiragana(right))
            return (left == 'を' || IsKanji(before) || IsKatakana(before))
                    && Contains(Particles, left)
                    && !Contains(Endings, right)
                    && !SplitsVerb(left, right)
                    && (left, right) is not ('の', 'み')
                || left is 'は' or 'が' && right == 'あ' // as in ものはありません
                || before == 'れ' && left == 'も' && !Contains(Endings, right); // as in だれもつかまえない
        return left is not ('お' or 'ご' or 'っ') // these belong to the word after them
            && (left, right) is not ('か', '所')
            && !(Contains(Stems, left) && (IsKanji(before) && IsKanji(right) || right is '場' or '方' or '直' or '返'));
    }

    /// <summary>True before なる and する after a noun, where a phrase that is longer than a line may end.</summary>
    public static bool EndsNoun(int before, int left, int right) =>
        left == 'に' && right is 'な' or 'す' or 'し' && (IsKanji(before) || IsKatakana(before));

    /// <summary>True where kanji and katakana meet: most words are written in one of the two.</summary>
    public static bool EndsWord(int left, int right) => IsKatakana(left) && IsKanji(right) || IsKanji(left) && IsKatakana(right);

    /// <summary>True inside a loan word and a verb like できる, and between a number and what it counts.</summary>
    public static bool SplitsWord(int left, int right) =>
        IsKatakana(left) && IsKatakana(right)
        || SplitsVerb(left, right)
        || left is >= '0' and <= '9' && (IsKatakana(right) || IsKanji(right));

    /// <summary>True where a letter that looks like a particle goes on as a verb: できる, 勝とう, 飛ぶ written とぶ.</summary>
    private static bool SplitsVerb(int left, int right) => (left, right) is ('で', 'き') or ('と', 'う' or 'ぶ');

    /// <summary>True at the spaces of "3 / 10".</summary>
    public static bool SplitsCount(int before, int left, int right) =>
        IsSpace(left) && (before is >= '0' and <= '9' && right == '/' || before == '/' && right is >= '0' and <= '9');

    /// <summary>Holds its neighbours together: no-break spaces and joiners.</summary>
    private static bool IsGlue(int rune) =>
        rune is 0xA0 or 0x2007 or 0x202F or 0x2060 or 0x200D or >= 0xFE00 and <= 0xFE0F or >= 0x0300 and <= 0x036F;

    private static bool IsHiragana(int rune) => rune is >= 0x3041 and <= 0x309F;

    private static bool IsKatakana(int rune) => rune is >= 0x30A1 and <= 0x30FF;

    private static bool IsKanji(int rune) => rune >= 0x3400 && IsIdeographic(rune) && rune is not (>= 0xFF66 and <= 0xFF9F);

    private static bool IsWide(int rune) => rune is >= 0x3001 and <= 0x303F or >= 0xFF01 and <= 0xFF65;

    private static bool IsLetter(int rune) => rune < 0x10000 && char.IsLetter((char)rune);

    private static bool Contains(string set, int rune) => rune < 0x10000 && set.Contains((char)rune);
}

using System.Collections.Frozen;
using System.Text.RegularExpressions;

namespace Hubbub.Game.Data;

/// <summary>
/// Each thing has one word in each language (docs/content.md). Others for the same thing, which creep in easily, are named here with the
/// word that players know. Only what never means anything else has a place in the list.
/// </summary>
internal static partial class WordChoice
{
    private static readonly FrozenDictionary<string, (string Stray, string Known)[]> Words = new Dictionary<string, (string, string)[]>
    {
        ["Korean"] =
        [
            ("임무", "미션"),
            ("매치", "게임"),
            ("경기", "게임"),
            ("인간", "사람"),
            ("대장", "보스"),
            ("결승점", "결승선"),
            ("골인", "결승선"),
            ("코스튬", "의상"),
            ("티어", "등급"),
            ("에피소드", "화"),
        ],
        ["Japanese"] =
        [
            ("任務", "ミッション"),
            ("部屋", "ルーム"),
            ("鬼", "オニ"),
            ("隠", "かく"),
            ("誰", "だれ"),
            ("倒", "たお"),
            ("町", "まち"),
            ("鍵", "カギ"),
            ("地図", "マップ"),
            ("パーツ", "部品"),
            ("コスチューム", "衣装"),
            ("ティア", "ランク"),
            ("エピソード", "話"),
            ("プレーヤー", "プレイヤー"),
        ],
    }.ToFrozenDictionary();

    public static IEnumerable<string> Mistakes(string key, string language, string text)
    {
        foreach (var (stray, known) in Words[language])
            if (text.Contains(stray, StringComparison.Ordinal))
                yield return $"{key} says {stray}; players know it as {known}";
        if (language == "Japanese" && HalfWidthMark().Match(text) is { Success: true } mark)
            yield return $"{key} has a half-width {mark.Value} in it";
    }

    [GeneratedRegex("(?<=[^ -~])[!?]")]
    private static partial Regex HalfWidthMark();
}

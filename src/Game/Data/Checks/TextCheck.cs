/*
 * Goes through the String elements of one text file and reports missing keys, conflicting texts
 * and translations that are absent or differ in their placeholders. Mistakes sorts each text by
 * its key: one without a language suffix is treated as the English text and compared with its
 * translations, one with a suffix goes to WordChoice. Comparisons use what Localizer has loaded,
 * so they reach beyond the file at hand.
 */
using System.Text.RegularExpressions;
using System.Xml;
using Hubbub.Engine.Assets;

namespace Hubbub.Game.Data;

/// <summary>Looks whether every text is there in every language, and says the same things in each.</summary>
internal static partial class TextCheck
{
    private static readonly string[] Languages = ["Korean", "Japanese"];

    public static void Run(string path, ContentErrors errors)
    {
        try
        {
            using var reader = DataXml.Open(Host.Current.Content.ReadText(path)!);
            if (!reader.ReadToFollowing("Strings"))
                throw DataXml.Error(reader, "the texts should stand in an element Strings");
            // Shared by all texts of this file, to notice a key that comes a second time.
            var keys = new HashSet<string>();
            foreach (var text in new SmartXmlNode(reader).GetChildren())
            foreach (var mistake in Mistakes(text, keys))
                errors.Add(path, text.Line, mistake);
        }
        catch (XmlException exception)
        {
            errors.Add(path, exception.LineNumber, exception.Message);
        }
    }

    private static IEnumerable<string> Mistakes(TXMLElement text, HashSet<string> keys)
    {
        if (text.GetAttributeText("Key") is not { Length: > 0 } key)
            return [$"this {text.name} has no Key"];
        // Key itself is the one attribute allowed.
        if (text.attributes!.Length > 1)
            return [$"{key}: each language is a String of its own, such as {key}_Korean"];

        // Turns a written backslash and n into a real line break and trims the ends, to be
        // comparable with the text that Localizer returns.
        var written = text.text.Replace("\\n", "\n").Trim();

        // Of two texts with one key, only the first is ever read.
        if (!keys.Add(key) || Localizer.Get().GetRaw(key, "") != written)
            return [$"{key} has another text already"];

        // Tiles have their English names in the table, so a translation may be the first that there is of a text.
        var language = Array.Find(Languages, language => key.EndsWith("_" + language, StringComparison.Ordinal));
        if (language == null)
            return Untranslated(key, written);
        // Cuts off the language and its underscore: "Tile_7_Name_Korean" loses 7 characters and
        // becomes "Tile_7_Name".
        var plain = key[..^(language.Length + 1)];
        var strays = WordChoice.Mistakes(key, language, written);
        // When the plain key exists, its own entry reports missing translations. Otherwise this is
        // the only place to do so, without an English text to compare.
        return Localizer.Get().Contains(plain) ? strays : strays.Concat(Untranslated(plain, null));
    }

    /// <summary>
    /// A null english skips the comparison of placeholders, and then every language without a text
    /// is reported.
    /// </summary>
    private static IEnumerable<string> Untranslated(string key, string? english)
    {
        foreach (var language in Languages)
        {
            var translated = Localizer.Get().GetRaw($"{key}_{language}", "");
            // An empty translation counts as missing, unless the English text has nothing to
            // translate.
            if (translated == "" && (english == null || !SameEverywhere().IsMatch(english)))
                yield return $"{key} is not in {language}";
            else if (translated != "" && english != null && !Places(translated).SetEquals(Places(english)))
                yield return $"{key} has other places to fill in {language}";
        }
    }

    /// <summary>
    /// Keeps just the numbers, as a set: "{0} of {1:N0}" gives 0 and 1. A translation may therefore
    /// reorder, repeat or format them differently, but not drop or add one.
    /// </summary>
    private static HashSet<string> Places(string text) => [.. Place().Matches(text).Select(place => place.Groups[1].Value)];

    [GeneratedRegex(@"\{(\d+)[^}]*\}")]
    private static partial Regex Place();

    /// <summary>Colours, addresses, and what has no words.</summary>
    [GeneratedRegex(@"^([0-9A-F]{8}|https?://\S+|\S+@\S+|(\{[^}]*\}|\P{L})*)$")]
    private static partial Regex SameEverywhere();
}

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
            foreach (var text in SmartXmlNode.Read(reader).Children)
            foreach (var mistake in Mistakes(text))
                errors.Add(path, text.Line, mistake);
        }
        catch (XmlException exception)
        {
            errors.Add(path, exception.LineNumber, exception.Message);
        }
    }

    private static IEnumerable<string> Mistakes(SmartXmlNode text)
    {
        if (text.GetAttributeText("Key") is not { Length: > 0 } key)
        {
            yield return $"this {text.Name} has no Key";
            yield break;
        }
        var english = text.Text.Trim();
        if (!IsFirst(key, english) || Languages.Any(language => !IsFirst($"{key}_{language}", text.GetAttributeText(language) ?? "")))
            yield return $"{key} has another text already";

        foreach (var (name, _) in text.Attributes)
            if (name != "Key" && !Languages.Contains(name))
                yield return $"{key} is in '{name}', which nobody speaks here";

        foreach (var language in Languages)
        {
            var translated = text.GetAttributeText(language);
            if (string.IsNullOrEmpty(translated) && !SameEverywhere().IsMatch(english))
                yield return $"{key} is not in {language}";
            else if (!string.IsNullOrEmpty(translated) && english != "" && !Places(translated).SetEquals(Places(english)))
                yield return $"{key} has other places to fill in {language}";
        }
    }

    /// <summary>Of two texts with one key, only the first is ever read.</summary>
    private static bool IsFirst(string key, string text) => Localizer.Get().GetRaw(key, "") == text.Trim();

    private static HashSet<string> Places(string text) => [.. Place().Matches(text).Select(place => place.Groups[1].Value)];

    [GeneratedRegex(@"\{(\d+)[^}]*\}")]
    private static partial Regex Place();

    /// <summary>Colours, addresses, and what has no words.</summary>
    [GeneratedRegex(@"^([0-9A-F]{8}|https?://\S+|\S+@\S+|(\{[^}]*\}|\P{L})+)$")]
    private static partial Regex SameEverywhere();
}

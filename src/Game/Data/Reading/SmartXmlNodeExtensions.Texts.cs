namespace Hubbub.Game.Data;

// Texts that differ by language.
public static partial class SmartXmlNodeExtensions
{
    /// <summary>The languages that <see cref="GetAllChildLocalizedTexts"/> gathers.</summary>
    public static IReadOnlyList<string> Languages { get; } = ["Korean"];

    /// <summary>The first that is not empty: the string table's "Item_7_Name", the child "Name_Korean", the child "Name".</summary>
    /// <param name="category">None leaves the string table out.</param>
    [return: NotNullIfNotNull(nameof(fallback))]
    public static string? GetChildLocalizedText(
        this TXMLElement e,
        string key,
        string? fallback = null,
        string? category = null,
        int itemID = 0,
        string? language = null
    )
    {
        var listed = category == null ? null : Localizer.Get().Localize($"{category}_{itemID}_{key}", null);
        var translated = e.FilledText($"{key}_{language ?? Localizer.Get().GetLanguage()}");
        var plain = e.FilledText(key);
        return NoneIfEmpty(listed) ?? translated ?? plain ?? fallback;
    }

    /// <summary>The text by language; the one for all languages has the empty name. Here the keys are "Item_Name_7_Korean".</summary>
    public static Dictionary<string, string> GetAllChildLocalizedTexts(this TXMLElement e, string key, string? category, int dataID)
    {
        var texts = new Dictionary<string, string> { [""] = Find("") ?? "" };
        foreach (var language in Languages)
            if (Find("_" + language) is { } text)
                texts[language] = text;
        return texts;

        string? Find(string suffix)
        {
            var own = e.GetChildText(key + suffix);
            return string.IsNullOrEmpty(own) && !string.IsNullOrEmpty(category)
                ? Localizer.Get().GetRaw($"{category}_{key}_{dataID}{suffix}", null)
                : own;
        }
    }

    public static string? GetAttributeLocalizedText(this TXMLElement e, string key, string? language = null) =>
        NoneIfEmpty(e.GetAttributeText($"{key}_{language ?? Localizer.Get().GetLanguage()}")) ?? e.GetAttributeText(key);
}

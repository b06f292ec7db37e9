using System.Globalization;
using System.Text.Json.Serialization;

namespace Hubbub.LocalServer;

/// <summary>
/// What the server says to players, with the values that fill its placeholders: a text of content/Strings/LocalServer.xml, which each reader has
/// in the own language, or somebody's words as they are. It can be kept, so its properties stay called as they are.
/// </summary>
internal sealed record Text
{
    private static readonly Dictionary<string, string> All = ReadAll();

    /// <exception cref="KeyNotFoundException">The file has no such text.</exception>
    public Text(string key, params Text[] values)
        : this(key, isText: true, values.Length == 0 ? null : values) => _ = All[key];

    [JsonConstructor]
    private Text(string words, bool isText, Text[]? values) => (Words, IsText, Values) = (words, isText, values);

    public static Text Empty { get; } = "";

    /// <summary>Between two things in a line.</summary>
    public static Text Comma { get; } = new("Server_Comma");

    /// <summary>The text's key, if it is one.</summary>
    public string Words { get; }

    public bool IsText { get; }
    public Text[]? Values { get; }

    [JsonIgnore]
    public string English => In("English");

    public static implicit operator Text(string words) => new(words, isText: false, values: null);

    public static implicit operator Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>English where there is no translation into that language. What was kept may have no text any more.</summary>
    public string In(string language)
    {
        if (!IsText || !All.TryGetValue(Words, out var english))
            return Words;
        var text = All.GetValueOrDefault($"{Words}_{language}", english);
        return Values == null
            ? text
            : string.Format(CultureInfo.InvariantCulture, text, Array.ConvertAll(Values, value => (object)value.In(language)));
    }

    /// <summary>The same with its placeholders filled.</summary>
    public Text With(params Text[] values) => new(Words, IsText, values);

    /// <summary>Whatever fills the placeholders.</summary>
    public bool IsSameAs(Text? other) => other != null && (other.Words, other.IsText) == (Words, IsText);

    /// <summary>For a name within a text: whatever players write there, it is no markup.</summary>
    public static string WithoutMarks(string name) => name.Replace("<", "<\u2060");

    /// <summary>For searches: hiragana finds katakana, which sounds the same, and small letters find capitals.</summary>
    public static bool Mentions(string name, string keyword) =>
        ToKatakana(name).Contains(ToKatakana(keyword), StringComparison.OrdinalIgnoreCase);

    private static string ToKatakana(string name) =>
        string.Concat(name.Select(static letter => letter is >= 'ぁ' and <= 'ゖ' ? (char)(letter - 'ぁ' + 'ァ') : letter));

    /// <summary>None where the files have no such text.</summary>
    public static Text? Find(string key) => All.ContainsKey(key) ? new Text(key) : null;

    public static IEnumerable<Text> StartingWith(string prefix) =>
        All
            .Keys.Where(key => key.StartsWith(prefix, StringComparison.Ordinal) && All.ContainsKey($"{key}_Korean"))
            .Select(static key => new Text(key));

    /// <summary>
    /// The quick words stand with the settings, where players look them up, the leader boards with their tabs, the maps with their table, and
    /// what a match counts with its result.
    /// </summary>
    private static Dictionary<string, string> ReadAll() =>
        new[] { "LocalServer", "Result", "Settings", "Social", "Tables/Maps" }
            .SelectMany(static file => Embedded.ReadXml($"Strings/{file}.xml").Elements())
            .ToDictionary(text => text.Attribute("Key")!.Value, text => text.Value.Replace("\\n", "\n"));
}

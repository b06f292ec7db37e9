using System.Globalization;

namespace Hubbub.LocalServer;

/// <summary>A text that the server sends to players, by its key in content/Strings/LocalServer.xml.</summary>
internal sealed class Text
{
    private static readonly Dictionary<string, string> All = ReadAll();

    private readonly string _key;

    /// <exception cref="KeyNotFoundException">The file has no such text.</exception>
    public Text(string key)
    {
        _key = key;
        English = All[key];
    }

    private Text() => _key = English = "";

    public static Text Empty { get; } = new();

    /// <summary>Between two things in a line.</summary>
    public static Text Comma { get; } = new("Server_Comma");

    public string English { get; }

    /// <summary>English where there is no translation into that language.</summary>
    public string In(string language) => All.GetValueOrDefault($"{_key}_{language}", English);

    /// <summary>The same with its placeholders filled, also with other texts.</summary>
    public string In(string language, object[] values) =>
        values.Length == 0
            ? In(language)
            : string.Format(
                CultureInfo.InvariantCulture,
                In(language),
                Array.ConvertAll(values, value => value is Text text ? text.In(language) : value)
            );

    /// <summary>For a name within a text: whatever players write there, it is no markup.</summary>
    public static string WithoutMarks(string name) => name.Replace('<', '＜');

    /// <summary>For searches: hiragana finds katakana, which sounds the same, and small letters find capitals.</summary>
    public static bool Mentions(string name, string keyword) =>
        ToKatakana(name).Contains(ToKatakana(keyword), StringComparison.OrdinalIgnoreCase);

    private static string ToKatakana(string name) =>
        string.Concat(name.Select(static letter => letter is >= 'ぁ' and <= 'ゖ' ? (char)(letter - 'ぁ' + 'ァ') : letter));

    /// <summary>To be kept, with its placeholders filled.</summary>
    public Wording With(params Wording[] values) => new(_key, IsText: true, values);

    public bool IsIn(Wording? wording) => wording is { IsText: true } && wording.Words == _key;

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

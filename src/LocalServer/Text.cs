using System.Xml.Linq;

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

    public string English { get; }

    /// <summary>English where there is no translation into that language.</summary>
    public string In(string language) => All.GetValueOrDefault($"{_key}_{language}", English);

    private static Dictionary<string, string> ReadAll()
    {
        using var file = typeof(Text).Assembly.GetManifestResourceStream("Strings/LocalServer.xml")!;
        return XElement.Load(file).Elements().ToDictionary(text => text.Attribute("Key")!.Value, text => text.Value.Replace("\\n", "\n"));
    }
}

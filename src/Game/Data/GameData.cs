using System.Xml;

namespace Hubbub.Game.Data;

/// <summary>
/// Numbers that tune the game and change without a new client: what levels need, what things cost, which modes there are. They are lists,
/// maps and single numbers by name; what more than one screen computes from them has an operation here.
/// </summary>
public sealed partial class GameData
{
    private const string File = "GameData";

    private static readonly HostLocal<GameData> Singleton = new(() => new GameData());

    private readonly Dictionary<string, long> _intMap = [];
    private readonly Dictionary<string, int[]> _intArrayMap = [];
    private readonly Dictionary<string, float[]> _floatArrayMap = [];
    private readonly Dictionary<string, string[]> _stringArrayMap = [];
    private readonly Dictionary<string, SortedList<string, string>> _dictMap = [];
    private float _aimDelayTime = 0.2f;

    private GameData() { }

    /// <summary>Everything is missing until the tables are loaded.</summary>
    public static GameData singleton
    {
        get => Singleton.Value;
        internal set => Singleton.Value = value;
    }

    public static GameData Get() => singleton;

    public long GetInt(string key, long fallback) => _intMap.GetValueOrDefault(key, fallback);

    public int[]? GetIntArray(string key) => _intArrayMap.GetValueOrDefault(key);

    public float[]? GetFloatArray(string key) => _floatArrayMap.GetValueOrDefault(key);

    public string[]? GetStringArray(string key) => _stringArrayMap.GetValueOrDefault(key);

    /// <summary>In the order of its keys.</summary>
    public IReadOnlyDictionary<string, string>? GetDict(string key) => _dictMap.GetValueOrDefault(key);

    /// <exception cref="InvalidDataException">The file is missing or no XML.</exception>
    internal static GameData Read()
    {
        try
        {
            var root = ReadRoot(TableFile.Load(File) ?? throw new InvalidDataException($"The content has no {File}.xml."));
            return Read(root, (line, mistake) => Log.Warning($"{File}.xml({line}): {mistake}"));
        }
        catch (XmlException exception)
        {
            throw new InvalidDataException($"{File}.xml({exception.LineNumber}): {exception.Message}", exception);
        }
    }

    /// <exception cref="XmlException">The file is no XML, or has another root.</exception>
    internal static SmartXmlNode ReadRoot(byte[] file)
    {
        using var reader = DataXml.Open(file);
        return reader.ReadToFollowing(File) ? new SmartXmlNode(reader) : throw DataXml.Error(reader, $"there is no element {File}");
    }

    /// <summary>Of two values with one key the later one counts. One with a mistake is left out.</summary>
    internal static GameData Read(TXMLElement root, Action<int, string> onMistake)
    {
        var data = new GameData();
        if (root.GetChild("Common") is { } common)
            Try(common, () => data._aimDelayTime = common.GetChildFloat("AimDelayTime", data._aimDelayTime));
        Fill(data._intArrayMap, "IntArray", e => e.ReadChildren("Int", entry => DataNumbers.Int(entry.text)));
        Fill(data._stringArrayMap, "StringArray", e => e.ReadChildren("String", entry => entry.text.Trim()));
        Fill(data._dictMap, "Dict", ReadDict);
        Fill(data._intMap, "Int", e => DataNumbers.Long(e.text));
        Fill(data._floatArrayMap, "FloatArray", e => e.ReadChildren("Float", entry => DataNumbers.Float(entry.text)));
        Debug.Log($"Loaded {data._intArrayMap.Count} intArrayMaps.");
        return data;

        void Fill<T>(Dictionary<string, T> map, string kind, Func<TXMLElement, T> read)
        {
            foreach (var section in root.GetChildren(kind))
                if (section.GetAttributeText("Key") is { Length: > 0 } key)
                    Try(section, () => map[key] = read(section));
                else
                    onMistake(section.Line, $"this {kind} has no Key");
        }

        void Try(TXMLElement section, Action read)
        {
            try
            {
                read();
            }
            catch (Exception exception) when (DataNumbers.IsBadText(exception))
            {
                onMistake(section.Line, exception.Message);
            }
        }
    }

    private static SortedList<string, string> ReadDict(TXMLElement e)
    {
        var dict = new SortedList<string, string>(StringComparer.Ordinal);
        foreach (var item in e.GetChildren("Item"))
            dict[item.GetAttributeText("Key", "")] = item.GetAttributeText("Value", "");
        return dict;
    }
}

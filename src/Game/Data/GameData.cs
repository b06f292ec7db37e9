using System.Xml;
using Hubbub.Engine.Assets;

namespace Hubbub.Game.Data;

/// <summary>
/// Numbers that tune the game and change without a new client: what levels need, what things cost, which modes there are. They are lists,
/// maps and single numbers by name; what more than one screen computes from them has an operation here.
/// </summary>
public sealed partial class GameData
{
    private const string File = TableFile.Folder + "GameData.xml";

    private static readonly HostLocal<GameData> Singleton = new(() => new GameData());

    private readonly Dictionary<string, long> _intMap = [];
    private readonly Dictionary<string, int[]> _intArrayMap = [];
    private readonly Dictionary<string, float[]> _floatArrayMap = [];
    private readonly Dictionary<string, string[]> _stringArrayMap = [];
    private readonly Dictionary<string, SortedList<string, string>> _dictMap = [];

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
    internal static GameData Read(ContentErrors errors)
    {
        var data = new GameData();
        foreach (var section in ReadSections())
        {
            try
            {
                data.Add(section);
            }
            catch (FormatException exception)
            {
                errors.Add(File, section.Line, exception.Message);
            }
        }
        return data;
    }

    /// <summary>The values as they are written.</summary>
    /// <exception cref="InvalidDataException">The file is missing or no XML.</exception>
    internal static IReadOnlyList<SmartXmlNode> ReadSections()
    {
        var text = Host.Current.Content.ReadText(File) ?? throw new InvalidDataException($"The content has no {File}.");
        try
        {
            using var reader = DataXml.Open(text);
            if (!reader.ReadToFollowing("GameData"))
                throw DataXml.Error(reader, "the values should stand in an element GameData");
            return SmartXmlNode.Read(reader).Children;
        }
        catch (XmlException exception)
        {
            throw new InvalidDataException($"{File}: {exception.Message}", exception);
        }
    }

    /// <summary>Of two with the same key the later one counts.</summary>
    private void Add(SmartXmlNode section)
    {
        if (section.Name == "Common")
        {
            AimDelayTime = section.GetChild("AimDelayTime", AimDelayTime);
            return;
        }
        var key = section.GetAttributeText("Key") ?? throw new FormatException($"this {section.Name} has no Key");
        switch (section.Name)
        {
            case "Int":
                _intMap[key] = DataValue.Parse<long>(section.Text);
                break;
            case "IntArray":
                _intArrayMap[key] = Values<int>(section);
                break;
            case "FloatArray":
                _floatArrayMap[key] = Values<float>(section);
                break;
            case "StringArray":
                _stringArrayMap[key] = Array.ConvertAll(Values<string>(section), text => text.Trim());
                break;
            case "Dict":
                var dict = _dictMap[key] = new SortedList<string, string>(StringComparer.Ordinal);
                foreach (var item in section.Children)
                    dict[item.GetAttribute("Key", "")] = item.GetAttribute("Value", "");
                break;
            default:
                throw new FormatException($"unknown kind of value '{section.Name}'");
        }
    }

    /// <summary>An element for each, or all in one line with commas between them.</summary>
    private static T[] Values<T>(SmartXmlNode section) =>
        [.. (section.Text == "" ? section.Children.Select(entry => entry.Text) : section.Text.Split(',')).Select(DataValue.Parse<T>)];

    /// <summary>An entry of a list; the fallback when the list or the entry is missing.</summary>
    private static T At<T>(T[]? list, int index, T fallback) => list != null && (uint)index < (uint)list.Length ? list[index] : fallback;
}

using System.Xml;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Data;

/// <summary>
/// Every text that players read, by key. A key followed by "_" and a language ("Lobby_Play_Korean") holds the text of that language,
/// the key alone the one for all others. The files under Strings write them side by side:
/// <code>&lt;String Key="Lobby_Play" Korean="놀러 가기" Japanese="あそびに行く"&gt;Play&lt;/String&gt;</code>
/// </summary>
public sealed class Localizer : ITextSource
{
    internal const string Folder = "Strings";

    private static readonly HostLocal<Localizer> Singleton = new(() => new Localizer());

    private const string LanguageKey = "LANGUAGE";

    private Dictionary<string, string> _stringMap = [];
    private string _suffix = "";

    private Localizer() => FollowLanguage();

    /// <summary>What players can choose from: the name in English, and the one that its speakers know.</summary>
    public static IReadOnlyList<(string Name, string OwnName)> Languages { get; } =
    [("English", "English"), ("Korean", "한국어"), ("Japanese", "日本語")];

    public static Localizer Get() => Singleton.Value;

    /// <summary>Texts were read at least once.</summary>
    public bool INITIALIZED { get; private set; }

    /// <summary>The player's language in English, as keys end in it.</summary>
    public string GetLanguage() => _suffix[1..];

    /// <summary>Puts everything that is shown into another language, and remembers it. At first it is the machine's.</summary>
    public void SetLanguage(string name)
    {
        Preferences.Set(LanguageKey, name);
        Preferences.Flush();
        Config.defaultLanguage = null;
        FollowLanguage();
        Host.Current.Texts.Source = this;
    }

    /// <summary>Reads all texts again. After a mistake the old ones stay.</summary>
    public void Initialize()
    {
        var content = Host.Current.Content;
        var texts = new Dictionary<string, string>(_stringMap.Count);
        foreach (var path in content.List(Folder, ".xml"))
        {
            try
            {
                StringFile.Read(content.ReadText(path)!, texts);
            }
            catch (XmlException exception)
            {
                Log.Error($"{path}({exception.LineNumber}): {exception.Message}");
                return;
            }
        }
        _stringMap = texts;
        INITIALIZED = true;
        Host.Current.Texts.Source = this;
        Log.Info($"Loaded {texts.Count} strings");
    }

    /// <summary>Puts a text in the place of the one with that key; an empty one only removes it.</summary>
    public void AddString(string key, string? value)
    {
        if (string.IsNullOrEmpty(value))
            _stringMap.Remove(key);
        else
            _stringMap[key] = value;
    }

    /// <summary>The text in the player's language, or the one for all languages, or the fallback.</summary>
    [return: NotNullIfNotNull(nameof(fallback))]
    public string? Localize(string key, string? fallback) => Find(key) ?? fallback;

    /// <summary>The text of exactly this key.</summary>
    [return: NotNullIfNotNull(nameof(fallback))]
    public string? GetRaw(string key, string? fallback) => _stringMap.GetValueOrDefault(key) ?? fallback;

    public bool Contains(string key) => _stringMap.ContainsKey(key);

    /// <summary>The texts of key_1, key_2 and so on, up to the first gap.</summary>
    public string[] GetList(string key)
    {
        var list = new List<string>();
        while (Contains($"{key}_{list.Count + 1}"))
            list.Add(LocalizerUtility.L($"{key}_{list.Count + 1}"));
        return [.. list];
    }

    /// <summary>A list whose texts are colours, AARRGGBB.</summary>
    public Color[] GetColorList(string key) => Array.ConvertAll(GetList(key), Utility.HexToColor);

    public string? Find(string key)
    {
        // Screens ask for texts all the time: the longer key is put together without making a string of it.
        var lookup = _stringMap.GetAlternateLookup<ReadOnlySpan<char>>();
        Span<char> buffer = stackalloc char[128];
        var length = key.Length + _suffix.Length;
        var localized = length <= buffer.Length ? buffer[..length] : new char[length];
        key.CopyTo(localized);
        _suffix.CopyTo(localized[key.Length..]);
        return lookup.TryGetValue(localized, out var text) ? text : _stringMap.GetValueOrDefault(key);
    }

    private void FollowLanguage() => _suffix = "_" + (Config.defaultLanguage ?? Preferences.GetText(LanguageKey, Device.Language));
}

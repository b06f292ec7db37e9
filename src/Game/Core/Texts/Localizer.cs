using System.Xml;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

/// <summary>
/// Every text that players read, by key. A key followed by "_" and a language ("Lobby_Play_Korean") holds the text of that language,
/// the key alone the one for all others. A downloaded "Strings.xml" comes first; the files under Strings fill in what it lacks.
/// </summary>
public sealed class Localizer : ITextSource
{
    internal const string Folder = "Strings";

    private const string DownloadedFile = "Strings.xml";

    /// <summary>The texts of rows lie here, in a file that is named like their table.</summary>
    private const string RowTexts = Folder + "/Tables/";

    private static readonly HostLocal<Localizer> Singleton = new(() => new Localizer());

    private const string LanguageKey = "LANGUAGE";

    /// <summary>A text that names keys has another one for who has none: "Tap_Start_Touch", "Tap_Start_Touch_Korean".</summary>
    private const string TouchSuffix = "_Touch";

    private Dictionary<string, string> _stringMap = [];
    private HashSet<string> _downloadedKeys = [];
    private string _suffix = "";
    private bool _usesTouch;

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
        Log.Info($"Language: {name}");
    }

    /// <summary>Reads all texts again. After a mistake the old ones stay.</summary>
    public void Initialize()
    {
        var texts = new Dictionary<string, string>(_stringMap.Count);
        var bundles = AssetBundleManager.Existing;
        if (!TryRead(DownloadedFile, bundles?.GetAsset(DownloadedFile, typeof(string)) as string, texts, []))
            return;
        var downloaded = texts.Keys.ToHashSet();
        downloaded.UnionWith(texts.Keys.Select(static key => key + TouchSuffix)); // a built-in one for fingers would say something else
        foreach (var path in Host.Current.Content.List(Folder, ".xml"))
        {
            // Another table has other rows under the same ids.
            if (path.StartsWith(RowTexts, StringComparison.Ordinal) && bundles?.Holds(Path.GetFileName(path)) == true)
                continue;
            if (!TryRead(path, Host.Current.Content.ReadText(path), texts, downloaded))
                return;
        }
        _stringMap = texts;
        _downloadedKeys = downloaded;
        INITIALIZED = true;
        Host.Current.Texts.Source = this;
        Debug.Log($"Loaded {texts.Count} strings");
    }

    /// <summary>Where a store forbids certain words they are replaced here. None does on a desktop.</summary>
    public string ReplaceStringIOS(string text) => text;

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
    /// <param name="first">The number in the first key.</param>
    public string[] GetList(string key, int first = 1)
    {
        var list = new List<string>();
        ICollection<string> keys = _downloadedKeys.Contains($"{key}_{first}") ? _downloadedKeys : _stringMap.Keys; // two lists never mix
        while (keys.Contains($"{key}_{first + list.Count}"))
            list.Add(LocalizerUtility.L($"{key}_{first + list.Count}"));
        return [.. list];
    }

    /// <summary>A list whose texts are colours, AARRGGBB. Any other text is left out.</summary>
    public Color[] GetColorList(string key) => [.. GetList(key).Where(GlobalUtility.IsColor).Select(Utility.HexToColor)];

    public string? Find(string key) => (_usesTouch ? Find(key, TouchSuffix) : null) ?? Find(key, "");

    /// <summary>Puts what is shown into the words for a touch screen, or for keys. False when the player still uses the same.</summary>
    public bool FollowDevice()
    {
        if (_usesTouch == Host.Current.Input.UsesTouch)
            return false;
        _usesTouch = !_usesTouch;
        Host.Current.Texts.Refresh();
        return true;
    }

    private string? Find(string key, string kind)
    {
        // Screens ask for texts all the time: the longer key is put together without making a string of it.
        var lookup = _stringMap.GetAlternateLookup<ReadOnlySpan<char>>();
        Span<char> buffer = stackalloc char[128];
        var (general, length) = (key.Length + kind.Length, key.Length + kind.Length + _suffix.Length);
        var whole = length <= buffer.Length ? buffer[..length] : new char[length];
        key.CopyTo(whole);
        kind.CopyTo(whole[key.Length..]);
        _suffix.CopyTo(whole[general..]);
        return lookup.TryGetValue(whole, out var text) || lookup.TryGetValue(whole[..general], out text) ? text : null;
    }

    /// <summary>Adds the file's texts; a key that is there already keeps its own.</summary>
    /// <param name="settled">Keys whose translations are left out too, since they translate another text.</param>
    private static bool TryRead(string path, string? xml, Dictionary<string, string> texts, HashSet<string> settled)
    {
        try
        {
            foreach (var (key, text) in xml == null ? [] : StringFile.Read(xml))
                if (settled.Count == 0 || !settled.Contains(WithoutLanguage(key)))
                    texts.TryAdd(key, text);
            return true;
        }
        catch (XmlException exception)
        {
            Log.Error($"{path}({exception.LineNumber}): {exception.Message}");
            return false;
        }
    }

    private static string WithoutLanguage(string key)
    {
        var cut = key.LastIndexOf('_');
        return cut >= 0 && Languages.Any(language => key.AsSpan(cut + 1).SequenceEqual(language.Name)) ? key[..cut] : key;
    }

    private void FollowLanguage() => _suffix = "_" + (Config.defaultLanguage ?? Preferences.GetText(LanguageKey, Device.Language));
}

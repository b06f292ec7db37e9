namespace Hubbub.Engine.Templates;

/// <summary>An attribute with the place it was written at; that place decides what its #ids mean.</summary>
internal readonly record struct Setting(string Name, string Text, int Line, Scope Scope);

/// <summary>
/// What is said about an element, from its styles, the file it stands for and its own attributes. The loader takes out what is for
/// the object; the rest is for the component.
/// </summary>
internal sealed class SettingList(int capacity)
{
    private readonly List<Setting> _settings = new(capacity);

    public IReadOnlyList<Setting> Rest => _settings;

    /// <summary>
    /// Replaces what was said of the same name before; a size replaces width and height. Ids add up: a part has one inside and one where
    /// it is used.
    /// </summary>
    public void Set(in Setting setting)
    {
        if (setting.Name.Equals("size", StringComparison.OrdinalIgnoreCase))
        {
            Take("width");
            Take("height");
        }
        var place = setting.Name == "id" ? -1 : Find(setting.Name);
        if (place < 0)
            _settings.Add(setting);
        else
            _settings[place] = setting;
    }

    public Setting? Take(string name)
    {
        var place = Find(name);
        if (place < 0)
            return null;
        var setting = _settings[place];
        _settings.RemoveAt(place);
        return setting;
    }

    /// <summary>
    /// Takes out what is said for portrait screens only. Returns everything that holds on those, or null when that is no different.
    /// </summary>
    public SettingList? TakeTall()
    {
        var tall = _settings.FindAll(static setting => IsTall(setting));
        if (tall.Count == 0)
            return null;
        _settings.RemoveAll(static setting => IsTall(setting));
        var all = new SettingList(_settings.Count + tall.Count);
        all._settings.AddRange(_settings);
        foreach (var setting in tall)
            all.Set(setting with { Name = setting.Name[TemplateWords.Tall.Length..] });
        return all;
    }

    private static bool IsTall(in Setting setting) => setting.Name.StartsWith(TemplateWords.Tall, StringComparison.OrdinalIgnoreCase);

    private int Find(string name)
    {
        for (var i = _settings.Count - 1; i >= 0; i--)
            if (_settings[i].Name.Equals(name, StringComparison.OrdinalIgnoreCase))
                return i;
        return -1;
    }
}

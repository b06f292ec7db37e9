namespace Hubbub.Game.PlayerGames;

// What belongs to the project: its records, by their places in the lists, and its pages.
public sealed partial class ScriptClient
{
    public string id => _game.id;

    public TGameItem? GetItem(int id) => _game.GetItem(id);

    public TGameCharacter? GetCharacter(int id) => _game.GetCharacter(id);

    public TGameAnimation? GetAnimation(int id) => _game.GetAnimation(id);

    public TGameTileset? GetTileset(int id) => _game.data.tilesets.GetSafe(id);

    public TGameJob? GetJob(int id) => _game.GetJob(id);

    public TGameSkill? GetSkill(int id) => _game.GetSkill(id);

    public TGameCommonEvent? GetCommonEvent(int id) => _game.data.commonEvents.GetSafe(id);

    public TGameMonster? GetMonster(int id) => _game.data.monsters.GetSafe(id);

    public TGameBuff? GetBuff(int id) => _game.data.buffs.GetSafe(id);

    public TGameStrings? GetStrings() => _game.data.strings;

    /// <summary>The map itself or one directly below it; without a parent one of the outermost maps.</summary>
    public TGameMapStub? GetMap(int id, TGameMapStub? parent = null) =>
        parent?.id == id ? parent : (parent?.children ?? _game.data.maps).Find(map => map.id == id);

    /// <summary>Shows a page, anew if it is there already.</summary>
    public ScriptPage? LoadPage(string name)
    {
        if (_pages.TryGetValue(name, out var old))
            old.Destroy();
        return FindPage(name) is { } record ? _pages[name] = new ScriptPage(record, this, load: true) : null;
    }

    /// <summary>The page that shows, or one that only knows its record.</summary>
    public ScriptPage? GetPage(string name) =>
        _pages.GetValueOrDefault(name) ?? (FindPage(name) is { } record ? new ScriptPage(record, this, load: false) : null);

    /// <summary>Forgets a page. What it shows stays.</summary>
    public void RemovePage(ScriptPage page)
    {
        foreach (var (name, loaded) in _pages)
            if (loaded == page)
                _pages.Remove(name);
    }

    private TGameLayoutPage? FindPage(string name) => _game.data.layoutPages.Find(page => page.name == name);
}

namespace Hubbub.Engine.Templates;

/// <summary>Where texts come from: the game's string table in the player's language.</summary>
public interface ITextSource
{
    /// <summary>The text, or null when nobody wrote one.</summary>
    string? Find(string key);
}

/// <summary>The texts that templates name by key. A missing one shows its key.</summary>
public sealed class Texts(Host host)
{
    private ITextSource? _source;

    /// <summary>Setting it puts every label into the new language.</summary>
    public ITextSource? Source
    {
        get => _source;
        set
        {
            _source = value;
            Refresh();
        }
    }

    public string this[string key] => _source?.Find(key) ?? key;

    /// <summary>Call it when the source changed its language. Texts that code has set meanwhile stay.</summary>
    public void Refresh()
    {
        foreach (var keys in host.Objects.FindAll<TextKeys>(includeInactive: true))
            keys.Refresh();
    }
}

/// <summary>Remembers which of an object's texts came from keys. Templates add it by themselves.</summary>
public sealed class TextKeys : Component
{
    [Wired]
    internal List<Entry> Entries = [];

    internal void Refresh()
    {
        foreach (var entry in Entries)
        {
            if (!entry.Target.IsAlive() || !TypeSchema.Of(entry.Target.GetType()).TryGet(entry.Member, out var member))
                continue;
            if (member.Get(entry.Target) as string != entry.Shown)
                continue; // set by code since
            entry.Shown = Host.Current.Texts[entry.Key];
            member.Set!(entry.Target, entry.Shown);
        }
    }

    [TemplateData]
    internal sealed class Entry
    {
        public Component? Target { get; set; }
        public string Member { get; set; } = "";
        public string Key { get; set; } = "";
        public string Shown { get; set; } = "";
    }
}

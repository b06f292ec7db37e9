using Hubbub.Engine.Assets;
using Hubbub.Engine.Templates;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// Finds sprites by name: pictures below the content folder, or what a source draws for that name, such as the models of items.
/// </summary>
public sealed class SpriteLibrary
{
    private static readonly string[] Endings = ["", ".png", ".jpg", ".webp"];

    private readonly ContentLibrary _content;
    private readonly Dictionary<string, Sprite> _sprites = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<Func<string, Sprite?>> _sources = [];

    public SpriteLibrary(ContentLibrary content, ValueReader values)
    {
        _content = content;
        content.Changed += _sprites.Clear; // a source may draw another one for that name now
        values.Add(name => Find(name) ?? throw new FormatException($"there is no sprite '{name}'"));
        values.Add<Texture>(name => Find(name)?.Texture ?? throw new FormatException($"there is no texture '{name}'"));
    }

    /// <summary>Asks <paramref name="source"/> for names that are no files.</summary>
    public void Add(Func<string, Sprite?> source) => _sources.Add(source);

    /// <summary>The sprite of that name, with or without the file's ending. A name without one is looked up again the next time.</summary>
    public Sprite? Find(string name)
    {
        if (_sprites.TryGetValue(name, out var known))
            return known;
        var found = Load(name);
        for (var i = 0; found == null && i < _sources.Count; i++)
            found = _sources[i](name);
        if (found != null)
            _sprites[name] = found;
        return found;
    }

    /// <summary>The name that it was found by; null for one from elsewhere. For reports.</summary>
    public string? NameOf(Sprite sprite) => _sprites.FirstOrDefault(entry => entry.Value == sprite).Key;

    private Sprite? Load(string name)
    {
        foreach (var ending in Endings)
            if (_content.ReadBytes(name + ending) is { } bytes && ImageTexture.Decode(bytes) is { } texture)
                return new Sprite(texture);
        return null;
    }
}

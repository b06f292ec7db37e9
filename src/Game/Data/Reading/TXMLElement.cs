namespace Hubbub.Game.Data;

public sealed class TXMLAttribute(string name, string text)
{
    public string name { get; } = name;
    public string text { get; } = text;

    /// <inheritdoc cref="TXMLElement.IsUnderstood"/>
    internal bool IsUnderstood { get; set; }
}

/// <summary>
/// An element of a data file with everything below it. Names are found in any letter case, and \n in a text is a new line.
/// </summary>
public class TXMLElement(string name, string text, TXMLAttribute[]? attributes)
{
    protected static readonly IReadOnlyList<TXMLElement> _emptyList = [];

    private List<TXMLElement>? _children;

    public string name { get; } = name;

    /// <summary>As it is written.</summary>
    public string text { get; internal set; } = text;

    public TXMLAttribute[]? attributes { get; } = attributes;
    public IReadOnlyList<TXMLElement>? children => _children;

    /// <summary>Where it stands in its file.</summary>
    internal int Line { get; init; }

    /// <summary>
    /// Somebody asked for it and could use its text. The content check lists what nobody did: that is how typos are found.
    /// </summary>
    internal bool IsUnderstood { get; set; }

    internal virtual IEnumerable<TXMLAttribute> AllAttributes => attributes ?? [];

    public void AddChildren(TXMLElement e) => (_children ??= []).Add(e);

    /// <summary>A child without a text gives the empty text, not the fallback.</summary>
    [return: NotNullIfNotNull(nameof(fallback))]
    public string? GetChildText(string key, string? fallback = null) => GetChild(key) is { } child ? Unescape(child.text) : fallback;

    public virtual IReadOnlyList<TXMLElement> GetChildren() => _children ?? _emptyList;

    public IReadOnlyList<TXMLElement> GetChildren(string key)
    {
        var found = FindChildren(key);
        for (var i = 0; i < found.Count; i++)
            found[i].IsUnderstood = true;
        return found;
    }

    /// <summary>The first one of that name.</summary>
    public TXMLElement? GetChild(string key)
    {
        if (FindChildren(key) is not [var first, ..])
            return null;
        first.IsUnderstood = true;
        return first;
    }

    [return: NotNullIfNotNull(nameof(fallback))]
    public string? GetAttributeText(string key, string? fallback = null)
    {
        if (FindAttribute(key) is not { } attribute)
            return fallback;
        attribute.IsUnderstood = true;
        return Unescape(attribute.text);
    }

    internal virtual IReadOnlyList<TXMLElement> FindChildren(string key) =>
        _children?.FindAll(child => Same(child.name, key)) ?? _emptyList;

    internal virtual TXMLAttribute? FindAttribute(string key) => attributes?.FirstOrDefault(attribute => Same(attribute.name, key));

    private static string Unescape(string text) => text.Replace("\\n", "\n");

    private static bool Same(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);
}

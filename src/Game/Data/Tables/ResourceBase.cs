namespace Hubbub.Game.Data;

/// <summary>
/// A row of a data table. Its properties are filled by the elements of their names; what a row does not say keeps the value given here.
/// Rows never change after the load.
/// </summary>
public abstract class ResourceBase
{
    public int id { get; init; }

    [Localized]
    public string name { get; init; } = "";
    public int level { get; init; }

    [Localized]
    public string desc { get; init; } = "";

    [Localized]
    public string desc2 { get; init; } = "";

    [Localized]
    public string desc3 { get; init; } = "";

    [Localized]
    public string desc4 { get; init; } = "";

    [Element("Tag")]
    public IReadOnlyList<Tag> tags { get; init; } = [];

    /// <summary>What the row's texts begin with in the string table.</summary>
    public virtual string GetCategory() => "";

    public bool ContainsTag(Tag tag) => tags.Contains(tag);

    public override string ToString() => $"{GetType().Name} {id} '{name}'";
}

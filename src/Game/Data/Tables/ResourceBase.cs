namespace Hubbub.Game.Data;

/// <summary>
/// A row of a data table. Plain properties are filled by the children of their names; lists, assets and nested records are read by the
/// row's constructor. What a row does not say keeps the value given in its class, the empty text for a text. Rows never change.
/// </summary>
public abstract class ResourceBase
{
    protected ResourceBase() { }

    protected ResourceBase(int id, TXMLElement e)
    {
        SmartXmlNodeExtensions.ParseSmart(this, e);
        this.id = id;
        level = e.GetChildInt("Level");
        name = ReadText(e, "Name");
        desc = ReadText(e, "Desc");
        desc2 = ReadText(e, "Desc2");
        desc3 = ReadText(e, "Desc3");
        desc4 = ReadText(e, "Desc4");
        tags = [.. e.GetChildren("Tag").Select(ReadTag).Distinct()];
    }

    public int id { get; init; }
    public string name { get; init; } = "";
    public int level { get; init; }
    public string desc { get; init; } = "";
    public string desc2 { get; init; } = "";
    public string desc3 { get; init; } = "";
    public string desc4 { get; init; } = "";
    public IReadOnlyList<Tag> tags { get; init; } = [];

    /// <summary>What the row's texts begin with in the string table.</summary>
    public virtual string GetCategory() => "";

    public bool ContainsTag(Tag tag) => tags.Contains(tag);

    /// <summary>
    /// Another language brings new rows. Lists and sets take them for the old ones; == does not, for whoever shows a row's texts.
    /// </summary>
    public sealed override bool Equals(object? obj) => obj is ResourceBase other && other.id == id && other.GetType() == GetType();

    public sealed override int GetHashCode() => id;

    public override string ToString() => $"{GetType().Name} {id} '{name}'";

    /// <summary>A text in the player's language: from the string table, or else from the row.</summary>
    protected string ReadText(TXMLElement e, string key, string fallback = "") => e.GetChildLocalizedText(key, fallback, GetCategory(), id);

    private static Tag ReadTag(TXMLElement e)
    {
        var tag = Utility.ParseEnum(e.text, Tag.UNKNOWN);
        e.IsUnderstood = tag != Tag.UNKNOWN;
        return tag;
    }
}

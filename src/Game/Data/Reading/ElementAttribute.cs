namespace Hubbub.Game.Data;

/// <summary>
/// Says where a row's property stands in the file when that is not the element of its own name. "Faces/Side" is the child or attribute
/// Side of the element Faces. A list takes every element of the name.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class ElementAttribute(string path) : Attribute
{
    public string Path => path;
}

/// <summary>
/// A text that players read. The string table has it under the row's category, id and the property's name ("Item_3001_Name"); a row
/// may also bring it itself.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class LocalizedAttribute : Attribute;

/// <summary>
/// The property names rows of that table: others by their id, sounds by their name. Nothing happens at a wrong one but what the content
/// check has to say.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class RefersToAttribute(string table) : Attribute
{
    public string Table => table;
}

namespace Hubbub.Game.Data;

/// <summary>The property names rows of that table: sounds by their name, others by their id. Only the content check looks at it.</summary>
[AttributeUsage(AttributeTargets.Property)]
internal sealed class RefersToAttribute(string table) : Attribute
{
    public string Table => table;

    /// <summary>A sound that goes on until it is stopped may stand here.</summary>
    public bool MayLoop { get; init; }
}

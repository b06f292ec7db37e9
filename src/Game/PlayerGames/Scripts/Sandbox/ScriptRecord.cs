/*
 * Describes one record type to the interpreter by reflection, so that reading or writing a field
 * in Lua becomes a call of Index or SetIndex with the name as key.
 */
using System.Reflection;
using MoonSharp.Interpreter;
using MoonSharp.Interpreter.Interop;

namespace Hubbub.Game.PlayerGames;

/// <summary>Lets scripts read and write the fields of a record by their names, and nothing else of it. Its lists come as copies.</summary>
internal sealed class ScriptRecord(Type type) : IUserDataDescriptor
{
    /// <summary>
    /// Only properties that the type itself declares are listed; inherited ones stay out of reach.
    /// </summary>
    private readonly Dictionary<string, PropertyInfo> _fields = type.GetProperties(
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly
        )
        .ToDictionary(field => field.Name);

    public string Name => type.Name;
    public Type Type => type;

    public DynValue? Index(Script script, object obj, DynValue index, bool isDirectIndexing) =>
        index.String is { } name && _fields.TryGetValue(name, out var field) ? DynValue.FromObject(script, field.GetValue(obj)) : null;

    public bool SetIndex(Script script, object obj, DynValue index, DynValue value, bool isDirectIndexing)
    {
        // False means that nothing was set, be it for a key that is no text, an unknown name or a
        // field without a setter.
        if (index.String is not { } name || !_fields.TryGetValue(name, out var field) || !field.CanWrite)
            return false;
        // A script clears a text with nil, but the record gets "" and never null from that.
        var isClearedText = value.IsNil() && field.PropertyType == typeof(string);
        field.SetValue(obj, isClearedText ? "" : value.ToObject(field.PropertyType));
        return true;
    }

    public string AsString(object obj) => type.Name;

    public DynValue? MetaIndex(Script script, object obj, string metaname) => null;

    /// <summary>
    /// The parameter hides the type of the constructor: the question is about the type handed in.
    /// </summary>
    public bool IsTypeCompatible(Type type, object obj) => type.IsInstanceOfType(obj);
}

/*
 * Finds mistakes in a row that has already been read, from two sides. BadValues reflects over the
 * finished record and tests what its properties refer to; NotUnderstood walks the XML for whatever
 * the reading left unused. Both return lazy sequences of mistakes and leave the reporting to the
 * caller, so nothing is checked until they are enumerated.
 */
using System.Collections;
using System.Reflection;

namespace Hubbub.Game.Data;

/// <summary>The mistakes that reading a row forgives.</summary>
internal static class RowCheck
{
    /// <summary>Columns that only the server reads.</summary>
    private static readonly string[] ServerColumns = ["Action", "Season"];

    /// <summary>What the record names but is not there, and keyed values that cannot be read.</summary>
    public static IEnumerable<string> BadValues(object record, TableNames names)
    {
        foreach (var property in record.GetType().GetProperties(BindingFlags.Instance | BindingFlags.Public))
        {
            // Null names nothing, and a property that holds another row is not followed into that
            // row.
            if (property.GetValue(record) is not { } value || value is ResourceBase)
                continue;
            var reference = property.GetCustomAttribute<RefersToAttribute>();
            // With RefersTo, each entry is turned into text and looked up as a row of that table;
            // without it, the kind of the value decides.
            foreach (var entry in EntriesOf(value))
            foreach (var mistake in reference == null ? BadValuesOf(entry, names) : BadReference(reference, $"{entry}", names))
                yield return $"{property.Name}: {mistake}";
        }
    }

    /// <summary>The elements and attributes below one that was read, which nobody asked for or could use.</summary>
    public static IEnumerable<(int Line, string Mistake)> NotUnderstood(TXMLElement e)
    {
        foreach (var attribute in e.AllAttributes.Where(attribute => !attribute.IsUnderstood))
            yield return (e.Line, $"{attribute.name}=\"{attribute.text}\" means nothing here");
        // An unknown child gives one mistake and is not entered, so a whole unknown subtree is
        // reported once. Understood children are searched further.
        foreach (var child in e.GetChildren().Where(child => !ServerColumns.Contains(child.name)))
        foreach (var found in child.IsUnderstood ? NotUnderstood(child) : [(child.Line, $"<{child.name}>{child.text} means nothing here")])
            yield return found;
    }

    /// <summary>
    /// Order matters here: a dictionary is enumerable too and would yield pairs, while only its
    /// keys are checked. A string is kept whole, as it would otherwise fall apart into characters.
    /// </summary>
    private static IEnumerable<object> EntriesOf(object value) =>
        value switch
        {
            IDictionary map => map.Keys.Cast<object>(),
            IEnumerable list and not string => list.Cast<object>(),
            _ => [value],
        };

    /// <summary>
    /// Whether a sound loops is only asked once its name is known to exist.
    /// </summary>
    private static IEnumerable<string> BadReference(RefersToAttribute reference, string name, TableNames names) =>
        !names.Has(reference.Table, name) ? [$"{reference.Table} has no '{name}'"]
        : reference is { Table: "Sounds", MayLoop: false } && Host.Current.Audio.Library.Loops(name)
            ? [$"'{name}' never ends, and nobody stops it"]
        : [];

    /// <summary>
    /// Only classes declared inside another type are searched in depth, by going back to BadValues.
    /// Strings, numbers and the like end here without a mistake.
    /// </summary>
    private static IEnumerable<string> BadValuesOf(object value, TableNames names) =>
        value switch
        {
            IAssetReference { Name: { } path } asset when !IsUsualPicture(path) && asset.Get() == null => [$"there is no '{path}'"],
            IConditionValue keyed => BadText(keyed),
            _ when value.GetType() is { IsClass: true, DeclaringType: not null } => BadValues(value, names),
            _ => [],
        };

    /// <summary>A row that names no picture may be one that is never shown.</summary>
    private static bool IsUsualPicture(string path) =>
        path.StartsWith("Units/Items/item_", StringComparison.Ordinal) || path.StartsWith("Tiles/", StringComparison.Ordinal);

    private static IEnumerable<string> BadText(IConditionValue keyed)
    {
        // Has is called just to make the value read its text; the answer is dropped. Exceptions
        // that IsBadText does not recognise pass through to the caller.
        try
        {
            keyed.Has();
            return [];
        }
        catch (Exception exception) when (DataNumbers.IsBadText(exception))
        {
            return [exception.Message];
        }
    }
}

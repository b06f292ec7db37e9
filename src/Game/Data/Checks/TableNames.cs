using System.Xml;

namespace Hubbub.Game.Data;

/// <summary>What rows may name: the ids of each table, and the names of sounds and their clips.</summary>
internal sealed class TableNames
{
    /// <summary>No table, but the files that sounds are made of.</summary>
    public const string Clips = "Clips";

    private readonly Dictionary<string, HashSet<string>> _tables = [];

    /// <param name="name">An id, or the name of a sound. Nothing, 0 and less name nobody.</param>
    public bool Has(string table, string name)
    {
        var library = Host.Current.Audio.Library;
        if (table == Clips)
            return library.LoadClip(name) != null;
        if (name == "" || int.TryParse(name, out var id) && id <= 0)
            return true;
        if (!_tables.TryGetValue(table, out var names))
            _tables[table] = names = Read(table);
        return names.Contains(name) || table == "Sounds" && library.Knows(name);
    }

    private static HashSet<string> Read(string table)
    {
        try
        {
            var rows = TableFile.Load(table) is { } file ? TableFile.Rows(table, file) : [];
            return [.. rows.Select(row => (table == "Sounds" ? row.GetChildText("Name") : row.id) ?? "")];
        }
        catch (XmlException)
        {
            return []; // the table's own check has told
        }
    }
}

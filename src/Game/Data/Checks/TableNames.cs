using System.Xml;
using Hubbub.Engine.Assets;

namespace Hubbub.Game.Data;

/// <summary>What other rows may name: the ids of each table, and the names of sounds.</summary>
internal sealed class TableNames
{
    private readonly Dictionary<string, HashSet<string>> _tables = [];

    /// <param name="name">An id, or the name of a sound. Nothing, 0 and less name nobody.</param>
    public bool Has(string table, string name) =>
        name == ""
        || int.TryParse(name, out var id) && id <= 0
        || (_tables.TryGetValue(table, out var names) ? names : _tables[table] = Read(table)).Contains(name)
        || table == "Sounds" && Host.Current.Audio.Library.Knows(name);

    private static HashSet<string> Read(string table)
    {
        var path = TableFile.PathOf(table);
        try
        {
            return
            [
                .. TableFile
                    .ReadNodes(path, table, Host.Current.Content.ReadText(path) ?? $"<{table}/>", new ContentErrors())
                    .Select(row => (table == "Sounds" ? row.GetChild("Name")?.Text : row.GetAttributeText("ID")) ?? ""),
            ];
        }
        catch (XmlException)
        {
            return [];
        } // the table's own check has told
    }
}

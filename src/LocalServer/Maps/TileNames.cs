using System.Globalization;
using System.Xml.Linq;

namespace Hubbub.LocalServer.Maps;

/// <summary>What maps call the tiles: by their names in the tile table, with "Darker Wood" as darker-wood.</summary>
public static class TileNames
{
    /// <param name="table">The tile table.</param>
    public static Dictionary<string, int> Read(XElement table)
    {
        var ids = new Dictionary<string, int>();
        foreach (var row in table.Elements())
            if (row.Element("Name")?.Value is { } name)
                ids[name.ToLowerInvariant().Replace(' ', '-')] = int.Parse(row.Attribute("ID")!.Value, CultureInfo.InvariantCulture);
        return ids;
    }
}

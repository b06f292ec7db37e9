using System.Reflection;
using System.Xml.Linq;
using Hubbub.LocalServer.Maps;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What a match is played on. Maps of blocks go to the clients with the field; all others they have themselves.</summary>
/// <param name="Things">What reacts to players.</param>
/// <param name="MapData">The packed blocks.</param>
internal sealed record Ground(WalkPlan Plan, ThingPlan Things, byte[]? MapData)
{
    /// <param name="mapID">A row of the clients' map table.</param>
    public static Ground Of(int mapID)
    {
        var row = XDocument.Parse(Text("Tables/Maps.xml")).Root!.Elements().First(row => (int)row.Attribute("ID")! == mapID);
        var name = row.Attribute("FileName")!.Value;
        var things = ThingPlan.Of(name);
        if (WalkPlan.Read(name) is { } plan) return new Ground(plan, things, MapData: null); // built of models instead of blocks
        var tiles = TileNames.Read(Text("Tables/Tiles.xml"));
        var map = MapText.Read(Text($"Maps/{name}.txt"), tile => tiles.TryGetValue(tile, out var id) ? id : null);
        return new Ground(WalkPlan.Of(map), things, Zlib.Compress(networkSerializer.Encode(map)));
    }

    private static string Text(string file)
    {
        using var reader = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream(file)!);
        return reader.ReadToEnd();
    }
}

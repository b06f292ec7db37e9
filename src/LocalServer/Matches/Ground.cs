using System.Xml.Linq;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What a match is played on. Maps of blocks go to the clients with the field; all others they have themselves.</summary>
/// <param name="Things">What reacts to players.</param>
/// <param name="Plot">The blocks.</param>
internal sealed record Ground(WalkPlan Plan, ThingPlan Things, Plot? Plot)
{
    /// <summary>Items of which a winner gets one.</summary>
    public IReadOnlyList<int> Prizes { get; private init; } = [];

    public byte[]? MapData => Plot?.Packed;

    /// <param name="mapID">A row of the clients' map table.</param>
    /// <param name="plot">What players have built, in place of that map's own blocks.</param>
    public static Ground Of(int mapID, Plot? plot = null)
    {
        var name = NameOf(mapID);
        int[] prizes =
        [
            .. RowOf(mapID).Elements("RewardInfo").Select(item => (int)item).Where(id => id > 0 && id != ItemIDs.SQUID_GAME_HARD_TICKET),
        ];
        var things = ThingPlan.Of(name);
        if (WalkPlan.Read(name) is { } plan)
            return new Ground(plan, things, Plot: null) { Prizes = prizes }; // built of models instead of blocks
        plot ??= new Plot(ReadBlocks(mapID), []);
        var covered = TileModels.CoveredCells(plot.Map, Table.Read("Tiles"));
        covered.UnionWith(Furniture.CoveredCells(plot.Map, plot.Objects));
        return new Ground(WalkPlan.Of(plot.Map, covered), things, plot) { Prizes = prizes };
    }

    /// <summary>The blocks of a map as they came with the server.</summary>
    /// <param name="more">Further lines of its text.</param>
    public static TGameMap ReadBlocks(int mapID, string more = "") =>
        ReadBlocks($"{Embedded.ReadText($"Maps/{NameOf(mapID)}.txt")}\n{more}");

    /// <summary>The blocks of a player-made map that comes with the server.</summary>
    public static TGameMap ReadSample(long id) => ReadBlocks(Embedded.ReadText($"Maps/sample{id}.txt"));

    /// <summary>Reads the blocks from a map's own text.</summary>
    public static TGameMap ReadBlocks(string map)
    {
        var tiles = TileNames.Read(Table.Read("Tiles"));
        return MapText.Read(map, tile => tiles.TryGetValue(tile, out var id) ? id : null);
    }

    /// <summary>The map has as many tiles of each kind as the mode wants.</summary>
    public static bool IsFinished(TGameMap map, int mode) =>
        Table
            .Read("Tiles")
            .Elements()
            .SelectMany(static row => row.Elements("Limit"))
            .Where(limit => (int)limit.Attribute("Mode")! == mode)
            .All(limit => map.tiles.Count(tile => tile.tileID == (uint)limit.Parent!.Attribute("ID")!) >= (int)limit.Attribute("Min")!);

    /// <summary>
    /// A small number for the place that players see. Rows of the map table that show the same place have the same number.
    /// </summary>
    public static int PlaceNumberOf(int mapID)
    {
        var files = Rows.Select(FileOf).Distinct().ToList();
        return files.IndexOf(FileOf(RowOf(mapID)));
    }

    /// <summary>"market-night" is the market in another light, which only clients care about.</summary>
    private static string NameOf(int mapID) => FileOf(RowOf(mapID)).Split('-')[0];

    private static string FileOf(XElement row) => row.Element("FileName")!.Value;

    private static XElement RowOf(int mapID) => Rows.First(row => (int)row.Attribute("ID")! == mapID);

    private static IEnumerable<XElement> Rows => Table.Read("Maps").Elements();
}

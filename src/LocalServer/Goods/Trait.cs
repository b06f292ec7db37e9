using System.Xml.Linq;

namespace Hubbub.LocalServer.Goods;

/// <summary>Something that a player can learn for a mode. Each mode has a line: an item that counts the experience there and names what is worn.</summary>
/// <param name="LineID">The line that it belongs to.</param>
/// <param name="Points">What it costs.</param>
/// <param name="Experience">What the player has to have gathered in the mode; it is not used up.</param>
internal sealed record Trait(int ID, int LineID, int Points, int Experience)
{
    private static readonly Lazy<Dictionary<int, XElement>> Rows = new(static () =>
        Table.Read("Items").Elements().ToDictionary(static row => row.Number("ID"))
    );

    private static readonly Lazy<Dictionary<int, Trait>> All = new(static () =>
        Rows
            .Value.Values.Where(static row => row.Text("Type") == "TRAIT" && row.Number("ParentID") > 0)
            .Select(static row => new Trait(
                row.Number("ID"),
                row.Number("ParentID"),
                row.Number("TraitPrice"),
                row.Number("TraitEXPPrice")
            ))
            .ToDictionary(static trait => trait.ID)
    );

    /// <summary>How many of its line can be worn.</summary>
    public int Places => Rows.Value[LineID].Number("Param2");

    public static Trait? Find(int id) => All.Value.GetValueOrDefault(id);

    /// <summary>The sum of what the traits with that tag add, of those that a player wears in a mode.</summary>
    public static float BonusOf(Player player, int mode, string tag, string side) =>
        WornBy(player, mode)
            .Select(static id => Rows.Value[id])
            .Where(row => row.Tags().Contains(tag) && row.Tags().Contains(side))
            .Sum(static row => (float?)row.Element("ParamFloat") ?? 0);

    /// <summary>The ids of those that count for him in that mode.</summary>
    public static IEnumerable<int> WornBy(Player player, int mode) =>
        player
            .Bag.Where(item => LinesOf(mode).Contains(item.dataID))
            .SelectMany(static line => (int[])[line.param1, line.param2, line.param3, line.param4])
            .Where(static id => Find(id) != null);

    /// <summary>The ids of a mode's lines; most modes have none.</summary>
    public static IEnumerable<int> LinesOf(int mode) =>
        Enumerable
            .Range(0, Tuning.Count("TraitModes"))
            .Where(place => (int)Tuning.Get("TraitModes", place) == mode)
            .Select(static place => (int)Tuning.Get("TraitEXPIDs", place));

    /// <summary>Those of the line that has this number, which is not its id.</summary>
    public static IEnumerable<Trait> OfLine(int number) =>
        All.Value.Values.Where(trait => Rows.Value[trait.LineID].Number("Param1") == number);
}

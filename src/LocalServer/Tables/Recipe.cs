/*
 * Looks up workbench recipes by their ID in the item table, which is read once, on the first
 * lookup, and prices the time that is left.
 */
using System.Xml.Linq;

namespace Hubbub.LocalServer.Tables;

/// <summary>How something is made at the workbench.</summary>
internal sealed record Recipe
{
    /// <summary>
    /// Only the exact text "false" hides a recipe; a row without Visible stays in. Two recipes with
    /// one ID would make every lookup throw.
    /// </summary>
    private static readonly Lazy<Dictionary<int, Recipe>> All = new(static () =>
        Table
            .Read("Items")
            .Elements()
            .Where(static row => row.Text("Type") == "RECIPE" && row.Text("Visible") != "false")
            .ToDictionary(static row => row.Number("ID"), static row => new Recipe(row))
    );

    private readonly int _cashPricePer5Min;

    private Recipe(XElement row)
    {
        Seconds = row.Number("Time");
        // 3 where the row sets no price.
        _cashPricePer5Min = row.Number("CashPricePer5Min", 3);
        Materials = [.. row.Elements("MaterialItem").Select(static entry => new ItemAmount(entry))];
        // An entry without Count gives one, and without Days it lasts for ever.
        Result = [.. row.Elements("AddItem").Select(static entry => new ItemAmount(entry))];
    }

    public int Seconds { get; }
    public IReadOnlyList<ItemAmount> Materials { get; }
    public IReadOnlyList<ItemAmount> Result { get; }

    /// <summary>
    /// Null for a hidden recipe too, as for other items.
    /// </summary>
    public static Recipe? Find(int id) => All.Value.GetValueOrDefault(id);

    /// <summary>In red souls, for having it done now.</summary>
    public long PriceOf(double secondsLeft) => CraftPrice.Of(secondsLeft, _cashPricePer5Min);
}

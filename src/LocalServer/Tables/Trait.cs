using System.Xml.Linq;
using network;

namespace Hubbub.LocalServer.Tables;

/// <summary>What a trait does, by the tag of its row. The server applies them all; clients see only what comes of them.</summary>
internal enum TraitEffect
{
    /// <summary>Adds that share to the speed.</summary>
    TRAIT_ADD_UNIT_MOVE_SPEED,

    /// <summary>Adds that share, a negative one, to the cool time of skills.</summary>
    TRAIT_ADD_SKILL_COOLTIME,

    /// <summary>Adds that share, a negative one, to the pause between attacks.</summary>
    TRAIT_ADD_ATTACK_FIRE_RATE,

    /// <summary>The chance that a hit misses the player.</summary>
    TRAIT_PROB_INVINCIBLE,

    /// <summary>A hit gives the player its buff for so many seconds.</summary>
    TRAIT_ADD_BUFF_WHEN_HIT,

    /// <summary>A hit gives the target its buff for so many seconds.</summary>
    TRAIT_ADD_BUFF_WHEN_HIT_OTHER,
}

/// <summary>
/// Something that a player can learn for a mode. Each mode has a line: an item that counts the experience there and names what is equipped.
/// </summary>
internal sealed class Trait(XElement row)
{
    private static readonly Lazy<Dictionary<int, XElement>> Rows = new(static () =>
        Table.Read("Items").Elements().ToDictionary(static row => row.Number("ID"))
    );

    private static readonly Lazy<Dictionary<int, Trait>> All = new(static () =>
        Rows
            .Value.Values.Where(static row => row.Text("Type") == "TRAIT" && row.Number("ParentID") > 0)
            .Select(static row => new Trait(row))
            .ToDictionary(static trait => trait.ID)
    );

    public int ID { get; } = row.Number("ID");
    public int LineID { get; } = row.Number("ParentID");

    /// <summary>What it costs.</summary>
    public int Points { get; } = row.Number("TraitPrice");

    /// <summary>What the player has to have gathered in the mode; it is not used up.</summary>
    public int Experience { get; } = row.Number("TraitEXPPrice");

    public bool IsForZombies { get; } = row.Tags().Contains("ZOMBIE");

    /// <summary>A row without an effect that the server knows is a fault of the table.</summary>
    public TraitEffect Effect { get; } =
        Enum.Parse<TraitEffect>(row.Tags().Single(static tag => tag.StartsWith("TRAIT_", StringComparison.Ordinal)));

    public float Value { get; } = row.Float("ParamFloat");
    public int BuffID { get; } = row.Number("ParamID");

    /// <summary>How many of its line can be equipped.</summary>
    public int Places => Rows.Value[LineID].Number("Param2");

    public static Trait? Find(int id) => All.Value.GetValueOrDefault(id);

    /// <summary>Those that the owner of a bag has equipped for a mode.</summary>
    public static Trait[] EquippedIn(IEnumerable<TItem> bag, int mode) =>
        [
            .. bag.Where(item => LinesOf(mode).Contains(item.dataID))
                .SelectMany(static line => new[] { line.param1, line.param2, line.param3, line.param4 })
                .Select(Find)
                .OfType<Trait>(),
        ];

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

using System.Globalization;
using System.Numerics;
using System.Xml.Linq;

namespace Hubbub.LocalServer.Matches;

/// <summary>
/// How the things on a map react. Whatever players see of it is a variable of the field: 1 for open, unlocked or on.
/// <code>
/// &lt;Variable id="1" lasts="6"/>                                   a door that falls shut by itself
/// &lt;Touch name="lever" sets="2"/>                                what players touch
/// &lt;Touch name="bell" pause="40" drops="3101 3102" at="0 6 0"/>  after a pause it is worth touching again
/// &lt;Touch name="hedge" hides="true"/>                             leaves that hide people for a while
/// &lt;Supply items="3101 3103" at="8 1 4" every="15"/>             lies there again a while after somebody took it
/// &lt;Thief unit="3025" at="-13 0 11"/>                            who is caught loses something
/// &lt;Gate opens="1"/>                                              the way out, which the rules open
/// </code>
/// </summary>
/// <param name="Lasting">After how many seconds variables fall back to 0; the others stay.</param>
/// <param name="Gate">The variable that opens the map's own way out; 0 when it has none.</param>
internal sealed record ThingPlan(
    IReadOnlyDictionary<int, float> Lasting,
    IReadOnlyDictionary<string, Reaction> Reactions,
    IReadOnlyList<Supply> Supplies,
    IReadOnlyList<Thief> Thieves,
    int Gate
)
{
    public static readonly ThingPlan None = new(new Dictionary<int, float>(), new Dictionary<string, Reaction>(), [], [], Gate: 0);

    /// <param name="map">The name of a map; many have nothing that reacts.</param>
    public static ThingPlan Of(string map)
    {
        var file = $"Maps/{map}.things";
        if (!Embedded.Has(file))
            return None;
        var things = Embedded.ReadXml(file);
        return new ThingPlan(
            things.Elements("Variable").ToDictionary(row => (int)row.Attribute("id")!, row => (float)row.Attribute("lasts")!),
            things.Elements("Touch").ToDictionary(row => row.Attribute("name")!.Value, Reaction.Read),
            [.. things.Elements("Supply").Select(Supply.Read)],
            [.. things.Elements("Thief").Select(Thief.Read)],
            (int?)things.Element("Gate")?.Attribute("opens") ?? 0
        );
    }

    public static int[] Items(XElement row, string name) =>
        [.. Words(row, name).Select(word => int.Parse(word, CultureInfo.InvariantCulture))];

    public static Vector3 Position(XElement row) => Vector(row, "at");

    public static Vector3 Vector(XElement row, string name) =>
        Words(row, name) is { Length: 3 } words
            ? new Vector3([.. words.Select(word => float.Parse(word, CultureInfo.InvariantCulture))])
            : default;

    /// <summary>The attribute holds the key of a text.</summary>
    public static Text? Says(XElement row) => row.Attribute("says") is { } key ? new Text(key.Value) : null;

    private static string[] Words(XElement row, string name) =>
        row.Attribute(name)?.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];
}

/// <summary>What comes of touching something.</summary>
/// <param name="Sets">A variable that becomes 1; none for 0.</param>
/// <param name="Pause">Seconds until it is worth touching again.</param>
/// <param name="Drops">What flies out of it, at <paramref name="At"/>.</param>
/// <param name="Says">Read by everybody. {0} is who did it.</param>
/// <param name="Hides">A player in there is not found easily for a while.</param>
internal sealed record Reaction(int Sets, float Pause, int[] Drops, Vector3 At, Text? Says, bool Hides)
{
    public static Reaction Read(XElement row) =>
        new(
            (int?)row.Attribute("sets") ?? 0,
            (float?)row.Attribute("pause") ?? 0,
            ThingPlan.Items(row, "drops"),
            ThingPlan.Position(row),
            ThingPlan.Says(row),
            (bool?)row.Attribute("hides") ?? false
        );
}

/// <summary>A place where there is always something to take, after a while.</summary>
internal sealed record Supply(int[] Items, Vector3 At, float Every)
{
    public static Supply Read(XElement row) => new(ThingPlan.Items(row, "items"), ThingPlan.Position(row), (float)row.Attribute("every")!);
}

/// <summary>A unit that takes something out of the pockets of people who come too near.</summary>
/// <param name="Unit">Its row in the clients' unit table.</param>
internal sealed record Thief(int Unit, Vector3 At, Text? Says)
{
    public static Thief Read(XElement row) => new((int)row.Attribute("unit")!, ThingPlan.Position(row), ThingPlan.Says(row));
}

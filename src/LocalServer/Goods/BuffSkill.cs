using System.Globalization;
using System.Xml.Linq;

namespace Hubbub.LocalServer.Goods;

/// <summary>A skill that does something to people besides hurting them.</summary>
/// <param name="Buffs">What it does, as rows of the buff table.</param>
/// <param name="IsOwn">Nothing flies or lies about: it is for whoever uses it.</param>
/// <param name="IsToggle">Used again it is over.</param>
internal sealed record BuffSkill(IReadOnlyList<int> Buffs, bool IsOwn, bool IsToggle)
{
    private static readonly Lazy<Dictionary<int, BuffSkill>> All = new(static () =>
        Table.Read("Skills").Elements().Where(static row => row.Element("AddBuff") != null).ToDictionary(ID, Read)
    );

    /// <summary>None for skills that only hurt.</summary>
    public static BuffSkill? Find(int skill) => All.Value.GetValueOrDefault(skill);

    private static BuffSkill Read(XElement row) =>
        new(
            [.. row.Elements("AddBuff").Select(ID)],
            row.Attribute("Prefab") == null && row.Attribute("TouchPrefab") == null,
            row.Attribute("Tag")?.Value.Split(',').Contains("TOGGLE_BOX") == true
        );

    private static int ID(XElement row) => int.Parse(row.Attribute("ID")!.Value, CultureInfo.InvariantCulture);
}

/// <summary>How long something happens to somebody, and what it makes of his speed.</summary>
internal sealed record Buff(float Seconds, float Speed)
{
    private static readonly Lazy<Dictionary<int, Buff>> All = new(static () =>
        Table
            .Read("Buffs")
            .Elements()
            .ToDictionary(
                static row => (int)Number(row, "ID", 0),
                static row => new Buff(Number(row, "Time", 10), 1 + Number(row, "AddMoveSpeedRatio", 0))
            )
    );

    public static Buff Find(int id) => All.Value[id];

    private static float Number(XElement row, string name, float otherwise) =>
        row.Attribute(name) is { } value ? float.Parse(value.Value, CultureInfo.InvariantCulture) : otherwise;
}

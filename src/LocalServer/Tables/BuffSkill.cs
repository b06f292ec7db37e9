using System.Xml.Linq;

namespace Hubbub.LocalServer.Tables;

/// <summary>A skill that does something to people besides hurting them.</summary>
/// <param name="Buffs">What it does, as rows of the buff table.</param>
/// <param name="IsOwn">Nothing flies or lies about: it is for the user alone.</param>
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
            row.Element("Prefab") == null && row.Element("TouchPrefab") == null,
            row.Tags().Contains("TOGGLE_BOX")
        );

    private static int ID(XElement row) => row.Number("ID");
}

/// <summary>How long a target is under it, and what it makes of the target's speed.</summary>
internal sealed record Buff(float Seconds, float Speed)
{
    private static readonly Lazy<Dictionary<int, Buff>> All = new(static () =>
        Table
            .Read("Buffs")
            .Elements()
            .ToDictionary(
                static row => row.Number("ID"),
                static row => new Buff(row.Float("Time", 10), 1 + row.Float("AddMoveSpeedRatio", 0))
            )
    );

    public static Buff Find(int id) => All.Value[id];
}

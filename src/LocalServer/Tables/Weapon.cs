using System.Globalization;
using System.Xml.Linq;

namespace Hubbub.LocalServer.Tables;

/// <summary>How hard a weapon hits, and what makes it better. Players have one of a kind; its count is that of the spare copies.</summary>
internal sealed class Weapon(XElement row)
{
    private static readonly Lazy<Dictionary<int, Weapon>> All = new(static () =>
        Table
            .Read("Items")
            .Elements()
            .Where(static row => row.Text("Type") == "WEAPON" && row.Number("Category") > 0)
            .ToDictionary(static row => row.Number("ID"), static row => new Weapon(row))
    );

    public static Weapon? Find(int id) => All.Value.GetValueOrDefault(id);

    /// <summary>How far it shoots; 0 for what has to touch.</summary>
    public float Reach => row.Text("OverlapDamage") == "true" ? 0 : float.Parse(row.Text("Distance"), CultureInfo.InvariantCulture);

    /// <summary>It lets things fly, which can be more or fly further.</summary>
    public bool Shoots => row.Number("SkillID") > 0;

    /// <summary>The item that reloads it; 0 for one that needs none.</summary>
    public int Magazine => row.Number("BulletItem");

    public float AttackAt(int level) => row.Grown("StatParam1", level);

    /// <summary>Copies of itself that the next level takes.</summary>
    public int CopiesAt(int level) => (int)row.Grown("UpgradeCount", level);

    /// <summary>The tool that it takes besides; none for the first levels.</summary>
    public (int ID, int Count) ToolAt(int level) => (Listed("UpgradeMaterialIDList", level), Listed("UpgradeMaterialPriceList", level));

    private int Listed(string name, int level) =>
        int.Parse(row.Element(name)?.Value.Split(',').ElementAtOrDefault(level - 1) ?? "0", CultureInfo.InvariantCulture);
}

using System.Globalization;
using System.Xml.Linq;

namespace Hubbub.LocalServer.Tables;

/// <summary>So many of an item: a reward, or what a box may hold.</summary>
/// <param name="Days">How long they last; -1 for ever.</param>
/// <param name="Percent">How likely it is beside the others of its list.</param>
internal sealed record ItemAmount(int ID, int Count, int Days, float Percent)
{
    public ItemAmount(XElement entry)
        : this(entry.Number("ID"), entry.Number("Count", 1), entry.Number("Days", -1), ReadPercent(entry)) =>
        Param1 = entry.Number("Param1");

    /// <summary>What has to be reached for it, where rewards come in steps.</summary>
    public int Param1 { get; }

    /// <summary>An entry without <c>Percent</c> counts as 100.</summary>
    public static float ReadPercent(XElement entry) =>
        float.TryParse(entry.Text("Percent"), CultureInfo.InvariantCulture, out var percent) ? percent : 100;
}

using System.Globalization;
using System.Xml.Linq;

namespace Hubbub.LocalServer.Tables;

/// <summary>The tables that the client reads, too.</summary>
internal static class Table
{
    public static XElement Read(string name) => Embedded.ReadXml($"Tables/{name}.xml");

    /// <summary>A column of a row, or an attribute of one of its entries; empty when there is none.</summary>
    public static string Text(this XElement row, string name) => row.Attribute(name)?.Value ?? row.Element(name)?.Value ?? "";

    public static string[] Tags(this XElement row) => [.. row.Elements("Tag").Select(static tag => tag.Value)];

    public static float Float(this XElement row, string name, float fallback = 0) =>
        float.TryParse(row.Text(name), CultureInfo.InvariantCulture, out var number) ? number : fallback;

    public static int Number(this XElement row, string name, int fallback = 0) =>
        int.TryParse(row.Text(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : fallback;

    /// <summary>A number that grows by the same with each level; 0 when the row has none.</summary>
    public static float Grown(this XElement row, string name, int level) =>
        row.Element(name) is { } first ? row.Float(name) + (level - first.Number("Level")) * first.Float("Increment") : 0;

    /// <summary>In UTC, like all times of the tables.</summary>
    public static DateTime? Time(this XElement row, string name) =>
        DateTime.TryParse(
            row.Text(name),
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
            out var time
        )
            ? time
            : null;
}

using System.Globalization;
using System.Xml.Linq;

namespace Hubbub.LocalServer.Tables;

/// <summary>The numbers that tune the game, by the names that the client knows them by.</summary>
internal static class Tuning
{
    private static readonly Lazy<Dictionary<string, XElement>> Values = new(static () =>
        Table
            .Read("GameData")
            .Elements()
            .Where(static entry => entry.Attribute("Key") != null)
            .ToDictionary(static entry => entry.Attribute("Key")!.Value)
    );

    private static readonly Lazy<Dictionary<string, float[]>> Lists = new(static () =>
        Values
            .Value.Where(static entry => entry.Value.Name.LocalName is "IntArray" or "FloatArray")
            .ToDictionary(
                static entry => entry.Key,
                static entry => entry.Value.Elements().Select(static number => (float)number).ToArray()
            )
    );

    /// <summary>An entry of a list; 0 when there is none.</summary>
    public static float Get(string list, int index) =>
        Lists.Value.TryGetValue(list, out var numbers) && (uint)index < (uint)numbers.Length ? numbers[index] : 0;

    /// <summary>A whole list; empty when there is none.</summary>
    public static int[] Numbers(string list) => Array.ConvertAll(Lists.Value.GetValueOrDefault(list) ?? [], static number => (int)number);

    public static int Count(string list) => Lists.Value.TryGetValue(list, out var numbers) ? numbers.Length : 0;

    /// <summary>An entry of a map; empty when there is none.</summary>
    public static string Get(string map, string key) =>
        Values.Value.GetValueOrDefault(map)?.Elements().FirstOrDefault(entry => entry.Text("Key") == key)?.Text("Value") ?? "";

    /// <summary>Whether the day has begun that a single value names. One without a day never does.</summary>
    public static bool HasBegun(string date, DateTime now) => ReadDay(Values.Value.GetValueOrDefault(date)?.Value) is { } day && now >= day;

    /// <summary>Whether an event is on that has its days in a map.</summary>
    public static bool IsOn(string map, DateTime now) =>
        Get(map, "Active") == "true" && !(now < ReadDay(Get(map, "StartDate"))) && !(now >= ReadDay(Get(map, "EndDate")));

    /// <summary>Written 20261224; none for 0.</summary>
    public static DateTime? ReadDay(string? text) =>
        DateTime.TryParseExact(
            text?.Trim(),
            "yyyyMMdd",
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
            out var day
        )
            ? day
            : null;
}

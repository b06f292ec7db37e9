using System.Globalization;

namespace Hubbub.LocalServer.Goods;

/// <summary>The numbers that tune the game, by the names that the client knows them by.</summary>
internal static class Tuning
{
    private static readonly Lazy<Dictionary<string, float[]>> Lists = new(static () => Table.Read("GameData").Elements()
        .Where(static entry => entry.Name.LocalName is "IntArray" or "FloatArray" && !entry.HasElements && !entry.Value.Contains('#'))
        .ToDictionary(static entry => entry.Attribute("Key")!.Value, static entry => Array.ConvertAll(
            entry.Value.Split(','), static number => float.Parse(number, CultureInfo.InvariantCulture))));

    /// <summary>An entry of a list; 0 when there is none.</summary>
    public static float Get(string list, int index) =>
        Lists.Value.TryGetValue(list, out var numbers) && (uint)index < (uint)numbers.Length ? numbers[index] : 0;

    public static int Count(string list) => Lists.Value.TryGetValue(list, out var numbers) ? numbers.Length : 0;
}

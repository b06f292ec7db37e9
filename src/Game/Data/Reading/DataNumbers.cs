using System.Globalization;

namespace Hubbub.Game.Data;

/// <summary>
/// Numbers as data files write them: with a point in every language, without groups, and with commas between those of a vector.
/// </summary>
internal static class DataNumbers
{
    public static int Int(string text) => int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);

    public static long Long(string text) => long.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);

    public static float Float(string text) => Finite(float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture), text);

    public static double Double(string text) => Finite(double.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture), text);

    public static float[] Floats(string text, int count) => Array.ConvertAll(Parts(text, count), Float);

    /// <summary>The first so many; what follows them is not looked at.</summary>
    public static string[] Parts(string text, int count)
    {
        var parts = text.Split(',');
        return parts.Length >= count
            ? parts[..count]
            : throw new FormatException($"'{text}' should be {count} numbers with commas between them.");
    }

    /// <summary>What reading a text as a number, a flag or a date throws.</summary>
    public static bool IsBadText(Exception exception) => exception is FormatException or OverflowException;

    private static T Finite<T>(T number, string text)
        where T : INumberBase<T> => T.IsFinite(number) ? number : throw new FormatException($"'{text}' is no finite number.");
}

using System.Globalization;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Core;

// Numbers as players read them, and as the server and the preferences keep them.
public static partial class Utility
{
    /// <summary>Amounts travel in two numbers: whole ones, and hundred-millionths.</summary>
    private const decimal SmallestShare = 100_000_000;

    private static readonly string[] SizeUnits = ["B", "KB", "MB", "GB", "TB"];

    /// <summary>A whole number that the player has typed, also with the wide digits of an input method.</summary>
    public static bool TryReadNumber(string text, out int number)
    {
        var plain = text.Select(static letter => char.IsDigit(letter) ? (char)('0' + (int)char.GetNumericValue(letter)) : letter);
        return int.TryParse(string.Concat(plain), CultureInfo.InvariantCulture, out number);
    }

    /// <summary>"1,234,567".</summary>
    public static string ToMoneyNum(long money) => money.ToString("#,##0");

    public static string ToMoneyNum(float money) => money.ToString("#,##0");

    /// <summary>With up to eight decimals.</summary>
    public static string ToMoneyNum(decimal money) => money.ToString("#,##0.########");

    /// <summary>A number of bytes in the largest unit that it fills.</summary>
    public static string GetSizeString(long len)
    {
        var unit = 0;
        for (; len >= 1024 && unit < SizeUnits.Length - 1; unit++)
            len /= 1024;
        return $"{len} {SizeUnits[unit]}";
    }

    /// <summary>"2.8.855" as 2008855, so that versions compare like numbers.</summary>
    /// <exception cref="FormatException">A part is no number.</exception>
    public static int GetVersionInt(string version) =>
        version.Split('.').Aggregate(0, (sum, part) => checked(sum * 1000 + int.Parse(part, CultureInfo.InvariantCulture)));

    public static void SetDouble(string key, double value) => Preferences.Set(key, value.ToString("R", CultureInfo.InvariantCulture));

    public static double GetDouble(string key, double defaultValue = 0) =>
        double.TryParse(Preferences.GetText(key), CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    public static void DecimalToHighLow(decimal value, out long high, out int low)
    {
        high = (long)value;
        low = (int)(value % 1 * SmallestShare);
    }

    public static decimal HighLowToDecimal(long high, int low) => high + low / SmallestShare;
}

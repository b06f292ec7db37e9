namespace Hubbub.Game.Inventory;

/// <summary>How stats and their values are written.</summary>
public static class StatTexts
{
    public static string Name(ZimoStatType stat) => LocalizerUtility.L($"Stat_{stat}");

    /// <summary>The whole line of an option, such as "Health +12". The value may be a sum, whose errors lie behind the fourth decimal.</summary>
    public static string Line(ZimoStatType stat, float value) => LocalizerUtility.L($"StatF_{stat}", Math.Round((double)value, 4));

    /// <summary>"%" for a stat whose line has that sign, else empty.</summary>
    public static string Suffix(ZimoStatType stat) => LocalizerUtility.L($"StatF_{stat}").Contains('%') ? "%" : "";

    /// <summary>Seven digits at most, which hides the rounding errors of a sum.</summary>
    public static string Number(float value) => $"{value:G7}";

    /// <summary>The value with its sign and unit, such as "+4%".</summary>
    public static string Signed(ZimoStatType stat, float value) =>
        $"{(stat == ZimoStatType.DEC_MOVE_SPEED_PERCENT ? '-' : '+')}{Number(value)}{Suffix(stat)}";
}

using System.Globalization;

namespace Hubbub.Game.Core;

/// <summary>The way from keys to the texts that players read.</summary>
public static class LocalizerUtility
{
    /// <summary>The text in the player's language with the arguments in its places. A key without a text shows itself.</summary>
    public static string L(string key, params object?[] args) => LOr(key, key, args);

    /// <summary>The text as it is, or the fallback.</summary>
    [return: NotNullIfNotNull(nameof(fallback))]
    public static string? LRaw(string key, string? fallback) => Localizer.Get().Localize(key, fallback);

    public static string LOr(string key, string fallback, params object?[] args)
    {
        var text = Localizer.Get().Localize(key, fallback);
        return args.Length == 0 ? text : Utility.SFormat(text, args);
    }

    /// <summary>"1st", "2nd", "11th"; a number below 1 stays alone.</summary>
    public static string LOrdinal(int num)
    {
        var ending = (num % 100 is 11 or 12 or 13 ? 0 : num % 10) switch
        {
            1 => "st",
            2 => "nd",
            3 => "rd",
            _ => "th",
        };
        return num.ToString(CultureInfo.InvariantCulture) + (num < 1 ? "" : ending);
    }
}

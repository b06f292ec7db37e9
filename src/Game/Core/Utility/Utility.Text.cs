namespace Hubbub.Game.Core;

/// <summary>Small helpers that the whole game uses.</summary>
public static partial class Utility
{
    /// <summary>
    /// Fills the places "{0}", "{1}" of a text. Texts come from translators and from players' games: one that does not fit its values
    /// is shown as it is.
    /// </summary>
    public static string SFormat(string text, params object?[] args)
    {
        try
        {
            return string.Format(text, args);
        }
        catch (FormatException)
        {
            return text;
        }
    }

    /// <summary>The first letter becomes a capital.</summary>
    public static string ToTitleCase(string str) => str.Length == 0 ? "" : char.ToUpperInvariant(str[0]) + str[1..];

    /// <summary>The same, and all others become small.</summary>
    public static string FirstLetterToUpper(string str) => ToTitleCase(str.ToLowerInvariant());

    /// <summary>The servers know two kinds of clients; a desktop counts as the first.</summary>
    public static string GetOS() => "android";

    /// <summary>The number of a store for the servers; 0 for any other.</summary>
    public static int GetMarketType(string market) =>
        market switch
        {
            "google" => 1,
            "apple" => 2,
            "one_store" => 3,
            _ => 0,
        };

    /// <summary>The member of that name or number, whatever its case; the fallback for anything else.</summary>
    public static T ParseEnum<T>(string? value, T fallback = default)
        where T : struct, Enum => Enum.TryParse<T>(value, ignoreCase: true, out var member) ? member : fallback;
}

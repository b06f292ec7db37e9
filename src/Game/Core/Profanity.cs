using System.Text.RegularExpressions;

namespace Hubbub.Game.Core;

/// <summary>The profanity check. Its word lists are the files in "Profanity", one word a line.</summary>
public static class Profanity
{
    private static readonly HostLocal<Regex?> Pattern = new(Load);

    /// <summary>Whether the text holds a word of any list, in any letter case.</summary>
    public static bool Contains(string text) => Pattern.Value?.IsMatch(text) ?? false;

    private static Regex? Load()
    {
        var content = Host.Current.Content;
        var words = content
            .List("Profanity", ".txt")
            .SelectMany(file => content.ReadText(file)!.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            .Select(PatternOf)
            .ToList();
        return words.Count == 0 ? null : new Regex(string.Join('|', words), RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
    }

    // Latin words count only as whole words, so that harmless longer ones pass. Korean and Japanese attach endings without a space.
    private static string PatternOf(string word) => char.IsAscii(word[0]) ? $"(?<![a-z]){Regex.Escape(word)}(?![a-z])" : Regex.Escape(word);
}

namespace Hubbub.Game.Data;

/// <summary>Words that players should not have to read.</summary>
public static class BadWordFilter
{
    private const string File = "Strings/BannedKeywords.txt";

    private static readonly HostLocal<string[]?> BadWords = new();

    /// <summary>Reads the list, words with commas between them, once.</summary>
    public static void Init()
    {
        if (BadWords.Value != null)
            return;
        if (Utility.LoadResource<string>(File) is not { } text)
        {
            Log.Warning("Failed to load banned keywords");
            return;
        }
        BadWords.Value = text.ToLowerInvariant().Split(',', StringSplitOptions.TrimEntries);
        Debug.Log($"Loaded {BadWords.Value.Length} bad words");
    }

    /// <summary>The text with stars over every banned word, in any letter case.</summary>
    public static string FilterString(string str)
    {
        foreach (var word in Words())
            str = str.Replace(word, new string('*', word.Length), StringComparison.OrdinalIgnoreCase);
        return str;
    }

    /// <summary>Finds a word only in small letters.</summary>
    public static bool ContainsBadWord(string str) => Words().Any(word => str.Contains(word, StringComparison.Ordinal));

    private static IEnumerable<string> Words()
    {
        if (BadWords.Value == null)
            Log.Warning("BadWordFilter not initialized!");
        return (BadWords.Value ?? []).Where(word => word != "");
    }
}

namespace Hubbub.Game.Data;

/// <summary>Words that players should not have to read. Letter case never hides one.</summary>
public static class BadWordFilter
{
    private const string File = "Strings/BannedKeywords.txt";

    private static readonly HostLocal<string[]?> BadWords = new();

    /// <summary>Reads the list, words with commas between them, once.</summary>
    public static void Init()
    {
        if (BadWords.Value != null)
            return;
        if (Host.Current.Content.ReadText(File) is not { } text)
        {
            Log.Warning("Failed to load banned keywords");
            return;
        }
        BadWords.Value = text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        Log.Info($"Loaded {BadWords.Value.Length} bad words");
    }

    /// <summary>The text with stars over every banned word.</summary>
    public static string FilterString(string str)
    {
        foreach (var word in Words())
            str = str.Replace(word, new string('*', word.Length), StringComparison.OrdinalIgnoreCase);
        return str;
    }

    public static bool ContainsBadWord(string str)
    {
        foreach (var word in Words())
            if (str.Contains(word, StringComparison.OrdinalIgnoreCase))
                return true;
        return false;
    }

    private static string[] Words()
    {
        if (BadWords.Value == null)
            Log.Warning("BadWordFilter not initialized!");
        return BadWords.Value ?? [];
    }
}

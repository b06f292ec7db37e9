namespace Hubbub.Game.PlayerGames;

// A game may have words of its own for what every game has: levels, money, strength.
public sealed partial class MyPlayingGame
{
    /// <param name="key">Spelt like the entry of the project, such as "maxHP".</param>
    public string Localize(string key, params object?[] args) =>
        data.strings?.Find(key) is { } word
            ? args.Length > 0
                ? Utility.SFormat(word, args)
                : word
            : LocalizerUtility.L(UsualKey(key), args);

    /// <summary>The same as it is written, without values.</summary>
    public string? LocalizeRaw(string key, string? otherwise) => data.strings?.Find(key) ?? LocalizerUtility.LRaw(UsualKey(key), otherwise);

    private static string UsualKey(string key) => "StringValue_" + Utility.ToTitleCase(key);
}

using System.Globalization;

namespace Hubbub.LocalServer;

/// <summary>
/// Words that are kept: those of a player as they are, a text of the server so that each reader has it in the own language.
/// </summary>
/// <param name="Words">The text's key, if it is one.</param>
/// <param name="Values">What fills the text's placeholders.</param>
internal sealed record Wording(string Words, bool IsText = false, Wording[]? Values = null)
{
    public string In(string language) =>
        IsText && Text.Find(Words) is { } text ? text.In(language, [.. (Values ?? []).Select(value => value.In(language))]) : Words;

    public static implicit operator Wording(string words) => new(words);

    public static implicit operator Wording(int number) => new(number.ToString(CultureInfo.InvariantCulture));

    public static implicit operator Wording(Text text) => text.With();
}

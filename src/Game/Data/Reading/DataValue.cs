/*
 * Turns one text from a row's element or attribute into a boxed value of the type that the
 * property declares. RowReader asks CanParse whether a type fits into a text or has to be read as
 * a record, then calls Parse, which tries the types one after another. Every text refused here
 * ends in a FormatException, which RowReader catches to note the mistake and keep the property's
 * earlier value. Nothing is stored between calls.
 */
using System.Globalization;

namespace Hubbub.Game.Data;

/// <summary>What the texts of data files mean. Numbers have a point in every language; vectors have commas between their numbers.</summary>
internal static class DataValue
{
    private static readonly CultureInfo Format = CultureInfo.InvariantCulture;

    /// <summary>
    /// Has to name the same types as the branches of Parse: one missing here would be read as a
    /// record, one missing there would throw.
    /// </summary>
    public static bool CanParse(Type type) =>
        type.IsEnum
        || type == typeof(string)
        || type == typeof(int)
        || type == typeof(long)
        || type == typeof(uint)
        || type == typeof(float)
        || type == typeof(double)
        || type == typeof(bool)
        || type == typeof(DateTime)
        || type == typeof(Vector2)
        || type == typeof(Vector3)
        || type == typeof(Vector4)
        || type == typeof(Rect)
        || type == typeof(Color);

    /// <exception cref="FormatException">The text is not what the type needs.</exception>
    public static T Parse<T>(string text) => (T)Parse(typeof(T), text);

    /// <exception cref="FormatException">The text is not what the type needs.</exception>
    public static object Parse(Type type, string text)
    {
        // Returned before the trim, so a string keeps its outer spaces.
        if (type == typeof(string))
            return text;
        text = text.Trim();
        // A colour after '#' also fits an int; its bits are kept, so a high one turns negative.
        if (type == typeof(int))
            return int.TryParse(text, Format, out var number) ? number
                : text is ['#', .. var color] ? unchecked((int)GlobalUtility.HexToColor(color))
                : throw Wrong(text, "a whole number");
        if (type == typeof(float))
            return Float(text);
        if (type == typeof(bool))
            return bool.TryParse(text, out var flag) ? flag : throw Wrong(text, "true or false");
        if (type.IsEnum)
            return Enum.TryParse(type, text, ignoreCase: true, out var member) ? member : throw Wrong(text, $"a {type.Name}");
        if (type == typeof(long))
            return long.TryParse(text, Format, out var number) ? number : throw Wrong(text, "a whole number");
        // Goes through float, so only about seven digits survive and 1e39 is refused.
        if (type == typeof(double))
            return (double)Float(text);
        if (type == typeof(uint))
            return GlobalUtility.HexToColor(text);
        if (type == typeof(Color))
            return Utility.ColorFrom(text);
        if (type == typeof(Vector2))
            return new Vector2(Floats(text, 2));
        if (type == typeof(Vector3))
            return new Vector3(Floats(text, 3));
        if (type == typeof(Vector4))
            return new Vector4(Floats(text, 4));
        if (type == typeof(Rect))
            return Floats(text, 4) is var n ? new Rect(n[0], n[1], n[2], n[3]) : default;
        // A time without an offset counts as UTC, others are converted: 12:00+02:00 becomes 10:00.
        if (type == typeof(DateTime))
            return DateTime.TryParse(text, Format, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out var date)
                ? date
                : throw Wrong(text, "a date");
        throw new FormatException($"a {type.Name} is more than a word can say");
    }

    /// <summary>
    /// The parser accepts "NaN" and turns 1e39 into infinity, hence the second check.
    /// </summary>
    private static float Float(string text) =>
        float.TryParse(text, Format, out var number) && float.IsFinite(number) ? number : throw Wrong(text, "a number");

    /// <summary>
    /// The count must match exactly, unlike DataNumbers.Parts, which ignores extra numbers.
    /// </summary>
    private static float[] Floats(string text, int count)
    {
        var parts = text.Split(',');
        if (parts.Length != count)
            throw Wrong(text, $"{count} numbers with commas between them");
        return Array.ConvertAll(parts, part => Float(part.Trim()));
    }

    private static FormatException Wrong(string text, string expected) => new($"'{text}' should be {expected}");
}

using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Hubbub.Engine.Templates;

/// <summary>
/// Turns the text of an attribute into a value. Numbers, vectors, colours and enumerations are known; types with a static Parse
/// explain themselves; for what has to be looked up, like a sprite, the part of the engine that keeps it adds a reader.
/// </summary>
public sealed class ValueReader
{
    private static readonly ConcurrentDictionary<Type, Func<string, object?>?> Parsers = new();

    private static readonly char[] Gaps = [' ', ','];

    private readonly Func<Theme> _theme;
    private readonly Dictionary<Type, Func<string, object?>> _readers = [];

    internal ValueReader(Func<Theme> theme)
    {
        _theme = theme;
        Add(text => text);
        Add(text =>
            _theme().TryParseColor(text, out var color)
                ? color
                : throw new FormatException(
                    $"'{text}' is no colour; write #RRGGBB or one of {string.Join(", ", _theme().Colors.Keys.Order())}"
                )
        );
        Add(text => new Vector2(Vector(text, 2)));
        Add(text => new Vector3(Vector(text, 3)));
        Add(text => new Vector4(Vector(text, 4)));
        Add(text => Rotation.FromEuler(new Vector3(Numbers(text, 3))));
        Add(text => Numbers(text, 4) is var n ? new Rect(n[0], n[1], n[2], n[3]) : default);
        Add(text => bool.TryParse(text, out var value) ? value : throw new FormatException($"'{text}' is neither true nor false"));
    }

    /// <summary>
    /// Says how a type is written in templates. The reader throws a <see cref="FormatException"/> whose message says what is wrong
    /// and what would be right; file and line are added to it.
    /// </summary>
    public void Add<T>(Func<string, T> read) => _readers[typeof(T)] = text => read(text);

    internal bool CanRead(Type type) => _readers.ContainsKey(type) || type.IsEnum || ParserOf(type) != null;

    /// <exception cref="FormatException">The text is not what the type needs.</exception>
    internal object? Read(Type type, string text)
    {
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return text == "" ? null : Read(inner, text);
        if (_readers.TryGetValue(type, out var read))
            return read(text);
        if (type.IsEnum)
            return ReadEnum(type, text);
        if (IsNumber(type))
            return ReadNumber(type, text);
        if (ParserOf(type) is { } parse)
            return parse(text);
        throw new FormatException($"a {type.Name} cannot be written in a template");
    }

    /// <summary>Always with a point, whatever the player's language; "66%" is 0.66.</summary>
    internal static bool TryParseNumber(string text, out double value)
    {
        var isShare = text.EndsWith('%');
        if (!double.TryParse(isShare ? text[..^1] : text, NumberStyles.Float, CultureInfo.InvariantCulture, out value))
            return false;
        if (isShare)
            value /= 100;
        return double.IsFinite(value);
    }

    /// <summary>As many numbers, or names of theme sizes, as one of the counts says.</summary>
    internal float[] Numbers(string text, params ReadOnlySpan<int> counts)
    {
        var parts = text.Split(Gaps, StringSplitOptions.RemoveEmptyEntries);
        if (!counts.Contains(parts.Length))
            throw new FormatException($"'{text}' should be {string.Join(" or ", counts.ToArray())} numbers");
        var numbers = new float[parts.Length];
        for (var i = 0; i < numbers.Length; i++)
            numbers[i] = (float)Number(parts[i]);
        return numbers;
    }

    /// <summary>So many numbers; a single one stands for all.</summary>
    internal float[] Vector(string text, int count)
    {
        var numbers = Numbers(text, 1, count);
        if (numbers.Length == count)
            return numbers;
        var all = new float[count];
        Array.Fill(all, numbers[0]);
        return all;
    }

    private double Number(string text) =>
        TryParseNumber(text, out var value) ? value
        : _theme().Sizes.TryGetValue(text, out var size) ? size
        : throw new FormatException($"'{text}' is no number" + NearestName.Hint(text, _theme().Sizes.Keys, "the theme has"));

    private static bool IsNumber(Type type) => type.IsPrimitive && type != typeof(char) && type != typeof(nint) && type != typeof(nuint);

    private object ReadNumber(Type type, string text)
    {
        var value = Number(text);
        if (type == typeof(float))
            return (float)value;
        if (type == typeof(double))
            return value;
        if (value != Math.Floor(value))
            throw new FormatException($"'{text}' should be a whole number");
        try
        {
            return Convert.ChangeType(value, type, CultureInfo.InvariantCulture);
        }
        catch (OverflowException)
        {
            throw new FormatException($"'{text}' is too large or too small here");
        }
    }

    private static object ReadEnum(Type type, string text)
    {
        string[] names = type.IsDefined(typeof(FlagsAttribute)) ? text.Split(Gaps, StringSplitOptions.RemoveEmptyEntries) : [text.Trim()];
        foreach (var name in names)
            if (!Enum.GetNames(type).Contains(name, StringComparer.OrdinalIgnoreCase))
                throw new FormatException($"unknown {type.Name} '{name}'" + NearestName.Hint(name, Enum.GetNames(type), "there are"));
        if (names.Length == 0)
            throw new FormatException($"a {type.Name} is missing");
        return Enum.Parse(type, string.Join(',', names), ignoreCase: true);
    }

    private static Func<string, object?>? ParserOf(Type type) => Parsers.GetOrAdd(type, static t =>
        {
            const BindingFlags statics = BindingFlags.Public | BindingFlags.Static;
            var plain = t.GetMethod("Parse", statics, [typeof(string)]);
            var formatted = t.GetMethod("Parse", statics, [typeof(string), typeof(IFormatProvider)]);
            if ((formatted ?? plain) is not { } parse || !t.IsAssignableFrom(parse.ReturnType))
                return null;
            return text =>
            {
                try
                {
                    return parse.Invoke(null, parse == plain ? [text] : [text, CultureInfo.InvariantCulture]);
                }
                catch (TargetInvocationException exception)
                {
                    throw new FormatException(exception.InnerException!.Message);
                }
            };
        });
}

using System.Globalization;

namespace Hubbub.Engine.UI;

/// <summary>
/// Texts with marks in them: <c>&lt;color=#F80&gt;</c>, <c>&lt;size=44&gt;</c>, <c>&lt;b&gt;</c>, <c>&lt;i&gt;</c>, <c>&lt;u&gt;</c>,
/// <c>&lt;s&gt;</c>, <c>&lt;link=name&gt;</c>, each with its end, and <c>&lt;br&gt;</c>. What is no such mark is shown as it stands.
/// </summary>
public static class RichText
{
    /// <summary>Shown as "&lt;" and never read as the beginning of a mark.</summary>
    internal const char PlainBracket = '\uE03C';

    internal const float LargestSize = 1000;

    /// <summary>Makes a player's text harmless in a rich one. It keeps its length and looks the same.</summary>
    public static string Escape(string text) => text.Replace('<', PlainBracket);

    /// <summary>Puts a text into a colour.</summary>
    public static string Paint(string text, Color color) => $"<color={color}>{text}</color>";

    /// <summary>The length of the mark that begins at <paramref name="start"/>, or 0 when none does.</summary>
    public static int MarkLength(string text, int start) => TryRead(text, start, out var mark) ? mark.Length : 0;

    internal static bool TryRead(string text, int start, out Mark mark)
    {
        mark = default;
        if (start >= text.Length || text[start] != '<')
            return false;
        var length = text.AsSpan(start).IndexOf('>') + 1;
        if (length < 3)
            return false;

        var inside = text.AsSpan(start + 1, length - 2);
        var ends = inside[0] == '/';
        if (ends)
            inside = inside[1..];
        var equals = inside.IndexOf('=');
        var name = equals < 0 ? inside : inside[..equals];
        var value = equals < 0 ? default : inside[(equals + 1)..].Trim('"');

        MarkKind? kind = name switch
        {
            _ when Is(name, "color") => MarkKind.Color,
            _ when Is(name, "size") => MarkKind.Size,
            _ when Is(name, "link") => MarkKind.Link,
            _ when Is(name, "b") => MarkKind.Bold,
            _ when Is(name, "i") => MarkKind.Italic,
            _ when Is(name, "u") => MarkKind.Underlined,
            _ when Is(name, "s") => MarkKind.Struck,
            _ when Is(name, "br") => MarkKind.Break,
            _ => null,
        };
        if (kind == null)
            return false;
        mark = new Mark(kind.Value, ends, length);
        return ends
            || kind switch
            {
                MarkKind.Color => Color.TryParse(value, out mark.Color),
                MarkKind.Size => TryReadSize(value, out mark.Size, out mark.IsShare),
                MarkKind.Link => (mark.Link = value.ToString()) != "",
                _ => equals < 0,
            };
    }

    private static bool Is(ReadOnlySpan<char> name, string mark) => name.Equals(mark, StringComparison.OrdinalIgnoreCase);

    private static bool TryReadSize(ReadOnlySpan<char> text, out float size, out bool isShare)
    {
        isShare = text.EndsWith("%");
        if (!float.TryParse(text.TrimEnd('%'), CultureInfo.InvariantCulture, out size) || size is not (> 0 and < LargestSize))
            return false;
        if (isShare)
            size /= 100;
        return true;
    }

    internal enum MarkKind
    {
        Color,
        Size,
        Link,
        Bold,
        Italic,
        Underlined,
        Struck,
        Break,
    }

    internal record struct Mark(MarkKind Kind, bool Ends, int Length)
    {
        public Color Color;
        public float Size;
        public bool IsShare;
        public string? Link;
    }
}

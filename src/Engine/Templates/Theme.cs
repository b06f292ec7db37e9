/*
 * Reads the theme file into lookups for colours, sizes and styles, and gathers the attributes that
 * styles give to a component type. The constructor reads every part first and then runs CheckLine
 * over all styles, since "like" may name a style further down. CheckLine also cuts circles, which
 * WithBase relies on to end its recursion. Defaults and Named walk from a type up to Component and
 * return attributes in order of rising weight, so that whoever sets them one after another lets
 * the last one win.
 */
using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Templates;

/// <summary>
/// The look in one file: colours and sizes by name, and styles, which are sets of attributes for an element. An element takes the
/// default styles of its component and of that one's bases, then the named ones, then its own attributes.
/// </summary>
public sealed class Theme
{
    internal const string Path = "Theme.xml";

    private readonly Dictionary<string, Color> _colors = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, float> _sizes = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// Keyed by component name and style name, with "" for the default style. Upper and lower case
    /// matter here, unlike in colours and sizes.
    /// </summary>
    private readonly Dictionary<(string Element, string Name), SourceElement> _styles = [];
    /// <summary>
    /// Worked out once per type; the styles do not change after the constructor.
    /// </summary>
    private readonly Dictionary<Type, SourceAttribute[]> _defaults = [];

    internal Theme(SourceFile file, ContentErrors errors)
    {
        foreach (var part in file.Root?.Children ?? [])
            switch (part.Name)
            {
                case "Colors":
                    ReadColors(part, errors);
                    break;
                case "Sizes":
                    ReadSizes(part, errors);
                    break;
                case "Styles":
                    // The first style of a pair stays and the second is only reported.
                    foreach (var style in part.Children)
                        if (!_styles.TryAdd((style.Name, Attribute(style, "style") ?? ""), style))
                            errors.Add(Path, style.Line, $"this style of {style.Name} is there twice");
                    break;
                default:
                    errors.Add(Path, part.Line, $"unknown part '{part.Name}'; a theme has Colors, Sizes and Styles");
                    break;
            }
        foreach (var style in _styles.Values)
            CheckLine(style, errors);
    }

    public IReadOnlyDictionary<string, Color> Colors => _colors;

    /// <summary>Type sizes, gaps and other lengths in pixels of the reference canvas.</summary>
    public IReadOnlyDictionary<string, float> Sizes => _sizes;

    /// <summary>Reads a colour's name or #hex, with a share of opacity behind it if wanted: "scrim 66%".</summary>
    public bool TryParseColor(string text, out Color color)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        color = default;
        // A name from the theme goes before a hex value. Empty text gives no parts and fails, as
        // do three or more.
        if (parts.Length is not (1 or 2) || !_colors.TryGetValue(parts[0], out color) && !Color.TryParse(parts[0], out color))
            return false;
        if (parts.Length == 1)
            return true;
        // On this failure color already holds the base colour, so callers must go by the result
        // and not by the value.
        if (!ValueReader.TryParseNumber(parts[1], out var opacity))
            return false;
        color = color.WithAlpha((float)opacity);
        return true;
    }

    /// <summary>The attributes of a component's default styles, its bases' first.</summary>
    internal SourceAttribute[] Defaults(Type type)
    {
        if (_defaults.TryGetValue(type, out var known))
            return known;
        // The stack turns the order round: for B derived from A, B is pushed first and A comes out
        // first, so B's attributes follow and override. Component itself is left out, and the null
        // test ends the walk for a type that does not derive from it.
        var line = new Stack<Type>();
        for (var at = type; at != typeof(Component) && at != null; at = at.BaseType)
            line.Push(at);
        return _defaults[type] = [.. line.SelectMany(at => _styles.TryGetValue((at.Name, ""), out var style) ? WithBase(style) : [])];
    }

    /// <summary>The attributes of a named style of a component or one of its bases; null when there is none.</summary>
    internal IEnumerable<SourceAttribute>? Named(Type type, string name)
    {
        // The nearest type that has the name wins alone. Styles of that name on its bases are not
        // merged in, unlike with the defaults.
        for (var at = type; at != typeof(Component) && at != null; at = at.BaseType)
            if (_styles.TryGetValue((at.Name, name), out var style))
                return WithBase(style);
        return null;
    }

    internal IEnumerable<SourceElement> Styles => _styles.Values;

    internal IEnumerable<string> StyleNames(Type type)
    {
        // Used for hints. A name that both a type and its base have comes twice.
        for (var at = type; at != typeof(Component) && at != null; at = at.BaseType)
            foreach (var (element, name) in _styles.Keys)
                if (element == at.Name && name != "")
                    yield return name;
    }

    private IEnumerable<SourceAttribute> WithBase(SourceElement style)
    {
        // These two say which style this is and what it builds on, so they must not reach the
        // component as settings.
        var own = style.Attributes.Where(attribute => attribute.Name is not ("style" or "like"));
        var like = Attribute(style, "like");
        // The other style's attributes come first: if it says size=20 and this one size=24, both
        // are in the list and 24 is set last. An unknown "like" leaves just the style's own.
        return like != null && _styles.TryGetValue((style.Name, like), out var other) ? WithBase(other).Concat(own) : own;
    }

    private void CheckLine(SourceElement style, ContentErrors errors)
    {
        var seen = new HashSet<SourceElement>();
        // Follows "like" from style to style. With A like B and B like A, the walk goes A, B, A,
        // meets A again and removes its "like", so B still builds on A and the chain ends.
        for (var at = style; Attribute(at, "like") is { } like; )
        {
            if (!_styles.TryGetValue((at.Name, like), out var next))
                errors.Add(Path, at.Line, $"there is no style '{like}' of {at.Name}");
            if (next == null)
                return;
            if (!seen.Add(at))
            {
                errors.Add(Path, at.Line, $"the style '{like}' of {at.Name} is like itself");
                at.Attributes.RemoveAll(attribute => attribute.Name == "like");
                return;
            }
            at = next;
        }
    }

    private void ReadColors(SourceElement part, ContentErrors errors)
    {
        // Colours are added as they are read, so a later one may build on an earlier one, such as
        // soft="primary 50%" after primary, but not the other way round.
        foreach (var (name, text, line) in part.Attributes)
            if (TryParseColor(text, out var color))
                _colors[name] = color;
            else
                errors.Add(Path, line, $"'{text}' is no colour; write #RRGGBB");
    }

    private void ReadSizes(SourceElement part, ContentErrors errors)
    {
        // A size that is no number is reported and left out; the others still count.
        foreach (var (name, text, line) in part.Attributes)
            if (ValueReader.TryParseNumber(text, out var size))
                _sizes[name] = (float)size;
            else
                errors.Add(Path, line, $"'{text}' is no number");
    }

    private static string? Attribute(SourceElement element, string name)
    {
        foreach (var attribute in element.Attributes)
            if (attribute.Name == name)
                return attribute.Text;
        return null;
    }
}

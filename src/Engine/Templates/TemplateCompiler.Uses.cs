using System.Text.RegularExpressions;

namespace Hubbub.Engine.Templates;

// Files that use other files, and styles: what an element truly says once both are filled in.
internal sealed partial class TemplateCompiler
{
    /// <summary>An element after the file it stands for was put in its place.</summary>
    private sealed record Source(string Name, Placed Place, List<Setting> Settings, List<Placed> Children);

    private Source Expand(in Placed placed)
    {
        var (element, scope) = placed;
        var settings = Fill(placed);
        var children = element.Children.Select(child => new Placed(child, scope)).ToList();
        if (UsedFile(placed, settings) is not { } file) return new Source(element.Name, placed, settings, children);
        if (file.Root == null || scope.IsInside(file))
        {
            if (file.Root != null) Error(placed, $"{file.Path} uses itself");
            return new Source(TemplateWords.Object, placed, [], []);
        }

        var arguments = new Dictionary<string, Setting>(StringComparer.OrdinalIgnoreCase);
        foreach (var setting in settings)
            if (file.Parameters.Contains(setting.Name))
                arguments[setting.Name] = setting;
        var filling = children.Where(child => !child.Element.IsProperty).ToList();
        var inner = new Scope(file) { User = placed, Arguments = arguments, Slot = filling };

        // What the use says besides goes to the root of the used file, over what that says itself.
        var root = Expand(new Placed(file.Root, inner));
        foreach (var setting in settings)
        {
            if (arguments.ContainsKey(setting.Name)) continue;
            if (setting.Name != "id") root.Settings.RemoveAll(other => other.Name == setting.Name);
            root.Settings.Add(setting);
        }
        root.Children.AddRange(children.Where(child => child.Element.IsProperty || !file.HasSlot));
        return root;
    }

    /// <summary>The file that an element stands for: a part of that name, or the one that Use names.</summary>
    private SourceFile? UsedFile(in Placed placed, List<Setting> settings)
    {
        var (element, scope) = placed;
        if (element.Name != TemplateWords.Use)
            return library.Parts.TryGetValue(element.Name, out var part) && !part.Equals(scope.File.Path, StringComparison.OrdinalIgnoreCase)
                ? library.Source(part, errors) : null;

        var name = Find(settings, "file")?.Text ?? "";
        settings.RemoveAll(setting => setting.Name == "file");
        if (library.Source(name + ".xml", errors) is { } file) return file;
        Error(placed, name == "" ? "Use needs a file" : $"there is no file '{name}'" + library.SimilarTemplate(name));
        return SourceFile.Nothing;
    }

    /// <summary>An element's attributes with the names in braces filled in.</summary>
    private List<Setting> Fill(in Placed placed)
    {
        var settings = new List<Setting>(placed.Element.Attributes.Count);
        foreach (var attribute in placed.Element.Attributes)
            if (Fill(attribute, placed.Scope) is { } setting)
                settings.Add(setting);
        return settings;
    }

    /// <summary>Null when the value is an optional one that the user of the file left out.</summary>
    private Setting? Fill(in SourceAttribute attribute, Scope scope)
    {
        var (name, text, line) = attribute;
        if (!text.Contains('{')) return new Setting(name, text, line, scope);

        // A value passed on whole keeps the place it was written at, so that its #ids are those of the file that wrote it.
        var match = SourceFile.Parameter().Match(text);
        var isWhole = match.Length == text.Length;
        if (isWhole && scope.Arguments.TryGetValue(match.Groups["name"].Value, out var passed)) return passed with { Name = name };

        var isLeftOut = false;
        text = SourceFile.Parameter().Replace(text, found =>
        {
            if (scope.Arguments.TryGetValue(found.Groups["name"].Value, out var given)) return given.Text;
            if (!found.Groups["default"].Success) ReportMissing(found, scope, line);
            isLeftOut = isWhole && found.Groups["default"].Value == "";
            return found.Groups["default"].Value;
        });
        return isLeftOut ? null : new Setting(name, text, line, scope);
    }

    private void ReportMissing(Match parameter, Scope scope, int line)
    {
        if (scope.User is { } user) Error(user, $"{user.Element.Name} needs the attribute '{parameter.Groups["name"].Value}'");
        else errors.Add(scope.File.Path, line, $"'{parameter.Value}' is for files that others use; give it a default with {{name|default}}");
    }

    /// <summary>Default styles first, then the named ones, then what the element says itself.</summary>
    private List<Setting> WithStyles(Type type, List<Setting> own)
    {
        var theme = library.Theme;
        var merged = new List<Setting>();
        foreach (var attribute in theme.Defaults(type)) Override(merged, new Setting(attribute.Name, attribute.Text, attribute.Line, library.ThemeScope));
        if (Find(own, "style") is { } style)
            foreach (var name in style.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                if (theme.Named(type, name) is not { } attributes)
                {
                    Error(style, $"there is no style '{name}' for {type.Name}" + NearestName.Hint(name, theme.StyleNames(type), "the theme has"));
                    continue;
                }
                foreach (var attribute in attributes) Override(merged, new Setting(attribute.Name, attribute.Text, attribute.Line, library.ThemeScope));
            }
        foreach (var setting in own) Override(merged, setting);
        return merged;

        static void Override(List<Setting> settings, Setting setting)
        {
            if (setting.Name != "id") settings.RemoveAll(other => other.Name.Equals(setting.Name, StringComparison.OrdinalIgnoreCase));
            settings.Add(setting);
        }
    }
}

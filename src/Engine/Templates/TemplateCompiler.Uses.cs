using System.Text.RegularExpressions;

namespace Hubbub.Engine.Templates;

// Files that use other files, and styles: what an element truly says once both are filled in.
internal sealed partial class TemplateCompiler
{
    /// <summary>An element after the file it stands for was put in its place.</summary>
    private sealed record Source(string Name, SettingList Settings, List<Placed> Children)
    {
        /// <summary>What its object is called, unless it has a name: the element, or the file that Use names.</summary>
        public string Label { get; init; } = Name;
    }

    private Source Expand(in Placed placed)
    {
        var (element, scope) = placed;
        var settings = Fill(placed);
        var children = element.Children.ConvertAll(child => new Placed(child, scope));
        if (UsedFile(placed, settings) is not { } file)
            return new Source(element.Name, settings, children);
        _usedFiles.Add(file.Path);
        if (file.Root == null || scope.IsInside(file))
        {
            if (file.Root != null)
                Error(placed, $"{file.Path} uses itself");
            return new Source(TemplateWords.Object, new SettingList(0), []);
        }

        var arguments = new Dictionary<string, Setting>(StringComparer.OrdinalIgnoreCase);
        foreach (var parameter in file.Parameters)
            if (settings.Take(parameter) is { } argument)
                arguments[parameter] = argument;
        var filling = children.FindAll(static child => !child.Element.IsProperty);
        var inner = new Scope(file)
        {
            User = placed,
            Arguments = arguments,
            Slot = filling,
        };

        // What the use says besides goes to the root of the used file, over what that says itself.
        var root = Expand(new Placed(file.Root, inner));
        foreach (var setting in settings.Rest)
            root.Settings.Set(setting);
        root.Children.AddRange(children.FindAll(child => child.Element.IsProperty || !file.HasSlot));
        return root with { Label = element.Name == TemplateWords.Use ? Path.GetFileNameWithoutExtension(file.Path) : element.Name };
    }

    /// <summary>The file that an element stands for: a part of that name, or the one that Use names.</summary>
    private SourceFile? UsedFile(in Placed placed, SettingList settings)
    {
        var (element, scope) = placed;
        if (element.Name != TemplateWords.Use)
            return library.Parts.TryGetValue(element.Name, out var part) && !IsLayoutOf(element.Name, scope.File)
                ? library.Source(part, errors)
                : null;

        var name = settings.Take("file")?.Text ?? "";
        if (library.Source(name + ".xml", errors) is { } file)
            return file;
        Error(placed, name == "" ? "Use needs a file" : $"there is no file '{name}'" + library.SimilarTemplate(name));
        return SourceFile.Nothing;
    }

    /// <summary>A part may be named after its component. In that file and in variants (Name_Small) the name means the component.</summary>
    private bool IsLayoutOf(string name, SourceFile file)
    {
        var own = Path.GetFileNameWithoutExtension(file.Path);
        return library.Parts[name] == file.Path
            || own.StartsWith(name + "_", StringComparison.Ordinal)
                && library.Components.Find(own) == null
                && library.Components.Find(name) != null;
    }

    /// <summary>An element's attributes with the names in braces filled in.</summary>
    private SettingList Fill(in Placed placed)
    {
        var settings = new SettingList(placed.Element.Attributes.Count);
        foreach (var attribute in placed.Element.Attributes)
            if (Fill(attribute, placed.Scope) is { } setting)
                settings.Set(setting);
        return settings;
    }

    /// <summary>Null when the value is an optional one that the user of the file left out.</summary>
    private Setting? Fill(in SourceAttribute attribute, Scope scope)
    {
        var (name, text, line) = attribute;
        if (!text.Contains('{'))
            return new Setting(name, text, line, scope);

        // A value passed on whole keeps the place it was written at, so that its #ids are those of the file that wrote it.
        var match = SourceFile.Parameter().Match(text);
        var isWhole = match.Length == text.Length;
        if (isWhole && scope.Arguments.TryGetValue(match.Groups["name"].Value, out var passed))
            return passed with { Name = name };

        var isLeftOut = false;
        text = SourceFile
            .Parameter()
            .Replace(text, found =>
            {
                if (scope.Arguments.TryGetValue(found.Groups["name"].Value, out var given))
                    return given.Text;
                if (!found.Groups["default"].Success)
                    ReportMissing(found, scope, line);
                isLeftOut = isWhole && found.Groups["default"].Value == "";
                return found.Groups["default"].Value;
            });
        return isLeftOut ? null : new Setting(name, text, line, scope);
    }

    private void ReportMissing(Match parameter, Scope scope, int line)
    {
        if (scope.User is { } user)
            Error(user, $"{user.Element.Name} needs the attribute '{parameter.Groups["name"].Value}'");
        else
            errors.Add(scope.File.Path, line, $"'{parameter.Value}' is for files that others use; a default is written {{name|default}}");
    }

    /// <summary>Default styles first, then the named ones, then what the element says itself.</summary>
    private SettingList WithStyles(Type type, SettingList own)
    {
        var defaults = library.Theme.Defaults(type);
        var style = own.Take("style");
        if (defaults.Length == 0 && style == null)
            return own;

        var merged = new SettingList(defaults.Length + own.Rest.Count);
        foreach (var attribute in defaults)
            SetStyled(merged, attribute);
        if (style is { } named)
            foreach (var name in named.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                if (library.Theme.Named(type, name) is { } attributes)
                    foreach (var attribute in attributes)
                        SetStyled(merged, attribute);
                else
                {
                    var hint = NearestName.Hint(name, library.Theme.StyleNames(type), "the theme has");
                    Error(named, $"there is no style '{name}' for {type.Name}{hint}");
                }
        foreach (var setting in own.Rest)
            merged.Set(setting);
        return merged;
    }

    /// <summary>Tries every style on an element of its own.</summary>
    public void CheckStyles()
    {
        foreach (var style in library.Theme.Styles)
        {
            var element = new SourceElement(style.Name, style.Line);
            element.Attributes.AddRange(style.Attributes.Where(attribute => attribute.Name == "style"));
            AddObject(new Placed(element, library.ThemeScope), null);
        }
        foreach (var node in _nodes)
        foreach (var component in node.Components)
            AssignMembers(component);
    }

    private void SetStyled(SettingList settings, in SourceAttribute attribute) =>
        settings.Set(new Setting(attribute.Name, attribute.Text, attribute.Line, library.ThemeScope));
}

/*
 * Keeps the parsed files, the templates and the theme, and turns names into build plans. Source
 * reads and parses a file on first demand; Compile hands it to a new TemplateCompiler and adds the
 * theme's errors to the result. Check does the same for the content check, but tests the theme by
 * its styles and leaves out parts that make sense only inside other files. When content changes,
 * Forget empties the caches and refreshes the templates, so callers should ask here again and not
 * keep sources or the theme.
 */
using System.Reflection;
using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Templates;

/// <summary>Builds object trees from the text files under content. Each file is read and worked out once.</summary>
public sealed partial class TemplateLibrary
{
    private const string Extension = ".xml";

    private readonly ContentLibrary _content;
    private readonly Dictionary<string, SourceFile> _sources = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, Template> _templates = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// Errors already logged. Compiling again does not repeat them until Forget clears the set.
    /// </summary>
    private readonly HashSet<ContentError> _reported = [];
    /// <summary>
    /// Filled while the theme is read, which happens once, and copied into every compile from here.
    /// </summary>
    private ContentErrors _themeErrors = new();
    private Theme? _theme;
    private Scope? _themeScope;
    private Dictionary<string, string>? _parts;

    public TemplateLibrary(ContentLibrary content, IReadOnlyList<Assembly> componentAssemblies)
    {
        _content = content;
        Components = new ComponentCatalog(componentAssemblies);
        // The theme is passed as a function, so it is not read in this constructor and a theme
        // read after Forget is the one that counts.
        Values = new ValueReader(() => Theme);
        content.Checks.Add("", Extension, Check);
        content.Changed += Forget;
        // A text that names a template becomes that template; an unknown name throws with the
        // nearest match in the message.
        Values.Add(name => Find(name) ?? throw new FormatException($"there is no template '{name}'" + SimilarTemplate(name)));
    }

    /// <summary>Says how attribute texts become values; parts of the engine add what they can look up.</summary>
    public ValueReader Values { get; }

    public Theme Theme => _theme ??= new Theme(ThemeScope.File, _themeErrors);

    internal ComponentCatalog Components { get; }

    /// <summary>The files that other files use like an element: name to path.</summary>
    internal IReadOnlyDictionary<string, string> Parts => _parts ??= ListParts();

    /// <summary>Where the attributes of styles were written.</summary>
    internal Scope ThemeScope => _themeScope ??= new Scope(Source(Theme.Path, _themeErrors) ?? SourceFile.Nothing);

    /// <summary>The template at that path below the content folder, such as "Popups/Popup_Alert"; null when there is none.</summary>
    public Template? Find(string name)
    {
        // Asked each time, so a template whose file has gone is not found even if it is still
        // cached.
        if (!_content.Exists(name + Extension))
            return null;
        // The same name gives the same Template, whatever its case. Forget refreshes these
        // instances and does not replace them, so a held one stays usable.
        return _templates.TryGetValue(name, out var template) ? template : _templates[name] = new Template(name, this);
    }

    public bool HasScene(string name) => _content.Exists(ScenePath(name) + Extension);

    internal void BuildScene(string name) => Get(ScenePath(name)).BuildScene();

    internal void WorkOutScene(string name) => Get(ScenePath(name)).WorkOut();

    internal Template Get(string name) =>
        Find(name) ?? throw new ArgumentException($"There is no template '{name}'{SimilarTemplate(name)}.");

    /// <summary>
    /// Logs its errors, whereas the overload below leaves them to the caller's list.
    /// </summary>
    internal BuildPlan Compile(string name)
    {
        var errors = new ContentErrors();
        var plan = Compile(name, errors);
        Report(errors);
        return plan;
    }

    internal BuildPlan Compile(string name, ContentErrors errors)
    {
        AddThemeErrors(errors);
        return new TemplateCompiler(this, errors).Compile(Source(name + Extension, errors) ?? SourceFile.Nothing);
    }

    private void AddThemeErrors(ContentErrors errors)
    {
        // Forces the theme to be read; before that _themeErrors would still be empty.
        _ = Theme;
        foreach (var error in _themeErrors.All)
            errors.Add(error);
    }

    private void Check(string path, ContentErrors errors)
    {
        AddThemeErrors(errors);
        if (path.Equals(Theme.Path, StringComparison.OrdinalIgnoreCase))
            new TemplateCompiler(this, errors).CheckStyles();
        else if (!NeedsUser(path))
            Compile(path[..^Extension.Length], errors);
    }

    /// <summary>Parts are checked where others use them: there they find their owners and the values they ask for.</summary>
    private bool NeedsUser(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        // Only the path listed under its name counts as a part. Any other file is compiled by
        // itself.
        if (Parts.GetValueOrDefault(name) != path)
            return false;
        // Just a yes or no is wanted here, so faults found on the way go into a list that is
        // dropped.
        var ignored = new ContentErrors();
        return Source(path, ignored)!.NeedsUser
            || _content.List("", Extension).Any(other => other != path && Source(other, ignored)!.ElementNames.Contains(name));
    }

    internal SourceFile? Source(string path, ContentErrors errors)
    {
        if (!_sources.TryGetValue(path, out var file))
        {
            // A missing file is not remembered, so it is found once it exists.
            if (_content.Find(path) is not { } found)
                return null;
            _sources[path] = file = SourceFile.Parse(found.Path, found.ReadText());
        }
        // The fault is added on every call, cached or not, because each caller brings its own
        // error list.
        if (file.Fault is { } fault)
            errors.Add(fault);
        return file;
    }

    /// <summary>
    /// Gives the tag as written, without compiling: styles and names in braces are not worked out.
    /// </summary>
    internal string? RootTagOf(string name) =>
        Source(name + Extension, new ContentErrors())?.Root?.Attributes.Find(static attribute => attribute.Name == "tag").Text;

    internal string SimilarTemplate(string name)
    {
        var near = NearestName.Find(name, _content.List("", Extension).Select(path => path[..^Extension.Length]));
        return near == null ? "" : $"; did you mean '{near}'?";
    }

    private static string ScenePath(string name) => "Scenes/" + name;

    private Dictionary<string, string> ListParts()
    {
        var parts = new Dictionary<string, string>();
        // Of two parts with the same file name the first one listed wins. Unlike the other caches,
        // this one minds upper and lower case.
        foreach (var path in _content.List("Parts", Extension))
            parts.TryAdd(Path.GetFileNameWithoutExtension(path), path);
        return parts;
    }
}

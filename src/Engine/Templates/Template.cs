namespace Hubbub.Engine.Templates;

/// <summary>A file that objects are made from: a popup, a list cell, a unit, an effect.</summary>
public sealed class Template
{
    private readonly TemplateLibrary _library;
    private BuildPlan? _plan;
    private bool _isOutdated;

    internal Template(string name, TemplateLibrary library) => (Name, _library) = (name, library);

    /// <summary>The path below the content folder, without the ending.</summary>
    public string Name { get; }

    /// <summary>Makes an object from the template of that name; see <see cref="Create(Transform?, bool?)"/>.</summary>
    /// <exception cref="ArgumentException">There is no such template. Ask <see cref="TemplateLibrary.Find"/> when that may be.</exception>
    public static GameObject Create(string name, Transform? parent = null, bool? active = null) =>
        Host.Current.Templates.Get(name).Create(parent, active);

    /// <summary>Makes an object from a template and returns its component of that type.</summary>
    public static T Create<T>(string name, Transform? parent = null, bool? active = null)
        where T : class => Host.Current.Templates.Get(name).Create<T>(parent, active);

    /// <summary>
    /// Makes an object below <paramref name="parent"/> or at the root of the active scene. Its creation hooks have run when this
    /// returns, with everything in place; its start hooks come with the next frame.
    /// </summary>
    /// <param name="active">Overrides what the file says.</param>
    public GameObject Create(Transform? parent = null, bool? active = null)
    {
        var plan = Plan;
        var roots = plan.Build(parent);
        if (roots.Length == 0)
            return new GameObject(Name); // a broken file: reported, and nobody falls over it
        foreach (var (root, isActive) in roots.Zip(plan.ActiveRoots))
            root.SetActive(active ?? isActive);
        _library.OnCreated(roots[0], this);
        return roots[0];
    }

    public T Create<T>(Transform? parent = null, bool? active = null)
        where T : class =>
        Create(parent, active).GetComponentInChildren<T>(includeInactive: true)
        ?? throw new InvalidOperationException($"The template '{Name}' has no {typeof(T).Name}.");

    internal void BuildScene()
    {
        var plan = Plan;
        GameObject.ActivateTogether([.. plan.Build(null).Zip(plan.ActiveRoots).Where(root => root.Second).Select(root => root.First)]);
    }

    /// <summary>What the file's first element is tagged with, without working the file out.</summary>
    internal string? RootTag => _library.RootTagOf(Name);

    internal void WorkOut() => _ = Plan;

    /// <summary>
    /// Gets the files and the code behind them ready in spare time, and then the templates that they name. Last, the objects are made
    /// once for nothing: much of .NET is only set up when code runs for the first time.
    /// </summary>
    internal void Preload() =>
        Host.Current.Chores.AddForSpareTime(() =>
        {
            if (_plan != null && !_isOutdated)
                return;
            HeadStart.Prepare(Plan.ComponentTypes);
            foreach (var named in Plan.Named)
                named.Preload();
            Host.Current.Renderer.Rehearsal.Add(this);
        });

    /// <summary>No hook runs before the objects are switched on.</summary>
    internal GameObject[] CreateAsleep() => Plan.Build(null);

    /// <summary>True when objects were made from it and one of these files had a part in them.</summary>
    internal bool Uses(IReadOnlySet<string> files) => _plan?.Files.Any(files.Contains) == true;

    /// <summary>Works the files out afresh for the next object, unless they are gone.</summary>
    internal void Refresh() => _isOutdated = true;

    private BuildPlan Plan
    {
        get
        {
            if (_plan != null && (!_isOutdated || _library.Find(Name) == null))
                return _plan;
            _isOutdated = false;
            return _plan = _library.Compile(Name);
        }
    }
}

namespace Hubbub.Engine.Templates;

/// <summary>An element to build, with the file use it belongs to.</summary>
internal readonly record struct Placed(SourceElement Element, Scope Scope);

/// <summary>
/// One use of a file. Each use has ids of its own, and knows what its user filled in: values for the names in braces, and the
/// elements for its slot.
/// </summary>
internal sealed class Scope(SourceFile file)
{
    private static readonly Dictionary<string, Setting> None = [];

    public SourceFile File => file;

    /// <summary>Where the file was used; null for the file that is being built.</summary>
    public Placed? User { get; init; }

    public IReadOnlyDictionary<string, Setting> Arguments { get; init; } = None;
    public IReadOnlyList<Placed> Slot { get; init; } = [];
    public Dictionary<string, Identified> Ids { get; } = [];

    public bool IsInside(SourceFile other) => file == other || User is { } user && user.Scope.IsInside(other);
}

/// <summary>What an id stands for: an object, or one further component of it.</summary>
internal sealed class Identified(Setting id, ObjectNode node, ComponentNode? component)
{
    public Setting Id => id;
    public ObjectNode Node => node;
    public ComponentNode? Component => component;

    /// <summary>Another one with this id. Each can be kept by an owner of its own, but nobody can refer to them.</summary>
    public Identified? Twin { get; set; }

    /// <summary>Somebody refers to it or keeps it in a field.</summary>
    public bool IsUsed { get; set; }
}

/// <summary>An object while its template is worked out.</summary>
internal sealed class ObjectNode(int part, ObjectNode? parent, bool isRectangle)
{
    public int Part => part;
    public ObjectNode? Parent => parent;
    public bool IsRectangle => isRectangle;
    public required string Name { get; init; }
    public required Transform Placement { get; init; }
    public required int Layer { get; init; }
    public required bool Active { get; init; }
    public string Tag { get; init; } = "";
    public List<ComponentNode> Components { get; } = new(1);
    public List<PlannedValue>? KeyedTexts { get; set; }
    public TallNode? Tall { get; set; }
}

/// <summary>What an object is like on a portrait screen.</summary>
/// <param name="Component">The one that the settings are for; none on a bare object.</param>
internal sealed record TallNode(Transform Placement, bool Active, ComponentNode? Component, IReadOnlyList<Setting> Settings)
{
    public List<PlannedValue> Changes { get; } = [];
}

/// <summary>A component while its template is worked out.</summary>
internal sealed class ComponentNode(
    int part,
    ObjectNode node,
    Placed source,
    Type type,
    IReadOnlyList<Setting> settings,
    IReadOnlyList<Placed> properties
)
{
    public int Part => part;
    public ObjectNode Node => node;
    public Placed Source => source;
    public Type Type => type;
    public TypeSchema Schema { get; } = TypeSchema.Of(type);
    public IReadOnlyList<Setting> Settings => settings;
    public IReadOnlyList<Placed> Properties => properties;
    public bool Enabled { get; init; } = true;
}

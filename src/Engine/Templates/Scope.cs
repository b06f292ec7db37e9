namespace Hubbub.Engine.Templates;

/// <summary>An attribute with the place it was written at; that place decides what its #ids mean.</summary>
internal readonly record struct Setting(string Name, string Text, int Line, Scope Scope);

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

    /// <summary>Somebody refers to it or keeps it in a field.</summary>
    public bool IsUsed { get; set; }
}

/// <summary>An object while its template is worked out.</summary>
internal sealed class ObjectNode(int part, ObjectNode? parent, string element, bool isRectangle, int layer)
{
    public int Part => part;
    public ObjectNode? Parent => parent;
    public string Element => element;
    public bool IsRectangle => isRectangle;
    public int Layer => layer;
    public List<ComponentNode> Components { get; } = [];
    public List<PlannedValue> KeyedTexts { get; } = [];
}

/// <summary>A component while its template is worked out.</summary>
internal sealed class ComponentNode(int part, ObjectNode node, Type type, List<Setting> settings, List<Placed> properties)
{
    public int Part => part;
    public ObjectNode Node => node;
    public Type Type => type;
    public TypeSchema Schema { get; } = TypeSchema.Of(type);
    public List<Setting> Settings => settings;
    public List<Placed> Properties => properties;
    public bool Enabled { get; set; } = true;
}

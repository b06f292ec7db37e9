using System.Collections.Concurrent;
using System.Reflection;

namespace Hubbub.Game.Data;

/// <summary>The properties of a kind of row, by the elements and attributes that fill them.</summary>
internal sealed class RowSchema
{
    private static readonly ConcurrentDictionary<Type, RowSchema> Known = new();

    private readonly Dictionary<string, RowProperty> _byPath = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<RowProperty> _texts = [];

    private RowSchema(Type type)
    {
        for (var declaring = type; declaring != null && declaring != typeof(object); declaring = declaring.BaseType)
            foreach (var property in declaring.GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly))
                if (FieldOf(property) is { } field)
                    Add(new RowProperty(property, field));
    }

    /// <summary>Texts may stand in the string table without any element in the row.</summary>
    public IReadOnlyList<RowProperty> Texts => _texts;

    public static RowSchema Of(Type type) => Known.GetOrAdd(type, static t => new RowSchema(t));

    public RowProperty? Find(string path) => _byPath.GetValueOrDefault(path);

    /// <summary>Whether the element only groups others.</summary>
    public bool IsGroup(string name) => _byPath.Keys.Any(path => path.StartsWith(name + "/", StringComparison.OrdinalIgnoreCase));

    private void Add(RowProperty property)
    {
        foreach (var path in property.Paths)
            _byPath.TryAdd(path, property);
        if (property.IsLocalized)
            _texts.Add(property);
    }

    /// <summary>Where an auto-property keeps its value; none for a computed one.</summary>
    private static FieldInfo? FieldOf(PropertyInfo property) =>
        property.DeclaringType!.GetField($"<{property.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic);
}

/// <summary>One property of a row.</summary>
internal sealed class RowProperty
{
    private readonly PropertyInfo _property;
    private readonly FieldInfo _field;

    // A row has no setters to call. Fields are also much quicker to begin with: .NET compiles a piece of code for each setter that
    // reflection calls twice, which would cost the start more than reading all tables.
    public RowProperty(PropertyInfo property, FieldInfo field)
    {
        (_property, _field) = (property, field);
        Name = char.ToUpperInvariant(property.Name[0]) + property.Name[1..];
        Type = Nullable.GetUnderlyingType(property.PropertyType) ?? property.PropertyType;
        IsLocalized = property.IsDefined(typeof(LocalizedAttribute));
        var path = property.GetCustomAttribute<ElementAttribute>()?.Path ?? property.Name;

        if (Type.IsGenericType && Type.GetGenericTypeDefinition() == typeof(IReadOnlyList<>))
            EntryType = Type.GetGenericArguments()[0];
        Paths =
            Type.IsAssignableTo(typeof(IConditionValue)) ? [path, path + "List", path + "Repeat"]
            : Type == typeof(Vector3) ? [path, path + "X", path + "Y", path + "Z"]
            : [path];
    }

    /// <summary>As the string table writes it.</summary>
    public string Name { get; }

    public Type Type { get; }

    /// <summary>What a list holds; none for any other property.</summary>
    public Type? EntryType { get; }

    public bool IsLocalized { get; }

    /// <summary>Everything in a row that says something about it; the first is its own name.</summary>
    public string[] Paths { get; }

    /// <summary>The table whose rows it names, if it does.</summary>
    public string? Table => _property.GetCustomAttribute<RefersToAttribute>()?.Table;

    /// <summary>Which number of a vector the element holds: 0 for "OffsetX"; -1 when it holds the whole.</summary>
    public int Axis(string element) => Array.FindIndex(Paths, path => path.Equals(element, StringComparison.OrdinalIgnoreCase)) - 1;

    public object? Get(object row) => _field.GetValue(row);

    public void Set(object row, object? value) => _field.SetValue(row, value);
}

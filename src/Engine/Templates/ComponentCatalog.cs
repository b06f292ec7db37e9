using System.Collections.Concurrent;
using System.Reflection;

namespace Hubbub.Engine.Templates;

/// <summary>
/// The types that files may name: components, and the data that has a file of its own. A game's own type covers an engine type of the same name.
/// </summary>
internal sealed class ComponentCatalog
{
    private static readonly ConcurrentDictionary<Assembly, Type[]> Found = new();

    private readonly Dictionary<string, Type> _components = [], _data = [];

    public ComponentCatalog(IEnumerable<Assembly> assemblies)
    {
        foreach (var assembly in assemblies.Append(typeof(Component).Assembly))
            foreach (var type in Found.GetOrAdd(assembly, Scan))
                (type.IsSubclassOf(typeof(Component)) ? _components : _data).TryAdd(type.Name, type);
    }

    /// <summary>The names of all components.</summary>
    public IEnumerable<string> Names => _components.Keys;

    public Type? Find(string name) => _components.GetValueOrDefault(name);

    /// <summary>A type marked with <see cref="TemplateDataAttribute"/>.</summary>
    public Type? FindData(string name) => _data.GetValueOrDefault(name);

    private static Type[] Scan(Assembly assembly) =>
    [
        .. assembly.GetTypes().Where(type => !type.IsAbstract && !type.ContainsGenericParameters && type.GetConstructor([]) != null
            && (type.IsSubclassOf(typeof(Component)) && !type.IsAssignableTo(typeof(Transform)) || type.IsDefined(typeof(TemplateDataAttribute), inherit: true))),
    ];
}

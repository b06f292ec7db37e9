/*
 * Maps bare class names to component types, scanning each assembly by reflection. The first type
 * to claim a name keeps it, so the engine's assembly comes last and the order of the given ones
 * matters.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Hubbub.Engine.Templates;

/// <summary>The component types that templates may name. A game's own type covers an engine type of the same name.</summary>
internal sealed class ComponentCatalog
{
    /// <summary>
    /// Shared by all catalogs, so a later one reuses the scans.
    /// </summary>
    private static readonly ConcurrentDictionary<Assembly, Type[]> Found = new();

    private readonly Dictionary<string, Type> _types = [];

    public ComponentCatalog(IEnumerable<Assembly> assemblies)
    {
        foreach (var assembly in assemblies.Append(typeof(Component).Assembly))
        foreach (var type in Found.GetOrAdd(assembly, Scan))
            _types.TryAdd(type.Name, type);
    }

    public IEnumerable<string> Names => _types.Keys;

    public Type? Find(string name) => _types.GetValueOrDefault(name);

    /// <summary>
    /// BuildPlan creates components without arguments, hence the public parameterless constructor.
    /// Transforms are left out because each object is made with its own.
    /// </summary>
    private static Type[] Scan(Assembly assembly) =>
        [
            .. assembly
                .GetTypes()
                .Where(type =>
                    type.IsSubclassOf(typeof(Component))
                    && !type.IsSubclassOf(typeof(Transform))
                    && type != typeof(Transform)
                    && !type.IsAbstract
                    && !type.ContainsGenericParameters
                    && type.GetConstructor([]) != null
                ),
        ];
}

using System.Reflection;
using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Templates;

/// <summary>Builds object trees from the text files under content.</summary>
public sealed class TemplateLibrary(ContentLibrary content, IReadOnlyList<Assembly> componentAssemblies)
{
    internal IReadOnlyList<Assembly> ComponentAssemblies => componentAssemblies;

    public bool HasScene(string name) => content.Exists($"Scenes/{name}.xml");

    internal void BuildScene(string name) { }
}

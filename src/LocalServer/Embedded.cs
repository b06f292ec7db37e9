using System.Reflection;
using System.Xml.Linq;

namespace Hubbub.LocalServer;

/// <summary>The files that come inside the program, so a server has them wherever it runs. Its project lists them.</summary>
internal static class Embedded
{
    private static readonly Assembly Server = typeof(Embedded).Assembly;

    public static IEnumerable<string> Names => Server.GetManifestResourceNames();

    public static bool Has(string name) => Server.GetManifestResourceInfo(name) != null;

    /// <summary>None if there is no such file.</summary>
    public static Stream? Find(string name) => Server.GetManifestResourceStream(name);

    /// <exception cref="FileNotFoundException">There is no such file.</exception>
    public static Stream Open(string name) =>
        Find(name)
        ?? throw new FileNotFoundException($"The server was built without '{name}'. LocalServer.csproj lists what it takes along.");

    /// <inheritdoc cref="Open"/>
    public static string ReadText(string name)
    {
        using var reader = new StreamReader(Open(name));
        return reader.ReadToEnd();
    }

    /// <inheritdoc cref="Open"/>
    public static XElement ReadXml(string name)
    {
        using var file = Open(name);
        return XElement.Load(file);
    }
}

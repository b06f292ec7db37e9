using System.Xml.Linq;

namespace Hubbub.LocalServer.Goods;

/// <summary>The tables that the client reads, too. They come inside the program, so a server has them wherever it runs.</summary>
internal static class Table
{
    public static XElement Read(string name)
    {
        using var stream = typeof(Table).Assembly.GetManifestResourceStream($"Tables/{name}.xml")!;
        return XDocument.Load(stream).Root!;
    }
}

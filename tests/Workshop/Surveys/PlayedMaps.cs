using System.Xml.Linq;
using Hubbub.Testing;

namespace Hubbub.Workshop;

/// <summary>
/// The maps of models from the table, so that a new one is tested with the others. The same map in another light counts once.
/// </summary>
public static class PlayedMaps
{
    public static string[] All { get; } =
    [
        .. XDocument
            .Load(Path.Combine(TestContent.Shipped, "Tables/Maps.xml"))
            .Root!.Elements()
            .Select(static row => row.Element("FileName")!.Value.Split('-')[0])
            .Distinct()
            .Where(static name => File.Exists(Path.Combine(TestContent.Shipped, $"Maps/{name}.walk"))),
    ];

    /// <summary>The players' maps that come with the server.</summary>
    public static string[] Built { get; } = ["sample1", "sample2", "sample3"];
}

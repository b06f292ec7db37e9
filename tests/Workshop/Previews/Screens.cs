using Hubbub.Engine.Assets;
using Hubbub.Testing;

namespace Hubbub.Workshop;

/// <summary>The names of all that can be previewed.</summary>
public static class Screens
{
    private const string Extension = ".xml";

    public static IReadOnlyList<string> Folders { get; } =
    [Path.GetFullPath("../tests/Workshop/content", TestContent.Shipped), TestContent.Shipped];

    public static IReadOnlyList<string> Scenes { get; } = [.. List("Scenes/").Select(NameOf)];

    /// <summary>The path of every popup's layout by its name, in whatever folder it lies.</summary>
    public static IReadOnlyDictionary<string, string> Popups { get; } =
        List("")
            .Where(static path => NameOf(path).StartsWith("Popup_", StringComparison.OrdinalIgnoreCase))
            .Where(static path => ClassOf(NameOf(path)) is not { } type || IsPopup(type))
            .Where(static path => !path.StartsWith("Parts/", StringComparison.Ordinal))
            .OrderByDescending(static path => path.Length)
            .DistinctBy(NameOf) // a popup of the system layer may have a second layout among the ordinary ones
            .ToDictionary(NameOf, static path => path[..^Extension.Length]);

    /// <summary>The game's class of that name; none for the workshop's own layouts.</summary>
    public static Type? ClassOf(string name) => Array.Find(typeof(GameSetup).Assembly.GetTypes(), type => type.Name == name);

    private static bool IsPopup(Type type) => type.IsAssignableTo(typeof(UIPopup)) || type.IsAssignableTo(typeof(UIPopup_Base));

    private static IEnumerable<string> List(string folder) => new ContentLibrary(Folders).List(folder, Extension);

    private static string NameOf(string path) => Path.GetFileNameWithoutExtension(path);
}

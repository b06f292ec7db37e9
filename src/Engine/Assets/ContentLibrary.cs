namespace Hubbub.Engine.Assets;

/// <summary>
/// Finds files of the game's content by a relative path, whatever its case. An earlier root covers a later one. A name never leads
/// out of its root, whoever made it up.
/// </summary>
public sealed class ContentLibrary
{
    private readonly List<Root> _roots = [];

    public ContentLibrary(IEnumerable<string> folders)
    {
        foreach (var folder in folders) _roots.Add(new Root(folder));
        Checks = new ContentChecks(this);
    }

    /// <summary>What proves that all files can be read.</summary>
    public ContentChecks Checks { get; }

    /// <summary>
    /// Every folder named "content" beside the program or above it, as far as the source tree reaches; the nearest one first.
    /// </summary>
    public static IReadOnlyList<string> FoldersAbove(string folder)
    {
        var found = new List<string>();
        for (var at = new DirectoryInfo(folder); at != null; at = at.Parent)
        {
            if (Path.Combine(at.FullName, "content") is var content && Directory.Exists(content)) found.Add(content);
            if (Path.Exists(Path.Combine(at.FullName, ".git"))) break;
        }
        return found;
    }

    public bool Exists(string path) => FullPath(path) != null;

    /// <summary>The file behind a content path such as "Scenes/Lobby.xml", or null.</summary>
    public string? FullPath(string path)
    {
        path = Normalise(path);
        foreach (var root in _roots)
            if (root.Files.TryGetValue(path, out var file))
                return file;
        return null;
    }

    public byte[]? ReadBytes(string path) => FullPath(path) is { } file ? File.ReadAllBytes(file) : null;
    public string? ReadText(string path) => FullPath(path) is { } file ? File.ReadAllText(file) : null;

    /// <summary>Content paths below a folder with that ending, in alphabetical order.</summary>
    public IReadOnlyList<string> List(string folder, string extension = "")
    {
        folder = Normalise(folder).TrimEnd('/') + "/";
        var found = new SortedSet<string>(StringComparer.OrdinalIgnoreCase);
        foreach (var root in _roots)
            foreach (var path in root.Files.Keys)
                if ((folder == "/" || path.StartsWith(folder, StringComparison.OrdinalIgnoreCase))
                    && path.EndsWith(extension, StringComparison.OrdinalIgnoreCase))
                    found.Add(path);
        return [.. found];
    }

    /// <summary>Looks at the folders again: files came, went or were renamed.</summary>
    public void Rescan()
    {
        foreach (var root in _roots) root.Scan();
    }

    private static string Normalise(string path) => path.Replace('\\', '/').TrimStart('/');

    // Lookups go through the list of files that are really there, so ".." and links out of the folder find nothing.
    private sealed class Root
    {
        private readonly string _folder;

        public Root(string folder)
        {
            _folder = Path.GetFullPath(folder);
            Scan();
        }

        public Dictionary<string, string> Files { get; private set; } = [];

        public void Scan()
        {
            var files = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
            var options = new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };
            if (Directory.Exists(_folder))
                foreach (var file in Directory.EnumerateFiles(_folder, "*", options))
                    files[Normalise(Path.GetRelativePath(_folder, file))] = file;
            Files = files;
        }
    }
}

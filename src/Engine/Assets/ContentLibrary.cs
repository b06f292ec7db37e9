namespace Hubbub.Engine.Assets;

/// <summary>
/// Finds files of the game's content by a relative path, whatever its case. An earlier source covers a later one. No name leads out of its
/// source, as names may come from strangers.
/// </summary>
public sealed class ContentLibrary
{
    private readonly List<ContentFolder> _folders;
    private readonly List<IContentSource> _sources;

    public ContentLibrary(IEnumerable<string> folders)
    {
        _folders = [.. folders.Select(folder => new ContentFolder(folder))];
        _sources = [.. _folders];
        Checks = new ContentChecks(this);
    }

    /// <summary>The folders that are there, without the archives.</summary>
    public IEnumerable<string> Folders => _folders.Select(folder => folder.FullPath).Where(Directory.Exists);

    /// <summary>Files came, went or changed: what was made of them may be out of date.</summary>
    public event Action? Changed;

    /// <summary>What proves that all files can be read.</summary>
    public ContentChecks Checks { get; }

    /// <summary>
    /// The folder named "content" beside a published program. A program that was only built has none, and takes every one above it, as
    /// far as the source tree reaches; the nearest one first.
    /// </summary>
    public static IReadOnlyList<string> FoldersAbove(string folder)
    {
        if (Path.Combine(folder, "content") is var own && Directory.Exists(own))
            return [own];
        var found = new List<string>();
        for (var at = new DirectoryInfo(folder); at != null; at = at.Parent)
        {
            if (Path.Combine(at.FullName, "content") is var content && Directory.Exists(content))
                found.Add(content);
            if (Path.Exists(Path.Combine(at.FullName, ".git")))
                break;
        }
        return found;
    }

    /// <summary>Adds an archive. It covers the folders, and the archives that are added after it.</summary>
    public void Mount(ContentArchive archive)
    {
        _sources.Insert(_sources.Count - _folders.Count, archive);
        Changed?.Invoke();
    }

    public void Unmount(ContentArchive archive)
    {
        if (_sources.Remove(archive))
            Changed?.Invoke();
    }

    public bool Exists(string path) => Find(path) != null;

    /// <summary>The file at a content path such as "Scenes/Lobby.xml", or null.</summary>
    public ContentFile? Find(string path)
    {
        path = Normalise(path);
        foreach (var source in _sources)
            if (source.Find(path) is { } written)
                return new ContentFile(written, source);
        return null;
    }

    public byte[]? ReadBytes(string path) => Find(path)?.ReadBytes();

    public string? ReadText(string path) => Find(path)?.ReadText();

    /// <summary>Content paths below a folder with that ending, in alphabetical order.</summary>
    public IReadOnlyList<string> List(string folder, string extension = "")
    {
        folder = Normalise(folder).TrimEnd('/') + "/";
        var found = new SortedSet<string>(StringComparer.OrdinalIgnoreCase);
        foreach (var source in _sources)
        foreach (var path in source.Files)
            if (
                (folder == "/" || path.StartsWith(folder, StringComparison.OrdinalIgnoreCase))
                && path.EndsWith(extension, StringComparison.OrdinalIgnoreCase)
            )
                found.Add(path);
        return [.. found];
    }

    /// <summary>Looks at the folders again: files came, went or were renamed.</summary>
    public void Rescan()
    {
        foreach (var folder in _folders)
            folder.Scan();
        Changed?.Invoke();
    }

    private static string Normalise(string path) => path.Replace('\\', '/').TrimStart('/');
}

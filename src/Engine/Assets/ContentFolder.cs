namespace Hubbub.Engine.Assets;

/// <summary>
/// A folder with content. Only files that were there at the last scan are found, so ".." and links out of the folder lead nowhere.
/// </summary>
internal sealed class ContentFolder : IContentSource
{
    private HashSet<string> _files = [];

    public ContentFolder(string folder)
    {
        FullPath = Path.GetFullPath(folder);
        Scan();
    }

    public string FullPath { get; }

    public IReadOnlyCollection<string> Files => _files;

    public string? Find(string path) => _files.TryGetValue(path, out var written) ? written : null;

    public Stream Open(string path) => File.OpenRead(Path.Combine(FullPath, path));

    public void Scan()
    {
        var files = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        var options = new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };
        if (Directory.Exists(FullPath))
            foreach (var file in Directory.EnumerateFiles(FullPath, "*", options))
                files.Add(file[FullPath.Length..].Replace('\\', '/').TrimStart('/'));
        _files = files;
    }
}

using System.IO.Compression;

namespace Hubbub.Engine.Assets;

/// <summary>
/// A zip file with content. Its files are read where they are and never unpacked to the disk, so their names cannot lead anywhere.
/// </summary>
public sealed class ContentArchive : IContentSource, IDisposable
{
    /// <summary>Small archives can unfold into files that fill the memory.</summary>
    private const long LargestFile = 64 << 20;

    private readonly ZipArchive _zip;
    private readonly Dictionary<string, ZipArchiveEntry> _entries = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, string> _pathsByName = new(StringComparer.OrdinalIgnoreCase);

    /// <exception cref="InvalidDataException">The file is no zip archive.</exception>
    public ContentArchive(string file)
    {
        // The file may be replaced by a newer one while it is open.
        _zip = new ZipArchive(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete));
        foreach (var entry in _zip.Entries)
        {
            var path = PathOf(entry);
            if (entry.Name != "" && entry.Length <= LargestFile && _entries.TryAdd(path, entry))
                _pathsByName.TryAdd(Path.GetFileName(path), path);
        }
    }

    public IReadOnlyCollection<string> Files => _entries.Keys;

    public string? Find(string path) => _entries.TryGetValue(path, out var entry) ? PathOf(entry) : null;

    /// <summary>The path of the first file of that name, in whatever folder.</summary>
    public string? FindByName(string fileName) => _pathsByName.GetValueOrDefault(fileName);

    public Stream Open(string path)
    {
        // An archive can only be read by one at a time.
        lock (_zip)
        {
            var entry = _entries[path];
            var bytes = new byte[entry.Length];
            using (var packed = entry.Open())
                packed.ReadExactly(bytes);
            return new MemoryStream(bytes);
        }
    }

    public void Dispose()
    {
        lock (_zip)
            _zip.Dispose();
    }

    private static string PathOf(ZipArchiveEntry entry) => entry.FullName.Replace('\\', '/').TrimStart('/');
}

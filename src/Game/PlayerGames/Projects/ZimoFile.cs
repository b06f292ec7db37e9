using System.IO.Compression;
using System.Text;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// The files of player-made games, scrambled or plain. Their names come from strangers: a path is put together with <see cref="Locate"/>,
/// which never leads out of the project.
/// </summary>
public static class ZimoFile
{
    private static readonly HostLocal<ZipArchive?> _zipRoot = new();
    private static readonly HostLocal<Dictionary<string, ZipArchiveEntry>> _zipEntries = new(() => []);

    /// <summary>The names of the files in the zip root.</summary>
    public static IEnumerable<string> ZipNames => _zipEntries.Value.Keys;

    /// <summary>What the files of the zip root say they hold together, in bytes. No more than that is ever read of them.</summary>
    public static double ZipLength => _zipEntries.Value.Values.Sum(entry => (double)entry.Length);

    public static long LargestZipped => _zipEntries.Value.Values.Select(entry => entry.Length).DefaultIfEmpty().Max();

    /// <summary>
    /// A file or folder below that folder; null for a name that leads elsewhere, by dots, as a rooted path or through a link.
    /// </summary>
    public static string? Locate(string folder, string name)
    {
        if (name.Contains('\0'))
            return null;
        var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        var path = Path.TrimEndingDirectorySeparator(Path.GetFullPath(Path.Combine(root, name.Replace('\\', '/'))));
        if (!path.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal))
            return null;
        for (var part = path; part.Length > root.Length; part = Path.GetDirectoryName(part)!)
            if (new FileInfo(part).LinkTarget != null)
                return null;
        return path;
    }

    public static byte[] ReadAllBytes(string path) => Unscramble(path, onlyEncrypt: false);

    /// <param name="onlyEncrypt">A plain file reads as an empty text.</param>
    public static string ReadAllText(string path, bool onlyEncrypt) => Encoding.UTF8.GetString(Unscramble(path, onlyEncrypt));

    /// <summary>Writes the bytes as they are, and the folders on the way.</summary>
    public static void WriteAllBytes(string path, byte[] bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
    }

    public static void DeleteDirectory(string path, bool recursive) => Directory.Delete(path, recursive);

    /// <summary>The files that lie in the folder itself and end like that; none when there is no such folder.</summary>
    public static string[] GetFiles(string path, string endsWith) =>
        Directory.Exists(path) ? [.. Directory.EnumerateFiles(path).Where(file => file.EndsWith(endsWith, StringComparison.Ordinal))] : [];

    /// <summary>Takes an archive in place of the one before, which is closed; none closes it only.</summary>
    public static void SetZipRoot(ZipArchive? zip)
    {
        _zipRoot.Value?.Dispose();
        _zipRoot.Value = zip;
        _zipEntries.Value.Clear();
        foreach (var entry in zip?.Entries ?? [])
            _zipEntries.Value.Add(entry.FullName.Replace('\\', '/'), entry);
    }

    /// <summary>A file of the zip root as it lies there.</summary>
    /// <exception cref="InvalidDataException">It is larger than any honest file.</exception>
    public static byte[] ReadZipped(string name)
    {
        var entry = _zipEntries.Value[name];
        if (entry.Length is < 0 or > Zlib.MaxLength)
            throw new InvalidDataException($"{name} is too large.");
        var bytes = new byte[entry.Length];
        using var packed = entry.Open();
        packed.ReadExactly(bytes);
        return bytes;
    }

    private static byte[] Unscramble(string path, bool onlyEncrypt)
    {
        using var file = File.OpenRead(path.Replace('\\', '/'));
        return ProjectScrambler.Unscramble(file, Config.projectKey, onlyEncrypt);
    }
}

using System.IO.Compression;

namespace Hubbub.Game.PlayerGames;

/// <summary>Keeps the game that the player is in. Each start of one downloads it anew, so the last one goes.</summary>
public static class ProjectShelf
{
    /// <summary>Of a whole game.</summary>
    public const int MaxBytes = 256 << 20;

    private const int MaxFiles = 5000;

    // Each name can ask for a chain of folders of its own
    private const int LongestName = 200;
    private const int MaxFolders = 1000;

    /// <summary>Unpacks a game in place of the last one. Returns its folder.</summary>
    /// <exception cref="IOException">There is no place for it.</exception>
    /// <exception cref="InvalidDataException">It is no honest archive.</exception>
    public static string Put(byte[] archive)
    {
        // A folder of its own: players choose where their data lies, and may have other games there
        var folder = Path.Combine(Host.Current.Options.DataFolder ?? throw new IOException("Nothing can be kept here."), "Games", "Last");
        try
        {
            var files = List(archive, folder);
            if (Directory.Exists(folder))
                ZimoFile.DeleteDirectory(folder, recursive: true);
            foreach (var (name, path) in files)
                ZimoFile.WriteAllBytes(path, ZimoFile.ReadZipped(name));
            return folder;
        }
        finally
        {
            ZimoFile.SetZipRoot(null);
        }
    }

    /// <summary>Opens the archive as the zip root and checks all of it before anything on the disk changes.</summary>
    private static List<(string Name, string Path)> List(byte[] archive, string folder)
    {
        try
        {
            ZimoFile.SetZipRoot(new ZipArchive(new MemoryStream(archive)));
        }
        catch (ArgumentException)
        {
            throw new InvalidDataException("The game has two files of one name.");
        }
        if (ZimoFile.ZipNames.Count() > MaxFiles || ZimoFile.ZipLength > MaxBytes || ZimoFile.LargestZipped > Zlib.MaxLength)
            throw new InvalidDataException("The game is too large.");
        if (ZimoFile.ZipNames.Any(name => name.Length > LongestName))
            throw new InvalidDataException("A name in the game is too long.");
        var folders = ZimoFile.ZipNames.SelectMany(FoldersOf).ToHashSet();
        if (folders.Count > MaxFolders)
            throw new InvalidDataException("The game has too many folders.");
        if (ZimoFile.ZipNames.Any(folders.Contains))
            throw new InvalidDataException("The game has a file and a folder of one name.");
        return
        [
            .. ZimoFile
                .ZipNames.Where(name => !name.EndsWith('/'))
                .Select(name =>
                    (name, ZimoFile.Locate(folder, name) ?? throw new InvalidDataException($"'{name}' lies outside the game."))
                ),
        ];
    }

    private static IEnumerable<string> FoldersOf(string name) =>
        Enumerable.Range(0, name.Length).Where(place => name[place] == '/').Select(place => name[..place]);
}

using System.IO.Compression;

namespace Hubbub.Game.PlayerGames;

/// <summary>Keeps the games that the player has downloaded, each in a folder of its own.</summary>
public static class ProjectShelf
{
    private const int MostFiles = 5000;

    /// <summary>Unpacks a game in place of the one that was there. Returns its folder.</summary>
    /// <exception cref="IOException">There is no place for it.</exception>
    /// <exception cref="InvalidDataException">It is no honest archive.</exception>
    public static string Put(string id, byte[] archive)
    {
        var shelf = Path.Combine(Host.Current.Options.DataFolder ?? throw new IOException("Nothing can be kept here."), "Games");
        var folder = ZimoFile.Locate(shelf, id) ?? throw new InvalidDataException($"'{id}' is no name for a game.");
        ZimoFile.SetZipRoot(new ZipArchive(new MemoryStream(archive)));
        try
        {
            if (Directory.Exists(folder))
                ZimoFile.DeleteDirectory(folder, recursive: true);
            string[] names = [.. ZimoFile.ZipNames.Where(name => !name.EndsWith('/'))];
            if (names.Length > MostFiles)
                throw new InvalidDataException("The game has too many files.");
            foreach (var name in names)
                ZimoFile.WriteAllBytes(
                    ZimoFile.Locate(folder, name) ?? throw new InvalidDataException($"'{name}' lies outside the game."),
                    ZimoFile.ReadZipped(name)
                );
            return folder;
        }
        finally
        {
            ZimoFile.SetZipRoot(null);
        }
    }
}

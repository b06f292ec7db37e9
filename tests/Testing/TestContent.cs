namespace Hubbub.Testing;

/// <summary>A content folder of its own for one test, filled from strings.</summary>
public sealed class TestContent : IDisposable
{
    /// <summary>The content that ships with the game.</summary>
    public static string Shipped { get; } = FindShipped();

    public string Folder { get; } = Directory.CreateTempSubdirectory("hubbub-content-").FullName;

    public TestContent Write(string path, string text)
    {
        var file = Path.Combine(Folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        return this;
    }

    public void Dispose() => Directory.Delete(Folder, recursive: true);

    private static string FindShipped()
    {
        var folder = AppContext.BaseDirectory;
        while (!Directory.Exists(Path.Combine(folder, "content")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("No folder above the tests has a 'content'.");
        return Path.Combine(folder, "content");
    }
}

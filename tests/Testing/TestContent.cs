using Hubbub.Engine.Assets;

namespace Hubbub.Testing;

/// <summary>A content folder of its own for one test, filled from strings.</summary>
public sealed class TestContent : IDisposable
{
    /// <summary>The content that ships with the game.</summary>
    public static string Shipped { get; } = ContentLibrary.FoldersAbove(AppContext.BaseDirectory)[^1];

    public string Folder { get; } = Directory.CreateTempSubdirectory("hubbub-content-").FullName;

    public TestContent Write(string path, string text)
    {
        var file = Path.Combine(Folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        return this;
    }

    public void Dispose() => Directory.Delete(Folder, recursive: true);
}

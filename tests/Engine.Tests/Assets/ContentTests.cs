/*
 * Checks how a content library finds names across a folder and the zip archives mounted over it.
 * Each test writes real files into a temporary folder, packs archives with the helper at the end
 * and asks the library for paths. An archive mounted earlier wins over a later one, and both win
 * over the folder.
 */
using System.IO.Compression;
using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Tests.Assets;

public sealed class ContentTests : IDisposable
{
    private readonly TestContent _folder = new TestContent().Write("Texts/Hello.txt", "built in").Write("Texts/Own.txt", "own");

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void AnArchiveCoversTheFolderUntilItIsTakenAway()
    {
        var content = new ContentLibrary([_folder.Folder]);
        var changes = 0;
        content.Changed += () => changes++;
        using var first = Pack("first", ("Texts/Hello.txt", "first"), ("Extra.txt", "extra"));
        using var second = Pack("second", ("texts/hello.txt", "second"));
        content.Mount(first);
        content.Mount(second);

        // Names match whatever their case, and a file present in several places is listed once.
        Assert.Equal(
            ("first", "own", "extra"),
            (content.ReadText("texts/HELLO.txt"), content.ReadText("Texts/Own.txt"), content.ReadText("Extra.txt"))
        );
        Assert.Equal(["Texts/Hello.txt", "Texts/Own.txt"], content.List("Texts"));
        content.Unmount(first);
        Assert.Equal(("second", null), (content.ReadText("Texts/Hello.txt"), content.ReadText("Extra.txt")));
        // Two mounts and one unmount.
        Assert.Equal(3, changes);
    }

    [Theory]
    [InlineData("../Own.txt")]
    [InlineData("Deeper/../../Own.txt")]
    [InlineData("/etc/passwd")]
    [InlineData("Deeper")]
    [InlineData("")]
    public void ANameLeadsNowhereElse(string path)
    {
        // The root is Texts/Inside, so Own.txt really exists one level above it, and Deeper is a
        // folder rather than a file.
        _folder.Write("Texts/Inside/Deeper/Hello.txt", "");
        var content = new ContentLibrary([Path.Combine(_folder.Folder, "Texts", "Inside")]);
        using var archive = Pack("archive", ("../Other.txt", ""));
        content.Mount(archive);
        Assert.Null(content.Find(path));
    }

    private ContentArchive Pack(string name, params (string Path, string Text)[] files)
    {
        // Both the entry's writer and the zip must be closed before the archive is opened, or its
        // directory would not yet be written.
        var file = Path.Combine(_folder.Folder, name + ".zip");
        using (var zip = ZipFile.Open(file, ZipArchiveMode.Create))
            foreach (var (path, text) in files)
                using (var writer = new StreamWriter(zip.CreateEntry(path).Open()))
                    writer.Write(text);
        return new ContentArchive(file);
    }
}

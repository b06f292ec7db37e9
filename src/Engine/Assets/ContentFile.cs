namespace Hubbub.Engine.Assets;

/// <summary>A file of the content, wherever it lies.</summary>
/// <param name="Path">As it is written there, capitals included.</param>
public readonly record struct ContentFile(string Path, IContentSource Source)
{
    /// <summary>Safe to call from any thread.</summary>
    public Stream Open() => Source.Open(Path);

    public byte[] ReadBytes()
    {
        using var stream = Open();
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    public string ReadText()
    {
        using var reader = new StreamReader(Open());
        return reader.ReadToEnd();
    }
}

/// <summary>A place that content comes from: a folder, or an archive that was downloaded.</summary>
public interface IContentSource
{
    /// <summary>The paths of its files, found in any letter case.</summary>
    IReadOnlyCollection<string> Files { get; }

    /// <summary>The path as it is written there; null when there is no such file.</summary>
    string? Find(string path);

    Stream Open(string path);
}

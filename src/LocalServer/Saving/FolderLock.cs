namespace Hubbub.LocalServer.Saving;

/// <summary>Makes sure that one server at a time uses a folder. The system frees it when the process ends, however it ends.</summary>
internal sealed class FolderLock(string folder) : IDisposable
{
    private const string FileName = "server.lock";

    private FileStream? _file;

    /// <exception cref="FolderInUseException">Another server has it.</exception>
    public void Take()
    {
        if (_file != null)
            return;
        var path = Path.Combine(Directory.CreateDirectory(folder).FullName, FileName);
        try
        {
            _file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
        }
        catch (IOException) when (File.Exists(path))
        {
            throw new FolderInUseException(folder);
        }
    }

    public void Dispose() => _file?.Dispose();
}

public sealed class FolderInUseException(string folder) : IOException($"Another server is using {folder}.");

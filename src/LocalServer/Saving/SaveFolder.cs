using System.Text.Json;

namespace Hubbub.LocalServer.Saving;

/// <summary>
/// The folder with a server's saves, which one server at a time may use. Each save has a backup that steps in when it is damaged;
/// damaged files are set aside, never overwritten. Saves are named by their path within the folder.
/// </summary>
internal sealed class SaveFolder : IDisposable
{
    private const string LockName = "server.lock";
    private const string Backup = ".backup";
    private const string Damaged = ".damaged-";

    private readonly string? _path;
    private readonly Action<string> _log;
    private readonly HashSet<string> _unsaved = [];
    private FileStream? _lock;

    /// <param name="path">Without one nothing is kept.</param>
    /// <exception cref="FolderInUseException">Another server has it.</exception>
    public SaveFolder(string? path, Action<string> log)
    {
        _path = path;
        _log = log;
        if (path == null)
            return;
        try
        {
            Lock();
        }
        catch (Exception exception) when (IsDiskTrouble(exception) && exception is not FolderInUseException)
        {
            log($"{path} cannot be written: {exception.Message}"); // players hear of it with the first save
        }
    }

    /// <summary>Something could not be written, and no later attempt has made up for it.</summary>
    public bool IsFailing => _unsaved.Count > 0;

    /// <summary>The damaged saves that this run has come across.</summary>
    public List<Damage> Damages { get; } = [];

    public void Dispose() => _lock?.Dispose();

    /// <summary>The saves in a subfolder, also those of which only the backup is left.</summary>
    public IEnumerable<string> List(string folder, string ending) =>
        FilesIn(folder, $"*{ending}*")
            .Select(static file => file.EndsWith(Backup, StringComparison.Ordinal) ? file[..^Backup.Length] : file)
            .Where(file => file.EndsWith(ending, StringComparison.Ordinal))
            .Distinct();

    /// <summary>The saves in a subfolder that were set aside at some time, in this run or an earlier one.</summary>
    public IEnumerable<string> ListSetAside(string folder, string ending) =>
        FilesIn(folder, $"*{ending}{Damaged}*").Select(static file => file[..file.IndexOf(Damaged, StringComparison.Ordinal)]).Distinct();

    /// <param name="parse">Throws an <see cref="InvalidDataException"/> or a <see cref="JsonException"/> for what it cannot use.</param>
    /// <returns>None when there is no such save, or when its backup is damaged, too.</returns>
    public T? Read<T>(string name, Func<byte[], T?> parse)
        where T : class
    {
        if (_path == null)
            return null;
        var file = Path.Combine(_path, name);
        var hasBackup = File.Exists(file + Backup);
        if (!hasBackup && !File.Exists(file))
            return null;
        if (TryRead(file, mayBeBare: !hasBackup, parse) is { } value)
            return value;

        var restored = TryRead(file + Backup, mayBeBare: false, parse);
        Damages.Add(new Damage(name, IsRestored: restored != null));
        if (restored != null)
        {
            _log($"{name} is restored from its backup.");
            Attempt(name, _ => File.Copy(file + Backup, file));
        }
        return restored;
    }

    /// <returns>False when it failed and has to be tried again.</returns>
    public bool Write(string name, Func<byte[]> encode) => Attempt(name, file =>
        {
            var content = encode();
            SaveFile.Write(file, content);
            SaveFile.Write(file + Backup, content);
        });

    /// <summary>Removes a save with all that was set aside of it.</summary>
    public void Delete(string name)
    {
        Attempt(name, file =>
        {
            foreach (var each in FilesIn(Path.GetDirectoryName(name)!, Path.GetFileName(name) + "*"))
                File.Delete(Path.Combine(_path!, each));
        });
        _unsaved.Remove(name); // nobody will try again
    }

    /// <summary>Takes a sound save out of use without destroying it.</summary>
    public void Retire(string name) => Attempt(name, file =>
        {
            File.Delete(file + Backup);
            File.Move(file, FreeName(file + ".retired-"));
        });

    private T? TryRead<T>(string file, bool mayBeBare, Func<byte[], T?> parse)
        where T : class
    {
        if (!File.Exists(file))
            return null;
        try
        {
            return parse(SaveFile.Read(file, mayBeBare)) ?? throw new InvalidDataException("It is empty.");
        }
        catch (Exception exception) when (exception is InvalidDataException or JsonException || IsDiskTrouble(exception))
        {
            _log($"{file} is damaged and set aside: {exception.Message}");
            SetAside(file);
            return null;
        }
    }

    private void SetAside(string file)
    {
        try
        {
            File.Move(file, FreeName(file + Damaged));
        }
        catch (Exception exception) when (IsDiskTrouble(exception))
        {
            _log($"{file} could not be set aside: {exception.Message}");
        }
    }

    private bool Attempt(string name, Action<string> change)
    {
        if (_path == null)
            return true;
        try
        {
            Lock();
            change(Path.Combine(_path, name));
            _unsaved.Remove(name);
            return true;
        }
        catch (Exception exception) when (IsDiskTrouble(exception))
        {
            if (_unsaved.Add(name))
                _log($"{name} could not be written: {exception.Message}");
            return false;
        }
    }

    /// <summary>The system frees the lock when the process ends, however it ends.</summary>
    private void Lock()
    {
        if (_lock != null)
            return;
        var file = Path.Combine(Directory.CreateDirectory(_path!).FullName, LockName);
        try
        {
            _lock = new FileStream(file, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
        }
        catch (IOException) when (File.Exists(file))
        {
            throw new FolderInUseException(_path!);
        }
    }

    private IEnumerable<string> FilesIn(string folder, string pattern) =>
        _path != null && Directory.Exists(Path.Combine(_path, folder))
            ? Directory.GetFiles(Path.Combine(_path, folder), pattern).Select(file => $"{folder}/{Path.GetFileName(file)}").Order()
            : [];

    private static string FreeName(string start) =>
        Enumerable.Range(1, int.MaxValue).Select(number => start + number).First(static name => !File.Exists(name));

    private static bool IsDiskTrouble(Exception exception) => exception is IOException or UnauthorizedAccessException;
}

/// <param name="IsRestored">Its backup was sound; otherwise what it held is gone.</param>
internal sealed record Damage(string Name, bool IsRestored);

public sealed class FolderInUseException(string folder) : IOException($"Another server is using {folder}.");

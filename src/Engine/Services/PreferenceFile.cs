using System.Text.Json;

namespace Hubbub.Engine.Services;

/// <summary>
/// The file behind the preferences. Several programs may share it: each writes only the keys that it changed, one at a time. It is
/// replaced as a whole, so a crash leaves the old one or the new one, and only its owner may read it, because it holds sign-in keys.
/// </summary>
internal sealed class PreferenceFile(string folder)
{
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(1);
    private static readonly JsonSerializerOptions Readable = new() { WriteIndented = true };

    private readonly string _path = Path.Combine(folder, "preferences.json");

    public Dictionary<string, string> Read()
    {
        if (!File.Exists(_path))
            return [];
        using var _ = Lock();
        return ReadLocked();
    }

    public void Update(Dictionary<string, string?> changes)
    {
        CreateFolder();
        using var _ = Lock();
        var values = ReadLocked();
        foreach (var (key, value) in changes)
        {
            if (value != null)
                values[key] = value;
            else
                values.Remove(key);
        }
        var fresh = _path + ".new";
        using (var stream = Open(fresh, FileMode.Create, FileShare.None))
        {
            JsonSerializer.Serialize(stream, values, Readable);
            stream.Flush(flushToDisk: true);
        }
        File.Move(fresh, _path, overwrite: true);
    }

    private Dictionary<string, string> ReadLocked()
    {
        if (!File.Exists(_path))
            return [];
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(_path)) ?? [];
        }
        catch (JsonException)
        {
            // It may hold the only key to a guest's account: keep it for someone who can read it.
            var aside = $"{_path}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
            File.Move(_path, aside, overwrite: true);
            Log.Warning($"The preferences are damaged and the defaults hold. The old file lies in {aside}.");
            return [];
        }
    }

    private void CreateFolder()
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(folder);
        else
            Directory.CreateDirectory(folder, OwnerOnly | UnixFileMode.UserExecute);
    }

    /// <summary>Keeps other programs out until it is disposed. The lock file stays: deleting it would race with the next owner.</summary>
    private FileStream Lock()
    {
        for (var started = DateTime.UtcNow; ; Thread.Sleep(5))
        {
            try
            {
                return Open(_path + ".lock", FileMode.OpenOrCreate, FileShare.None);
            }
            catch (IOException) when (DateTime.UtcNow - started < LongestWait) { }
        }
    }

    private static FileStream Open(string path, FileMode mode, FileShare share)
    {
        var options = new FileStreamOptions
        {
            Mode = mode,
            Access = FileAccess.ReadWrite,
            Share = share,
        };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = OwnerOnly;
        return new FileStream(path, options);
    }
}

using System.IO.Hashing;
using System.Security.Cryptography;
using System.Text.Json;

namespace Hubbub.Engine.Services;

/// <summary>
/// The file behind the preferences. Several programs may share it: each writes only the keys that it changed, one at a time. It is replaced
/// as a whole, so a crash leaves the old one or the new one, and only its owner may read it, because it holds sign-in keys. It has a
/// checksum and a backup, which steps in when it is damaged. To edit it by hand, remove the checksum.
/// </summary>
internal sealed class PreferenceFile(string folder)
{
    /// <summary>The second is a SHA-256, from earlier versions. To work one out, .NET loads OpenSSL, which takes 9 MB.</summary>
    private const string ChecksumKey = "#sum",
        FormerChecksumKey = "#checksum";

    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(1);
    private static readonly JsonSerializerOptions Readable = new() { WriteIndented = true };

    private readonly string _path = Path.Combine(folder, "preferences.json");

    private string Backup => _path + ".backup";

    public event Action<PreferenceTrouble>? Damaged;

    /// <summary>The first use of JSON loads much; another thread can have done that.</summary>
    public static void WarmUp() => ChecksumOf(Parse("""{"":""}"""u8.ToArray())!);

    public Dictionary<string, string> Read()
    {
        if (!File.Exists(_path) && !File.Exists(Backup))
            return [];
        try
        {
            using var _ = Lock();
            return ReadLocked();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The folder takes no lock file, but what is in it holds.
            if ((ReadWhole(_path) ?? ReadWhole(Backup)) is { } values)
                return values;
            throw;
        }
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
        values[ChecksumKey] = ChecksumOf(values);
        Write(_path, values);
        Write(Backup, values);
    }

    private Dictionary<string, string> ReadLocked()
    {
        if (!File.Exists(_path) && !File.Exists(Backup))
            return [];
        if (ReadOrSetAside(_path) is { } values)
            return values;
        var restored = ReadOrSetAside(Backup);
        Damaged?.Invoke(restored == null ? PreferenceTrouble.Lost : PreferenceTrouble.Restored);
        try
        {
            if (restored != null)
                File.Copy(Backup, _path);
        }
        catch (IOException) { } // the backup still serves, and the next save reports the disk
        return restored ?? [];
    }

    private static Dictionary<string, string>? ReadOrSetAside(string path)
    {
        if (!File.Exists(path))
            return null;
        if (ReadWhole(path) is { } values)
            return values;

        // It may hold the only key to a guest's account: keep it for someone who can read it.
        var aside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
        File.Move(path, aside, overwrite: true);
        Log.Warning($"The preferences are damaged. The file lies in {aside}.");
        return null;
    }

    /// <summary>None when it is not there, or damaged.</summary>
    private static Dictionary<string, string>? ReadWhole(string path) =>
        File.Exists(path) && Parse(File.ReadAllBytes(path)) is { } values && RemoveChecksum(values) ? values : null;

    /// <summary>False when it does not fit.</summary>
    private static bool RemoveChecksum(Dictionary<string, string> values)
    {
        if (!values.Remove(FormerChecksumKey, out var former))
            return !values.Remove(ChecksumKey, out var checksum) || checksum == ChecksumOf(values);
        var fits = former == Convert.ToHexString(SHA256.HashData(Sort(values)));
        values.Remove(ChecksumKey); // an earlier version took it for a setting
        return fits;
    }

    private static Dictionary<string, string>? Parse(byte[] content)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(content);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static string ChecksumOf(Dictionary<string, string> values) => Convert.ToHexString(XxHash64.Hash(Sort(values)));

    private static byte[] Sort(Dictionary<string, string> values) =>
        JsonSerializer.SerializeToUtf8Bytes(new SortedDictionary<string, string>(values, StringComparer.Ordinal));

    private static void Write(string path, Dictionary<string, string> values)
    {
        var fresh = path + ".new";
        using (var stream = Open(fresh, FileMode.Create, FileShare.None))
        {
            JsonSerializer.Serialize(stream, values, Readable);
            stream.Flush(flushToDisk: true);
        }
        File.Move(fresh, path, overwrite: true);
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

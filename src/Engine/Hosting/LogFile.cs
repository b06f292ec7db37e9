using System.Globalization;

namespace Hubbub.Engine.Hosting;

/// <summary>
/// Tells somebody who looks into a fault later what happened before it. A full file becomes the older one of two, so together they never
/// take more than twice <see cref="MaxBytes"/>. Any thread may write, and a disk that takes nothing is no reason to stop the game.
/// </summary>
public sealed class LogFile(string path)
{
    public const int MaxBytes = 512 * 1024;

    private const int LongestEntry = 16 * 1024;

    /// <summary>A driver may have a word after the end.</summary>
    private const int EntriesAfterEnd = 4;

    private readonly Lock _gate = new();
    private readonly HashSet<string> _secrets = [];

    public string Path { get; } = path;

    /// <summary>From now on the file shows stars in its place: players pass their logs on.</summary>
    public void Conceal(string secret)
    {
        lock (_gate)
            if (secret != "")
                _secrets.Add(secret);
    }

    /// <summary>There are entries, but that one is not among the last.</summary>
    public bool IsCutOff(string end)
    {
        try
        {
            return File.Exists(Path)
                && !File.ReadLines(Path).TakeLast(EntriesAfterEnd).Any(line => line.EndsWith($"Z {end}", StringComparison.Ordinal));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Write(in LogEntry entry)
    {
        lock (_gate)
        {
            try
            {
                Append(Encode(entry));
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException) { } // the console has it, too
        }
    }

    private byte[] Encode(in LogEntry entry)
    {
        var text = _secrets.Aggregate(entry.ToString(), static (shown, secret) => shown.Replace(secret, "***"));
        if (text.Length > LongestEntry)
            text = text[..LongestEntry] + "…";
        var time = DateTime.UtcNow.ToString("u", CultureInfo.InvariantCulture);
        return System.Text.Encoding.UTF8.GetBytes($"{time} {text}\n");
    }

    private void Append(byte[] line)
    {
        var file = new FileInfo(Path);
        file.Directory?.Create();
        if (file.Exists && file.Length + line.Length > MaxBytes)
            File.Move(Path, Path + ".old", overwrite: true);
        File.AppendAllBytes(Path, line);
    }
}

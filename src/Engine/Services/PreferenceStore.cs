using System.Collections.Concurrent;
using System.Globalization;

namespace Hubbub.Engine.Services;

/// <summary>
/// Small values that outlive the program: settings, sign-in keys. They are kept as text and read back as what the caller asks for;
/// a value that is missing or no such number gives the caller's fallback.
/// </summary>
public sealed class PreferenceStore
{
    private const double SecondsToNextTry = 5;

    /// <summary>Servers have a say in some values, such as the names of people whom the player met.</summary>
    private const int MaxLength = 4_000;

    private readonly PreferenceFile? _file;
    private readonly Dispatcher? _dispatcher;
    private readonly Dictionary<string, string> _values = [];

    /// <summary>What changed since the last flush; null stands for a deleted key.</summary>
    private readonly Dictionary<string, string?> _changes = [];

    private readonly ConcurrentQueue<PreferenceTrouble> _troubles = new();

    /// <summary>The last of the saves that run one after the other. Until it has ended, the two fields below are theirs.</summary>
    private Task _saving = Task.CompletedTask;

    /// <summary>What was flushed, but has not reached the file yet.</summary>
    private readonly Dictionary<string, string?> _unsaved = [];

    private bool _isFailing;
    private volatile bool _willTryAgain;

    /// <param name="folder">Where the file lies; nothing is written when there is none.</param>
    /// <param name="dispatcher">Tries again by itself after a failure; without one only the next flush does.</param>
    public PreferenceStore(string? folder, Dispatcher? dispatcher = null)
    {
        _dispatcher = dispatcher;
        if (folder == null)
            return;
        _file = new PreferenceFile(folder);
        _file.Damaged += _troubles.Enqueue;
        try
        {
            _values = _file.Read();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences cannot be read, so the defaults hold: {exception.Message}");
            _troubles.Enqueue(PreferenceTrouble.Lost);
        }
    }

    /// <summary>Something has happened to the file that the player should hear about.</summary>
    public bool HasTrouble => !_troubles.IsEmpty;

    public PreferenceTrouble TakeTrouble() =>
        _troubles.TryDequeue(out var trouble) ? trouble : throw new InvalidOperationException("There is no trouble.");

    public bool Has(string key) => _values.ContainsKey(key);

    public int GetInt(string key, int fallback = 0) =>
        _values.TryGetValue(key, out var text) && int.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public float GetFloat(string key, float fallback = 0) =>
        _values.TryGetValue(key, out var text) && float.TryParse(text, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value)
            ? value
            : fallback;

    public string GetText(string key, string fallback = "") => _values.GetValueOrDefault(key) ?? fallback;

    public void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public void Set(string key, float value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public void Set(string key, string value)
    {
        if (_values.TryGetValue(key, out var old) && old == value)
            return;
        if (value.Length > MaxLength)
        {
            Log.Warning($"{key} would be too long, and stays as it was.");
            return;
        }
        _values[key] = value;
        _changes[key] = value;
    }

    public void Delete(string key)
    {
        if (_values.Remove(key))
            _changes[key] = null;
    }

    /// <summary>Has a worker write what changed, after all that was flushed before: no frame waits for the disk.</summary>
    public void BeginFlush()
    {
        if (_file == null || (_changes.Count == 0 && _saving.IsCompleted && _unsaved.Count == 0))
            return;
        var changes = TakeChanges();
        _saving = _saving.ContinueWith(_ => Save(changes), TaskScheduler.Default);
    }

    /// <summary>Returns when all is written. It also happens when the host ends, but a crash loses what was not flushed.</summary>
    public void Flush()
    {
        _saving.GetAwaiter().GetResult(); // blocks on purpose: no frame follows
        Save(TakeChanges());
    }

    private Dictionary<string, string?> TakeChanges()
    {
        var changes = new Dictionary<string, string?>(_changes);
        _changes.Clear();
        return changes;
    }

    private void Save(Dictionary<string, string?> changes)
    {
        foreach (var (key, value) in changes)
            _unsaved[key] = value;
        if (_file == null || _unsaved.Count == 0)
            return;
        try
        {
            _file.Update(_unsaved);
            _unsaved.Clear();
            _isFailing = false;
        }
        catch (Exception exception) // of any kind: on a worker nobody else would hear of it
        {
            if (!_isFailing)
            {
                Log.Warning($"The preferences could not be saved; that is tried again: {exception.Message}");
                _troubles.Enqueue(PreferenceTrouble.NotSaved);
            }
            _isFailing = true;
            if (_willTryAgain)
                return;
            _willTryAgain = true;
            _dispatcher?.Post(TryAgain, SecondsToNextTry);
        }
    }

    private void TryAgain()
    {
        _willTryAgain = false;
        BeginFlush();
    }
}

public enum PreferenceTrouble
{
    /// <summary>The file was damaged, and its backup is used.</summary>
    Restored,

    /// <summary>Neither the file nor its backup could be read, so the defaults hold.</summary>
    Lost,

    /// <summary>Reported once, until saving has worked again.</summary>
    NotSaved,
}

/// <summary>The running host's <see cref="PreferenceStore"/>, short to write.</summary>
public static class Preferences
{
    public static bool Has(string key) => Host.Current.Preferences.Has(key);

    public static int GetInt(string key, int fallback = 0) => Host.Current.Preferences.GetInt(key, fallback);

    public static float GetFloat(string key, float fallback = 0) => Host.Current.Preferences.GetFloat(key, fallback);

    public static string GetText(string key, string fallback = "") => Host.Current.Preferences.GetText(key, fallback);

    public static void Set(string key, int value) => Host.Current.Preferences.Set(key, value);

    public static void Set(string key, float value) => Host.Current.Preferences.Set(key, value);

    public static void Set(string key, string value) => Host.Current.Preferences.Set(key, value);

    public static void Delete(string key) => Host.Current.Preferences.Delete(key);

    /// <summary>Does not wait for the disk; the end of the host does.</summary>
    public static void Flush() => Host.Current.Preferences.BeginFlush();
}

using System.Text.Json;

namespace Hubbub.LocalServer.Saving;

/// <summary>
/// What the server keeps, as records with names. What a step changes is written together or not at all, and what clients are told in
/// that step waits for it.
/// </summary>
internal sealed class Saves : IDisposable
{
    /// <summary>Begins the names of records that are out of use: what is damaged, and what an older version had set aside.</summary>
    public const string Aside = "aside/";

    private const double SecondsBetweenAttempts = 2;

    private readonly Action<string> _log;
    private readonly IRecordStore? _store;
    private readonly Task<StoredRecords> _reading;
    private readonly Dictionary<string, byte[]> _records = [];
    private readonly Dictionary<string, byte[]?> _changes = [];
    private readonly Action? _onWritten;
    private SaveWriter? _writer;
    private double _nextAttempt;

    /// <summary>Begins to read; <see cref="Open"/> waits for it.</summary>
    /// <param name="store">Without one nothing is kept.</param>
    /// <param name="onWritten">Runs when something was written, on another thread. Without it the end of a step waits for the disk.</param>
    public Saves(IRecordStore? store, Action<string> log, Action? onWritten)
    {
        (_store, _log, _onWritten) = (store, log, onWritten);
        _reading = Task.Run(() => store?.Read() ?? new StoredRecords(new Dictionary<string, byte[]>()));
    }

    /// <summary>What had happened to the saves before this run.</summary>
    public Damage Damage { get; private set; }

    /// <summary>They are in the form of an older version, see <see cref="SaveUpgrade"/>.</summary>
    public bool AreOld { get; private set; }

    /// <summary>Why there are saves that this server cannot use. It must not let anybody in, who would begin anew.</summary>
    public ClosedSavesException? Obstacle { get; private set; }

    /// <summary>Something could not be written, and no later attempt has made up for it.</summary>
    public bool IsFailing { get; private set; }

    /// <summary>The step that is under way has changed something.</summary>
    public bool HasChanges => _changes.Count > 0;

    /// <summary>Clients are told something in this step, so what it has changed must be written before it ends.</summary>
    public bool IsAwaited { get; private set; }

    /// <summary>The number of the step that is under way.</summary>
    public long Step { get; private set; } = 1;

    /// <summary>The last step whose changes are safe. While the disk takes nothing, players are told so and go on playing.</summary>
    public long Kept { get; private set; }

    public void Open()
    {
        try
        {
            var (records, damage, areElsewhere, version) = _reading.GetAwaiter().GetResult();
            foreach (var (name, content) in records)
            {
                _records.Add(name, content);
                if (areElsewhere)
                    _changes.Add(name, content);
            }
            (Damage, AreOld) = (damage, version < Database.Version);
            if (_store != null)
                _writer = new SaveWriter(_store, _log, _onWritten);
        }
        catch (ClosedSavesException exception)
        {
            _log(exception.Message);
            Obstacle = exception;
        }
    }

    /// <summary>The names of all records that begin so.</summary>
    public IEnumerable<string> List(string start) => _records.Keys.Where(name => name.StartsWith(start, StringComparison.Ordinal));

    public bool Has(string name) => _records.ContainsKey(name);

    /// <param name="parse">Throws an <see cref="InvalidDataException"/> or a <see cref="JsonException"/> for what it cannot use.</param>
    /// <returns>None when there is no such record, or when it is damaged.</returns>
    public T? Read<T>(string name, Func<byte[], T?> parse)
        where T : class
    {
        if (!_records.TryGetValue(name, out var content))
            return null;
        try
        {
            return parse(content) ?? throw new InvalidDataException("It is empty.");
        }
        catch (Exception exception) when (exception is InvalidDataException or JsonException)
        {
            _log($"{name} is damaged and set aside: {exception.Message}");
            Write(Aside + name, content);
            Delete(name);
            Damage = Damage.Lost;
            return null;
        }
    }

    /// <summary>A client is about to hear what it may count on.</summary>
    /// <returns>The step that has to be safe before.</returns>
    public long Await()
    {
        IsAwaited = true;
        return Step;
    }

    /// <summary>Does nothing when the record is like that already.</summary>
    public void Write(string name, byte[] content)
    {
        if (_records.TryGetValue(name, out var old) && old.AsSpan().SequenceEqual(content))
            return;
        _records[name] = content;
        _changes[name] = content;
    }

    public void Delete(string name)
    {
        if (_records.Remove(name))
            _changes[name] = null;
    }

    /// <summary>Ends a step: what it has changed goes to the disk.</summary>
    public void Commit(double now)
    {
        if (_writer != null)
        {
            if (_changes.Count > 0)
                _writer.Add(_changes, Step);
            if (_writer.IsFailing ? now >= _nextAttempt : _changes.Count > 0)
            {
                _writer.Attempt();
                _nextAttempt = now + SecondsBetweenAttempts;
            }
            IsFailing = _writer.IsFailing;
        }
        _changes.Clear();
        IsAwaited = false;
        Kept = _writer == null || IsFailing ? long.MaxValue : _writer.Written;
        Step++;
    }

    public void Dispose()
    {
        if (_writer == null)
            _store?.Dispose();
        _writer?.Dispose();
    }
}

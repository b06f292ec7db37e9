namespace Hubbub.LocalServer.Saving;

/// <summary>Hands changes to the store, what belongs together in one go. What failed is kept for the next attempt.</summary>
internal sealed class SaveWriter : IDisposable
{
    private readonly IRecordStore _store;
    private readonly Action<string> _log;
    private readonly Action? _onAttempted;
    private readonly Thread? _thread;
    private readonly AutoResetEvent _work = new(false);
    private readonly Lock _gate = new();

    // Both threads use these, behind the gate.
    private Dictionary<string, byte[]?> _waiting = [];
    private long _lastWaiting,
        _written;
    private bool _isWriting,
        _isFailing,
        _isEnding;

    /// <param name="onAttempted">
    /// Runs on the writer's own thread. Without it there is no such thread: <see cref="Attempt"/> writes at once.
    /// </param>
    public SaveWriter(IRecordStore store, Action<string> log, Action? onAttempted)
    {
        (_store, _log, _onAttempted) = (store, log, onAttempted);
        if (onAttempted == null)
            return;
        _thread = new Thread(Run) { Name = "Saves", IsBackground = true };
        _thread.Start();
    }

    /// <summary>The last attempt failed.</summary>
    public bool IsFailing
    {
        get
        {
            lock (_gate)
                return _isFailing;
        }
    }

    /// <summary>The last step of which everything is written.</summary>
    public long Written
    {
        get
        {
            lock (_gate)
                return _waiting.Count == 0 && !_isWriting ? long.MaxValue : _written;
        }
    }

    public void Add(Dictionary<string, byte[]?> changes, long step)
    {
        lock (_gate)
        {
            foreach (var (name, content) in changes)
                _waiting[name] = content;
            _lastWaiting = step;
        }
    }

    public void Attempt()
    {
        if (_thread == null)
            WriteWaiting();
        else
            _work.Set();
    }

    /// <summary>Makes a last attempt first.</summary>
    public void Dispose()
    {
        lock (_gate)
            _isEnding = true;
        Attempt();
        _thread?.Join();
        _store.Dispose();
        _work.Dispose();
    }

    private void Run()
    {
        for (var isEnding = false; !isEnding; )
        {
            _work.WaitOne();
            lock (_gate)
                isEnding = _isEnding;
            WriteWaiting();
            _onAttempted!();
        }
    }

    private void WriteWaiting()
    {
        Dictionary<string, byte[]?> changes;
        long last;
        lock (_gate)
        {
            if (_waiting.Count == 0)
                return;
            (changes, last) = (_waiting, _lastWaiting);
            (_waiting, _isWriting) = ([], true);
        }
        Exception? trouble = null;
        try
        {
            _store.Write(changes);
        }
        catch (Exception exception) // of any kind: the game that this thread may belong to must outlast it
        {
            trouble = exception;
        }
        lock (_gate)
        {
            if (trouble == null)
                _written = last;
            else
                foreach (var (name, content) in changes)
                    _waiting.TryAdd(name, content);
            if (trouble != null && !_isFailing)
                _log($"The saves could not be written: {trouble.Message}");
            (_isWriting, _isFailing) = (false, trouble != null);
        }
    }
}

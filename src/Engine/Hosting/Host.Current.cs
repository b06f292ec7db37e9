namespace Hubbub.Engine.Hosting;

// Which host the running code belongs to, and the guard that keeps other threads out.
public sealed partial class Host
{
    [ThreadStatic]
    private static Host? _current;

    private readonly int _ownerThread;
    private object?[] _locals = new object?[64];

    /// <summary>The host whose code is running on this thread.</summary>
    public static Host Current =>
        _current
        ?? throw new InvalidOperationException(
            "No host runs on this thread. Objects, screens and game state belong to the host's own thread; "
                + "hand results over through the Dispatcher."
        );

    public static Host? CurrentOrNull => _current;

    /// <summary>
    /// Makes this host the current one until the returned scope ends, and its OpenGL context with it: whatever its code makes or frees on
    /// the graphics card is its own.
    /// </summary>
    public Scope Enter()
    {
        AssertOwner();
        var scope = new Scope(_current);
        MakeCurrent();
        return scope;
    }

    public void AssertOwner()
    {
        if (Environment.CurrentManagedThreadId != _ownerThread)
            throw new InvalidOperationException("This host belongs to another thread; hand the work over through its Dispatcher.");
    }

    internal ref object? Local(int index)
    {
        if (index >= _locals.Length)
            Array.Resize(ref _locals, Math.Max(index + 1, _locals.Length * 2));
        return ref _locals[index];
    }

    /// <summary>A static, or the keyboard, that still held what has gone with its scene would keep that whole scene in memory.</summary>
    internal void ForgetDestroyed()
    {
        Interface.Focus.ForgetScene();
        for (var i = 0; i < _locals.Length; i++)
            if (_locals[i] is IHostLocalValue { IsDestroyed: true })
                _locals[i] = null;
    }

    private void MakeCurrent()
    {
        _current = this;
        Options.Display?.Graphics?.MakeCurrent();
    }

    /// <summary>Gives the previously current host back when it ends.</summary>
    public readonly ref struct Scope
    {
        private readonly Host? _previous;

        internal Scope(Host? previous) => _previous = previous;

        // A host stays current after its last step, so that a test can look at its objects.
        public void Dispose() => _previous?.MakeCurrent();
    }
}

/*
 * Runs iterators piece by piece, each yielded wait deciding when the next piece runs.
 * `RoutineRunner.Start` takes the first step at once and lists the routine only if it is still
 * running. After that, `Run` and `RunEndOfFrame` share one list, and what the routine waits for
 * decides which of the two advances it. Stopping, failing and finishing all leave the step stack
 * empty, which is what marks a routine as over.
 */
namespace Hubbub.Engine.Objects;

/// <summary>Steps that run over several frames. Another routine can wait for it.</summary>
public sealed class Routine : Wait
{
    /// <summary>
    /// The innermost steps are on top; those below stay suspended until it is popped.
    /// </summary>
    private readonly Stack<IEnumerator<Wait?>> _steps = new(1);
    private Wait? _waiting;
    private bool _advancing;

    internal Routine(Component owner, IEnumerator<Wait?> steps)
    {
        Owner = owner;
        _steps.Push(steps);
    }

    internal Component Owner { get; }
    internal bool WaitsForEndOfFrame => _waiting is EndOfFrameWait;

    public bool IsRunning => _steps.Count > 0;
    public override bool IsOver => !IsRunning;

    /// <summary>Ends it where it stands; its <c>finally</c> blocks run.</summary>
    public void Stop()
    {
        if (!IsRunning)
            return;
        if (_advancing)
        {
            _stopRequested = true; // an iterator cannot be disposed from inside its own step
            return;
        }
        while (_steps.TryPop(out var steps))
            Guarded.Run(static s => s.Dispose(), steps);
        Owner.Routines?.Remove(this);
    }

    private bool _stopRequested;

    internal void Advance()
    {
        if (_waiting is { } waiting && !Guard(static wait => wait.IsOver, waiting))
            return;
        _waiting = null;

        _advancing = true;
        while (_steps.TryPeek(out var steps) && !_stopRequested)
        {
            // False means finished or thrown; `_failed` tells them apart, so that outer steps
            // don't go on after an error.
            if (!Guard(static steps => steps.MoveNext(), steps))
            {
                if (_failed)
                    break;
                _steps.Pop().Dispose();
                continue; // the outer steps go on in the same frame
            }
            // Nested steps start in this same call: if they end without yielding, the outer ones
            // resume without losing a frame.
            if (steps.Current is NestedWait nested)
            {
                _steps.Push(nested.Steps);
                continue;
            }
            _waiting = steps.Current;
            _waiting?.Begin();
            break;
        }
        _advancing = false;
        if (_stopRequested || _failed || !IsRunning)
        {
            Stop();
            // `Stop` returns early when the steps ran out by themselves, so the owner's list is
            // cleared here too.
            Owner.Routines?.Remove(this);
        }
    }

    private bool _failed;

    private bool Guard<T>(Func<T, bool> step, T subject)
    {
        try
        {
            return step(subject);
        }
        catch (Exception exception)
        {
            Log.Error($"A routine of {Owner} failed.", exception);
            return !(_failed = true);
        }
    }
}

/// <summary>Advances every routine of a host once a frame, in the order they were started.</summary>
public sealed class RoutineRunner
{
    private readonly List<Routine> _running = [];

    internal Routine Start(Component owner, IEnumerator<Wait?> steps)
    {
        var routine = new Routine(owner, steps);
        // The caller still gets a routine, already over, so waiting for it does not hang.
        if (!owner.IsAlive || !owner.GameObject.ActiveInHierarchy)
        {
            routine.Stop();
            return routine;
        }
        (owner.Routines ??= []).Add(routine);
        routine.Advance();
        if (routine.IsRunning)
            _running.Add(routine);
        return routine;
    }

    internal void Run() => Run(endOfFrame: false);

    internal void RunEndOfFrame() => Run(endOfFrame: true);

    private void Run(bool endOfFrame)
    {
        var count = _running.Count; // a routine started now has had its first step
        for (var i = 0; i < count; i++)
        {
            var routine = _running[i];
            if (!routine.IsRunning || routine.WaitsForEndOfFrame != endOfFrame)
                continue;
            if (routine.Owner.IsAlive)
                routine.Advance();
            else
                routine.Stop();
        }
        // Entries leave only after the loop, which keeps its indexes valid; until then `IsRunning`
        // skips the ended ones.
        if (endOfFrame)
            _running.RemoveAll(static routine => !routine.IsRunning);
    }
}

using System.Runtime.CompilerServices;
using Hubbub.Engine.Services;
using MoonSharp.Interpreter;
using MoonSharp.Interpreter.Debugging;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// A script went over a limit. This is not one of the interpreter's exceptions, so no pcall catches it and no error handler runs.
/// </summary>
public sealed class ScriptStoppedException(string reason) : Exception(reason);

/// <summary>
/// The limits on time, stack and memory for all scripts of a game together. It is checked before every instruction (the interpreter
/// takes it for a debugger), before every library call, and in every loop whose length a script controls.
/// </summary>
internal sealed class ScriptWatch : IDebugger
{
    /// <summary>Characters in one text that a library function takes or makes.</summary>
    public const int LongestText = 8 << 20;

    // The time budget in milliseconds, topped up frame by frame. A short burst passes; a script that eats every frame runs dry. With the
    // grace that the other scripts get for the rest of a frame in which one was stopped, the screen stands still for half a second.
    private const int BurstTime = 350;
    private const int TimePerFrame = 100;
    private const int GraceTime = 30;

    private const long MaxMemory = 128 << 20;
    private const long BytesBetweenMemoryChecks = 16 << 20;

    /// <summary>
    /// Bytes that one instruction may take. Joined texts that double have no other limit, and the last of them would take long to copy.
    /// </summary>
    private const long MaxAtOnce = 32 << 20;

    /// <summary>Started within one call. Each takes 2 MB.</summary>
    private const int MaxCoroutines = 50;

    /// <summary>Bytes of native stack. Unwinding needs a multiple of that again, and some threads have only 1.5 MB.</summary>
    private const int DeepestStack = 256 << 10;

    private readonly long _heapAtStart = GC.GetTotalMemory(false);
    private long _timeLeft = BurstTime;
    private long? _frame;
    private WorkClock _clock = new();
    private int _thread = Environment.CurrentManagedThreadId;
    private long _startedAt;
    private long _nextLook;
    private int _coroutines;
    private nint _stackAtCall;

    /// <summary>By all calls that have ended.</summary>
    private long _allocated;
    private long _threadBytesAtCall;
    private long _nextMemoryCheck = MaxMemory;
    private long _allocatedAtCheck;

    /// <summary>Why the current call is being stopped; none while all is well.</summary>
    public string? StopReason { get; private set; }

    /// <summary>Milliseconds of work.</summary>
    public long TimeLeft => _timeLeft - (_clock.Milliseconds - _startedAt);

    private long Allocated => _allocated + GC.GetAllocatedBytesForCurrentThread() - _threadBytesAtCall;

    /// <summary>The game calls into a script.</summary>
    public void Begin()
    {
        if (_frame is { } last && Time.Frame > last)
            _timeLeft = Math.Min(BurstTime, _timeLeft + (Time.Frame - last) * TimePerFrame);
        _frame = Time.Frame;
        if (_thread != Environment.CurrentManagedThreadId)
            (_clock, _thread) = (new WorkClock(), Environment.CurrentManagedThreadId);
        _startedAt = _clock.Milliseconds;
        _nextLook = Environment.TickCount64 + _timeLeft;
        _coroutines = 0;
        _stackAtCall = StackPointer();
        _threadBytesAtCall = GC.GetAllocatedBytesForCurrentThread();
        _allocatedAtCheck = _allocated;
    }

    public void End()
    {
        _timeLeft = StopReason == null ? TimeLeft : GraceTime;
        _allocated = Allocated;
        StopReason = null;
    }

    /// <exception cref="ScriptStoppedException">A limit is reached.</exception>
    public void Check()
    {
        if (StopReason != null)
            throw Stop(StopReason);
        if (_stackAtCall - StackPointer() > DeepestStack || !RuntimeHelpers.TryEnsureSufficientExecutionStack())
            throw Stop("its calls are nested too deeply");
        if (Environment.TickCount64 > _nextLook)
            CheckTime();
        var allocated = Allocated;
        if (allocated - _allocatedAtCheck > MaxAtOnce)
            throw Stop("it takes too much memory at once");
        _allocatedAtCheck = allocated;
        if (allocated > _nextMemoryCheck)
            CheckMemory();
    }

    public void CheckCoroutine() => CheckCount(++_coroutines, MaxCoroutines, "coroutines");

    /// <summary>Stops a script that asks for more of something than any game needs.</summary>
    public void CheckCount(long count, long most, string what)
    {
        if (count > most)
            throw Stop($"it asks for too many {what}");
    }

    /// <summary>The same as <see cref="Check"/>, for a function that is building a text of that length.</summary>
    public void CheckText(double length)
    {
        Check();
        if (length > LongestText)
            throw new ScriptRuntimeException("resulting string too large");
    }

    /// <summary>Counts what another thread did for the scripts.</summary>
    public void AddWork(long milliseconds, long allocated)
    {
        _timeLeft -= milliseconds;
        _nextLook = 0;
        _allocated += allocated;
        _allocatedAtCheck = Allocated;
    }

    /// <summary>Gives the exception to throw. Every later check of this call fails too, also when a script swallows it.</summary>
    public ScriptStoppedException Stop(string reason) => new(StopReason ??= reason);

    bool IDebugger.IsPauseRequested()
    {
        Check();
        return false;
    }

    // Each level that rethrows an error adds to the stack, so errors are checked on their way out.
    bool IDebugger.SignalRuntimeException(ScriptRuntimeException ex)
    {
        Check();
        return false;
    }

    DebuggerAction IDebugger.GetAction(int ip, SourceRef sourceref) => new() { Action = DebuggerAction.ActionType.Run };

    DebuggerCaps IDebugger.GetDebuggerCaps() => 0;

    List<DynamicExpression> IDebugger.GetWatchItems() => [];

    void IDebugger.SetDebugService(DebugService debugService) { }

    void IDebugger.SetSourceCode(SourceCode sourceCode) { }

    void IDebugger.SetByteCode(string[] byteCode) { }

    void IDebugger.SignalExecutionEnded() { }

    void IDebugger.Update(WatchType watchType, IEnumerable<WatchItem> items) { }

    void IDebugger.RefreshBreakpoints(IEnumerable<SourceRef> refs) { }

    private void CheckTime()
    {
        if (TimeLeft <= 0)
            throw Stop("it takes too long");
        _nextLook = Environment.TickCount64 + TimeLeft;
    }

    /// <summary>Garbage does not count, but a collection is slow: it is forced only when the heap looks too large.</summary>
    private void CheckMemory()
    {
        if (TakesTooMuch())
        {
            GC.Collect();
            if (TakesTooMuch())
                throw Stop("it takes too much memory");
        }
        _nextMemoryCheck = Allocated + BytesBetweenMemoryChecks;
    }

    private bool TakesTooMuch() => GC.GetTotalMemory(false) - _heapAtStart > MaxMemory;

    private static unsafe nint StackPointer()
    {
        byte here;
        return (nint)(&here);
    }
}

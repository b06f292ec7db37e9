using MoonSharp.Interpreter;
using MoonSharp.Interpreter.Debugging;

namespace Hubbub.Game.PlayerGames;

/// <summary>A script that would never have come to an end. Its own error handling does not help it: the next step fails, too.</summary>
internal sealed class ScriptEndlessException(string message) : ScriptRuntimeException(message);

/// <summary>
/// Counts what scripts do. The interpreter asks its debugger before each step, and this is one that says no when a call of the game has
/// taken too many of them, too long or too much memory, or is nested too deeply.
/// </summary>
internal sealed class ScriptWatch : IDebugger
{
    private const int MostSteps = 10_000_000;

    /// <summary>Milliseconds. Steps are quick; this is for those that are not.</summary>
    private const int LongestTime = 2000;

    private const long MostMemory = 256 << 20;

    /// <summary>What the process may grow by while a game runs. Scripts can keep a little more in every frame.</summary>
    private const long MostKept = 1 << 30;

    /// <summary>Bytes of this thread's stack. Errors need room, too, on their way out.</summary>
    private const int DeepestStack = 256 << 10;

    private readonly long _keptBefore = GC.GetTotalMemory(false);
    private int _calls,
        _steps;
    private bool _isFull;
    private long _until,
        _memoryBefore;
    private nint _stackBefore;

    /// <summary>No call of a script is under way around this one.</summary>
    public bool IsOutermost => _calls == 1;

    /// <summary>A call begins. Those inside it share its time.</summary>
    public unsafe Scope Begin()
    {
        if (_calls == 0 && (_isFull |= HasGrown(false) && HasGrown(true)))
            throw new ScriptEndlessException("the game keeps too much in memory");
        if (_calls++ == 0)
        {
            byte here;
            (_steps, _until, _stackBefore) = (0, Environment.TickCount64 + LongestTime, (nint)(&here));
            _memoryBefore = GC.GetAllocatedBytesForCurrentThread();
        }
        return new Scope(this);
    }

    public unsafe bool IsPauseRequested()
    {
        byte here;
        if (_stackBefore - (nint)(&here) > DeepestStack)
            throw new ScriptRuntimeException("it is nested too deeply");
        if (++_steps > MostSteps || Environment.TickCount64 > _until)
            throw new ScriptEndlessException("it takes too long");
        if (GC.GetAllocatedBytesForCurrentThread() - _memoryBefore > MostMemory)
            throw new ScriptEndlessException("it takes too much memory");
        return false;
    }

    public DebuggerAction GetAction(int ip, SourceRef sourceref) => new() { Action = DebuggerAction.ActionType.Run };

    public bool SignalRuntimeException(ScriptRuntimeException ex) => false;

    public DebuggerCaps GetDebuggerCaps() => 0;

    public List<DynamicExpression> GetWatchItems() => [];

    public void SetDebugService(DebugService debugService) { }

    public void SetSourceCode(SourceCode sourceCode) { }

    public void SetByteCode(string[] byteCode) { }

    public void SignalExecutionEnded() { }

    public void Update(WatchType watchType, IEnumerable<WatchItem> items) { }

    public void RefreshBreakpoints(IEnumerable<SourceRef> refs) { }

    /// <param name="exactly">Without what nobody needs any more, which takes a while to find out.</param>
    private bool HasGrown(bool exactly) => GC.GetTotalMemory(exactly) - _keptBefore > MostKept;

    public readonly ref struct Scope(ScriptWatch watch)
    {
        public void Dispose() => watch._calls--;
    }
}

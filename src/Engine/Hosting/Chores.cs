using System.Diagnostics;

namespace Hubbub.Engine.Hosting;

/// <summary>Work that only the host's thread can do, but not all in one frame: a frame begins chores only while it is young.</summary>
internal sealed class Chores(Clock clock)
{
    /// <summary>By the length of the last frame: on a machine with few frames a fixed time would take ages.</summary>
    private const float ShareForAwaited = 0.25f;

    private static readonly TimeSpan SpareTime = TimeSpan.FromMilliseconds(3);

    /// <summary>Half of what gathers until a collection comes by itself, perhaps just when a window opens.</summary>
    private const long MuchGarbage = 2 << 20;

    private readonly Queue<Action> _awaited = [];
    private readonly Queue<Action> _spare = [];
    private long _allocatedBefore;
    private bool _isDone = true;

    /// <summary>The player is waiting for it, so even a busy frame does one of these.</summary>
    public void Add(Action chore) => _awaited.Enqueue(chore);

    /// <summary>It only saves time later, and is left to frames with nothing else to do.</summary>
    public void AddForSpareTime(Action chore) => _spare.Enqueue(chore);

    /// <param name="frameStart">A timestamp of the stopwatch.</param>
    public void Run(long frameStart)
    {
        if (_awaited.Count + _spare.Count == 0)
        {
            CleanUp();
            return;
        }
        _isDone = false;
        if (_awaited.TryDequeue(out var first))
        {
            Guarded.Run(first);
            Run(_awaited, frameStart, TimeSpan.FromSeconds(clock.UnscaledDelta * ShareForAwaited));
        }
        else
            Run(_spare, frameStart, SpareTime);
    }

    /// <summary>After the last chore, in a frame without any.</summary>
    private void CleanUp()
    {
        if (_isDone)
            return;
        _isDone = true;
        if (GC.GetTotalAllocatedBytes() - _allocatedBefore < MuchGarbage)
            return;
        GC.Collect(0);
        _allocatedBefore = GC.GetTotalAllocatedBytes();
    }

    private static void Run(Queue<Action> chores, long frameStart, TimeSpan until)
    {
        while (chores.Count > 0 && Stopwatch.GetElapsedTime(frameStart) < until)
            Guarded.Run(chores.Dequeue());
    }
}

using System.Diagnostics;

namespace Hubbub.Engine.Hosting;

/// <summary>Work that only the host's thread can do, but not all in one frame: a frame begins chores only while it is young.</summary>
internal sealed class Chores(Clock clock)
{
    /// <summary>By the length of the last frame: on a machine with few frames a fixed time would take ages.</summary>
    private const float ShareForAwaited = 0.12f;

    private static readonly TimeSpan SpareTime = TimeSpan.FromMilliseconds(3);

    /// <summary>Half of what gathers until a collection comes by itself, perhaps in a frame that has enough to do.</summary>
    private const long MuchGarbage = 2 << 20;

    private readonly Queue<Action> _awaited = [];
    private readonly Queue<Action> _spare = [];
    private long _allocatedBefore;
    private int _collections;
    private bool _wasIdle = true;

    public bool AreDone => _awaited.Count + _spare.Count == 0;

    /// <summary>The player is waiting for it, so even a busy frame does one of these.</summary>
    public void Add(Action chore) => _awaited.Enqueue(chore);

    /// <summary>It only saves time later, and is left to frames with nothing else to do.</summary>
    public void AddForSpareTime(Action chore) => _spare.Enqueue(chore);

    /// <param name="began">
    /// A timestamp of the stopwatch. Without one, in virtual time, neither a slow frame nor garbage keeps anything waiting.
    /// </param>
    /// <param name="hasMuchToDraw">No time is spare, although the frame is young.</param>
    public void Run(long? began, bool hasMuchToDraw)
    {
        var isIdle = AreDone;
        if (isIdle && _wasIdle || hasMuchToDraw && _awaited.Count == 0 || began != null && CleanUp())
            return;
        var frameStart = began ?? Stopwatch.GetTimestamp();
        _wasIdle = isIdle;
        if (_awaited.TryDequeue(out var first))
        {
            Guarded.Run(first);
            Run(_awaited, frameStart, TimeSpan.FromSeconds(clock.UnscaledDelta * ShareForAwaited));
        }
        else
            Run(_spare, frameStart, SpareTime);
    }

    /// <summary>Collecting what chores left is a chore of its own: true when that is enough for this frame.</summary>
    private bool CleanUp()
    {
        var isDue = GC.CollectionCount(0) == _collections && GC.GetTotalAllocatedBytes() - _allocatedBefore >= MuchGarbage;
        if (isDue)
            GC.Collect(0);
        if (GC.CollectionCount(0) != _collections)
            (_collections, _allocatedBefore) = (GC.CollectionCount(0), GC.GetTotalAllocatedBytes());
        return isDue;
    }

    private static void Run(Queue<Action> chores, long frameStart, TimeSpan until)
    {
        while (chores.Count > 0 && Stopwatch.GetElapsedTime(frameStart) < until)
            Guarded.Run(chores.Dequeue());
    }
}

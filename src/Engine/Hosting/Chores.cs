using System.Diagnostics;

namespace Hubbub.Engine.Hosting;

/// <summary>Work that only the host's thread can do, but not all in one frame: each frame does as much as fits into its first quarter.</summary>
internal sealed class Chores(Clock clock)
{
    private const float ShareOfAFrame = 0.25f;

    private readonly Queue<Action> _awaited = [];
    private readonly Queue<Action> _spare = [];

    /// <summary>The player is waiting for it, so even the busiest frame does one of these.</summary>
    public void Add(Action chore) => _awaited.Enqueue(chore);

    /// <summary>It only saves time later, and is left to frames with nothing else to do.</summary>
    public void AddForSpareTime(Action chore) => _spare.Enqueue(chore);

    /// <param name="frameStart">A timestamp of the stopwatch.</param>
    public void Run(long frameStart)
    {
        var allowed = TimeSpan.FromSeconds(clock.UnscaledDelta * ShareOfAFrame);
        var queue = _awaited.Count > 0 ? _awaited : _spare;
        if (_awaited.TryDequeue(out var first))
            Guarded.Run(first);
        while (queue.Count > 0 && Stopwatch.GetElapsedTime(frameStart) < allowed)
            Guarded.Run(queue.Dequeue());
    }
}

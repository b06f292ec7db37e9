namespace Hubbub.Testing;

public static class Memory
{
    /// <summary>
    /// The bytes that a run of <paramref name="action"/> allocates on this thread once everything is warm. The best of several runs counts:
    /// now and then the runtime itself allocates, when it compiles a method anew or empties its pools.
    /// </summary>
    public static long AllocatedBy(Action action)
    {
        action();
        var least = long.MaxValue;
        for (var run = 0; run < 5 && least > 0; run++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            action();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}

using System.Runtime.InteropServices;

namespace Hubbub.Bench;

/// <summary>How long this thread has had a processor: other programs on the machine do not count. Linux only.</summary>
internal static unsafe partial class ThreadTime
{
    private const int ThreadClock = 3;

    public static double Milliseconds
    {
        get
        {
            long* time = stackalloc long[2];
            _ = clock_gettime(ThreadClock, time);
            return time[0] * 1e3 + time[1] / 1e6;
        }
    }

    [LibraryImport("libc")]
    private static partial int clock_gettime(int clock, long* time);
}

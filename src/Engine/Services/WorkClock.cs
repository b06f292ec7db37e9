using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Hubbub.Engine.Services;

/// <summary>
/// Counts the milliseconds in which the thread that made it was at work. On a crowded machine others work meanwhile, which is not that
/// thread's doing. Where the system does not tell, it is an ordinary clock.
/// </summary>
public sealed partial class WorkClock
{
    private readonly Func<long?> _read;
    private long _last;

    public WorkClock()
    {
        _read =
            OperatingSystem.IsWindows() ? OnWindows()
            : OperatingSystem.IsMacOS() ? OnMac()
            : OnLinux();
        if (_read() == null)
            _read = static () => Environment.TickCount64;
    }

    /// <summary>Any thread may ask. When its own has ended, the clock stands still.</summary>
    public long Milliseconds => _last = Math.Max(_last, _read() ?? _last);

    private static Func<long?> OnLinux()
    {
        const string statistics = "/proc/thread-self/schedstat"; // begins with the nanoseconds at work
        if (!File.Exists(statistics))
            return static () => null;
        var file = File.OpenHandle(statistics);
        return () =>
        {
            Span<byte> text = stackalloc byte[100];
            try
            {
                var parts = Encoding.ASCII.GetString(text[..RandomAccess.Read(file, text, 0)]).Split(' ');
                return long.Parse(parts[0], CultureInfo.InvariantCulture) / 1_000_000;
            }
            catch (IOException)
            {
                return null; // the thread has ended
            }
        };
    }

    private static Func<long?> OnWindows()
    {
        const int mayAsk = 0x800;
        var thread = OpenThread(mayAsk, inherit: false, GetCurrentThreadId());
        return () =>
            GetThreadTimes(thread, out _, out _, out var system, out var own) ? (system + own) / TimeSpan.TicksPerMillisecond : null;
    }

    private static Func<long?> OnMac()
    {
        const int basicInfo = 3;
        var thread = GetPort(GetThread());
        return () =>
        {
            // Seconds and microseconds of its own work, the same of the system's for it, and six numbers more.
            Span<int> info = stackalloc int[10];
            var length = info.Length;
            return GetInfo(thread, basicInfo, info, ref length) == 0 ? (info[0] + info[2]) * 1000L + (info[1] + info[3]) / 1000 : null;
        };
    }

    [LibraryImport("kernel32")]
    private static partial int GetCurrentThreadId();

    [LibraryImport("kernel32")]
    private static partial SafeWaitHandle OpenThread(int access, [MarshalAs(UnmanagedType.Bool)] bool inherit, int thread);

    [LibraryImport("kernel32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool GetThreadTimes(SafeWaitHandle thread, out long start, out long end, out long system, out long own);

    [LibraryImport("/usr/lib/libSystem.dylib", EntryPoint = "pthread_self")]
    private static partial nint GetThread();

    [LibraryImport("/usr/lib/libSystem.dylib", EntryPoint = "pthread_mach_thread_np")]
    private static partial int GetPort(nint thread);

    [LibraryImport("/usr/lib/libSystem.dylib", EntryPoint = "thread_info")]
    private static partial int GetInfo(int thread, int kind, Span<int> info, ref int length);
}

using System.Runtime.InteropServices;

namespace Hubbub.Engine.Hosting;

/// <summary>Where the window system, Skia and a driver without a graphics card keep what they need.</summary>
internal static unsafe class NativeHeap
{
    /// <summary>Gives the system back what is free. On Linux the heap keeps it otherwise; elsewhere it does so by itself.</summary>
    public static void Trim()
    {
        if (
            OperatingSystem.IsLinux()
            && NativeLibrary.TryLoad("libc.so.6", out var library)
            && NativeLibrary.TryGetExport(library, "malloc_trim", out var trim)
        )
            ((delegate* unmanaged<nuint, int>)trim)(0);
    }
}

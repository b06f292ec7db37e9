using System.Runtime.InteropServices;

namespace Hubbub.Engine.Hosting;

/// <summary>
/// What no handler hears of: a stack without end, a fault in a graphics driver, a machine out of memory. The runtime and the libraries write
/// their last words to the error output, which nobody reads of a game that was started from the desktop; here they go to the log.
/// </summary>
internal static partial class LastWords
{
    private const int ErrorOutput = 2,
        WriteOnly = 1;

    /// <summary>The console goes on showing what the program itself says.</summary>
    public static void Keep(LogFile log)
    {
        if (!OperatingSystem.IsLinux() && !OperatingSystem.IsMacOS())
            return; // Windows lists them among its events
        var console = Console.OpenStandardError(); // a copy that stays with the console
        var append = OperatingSystem.IsMacOS() ? 0x8 : 0x400;
        var file = Open(log.Path, WriteOnly | append);
        if (file < 0)
            return;
        Redirect(file, ErrorOutput);
        Close(file);
        Console.SetError(new StreamWriter(console) { AutoFlush = true });
    }

    [LibraryImport("libc", EntryPoint = "dup2")]
    private static partial int Redirect(int from, int to);

    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);

    [LibraryImport("libc", EntryPoint = "close")]
    private static partial int Close(int file);
}

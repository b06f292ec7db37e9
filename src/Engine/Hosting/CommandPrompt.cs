using System.Runtime.InteropServices;

namespace Hubbub.Engine.Hosting;

/// <summary>Windows gives a program with a window of its own no console, not even the one that it was started from.</summary>
internal static partial class CommandPrompt
{
    private const int OutputHandle = -11,
        ParentProcess = -1,
        UnknownFile = 0;

    /// <summary>From now on the console's text shows in the command prompt, if there is one and it was not sent elsewhere.</summary>
    public static void Join()
    {
        if (OperatingSystem.IsWindows() && GetFileType(GetStdHandle(OutputHandle)) == UnknownFile)
            AttachConsole(ParentProcess);
    }

    [LibraryImport("kernel32")]
    private static partial nint GetStdHandle(int which);

    [LibraryImport("kernel32")]
    private static partial int GetFileType(nint file);

    [LibraryImport("kernel32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AttachConsole(int process);
}

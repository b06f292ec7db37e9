using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Hubbub.Engine.Audio;

/// <summary>
/// Linux's sound library writes every step of a failure to the error output, eight lines for a machine without a loudspeaker. What a player
/// needs of that is one.
/// </summary>
internal static unsafe class AlsaErrors
{
    /// <summary>Until the library is told otherwise, for all who use it in this process.</summary>
    public static void Mute() => SetHandler(&Ignore);

    public static void Unmute() => SetHandler(null);

    private static void SetHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler)
    {
        if (
            OperatingSystem.IsLinux()
            && NativeLibrary.TryLoad("libasound.so.2", out var library)
            && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var set)
        )
            ((delegate* unmanaged[Cdecl]<void*, int>)set)(handler);
    }

    /// <summary>The words for the message follow, as many as it needs.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* message) { }
}

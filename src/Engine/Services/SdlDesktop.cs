/*
 * Passes the game's requests for language, clipboard, browser and file dialog to SDL. All but the
 * dialog finish within the call. ChooseFile puts what SDL needs into unmanaged memory and returns;
 * SDL later calls OnChosen, perhaps on another thread, which frees that memory and runs exactly
 * one of the two callbacks.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Hubbub.Engine.Services;

/// <summary>The player's real desktop. The clipboard and the file dialog need the window to be open.</summary>
public sealed unsafe class SdlDesktop : IDesktop
{
    public string Locale
    {
        get
        {
            using var locales = SDL_GetPreferredLocales();
            if (locales is not { Count: > 0 })
                return "en";
            // The strings belong to the list that is freed on return, so they are copied here.
            // "zh" with "TW" gives "zh-TW"; "ko" without a country stays "ko".
            var first = locales[0];
            var language = Marshal.PtrToStringUTF8((nint)first.language);
            var country = Marshal.PtrToStringUTF8((nint)first.country);
            return country == null ? language ?? "en" : $"{language}-{country}";
        }
    }

    public string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set
        {
            if (!SDL_SetClipboardText(value))
                Log.Warning($"Nothing was copied: {SDL_GetError()}");
        }
    }

    public bool Browse(Uri address)
    {
        if (SDL_OpenURL(address.AbsoluteUri))
            return true;
        Log.Warning($"No browser opened for {address}: {SDL_GetError()}");
        return false;
    }

    public void ChooseFile(string title, string endings, Action<string?> chosen, Action failed)
    {
        // SDL reads the filter until its callback runs, after this method's stack frame may be
        // gone, so it lies in unmanaged memory that the collector neither moves nor frees.
        var dialog = (Dialog*)NativeMemory.Alloc((nuint)sizeof(Dialog));
        dialog->Filter.name = CopyText(endings.Replace(";", ", "));
        dialog->Filter.pattern = CopyText(endings);
        // The handle keeps both callbacks alive while only native code refers to them.
        dialog->Chosen = GCHandle.ToIntPtr(GCHandle.Alloc((chosen, failed)));
        var wishes = SDL_CreateProperties();
        SDL_SetStringProperty(wishes, SDL_PROP_FILE_DIALOG_TITLE_STRING, title);
        SDL_SetPointerProperty(wishes, SDL_PROP_FILE_DIALOG_FILTERS_POINTER, (nint)(&dialog->Filter));
        SDL_SetNumberProperty(wishes, SDL_PROP_FILE_DIALOG_NFILTERS_NUMBER, 1);
        SDL_ShowFileDialogWithProperties(SDL_FileDialogType.SDL_FILEDIALOG_OPENFILE, &OnChosen, (nint)dialog, wishes);
        // Only the property set goes here; the dialog's block must last until OnChosen.
        SDL_DestroyProperties(wishes);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnChosen(nint state, byte** files, int filter)
    {
        var dialog = (Dialog*)state;
        var handle = GCHandle.FromIntPtr(dialog->Chosen);
        var (chosen, failed) = ((Action<string?>, Action))handle.Target!;
        // Both callbacks are already in locals, so everything can be freed before either runs.
        handle.Free();
        NativeMemory.Free(dialog->Filter.name);
        NativeMemory.Free(dialog->Filter.pattern);
        NativeMemory.Free(dialog);

        // A null list means an error; a list whose first entry is null means that the player
        // cancelled.
        if (files == null)
        {
            Log.Warning($"No file dialog opened: {SDL_GetError()}");
            failed();
        }
        else
            chosen(Marshal.PtrToStringUTF8((nint)files[0]) is { Length: > 0 } path ? path : null); // some dialogs name nothing when closed
    }

    private static byte* CopyText(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        // The extra zeroed byte ends the string for C: "png;jpg" takes 8 bytes.
        var copy = (byte*)NativeMemory.AllocZeroed((nuint)bytes.Length + 1);
        bytes.CopyTo(new Span<byte>(copy, bytes.Length));
        return copy;
    }

    /// <summary>What the open dialog still reads; it is freed with the player's choice.</summary>
    private struct Dialog
    {
        public SDL_DialogFileFilter Filter;
        public nint Chosen;
    }
}

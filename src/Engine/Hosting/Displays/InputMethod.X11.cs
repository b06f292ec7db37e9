/*
 * Declares what the input method needs from Xlib and the C library: constants, mirrors of three
 * native structs, and imports. The structs are read in place through pointers that Xlib hands to
 * the callbacks, so their offsets must match the native ones exactly.
 */
using System.Runtime.InteropServices;

namespace Hubbub.Engine.Hosting.Displays;

// What X11 brings for it.
internal sealed unsafe partial class InputMethod
{
    private const string X11 = "libX11.so.6";
    private const int KeyPress = 2,
        KeyRelease = 3;

    /// <summary>How a service shows what it has in the making: through the callbacks, or in a window of its own.</summary>
    private const nint InField = 0x0002 | 0x0200,
        InWindow = 0x0008 | 0x0400;

    /// <summary>Reversed or highlighted.</summary>
    private const nuint Marked = 1 | 4;

    /// <summary>
    /// Draw receives this from Xlib. Three ints fill 12 bytes, and sequential layout pads to 16
    /// before the pointer, as C does on 64 bits.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Change
    {
        /// <summary>
        /// First and Length count letters, not bytes, and Draw clamps both to what it holds.
        /// </summary>
        public int Caret,
            First,
            Length;
        /// <summary>
        /// Null when letters are only removed.
        /// </summary>
        public Letters* Text;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Letters
    {
        public ushort Length;
        /// <summary>
        /// One entry for each letter, or null when none is marked.
        /// </summary>
        public nuint* Marks;
        public int AreWide;
        public nint Text;
    }

    /// <summary>As it is where pointers have 64 bits.</summary>
    [StructLayout(LayoutKind.Explicit)]
    private struct KeyEvent
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(32)]
        public nint Window;

        /// <summary>
        /// Hear compares this with the last key's time to recognise an answer; 0 marks a key made
        /// by the service.
        /// </summary>
        [FieldOffset(56)]
        public nint Time;

        [FieldOffset(84)]
        public int Code;
    }

    [DllImport(X11)]
    private static extern byte* XSetLocaleModifiers(byte* modifiers);

    [DllImport(X11)]
    private static extern nint XOpenIM(nint display, nint resources, nint name, nint type);

    [DllImport(X11)]
    private static extern int XCloseIM(nint service);

    [DllImport(X11)]
    private static extern nint XIMOfIC(nint context);

    /// <summary>
    /// A null name ends the list, so a single pair is passed with name2 null.
    /// </summary>
    [DllImport(X11)]
    private static extern void* XVaCreateNestedList(int nothing, byte* name, void* value, byte* name2, void* value2, byte* end);

    [DllImport(X11)]
    private static extern nint XCreateIC(
        nint service,
        byte* name,
        nint value,
        byte* name2,
        nint value2,
        byte* name3,
        void* value3,
        nint end
    );

    [DllImport(X11)]
    private static extern byte* XSetICValues(nint context, byte* name, void* value, byte* end);

    [DllImport(X11)]
    private static extern void XSetICFocus(nint context);

    [DllImport(X11)]
    private static extern void XUnsetICFocus(nint context);

    /// <summary>
    /// The caller owns the returned text and must release it with XFree, as Reset does.
    /// </summary>
    [DllImport(X11)]
    private static extern void* Xutf8ResetIC(nint context);

    /// <summary>
    /// Returns the length in bytes even when room is too small, so Hear calls it with 0 to measure,
    /// then again to fill.
    /// </summary>
    [DllImport(X11)]
    private static extern int Xutf8LookupString(nint context, KeyEvent* key, byte* text, int room, nint* symbol, int* status);

    /// <summary>
    /// Not 0 when the input method has taken the event.
    /// </summary>
    [DllImport(X11)]
    private static extern int XFilterEvent(KeyEvent* happened, nint window);

    [DllImport(X11)]
    private static extern int XPutBackEvent(nint display, KeyEvent* happened);

    /// <summary>
    /// Fills 32 bytes, one bit for each of 256 key numbers.
    /// </summary>
    [DllImport(X11)]
    private static extern int XQueryKeymap(nint display, byte* keys);

    [DllImport(X11)]
    private static extern int XFree(void* memory);

    /// <summary>
    /// Changes the environment that native libraries read; .NET's own setter on Unix changes only a
    /// managed copy.
    /// </summary>
    [DllImport("libc", EntryPoint = "setenv", CharSet = CharSet.Ansi)]
    private static extern int SetVariable(string name, string value, int overwrites);
}

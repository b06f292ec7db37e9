using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Hubbub.Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Hubbub.Engine.Hosting.Displays;

/// <summary>
/// The service with which players on X11 write Korean or Japanese. It may end and start again at any time. SDL would go on using what
/// X11 frees then, and crash: it is left with the keyboard alone, and gets from here what the service writes.
/// </summary>
internal sealed unsafe partial class InputMethod : IDisposable
{
    /// <summary>
    /// Nanoseconds; when nothing has come or gone for so long, the service has answered all keys. Waiting for an answer of another kind
    /// before that mixes up the letters, as X11 puts each that arrives meanwhile in front of the last one, and hides a change of what is in
    /// the making until the next key. And if the service is about to end, X11 would wait for ever.
    /// </summary>
    private const ulong SilentTime = 500_000_000;

    /// <summary>The same when the service has handed back the last key's release: all that can still come is what that key changed.</summary>
    private const ulong SettlingTime = 100_000_000;

    private const int AnswersAtOnce = 4;

    /// <summary>Of the screen's height.</summary>
    private const float RoomForLists = 0.25f;

    private static readonly string? Modifiers = OperatingSystem.IsLinux() ? Environment.GetEnvironmentVariable("XMODIFIERS") : null;
    private static readonly List<InputMethod> All = [];

    private readonly SDL_Window* _window;
    private readonly nint _display;
    private readonly nint _id;
    private readonly List<(Rune Letter, bool IsMarked)> _composed = [];
    private readonly List<byte[]> _texts = []; // of events that nobody has read yet
    private readonly Dictionary<int, Key> _keys = []; // by the numbers that X11 gives them
    private nint _context; // none while there is no service
    private (short X, short Y) _place;
    private bool _hasMoved;
    private ulong _busyAt;
    private nint _lastKeyTime; // of what the service was given
    private bool _hasAnswered; // that key, and it was a release

    private InputMethod(SDL_Window* window)
    {
        _window = window;
        var properties = SDL_GetWindowProperties(window);
        _display = SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        _id = (nint)SDL_GetNumberProperty(properties, SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        All.Add(this);
        SDL_SetX11EventHook(&Hear, 0);
    }

    /// <summary>Without a service named in the system's settings, the keyboard is all there is.</summary>
    public static InputMethod? For(SDL_Window* window) =>
        Modifiers != null && SDL_GetCurrentVideoDriver() == "x11" ? new InputMethod(window) : null;

    /// <summary>Starts SDL's part for windows, and hides the service from it.</summary>
    public static bool StartVideo()
    {
        if (Modifiers != null)
            SetVariable("XMODIFIERS", "@im=none", 1);
        var started = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        if (Modifiers != null)
            SetVariable("XMODIFIERS", Modifiers, 1);
        return started;
    }

    public void Focus(bool hasFocus)
    {
        if (hasFocus)
            Connect();
        if (_context == 0)
            return;
        if (hasFocus)
            XSetICFocus(_context);
        else
            XUnsetICFocus(_context);
    }

    /// <summary>
    /// Text is being typed there in the window. The service knows a point only, and opens its lists below that, or above it where the screen
    /// ends: neither may cover the line.
    /// </summary>
    public void MoveTo(in SDL_Rect line)
    {
        int top;
        SDL_Rect screen;
        SDL_GetWindowPosition(_window, null, &top);
        SDL_GetDisplayBounds(SDL_GetDisplayForWindow(_window), &screen);
        var room = screen.y + screen.h - (top + line.y + line.h);
        (_place, _hasMoved) = (((short)line.x, (short)(line.y + (room < screen.h * RoomForLists ? 0 : line.h))), true);
    }

    /// <summary>Drops what is in the making.</summary>
    public void Reset()
    {
        if (_context != 0)
            XFree(Xutf8ResetIC(_context));
        _composed.Clear();
        _busyAt = 0; // all answers have come
    }

    /// <summary>
    /// The service hands back one key at a time, and the next when that has been read. Read once in each picture, it falls behind a quick
    /// player on a slow machine, and loses keys.
    /// </summary>
    public void Listen()
    {
        for (var i = 0; i < AnswersAtOnce && _context != 0 && SDL_GetTicksNS() - _busyAt < SilentTime; i++)
        {
            SDL_Delay(1);
            SDL_PumpEvents();
        }
    }

    /// <summary>X11 has that number for the key.</summary>
    public void Learn(int code, Key key) => _keys[code] = key;

    /// <summary>What the player holds down while the service gets all keys. Those that have not been pressed before are not among them.</summary>
    public void FindKept(HashSet<Key> kept)
    {
        kept.Clear();
        if (_context == 0 || !SDL_TextInputActive(_window))
            return;
        var down = stackalloc byte[32];
        XQueryKeymap(_display, down);
        foreach (var (code, key) in _keys)
            if (IsIn(down, code))
                kept.Add(key);
    }

    /// <summary>All events have been read.</summary>
    public void Rest()
    {
        _texts.Clear();
        TellPlace();
    }

    public void Dispose()
    {
        All.Remove(this);
        if (_context != 0)
            XCloseIM(XIMOfIC(_context)); // which frees both
    }

    /// <summary>Finds a service that has started meanwhile.</summary>
    private void Connect()
    {
        if (_context != 0)
            return;
        XSetLocaleModifiers(Name(""u8));
        var service = XOpenIM(_display, 0, 0, 0);
        if (service == 0)
            return;
        if (GraphicsWindow.ReadsAllLetters())
        {
            var start = stackalloc[] { _id, (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, int>)&Start };
            var draw = stackalloc[] { _id, (nint)(delegate* unmanaged[Cdecl]<nint, nint, Change*, void>)&Draw };
            var callbacks = XVaCreateNestedList(0, Name("preeditStartCallback"u8), start, Name("preeditDrawCallback"u8), draw, null);
            _context = CreateContext(service, InField, Name("preeditAttributes"u8), callbacks);
            XFree(callbacks);
        }
        if (_context == 0)
            _context = CreateContext(service, InWindow, null, null);
        if (_context == 0)
        {
            XCloseIM(service);
            return;
        }
        var end = stackalloc[] { _id, (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, void>)&End };
        XSetICValues(_context, Name("destroyCallback"u8), end, null);
        _hasMoved = true;
        if (SDL_GetKeyboardFocus() == _window)
            XSetICFocus(_context);
    }

    private nint CreateContext(nint service, nint style, byte* name, void* value) =>
        XCreateIC(service, Name("inputStyle"u8), style, Name("clientWindow"u8), _id, name, value, 0);

    private void TellPlace()
    {
        if (!_hasMoved || _context == 0 || SDL_GetTicksNS() - _busyAt < (_hasAnswered ? SettlingTime : SilentTime))
            return;
        _hasMoved = false;
        var place = stackalloc[] { _place.X, _place.Y };
        var attributes = XVaCreateNestedList(0, Name("spotLocation"u8), place, null, null, null);
        XSetICValues(_context, Name("preeditAttributes"u8), attributes, null);
        XFree(attributes);
    }

    private bool IsDown(int code)
    {
        var keys = stackalloc byte[32];
        XQueryKeymap(_display, keys);
        return IsIn(keys, code);
    }

    private static bool IsIn(byte* keys, int code) => (keys[code / 8] & 1 << code % 8) != 0;

    private void Tell(SDL_EventType type, string text, int start = 0, int length = 0)
    {
        if (!SDL_TextInputActive(_window))
            return; // it comes after its field has closed
        var native = GC.AllocateArray<byte>(Encoding.UTF8.GetByteCount(text) + 1, pinned: true); // it ends with a zero
        Encoding.UTF8.GetBytes(text, native);
        _texts.Add(native);
        var told = new SDL_Event
        {
            edit = new SDL_TextEditingEvent // finished text begins with the same fields
            {
                type = type,
                windowID = SDL_GetWindowID(_window),
                text = (byte*)Unsafe.AsPointer(ref native[0]),
                start = start,
                length = length,
            },
        };
        SDL_PushEvent(&told);
    }

    /// <summary>Finished text comes as a key without a number.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Hear(nint nothing, nint happened)
    {
        var key = (KeyEvent*)happened;
        if (key->Type is not (KeyPress or KeyRelease) || Find(key->Window) is not { } method)
            return true;
        if (SDL_TextInputActive(method._window))
        {
            if (key->Code != 0)
                method.Connect();
            method._busyAt = SDL_GetTicksNS();
            method._hasAnswered = key->Type == KeyRelease && key->Time == method._lastKeyTime;
            method._lastKeyTime = Math.Max(method._lastKeyTime, key->Time);
        }
        else if (key->Code != 0 && key->Time <= method._lastKeyTime)
            return XFilterEvent(key, 0) == 0; // handed back after the field has closed: or X11 would take the next key for this one
        if (key->Type == KeyPress && key->Code != 0 && key->Time == 0 && !method.IsDown(key->Code))
        {
            // Made anew by the service, as after a Korean syllable, when the player had let go: or the key would seem to stay down.
            key->Type = KeyRelease;
            XPutBackEvent(method._display, key);
            key->Type = KeyPress;
        }
        if (key->Code != 0 || method._context == 0)
            return true;
        XFilterEvent(key, 0); // or X11 would take the next key for finished text, too
        int status;
        nint symbol;
        var text = new byte[Xutf8LookupString(method._context, key, null, 0, &symbol, &status)];
        fixed (byte* start = text)
            Xutf8LookupString(method._context, key, start, text.Length, &symbol, &status);
        method.Tell(SDL_EventType.SDL_EVENT_TEXT_INPUT, Encoding.UTF8.GetString(text));
        return false;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Start(nint context, nint window, nint nothing) => -1; // text of any length

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Draw(nint context, nint window, Change* change)
    {
        if (Find(window) is not { } method)
            return;
        method._busyAt = SDL_GetTicksNS();
        var composed = method._composed;
        var first = Math.Clamp(change->First, 0, composed.Count);
        composed.RemoveRange(first, Math.Clamp(change->Length, 0, composed.Count - first));
        if (change->Text != null)
        {
            var marks = change->Text->Marks;
            var letters = (Marshal.PtrToStringUTF8(change->Text->Text) ?? "").EnumerateRunes();
            composed.InsertRange(first, letters.Select((letter, place) => (letter, marks != null && (marks[place] & Marked) != 0)));
        }
        var clause = composed.FindIndex(static part => part.IsMarked);
        var length = clause < 0 ? 0 : composed.Skip(clause).TakeWhile(static part => part.IsMarked).Count();
        method.Tell(SDL_EventType.SDL_EVENT_TEXT_EDITING, string.Concat(composed.Select(static part => part.Letter)), clause, length);
    }

    /// <summary>X11 frees the service and its context after this.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void End(nint context, nint window, nint nothing)
    {
        if (Find(window) is not { } method)
            return;
        method._context = 0;
        method._composed.Clear();
        method.Tell(SDL_EventType.SDL_EVENT_TEXT_EDITING, "");
    }

    private static InputMethod? Find(nint window) => All.Find(method => method._id == window);

    /// <summary>The strings in the program's own text stay where they are, and end with a zero.</summary>
    private static byte* Name(ReadOnlySpan<byte> literal) => (byte*)Unsafe.AsPointer(ref MemoryMarshal.GetReference(literal));
}

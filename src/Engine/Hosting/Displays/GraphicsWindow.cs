using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Hubbub.Engine.Hosting.Displays;

/// <summary>A native window with an OpenGL 3.3 context of its own. It is hidden until its owner shows it.</summary>
internal sealed unsafe class GraphicsWindow : IGraphicsContext, IDisposable
{
    /// <summary>The rest is for the title bar, which must not lie outside.</summary>
    private const float MaxOfScreen = 0.9f;

    /// <summary>LC_CTYPE in the C library of Linux.</summary>
    private const int LettersOfLocale = 0;

    /// <summary>The library below keeps its list of windows for the whole process, and several hosts may start at once.</summary>
    private static readonly Lock OneAtATime = new();

    private SDL_GLContextState* _context;

    /// <param name="fitsScreen">The size is meant for a screen at 100 %: it grows with the screen's scale, as far as there is room.</param>
    public GraphicsWindow(string title, Size size, bool needsScreen, bool fitsScreen = false)
    {
        lock (OneAtATime)
            try
            {
                Open(title, size, needsScreen, fitsScreen);
            }
            catch (DisplayUnavailableException) when (OperatingSystem.IsLinux())
            {
                SDL_SetHint(SDL_HINT_VIDEO_FORCE_EGL, "1"u8); // under X11 there are two ways to OpenGL, and the usual one is missing
                Open(title, size, needsScreen, fitsScreen);
            }
    }

    public SDL_Window* Handle { get; private set; }
    public bool IsWatched { get; init; } = true;

    public void MakeCurrent()
    {
        if (SDL_GL_GetCurrentContext() != _context)
            SDL_GL_MakeCurrent(Handle, _context);
    }

    public nint FindFunction(string name) => SDL_GL_GetProcAddress(name);

    public void Swap() => SDL_GL_SwapWindow(Handle);

    public void Dispose()
    {
        lock (OneAtATime)
            Close();
    }

    private void Close()
    {
        if (_context != null)
            SDL_GL_DestroyContext(_context);
        if (Handle != null)
            SDL_DestroyWindow(Handle);
        _context = null;
        Handle = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    private static void Start(bool needsScreen)
    {
        // Without a screen Linux still has a driver that draws into memory, but it has to be asked for by name.
        var drawsIntoMemory = !needsScreen && OperatingSystem.IsLinux() && SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) == 0;
        if (drawsIntoMemory)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        LeaveOutMissingBus();
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8); // the click that brings a player back presses what it hits
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8); // a finger is a finger; the mouse plays one, not the other way round
        if (!OperatingSystem.IsLinux() || ReadsAllLetters())
            SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8); // fields show what an input method has in the making
        var started = InputMethod.StartVideo();
        if (drawsIntoMemory)
            SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
        if (started)
            return;

        throw new DisplayUnavailableException(needsScreen ? $"{NoScreen}. ({SDL_GetError()})" : NoOpenGl);
    }

    private static string NoScreen =>
        !OperatingSystem.IsLinux() ? "There is no screen to open a window on. Start the game from a desktop session"
        : (Environment.GetEnvironmentVariable("DISPLAY") ?? Environment.GetEnvironmentVariable("WAYLAND_DISPLAY")) is { Length: > 0 } name
            ? $"The screen {name} cannot be reached, or a library for it is missing"
                + SystemPackages.Hint("libx11-6 libxext6 libxrandr2 libxkbcommon0 libwayland-egl1 libwayland-cursor0")
        : "There is no screen to open a window on. Start the game from a desktop session, or set DISPLAY or WAYLAND_DISPLAY";

    /// <summary>Where a session has no message bus, the library for it would copy this whole process to start one.</summary>
    private static void LeaveOutMissingBus()
    {
        var folder = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "";
        if (OperatingSystem.IsLinux() && !File.Exists(Path.Combine(folder, "bus")))
            SDL_setenv_unsafe("DBUS_SESSION_BUS_ADDRESS"u8, "disabled:"u8, 0); // an address that is there stays
    }

    /// <summary>
    /// X11 hands over what an input method composes in the encoding of the C library, which knows ASCII only unless it is asked to follow
    /// the system. Where the system's language is not installed, there is one for all letters. At a letter that the C library can't read,
    /// X11 hangs.
    /// </summary>
    public static bool ReadsAllLetters()
    {
        foreach (var name in (ReadOnlySpan<string>)["", "C.UTF-8"])
            if (SetLocale(LettersOfLocale, name) != 0 && CountBytes("あ", 3) == 3)
                return true;
        return false;
    }

    private static Size Fit(Size size)
    {
        var screen = SDL_GetPrimaryDisplay();
        var scale = SDL_GetDisplayContentScale(screen) is > 0 and var known ? known : 1;
        SDL_Rect room;
        if (SDL_GetDisplayUsableBounds(screen, &room) && room is { w: > 0, h: > 0 })
            scale = Math.Min(scale, MaxOfScreen * Math.Min((float)room.w / size.Width, (float)room.h / size.Height));
        return new Size((int)(size.Width * scale), (int)(size.Height * scale));
    }

    private void Open(string title, Size size, bool needsScreen, bool fitsScreen)
    {
        Start(needsScreen);
        if (SDL_GetCurrentVideoDriver() == "x11")
            XSetErrorHandler(&Ignore); // any error would end the process, such as a missing driver or an input method that has just left
        try
        {
            Open(title, fitsScreen ? Fit(size) : size);
        }
        catch
        {
            Close();
            throw;
        }

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static int Ignore(nint display, nint error) => 0;
    }

    private void Open(string title, Size size)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0); // the renderer brings its own buffers
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 0);

        var flags =
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        Handle = SDL_CreateWindow(title, size.Width, size.Height, flags | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        if (Handle != null)
            _context = SDL_GL_CreateContext(Handle);
        if (_context == null)
            throw new DisplayUnavailableException(NoOpenGl);
        MakeCurrent();
    }

    [DllImport("libX11.so.6")]
    private static extern nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    [DllImport("libc", EntryPoint = "setlocale")]
    private static extern nint SetLocale(int category, [MarshalAs(UnmanagedType.LPUTF8Str)] string name);

    [DllImport("libc", EntryPoint = "mblen")]
    private static extern int CountBytes([MarshalAs(UnmanagedType.LPUTF8Str)] string letter, nint room);

    private static string NoOpenGl =>
        "This machine offers no OpenGL 3.3. Install the graphics driver"
        + $"{SystemPackages.Hint("libegl1 libgl1 libgl1-mesa-dri")}. ({SDL_GetError()})";
}

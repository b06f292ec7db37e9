using Hubbub.Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Hubbub.Engine.Hosting.Displays;

/// <summary>The window on the desktop. F11 and Alt+Return switch between window and full screen.</summary>
public sealed unsafe partial class WindowDisplay : IDisplay
{
    /// <summary>A window that was resized or uncovered gets the new surface only after a frame or two.</summary>
    private const int FramesAfterLoss = 3;

    /// <summary>Until a player has seen that the pointer is there.</summary>
    private const long MillisecondsToNotice = 2000;

    private readonly GraphicsWindow _window;
    private readonly InputMethod? _inputMethod;
    private readonly WindowInput _input;
    private readonly string? _placeFile;
    private readonly Dictionary<Key, string?> _letters = [];
    private Rect? _edited;
    private int _framesToRepeat;
    private bool _wantsPointer;

    /// <summary>It was let go a moment ago.</summary>
    private long? _keepsPointerUntil;

    /// <param name="placeFile">Keeps the window's size and place from one start to the next.</param>
    /// <param name="icon">A PNG file.</param>
    public WindowDisplay(string title, Size size, string? placeFile = null, byte[]? icon = null)
    {
        _window = new GraphicsWindow(title, size, needsScreen: true, fitsScreen: placeFile != null);
        _inputMethod = InputMethod.For(_window.Handle);
        _input = new WindowInput(this, _inputMethod);
        SDL_SetWindowMinimumSize(_window.Handle, 320, 240);
        if (icon != null)
            SetIcon(icon);
        _placeFile = placeFile;
        if (placeFile != null && WindowPlace.Read(placeFile) is { } place)
            Restore(place);
        SDL_ShowWindow(_window.Handle);
        ShowCover();
        if (_place == null)
            NotePlace();
        SDL_GL_SetSwapInterval(1);
    }

    public Size Size
    {
        get
        {
            if (HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED))
                return default;
            int width,
                height;
            return SDL_GetWindowSizeInPixels(_window.Handle, &width, &height) ? new Size(width, height) : default;
        }
    }

    public float Dpi => 96 * (SDL_GetWindowDisplayScale(_window.Handle) is > 0 and var scale ? scale : 1);

    public float RefreshRate
    {
        get
        {
            var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(_window.Handle));
            return mode != null && mode->refresh_rate > 0 ? mode->refresh_rate : 60;
        }
    }

    public bool IsCloseRequested { get; internal set; }
    public bool HasLostPicture => _framesToRepeat > 0;
    public IGraphicsContext Graphics => _window;

    public bool IsFullscreen
    {
        get => HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        set => SDL_SetWindowFullscreen(_window.Handle, value);
    }

    internal SDL_Window* Handle => _window.Handle;

    /// <summary>Pixels in one unit of the window system's own coordinates.</summary>
    internal float PixelDensity => SDL_GetWindowPixelDensity(_window.Handle) is > 0 and var density ? density : 1;

    public void CollectEvents(InputState input) => _input.Collect(input);

    public bool CatchPointer(bool caught)
    {
        if (caught == _wantsPointer)
        {
            if (_keepsPointerUntil is { } end && Environment.TickCount64 > end)
                KeepPointer(false);
            return SDL_GetWindowRelativeMouseMode(_window.Handle);
        }
        _wantsPointer = caught;
        KeepPointer(!caught);
        // It is caught only inside the window, and comes back in the middle, where dialogs open
        SDL_WarpMouseInWindow(_window.Handle, Size.Width / PixelDensity / 2, Size.Height / PixelDensity / 2);
        return SDL_SetWindowRelativeMouseMode(_window.Handle, caught) && caught;
    }

    /// <summary>In a fight one goes on turning and clicking, and would click beside the window: that takes the keys away from it.</summary>
    private void KeepPointer(bool keeps)
    {
        _keepsPointerUntil = keeps ? Environment.TickCount64 + MillisecondsToNotice : null;
        SDL_SetWindowMouseGrab(_window.Handle, keeps);
    }

    public void EditText(Rect? area)
    {
        if (area == _edited)
            return;
        if (area is { } shown)
        {
            var density = PixelDensity;
            var native = new SDL_Rect
            {
                x = (int)(shown.X / density),
                y = (int)((Size.Height - shown.Y - shown.Height) / density),
                w = (int)(shown.Width / density),
                h = (int)(shown.Height / density),
            };
            SDL_SetTextInputArea(_window.Handle, &native, 0);
            _inputMethod?.MoveTo(native);
            if (_edited == null)
                SDL_StartTextInput(_window.Handle);
        }
        else
        {
            _inputMethod?.Reset();
            SDL_StopTextInput(_window.Handle);
        }
        _edited = area;
    }

    public void EndComposition()
    {
        _input.LeaveOutComposed();
        if (_edited == null)
            return;
        _inputMethod?.Reset();
        SDL_StopTextInput(_window.Handle); // SDL_ClearComposition does nothing under Wayland
        SDL_StartTextInput(_window.Handle);
    }

    public string? LetterOn(Key key)
    {
        if (!_letters.TryGetValue(key, out var letter))
            _letters[key] = letter = KeyMap.LetterOn(key);
        return letter;
    }

    public void Present()
    {
        if (_framesToRepeat > 0)
            _framesToRepeat--;
        _window.Swap();
    }

    /// <summary>The player has chosen another keyboard.</summary>
    internal void ForgetLetters() => _letters.Clear();

    internal void LosePicture() => _framesToRepeat = FramesAfterLoss;

    public void Dispose()
    {
        if (_placeFile != null)
            _place?.Write(_placeFile);
        _inputMethod?.Dispose();
        _window.Dispose();
    }

    private bool HasFlag(SDL_WindowFlags flag) => (SDL_GetWindowFlags(_window.Handle) & flag) != 0;
}

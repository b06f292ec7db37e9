using System.Runtime.InteropServices;
using Hubbub.Engine.Rendering.Graphics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Hubbub.Engine.Hosting.Displays;

// The window among the others on the desktop: its name, its icon and its place.
public sealed unsafe partial class WindowDisplay
{
    private const int TitleBar = 40;

    /// <summary>The window's until the game has its first picture.</summary>
    internal static readonly SKColor CoverColor = new(0x58, 0xB9, 0xEC);

    private WindowPlace? _place;

    /// <summary>Tells the desktop which program the windows belong to. It has to come before the first one.</summary>
    /// <param name="id">The windows' class, by which a task bar groups them.</param>
    public static void Introduce(string title, string version, string id) => SDL_SetAppMetadata(title, version, id);

    /// <summary>
    /// A box of the system's own, for players who see no terminal. It waits for the OK; without a screen it does nothing.
    /// </summary>
    public static void ShowFailure(string title, string text)
    {
        if (!OperatingSystem.IsLinux() || NativeLibrary.TryLoad("libXrandr.so.2", out _)) // without it, SDL crashes at once
            SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);
    }

    /// <summary>
    /// Follows what the player has done to the window. Full screen is a setting of the game, and leaves the place as it is.
    /// </summary>
    internal void NotePlace()
    {
        if (HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN | SDL_WindowFlags.SDL_WINDOW_MINIMIZED))
            return;
        var isMaximised = HasFlag(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED);
        if (isMaximised && _place != null)
        {
            _place = _place with { IsMaximised = true };
            return;
        }
        SDL_Rect area = default;
        SDL_GetWindowPosition(Handle, &area.x, &area.y);
        SDL_GetWindowSize(Handle, &area.w, &area.h);
        _place = new WindowPlace(area.x, area.y, area.w, area.h, isMaximised);
    }

    /// <summary>The screens may be others by now: the window goes back only as far as it fits on the nearest one.</summary>
    private void Restore(WindowPlace place)
    {
        var area = new SDL_Rect
        {
            x = place.X,
            y = place.Y,
            w = place.Width,
            h = place.Height,
        };
        SDL_Rect screen;
        if (!SDL_GetDisplayUsableBounds(SDL_GetDisplayForRect(&area), &screen))
            return;
        if (place.Y < screen.y || place.Height > screen.h) // pushed against the top, it could not be grabbed
        {
            screen.y += TitleBar;
            screen.h -= TitleBar;
        }
        var width = Math.Min(place.Width, screen.w);
        var height = Math.Min(place.Height, screen.h);
        var x = Math.Clamp(place.X, screen.x, screen.x + screen.w - width);
        var y = Math.Clamp(place.Y, screen.y, screen.y + screen.h - height);
        SDL_SetWindowSize(Handle, width, height);
        SDL_SetWindowPosition(Handle, x, y);
        if (place.IsMaximised)
            SDL_MaximizeWindow(Handle);
        _place = new WindowPlace(x, y, width, height, place.IsMaximised);
    }

    private void SetIcon(byte[] file)
    {
        var bounds = SKBitmap.DecodeBounds(file);
        using var picture = SKBitmap.Decode(file, bounds.WithColorType(SKColorType.Rgba8888).WithAlphaType(SKAlphaType.Unpremul));
        var format = SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888; // red comes first in memory
        var surface = SDL_CreateSurfaceFrom(picture.Width, picture.Height, format, picture.GetPixels(), picture.RowBytes);
        SDL_SetWindowIcon(Handle, surface);
        SDL_DestroySurface(surface);
    }

    /// <summary>
    /// A plain ground until the game has its first picture. Anything on it would have a software driver compile a shader first.
    /// </summary>
    private void ShowCover()
    {
        var gl = new GL(_window.FindFunction);
        gl.ClearColor(CoverColor.Red / 255f, CoverColor.Green / 255f, CoverColor.Blue / 255f, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        _window.Swap();
    }
}

using System.Runtime.InteropServices;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;

namespace Hubbub.Bench;

/// <summary>
/// Takes every frame like a window, but leaves out the calls that fill pixels: that is a graphics card's work, and a software driver
/// would do it on the game's thread. Uploads and the compiling of shaders stay.
/// </summary>
internal sealed unsafe class BlindDisplay(Size size) : IDisplay, IGraphicsContext
{
    private static readonly string[] Fillers = ["glDrawArrays", "glDrawElements", "glDrawRangeElements", "glBlitFramebuffer"];

    private readonly OffscreenDisplay _real = new(size);

    public Size Size => size;
    public float Dpi => _real.Dpi;
    public float RefreshRate => _real.RefreshRate;
    public bool IsCloseRequested => false;
    public IGraphicsContext Graphics => this;
    public bool IsWatched => true;

    public nint FindFunction(string name) =>
        name == "glClear" || Array.Exists(Fillers, filler => name.StartsWith(filler, StringComparison.Ordinal))
            ? (nint)(delegate* unmanaged<void>)&DoNothing
            : _real.Graphics.FindFunction(name);

    public void MakeCurrent() => _real.Graphics.MakeCurrent();

    public void CollectEvents(InputState input) { }

    public void EditText(Rect? area) { }

    public void Present() { }

    public void Dispose() => _real.Dispose();

    [UnmanagedCallersOnly]
    private static void DoNothing() { }
}

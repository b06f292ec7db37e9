using Hubbub.Engine.Input;

namespace Hubbub.Engine.Hosting;

/// <summary>Where a host is seen and touched: a window, an offscreen surface, or nothing.</summary>
public interface IDisplay : IDisposable
{
    /// <summary>The drawable area in pixels; 0 by 0 while minimised.</summary>
    Size Size { get; }

    /// <summary>Dots per inch, for gestures that are measured in millimetres.</summary>
    float Dpi { get; }

    /// <summary>True when an OpenGL context is current on this thread.</summary>
    bool HasGraphics { get; }

    /// <summary>Moves what happened since the last frame into <paramref name="input"/>.</summary>
    void CollectEvents(InputState input);

    /// <summary>Shows what was drawn.</summary>
    void Present();
}

/// <summary>A screen that only has a size: for tests, which post their own input.</summary>
public sealed class HeadlessDisplay(Size size) : IDisplay
{
    public Size Size { get; set; } = size;
    public float Dpi => 96;
    public bool HasGraphics => false;

    public void CollectEvents(InputState input) { }
    public void Present() { }
    public void Dispose() { }
}

using Hubbub.Engine.Input;

namespace Hubbub.Engine.Hosting.Displays;

/// <summary>
/// Draws like a window but needs no screen: for pictures. As nobody watches, a frame is drawn when a picture is taken of it, or each one
/// where the drawing itself is measured. The code that steps the host also posts its input.
/// </summary>
public sealed class OffscreenDisplay(Size size, bool drawsEveryFrame = false) : IDisplay
{
    private readonly GraphicsWindow _window = new("", size, needsScreen: false) { IsWatched = drawsEveryFrame };

    public Size Size { get; set; } = size;
    public float Dpi => 96;
    public float RefreshRate => 60;
    public bool IsCloseRequested => false;
    public IGraphicsContext Graphics => _window;

    public void CollectEvents(InputState input) { }

    public void EditText(Rect? area) { }

    public void Present() => _window.Swap();

    public void Dispose() => _window.Dispose();
}

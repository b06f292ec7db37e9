using Hubbub.Engine.Input;

namespace Hubbub.Engine.Hosting.Displays;

/// <summary>Draws like a window but needs no screen: for pictures. Input is posted by whoever steps the host.</summary>
public sealed class OffscreenDisplay(Size size) : IDisplay
{
    // Nothing is drawn into the window itself, so its size does not matter.
    private readonly GraphicsWindow _window = new("", new Size(16, 16), isVisible: false);

    public Size Size { get; set; } = size;
    public float Dpi => 96;
    public float RefreshRate => 60;
    public bool IsCloseRequested => false;
    public IGraphicsContext Graphics => _window;

    public void CollectEvents(InputState input) { }
    public void EditText(Rect? area) { }
    public void Present() { }
    public void Dispose() => _window.Dispose();
}

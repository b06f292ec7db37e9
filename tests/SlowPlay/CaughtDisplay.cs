using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;

namespace Hubbub.SlowPlay;

/// <summary>Needs no screen, but holds the pointer in a match as a window does. A game that is started again shows on the same one.</summary>
internal sealed class CaughtDisplay(Size size) : IDisplay
{
    private readonly OffscreenDisplay _display = new(size);

    public Size Size => _display.Size;
    public float Dpi => _display.Dpi;
    public float RefreshRate => _display.RefreshRate;
    public bool IsCloseRequested => false;
    public IGraphicsContext Graphics => _display.Graphics;

    public void CollectEvents(InputState input) { }

    public void EditText(Rect? area) { }

    public bool CatchPointer(bool caught) => caught;

    public void Present() => _display.Present();

    public void Dispose() { }
}

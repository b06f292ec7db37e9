namespace Hubbub.Engine.Rendering;

/// <summary>Draws the cameras of a host and then its user interface.</summary>
public sealed class Renderer(Host host) : IDisposable
{
    internal void Draw() => host.Display.Present();
    public void Dispose() { }
}

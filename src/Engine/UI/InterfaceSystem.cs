using SkiaSharp;

namespace Hubbub.Engine.UI;

/// <summary>Pointer events, layout and painting of every canvas of a host.</summary>
public sealed class InterfaceSystem(Host host)
{
    internal Host Host => host;

    /// <summary>Something changed since the last <see cref="Paint"/>.</summary>
    internal bool NeedsPaint => false;

    internal void DispatchPointers() { }
    internal void Layout() { }

    /// <summary>Paints what changed; the canvas still holds what was painted before. The first row is the top one.</summary>
    internal void Paint(SKCanvas canvas, Size size) { }
}

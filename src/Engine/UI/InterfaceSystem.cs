namespace Hubbub.Engine.UI;

/// <summary>Pointer events, layout and painting of every canvas of a host.</summary>
public sealed class InterfaceSystem(Host host)
{
    internal Host Host => host;

    internal void DispatchPointers() { }
    internal void Layout() { }
}

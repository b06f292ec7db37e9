using Hubbub.Engine.Hosting;

namespace Hubbub.Bench;

/// <summary>
/// Until it is disposed, the driver takes every call but draws nothing: they all depend on a query that saw no pixel. That leaves what
/// the game's thread pays with a graphics card, also on a machine without one.
/// </summary>
internal sealed unsafe class DryDrawing : IDisposable
{
    private const uint AnySamplesPassed = 0x8C2F,
        Wait = 0x8E13;

    private readonly Func<string, nint> _find;
    private readonly uint _query;

    public DryDrawing(Host host)
    {
        _find = host.Display.Graphics!.FindFunction;
        uint query;
        ((delegate* unmanaged<int, uint*, void>)_find("glGenQueries"))(1, &query);
        ((delegate* unmanaged<uint, uint, void>)_find("glBeginQuery"))(AnySamplesPassed, query);
        ((delegate* unmanaged<uint, void>)_find("glEndQuery"))(AnySamplesPassed);
        ((delegate* unmanaged<uint, uint, void>)_find("glBeginConditionalRender"))(query, Wait);
        _query = query;
    }

    public void Dispose()
    {
        var query = _query;
        ((delegate* unmanaged<void>)_find("glEndConditionalRender"))();
        ((delegate* unmanaged<int, uint*, void>)_find("glDeleteQueries"))(1, &query);
    }
}

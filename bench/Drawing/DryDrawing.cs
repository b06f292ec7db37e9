using Silk.NET.OpenGL;

namespace Hubbub.Bench;

/// <summary>
/// Until it is disposed, the driver takes every call but draws nothing: they all depend on a query that saw no pixel. That leaves what
/// the game's thread pays with a graphics card, also on a machine without one.
/// </summary>
internal sealed class DryDrawing : IDisposable
{
    private readonly GL _gl;
    private readonly uint _query;

    public DryDrawing(GL gl)
    {
        _gl = gl;
        _query = gl.GenQuery();
        gl.BeginQuery(QueryTarget.AnySamplesPassed, _query);
        gl.EndQuery(QueryTarget.AnySamplesPassed);
        gl.BeginConditionalRender(_query, ConditionalRenderMode.Wait);
    }

    public void Dispose()
    {
        _gl.EndConditionalRender();
        _gl.DeleteQuery(_query);
    }
}

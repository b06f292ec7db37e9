namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>The inputs that every vertex shader may declare, at these locations.</summary>
internal enum VertexInput : uint
{
    Position,
    Normal,
    Uv,
    Color,
    Detail,
}

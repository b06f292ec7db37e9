using Silk.NET.OpenGL;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>Lays the painted interface over the picture of the world.</summary>
internal sealed class ScreenComposer
{
    // One triangle that covers the screen, made from the vertex numbers alone.
    private const string Vertex = """
        #version 330 core
        out vec2 place;
        void main() {
            place = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
            gl_Position = vec4(place * 2.0 - 1.0, 0.0, 1.0);
        }
        """;

    private const string Fragment = """
        #version 330 core
        in vec2 place;
        uniform sampler2D painted;
        out vec4 color;
        void main() { color = texture(painted, place); }
        """;

    private readonly GraphicsDevice _device;
    private readonly ShaderProgram _copy;
    private readonly uint _noVertices;

    public ScreenComposer(GraphicsDevice device)
    {
        _device = device;
        _copy = new ShaderProgram(device, Vertex, Fragment);
        _noVertices = device.Gl.GenVertexArray();
    }

    public void Compose(PixelTarget? world, uint framebuffer, Size size, params ReadOnlySpan<uint> painted)
    {
        var gl = _device.Gl;
        _device.BeginScene();
        if (world != null)
            world.CopyTo(framebuffer);
        else
        {
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
            gl.ClearColor(0, 0, 0, 1);
            gl.Clear(ClearBufferMask.ColorBufferBit);
        }
        gl.Viewport(0, 0, (uint)size.Width, (uint)size.Height);
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.UseProgram(_copy.Id);
        gl.BindVertexArray(_noVertices);
        foreach (var texture in painted)
        {
            if (texture == 0)
                continue;
            gl.BindTexture(TextureTarget.Texture2D, texture);
            gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        }
    }
}

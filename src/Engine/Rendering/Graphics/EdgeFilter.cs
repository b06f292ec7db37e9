namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>
/// Shows a picture that has one sample a pixel without steps on its edges: where light and dark meet, a pixel takes on what lies along
/// that edge to both sides of it. That costs much less than several samples.
/// </summary>
internal sealed class EdgeFilter(GraphicsDevice device)
{
    private const string Vertex = """
        #version 330 core
        void main() { gl_Position = vec4(vec2(gl_VertexID & 1, gl_VertexID >> 1) * 4.0 - 1.0, 0.0, 1.0); }
        """;

    // Green is most of a colour's brightness.
    private const string Fragment = """
        #version 330 core
        uniform sampler2D picture;
        uniform vec2 pixel; // its share of the screen
        out vec4 color;

        const float reach = 6.0, faint = 0.04;

        float green(ivec2 place) { return texelFetch(picture, place, 0).g; }

        void main() {
            vec2 at = gl_FragCoord.xy * pixel, size = vec2(textureSize(picture, 0));
            ivec2 place = ivec2(at * size), last = ivec2(size) - 1;
            vec3 own = texelFetch(picture, place, 0).rgb;
            float left = green(max(place - ivec2(1, 0), 0)), below = green(max(place - ivec2(0, 1), 0));
            float right = green(min(place + ivec2(1, 0), last)), above = green(min(place + ivec2(0, 1), last));
            float lowest = min(min(min(left, right), min(above, below)), own.g), highest = max(max(max(left, right), max(above, below)), own.g);

            vec2 edge = vec2(below - above, right - left);
            vec2 way = clamp(edge / (min(abs(edge.x), abs(edge.y)) + 0.01), -reach, reach) / size;
            way *= step(faint, highest - lowest);
            vec3 mixed = (own * 2.0 + texture(picture, at - way * 0.5).rgb + texture(picture, at + way * 0.5).rgb) * 0.25;
            bool isBeyond = mixed.g < lowest || mixed.g > highest; // that was another edge
            color = vec4(isBeyond ? own : mixed, 1.0);
        }
        """;

    /// <summary>Pixels beyond a changed part that take something from it.</summary>
    private const int Margin = 4;

    private readonly ShaderProgram _program = new(device, Vertex, Fragment);
    private readonly uint _noVertices = device.Gl.GenVertexArray();
    private PixelTarget? _kept;
    private bool _isCurrent;

    /// <summary>Fills the whole of a framebuffer of that size.</summary>
    /// <param name="changed">The part of the picture that is new since the last time.</param>
    public void Show(PixelTarget picture, in Region changed, uint framebuffer, Size size)
    {
        if (changed == Region.Whole)
        {
            Filter(picture, framebuffer, size);
            _isCurrent = false;
            return;
        }
        if (_kept?.Size != size)
        {
            _kept?.Drop();
            _kept = new PixelTarget(device, size);
            _isCurrent = false;
        }
        if (!_isCurrent)
            Filter(picture, _kept.Framebuffer, size);
        else if (!changed.IsNothing)
        {
            var (x, y, width, height) = changed.In(new Rect(0, 0, size.Width, size.Height));
            device.Gl.Enable(EnableCap.ScissorTest);
            device.Gl.Scissor(x - Margin, y - Margin, width + 2 * Margin, height + 2 * Margin);
            Filter(picture, _kept.Framebuffer, size);
            device.Gl.Disable(EnableCap.ScissorTest);
        }
        _isCurrent = true;
        _kept.CopyTo(framebuffer, size);
        device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
    }

    /// <summary>Pictures were shown without the filter, so what it has kept is out of date.</summary>
    public void Forget() => _isCurrent = false;

    private void Filter(PixelTarget picture, uint framebuffer, Size size)
    {
        var gl = device.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.Viewport(0, 0, (uint)size.Width, (uint)size.Height);
        gl.UseProgram(_program.Id);
        gl.Uniform2(gl.GetUniformLocation(_program.Id, "pixel"), 1f / size.Width, 1f / size.Height);
        gl.ActiveTexture(0);
        gl.BindTexture(TextureTarget.Texture2D, picture.Texture);
        gl.BindVertexArray(_noVertices);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }
}

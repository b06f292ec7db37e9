/*
 * Puts the final picture together in a framebuffer: first the world, filtered, copied or replaced
 * by black, then the layers, blended on top in the order given. Compose sets blending, program and
 * texture unit once, and Lay relies on them. All layers share one QuadBuffer, so each is drawn
 * before the next refills it.
 */
namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>Lays the painted layers over the picture of the world, each only where it has paint.</summary>
internal sealed class ScreenComposer(GraphicsDevice device)
{
    private const string Vertex = """
        #version 330 core
        in vec3 position;
        void main() { gl_Position = vec4(position, 1.0); }
        """;

    /// <summary>
    /// Reads the texel at the pixel's own position without scaling, so a layer must have the size
    /// of the framebuffer.
    /// </summary>
    private const string Fragment = """
        #version 330 core
        uniform sampler2D painted;
        out vec4 color;
        void main() { color = texelFetch(painted, ivec2(gl_FragCoord.xy), 0); }
        """;

    private readonly ShaderProgram _copy = new(device, Vertex, Fragment);
    private readonly QuadBuffer _quads = new();
    private EdgeFilter? _filter;

    /// <param name="toFilter">
    /// The part of the world's picture that is new since the last time, when it has one sample a pixel and is not to show it.
    /// </param>
    public void Compose(PixelTarget? world, Region? toFilter, uint framebuffer, Size size, params ReadOnlySpan<InterfaceLayer?> layers)
    {
        var gl = device.Gl;
        device.BeginScene();
        // The region tells only what is new since the last time, so a picture that bypasses the
        // filter breaks that chain.
        if (toFilter == null)
            _filter?.Forget();
        if (world != null && toFilter is { } changed)
            (_filter ??= new EdgeFilter(device)).Show(world, changed, framebuffer, size);
        else if (world != null)
            world.CopyTo(framebuffer, world.Size);
        else
        {
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
            gl.ClearColor(0, 0, 0, 1);
            gl.Clear(ClearBufferMask.ColorBufferBit);
        }
        gl.Viewport(0, 0, (uint)size.Width, (uint)size.Height);
        gl.Enable(EnableCap.Blend);
        // Skia's colours are already multiplied by their alpha: half-covered white is 0.5 in all
        // four channels and must not be multiplied again.
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        // ShaderProgram gave unit 0 to the program's only sampler.
        gl.ActiveTexture(0);
        gl.UseProgram(_copy.Id);
        foreach (var layer in layers)
            if (layer is { Texture: not 0 })
                Lay(layer, size);
    }

    private void Lay(InterfaceLayer layer, Size size)
    {
        _quads.Clear();
        foreach (var part in layer.Covered.FindParts())
            _quads.Add(
                At(part.Left, part.Bottom),
                At(part.Left, part.Top),
                At(part.Right, part.Top),
                At(part.Right, part.Bottom),
                default,
                Color.White
            );
        if (_quads.Count == 0)
            return;
        var gl = device.Gl;
        _quads.Order(0, _quads.Count);
        _quads.Upload(gl);
        gl.BindTexture(TextureTarget.Texture2D, layer.Texture);
        _quads.Draw(gl, 0, _quads.Count);

        // Layers count y downwards, OpenGL upwards: at a height of 600, y = 0 becomes 1 and y =
        // 600 becomes -1.
        Vector3 At(int x, int y) => new(2f * x / size.Width - 1, 1 - 2f * y / size.Height, 0);
    }
}

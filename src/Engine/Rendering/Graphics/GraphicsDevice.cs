using System.Collections.Concurrent;
using Hubbub.Engine.Hosting.Displays;
using SkiaSharp;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>
/// One OpenGL context with Skia painting on it, too. Each changes the state that the other left behind, so drawing is bracketed:
/// <see cref="BeginScene"/> before raw calls, <see cref="BeginPainting"/> before Skia.
/// </summary>
internal sealed class GraphicsDevice : IDisposable
{
    /// <summary>Parts of the names of drivers that have the processor draw.</summary>
    private static readonly string[] DriversWithoutCard = ["llvmpipe", "softpipe", "swiftshader", "basic render", "software"];

    private readonly ConcurrentQueue<(GpuObject Kind, uint Id)> _garbage = new();
    private readonly ConcurrentQueue<SKImage> _dropped = new();
    private readonly HashSet<SKImage> _shared = [];

    public GraphicsDevice(IGraphicsContext context)
    {
        Gl = new GL(context.FindFunction);

        // Asked for an EGL function under X11, the loader answers with an address that crashes.
        using var functions = GRGlInterface.Create(name =>
            name.StartsWith("egl", StringComparison.Ordinal) ? 0 : context.FindFunction(name)
        );
        // With them Skia draws outlines on a smoothed sheet of its own, which costs 2 MB and new shaders in the middle of the game.
        Skia = GRContext.CreateGl(functions, new GRContextOptions { AvoidStencilBuffers = true })
            ?? throw new DisplayUnavailableException(
                "The graphics driver lacks functions that the user interface needs. Install a newer driver."
            );
        White = CreateWhite();
        Driver = $"{Gl.GetString(StringName.Renderer)}, {Gl.GetString(StringName.Version)}";
        MostSamples = Gl.GetInteger(Limit.MaxSamples);
        HasNoCard = Array.Exists(DriversWithoutCard, name => Driver.Contains(name, StringComparison.OrdinalIgnoreCase));
    }

    public GL Gl { get; }
    public GRContext Skia { get; }

    /// <summary>What the driver calls itself and the graphics card: many faults in pictures are one driver's.</summary>
    public string Driver { get; }

    /// <summary>The processor draws.</summary>
    public bool HasNoCard { get; }

    /// <summary>How many shades of a pixel the driver can hold. Some know just one.</summary>
    public int MostSamples { get; }

    /// <summary>One white pixel, for materials without a texture.</summary>
    public uint White { get; }

    /// <summary>What the cameras have drawn since the frame began.</summary>
    public DrawCounts Counts;

    /// <summary>Frees what was dropped since the last frame.</summary>
    public void BeginFrame()
    {
        Counts = default;
        while (_dropped.TryDequeue(out var image))
        {
            _shared.Remove(image);
            image.Dispose();
        }
        while (_garbage.TryDequeue(out var dropped))
            Delete(dropped.Kind, dropped.Id);
    }

    /// <summary>Brings OpenGL into the state that every draw call of ours starts from.</summary>
    public void BeginScene()
    {
        Gl.Disable(EnableCap.ScissorTest);
        Gl.Disable(EnableCap.StencilTest);
        Gl.Disable(EnableCap.Blend);
        Gl.Disable(EnableCap.DepthTest);
        Gl.Disable(EnableCap.CullFace);
        Gl.ColorMask(true, true, true, true);
        Gl.DepthMask(true);
        Gl.BlendEquation(BlendEquation.FuncAdd);
        Gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        Gl.PixelStore(PixelStoreParameter.PackRowLength, 0);
        for (uint unit = 0; unit <= ShadowMap.TextureUnit; unit++)
            Gl.BindSampler(unit, 0); // a sampler would overrule a texture's own settings

        // What shaders read where a mesh has no normals, colours or details.
        Gl.VertexAttrib3((uint)VertexInput.Normal, 0f, 1f, 0f);
        Gl.VertexAttrib4((uint)VertexInput.Color, 1f, 1f, 1f, 1f);
        Gl.VertexAttrib1((uint)VertexInput.Detail, 0f);
    }

    public void BeginPainting() => Skia.ResetContext();

    /// <summary>
    /// A texture of ours as a picture for painting. The device holds on to it until <see cref="Drop(SKImage)"/>: the garbage collector
    /// would free it on its own thread, which Skia does not survive.
    /// </summary>
    public SKImage Share(PixelTarget target)
    {
        using var texture = target.ToSkia();
        var image = SKImage.FromTexture(Skia, texture, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888, SKAlphaType.Premul);
        _shared.Add(image);
        return image;
    }

    /// <summary>Frees a shared picture at the next frame's start. Safe to call from any thread.</summary>
    public void Drop(SKImage image) => _dropped.Enqueue(image);

    /// <summary>Frees an object at the next frame's start. Safe to call from any thread, so from finalisers.</summary>
    public void Drop(GpuObject kind, uint id)
    {
        if (id != 0)
            _garbage.Enqueue((kind, id));
    }

    /// <summary>Gives back spare canvases, and what the driver keeps to compile new shaders: 6 MB in some.</summary>
    public void Rest()
    {
        BeginFrame();
        BeginPainting();
        Skia.PurgeUnlockedResources(scratchResourcesOnly: true);
        Gl.ReleaseShaderCompiler();
        Gl.Finish(); // until then the driver may still hold what was freed
    }

    /// <summary>Has the driver collect that again, which the next shader would otherwise wait for.</summary>
    public void Wake()
    {
        var shader = Gl.CreateShader(ShaderType.VertexShader);
        Gl.ShaderSource(shader, "#version 330 core\nvoid main() { gl_Position = vec4(0.0); }");
        Gl.CompileShader(shader);
        Gl.DeleteShader(shader);
    }

    public void Dispose()
    {
        BeginFrame();
        Skia.Dispose();
    }

    private unsafe uint CreateWhite()
    {
        var white = uint.MaxValue;
        var id = Gl.GenTexture();
        Gl.BindTexture(TextureTarget.Texture2D, id);
        Gl.TexImage2D(TextureTarget.Texture2D, InternalFormat.Rgba8, 1, 1, PixelFormat.Rgba, PixelType.UnsignedByte, &white);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, TextureSetting.Nearest);
        return id;
    }

    private void Delete(GpuObject kind, uint id)
    {
        switch (kind)
        {
            case GpuObject.Buffer:
                Gl.DeleteBuffer(id);
                break;
            case GpuObject.VertexArray:
                Gl.DeleteVertexArray(id);
                break;
            case GpuObject.Texture:
                Gl.DeleteTexture(id);
                break;
            case GpuObject.Renderbuffer:
                Gl.DeleteRenderbuffer(id);
                break;
            case GpuObject.Framebuffer:
                Gl.DeleteFramebuffer(id);
                break;
            case GpuObject.Program:
                Gl.DeleteProgram(id);
                break;
        }
    }
}

/// <param name="Calls">Draw calls, without those for shadows.</param>
/// <param name="Triangles">In those calls.</param>
internal record struct DrawCounts(int Calls, int Triangles, int ShadowCalls);

internal enum GpuObject
{
    Buffer,
    VertexArray,
    Texture,
    Renderbuffer,
    Framebuffer,
    Program,
}

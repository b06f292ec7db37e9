/*
 * Repeats the drawing of one frame from lists that were made beforehand, as a measure for what the
 * host adds to it. The constructor takes the view of the main camera and has Note collect the
 * visuals twice, once as seen from the sun and once from the camera. Draw then replays both lists
 * without walking the scene again. The host must have drawn a frame before, as the view and the
 * device are taken from it.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Bench;

/// <summary>
/// What the last frame of a host costs without the host: its meshes, matrices and materials, noted down once and then only handed to
/// OpenGL.
/// </summary>
internal sealed unsafe class BareFrame
{
    private readonly Host _host;
    private readonly GraphicsDevice _device;
    private readonly GL _gl;
    private readonly ViewBlock _view;
    private readonly DrawList _casters,
        _seen;
    private readonly ShaderLibrary _shaders;
    private readonly Material _depth,
        _sky;
    private readonly ShadowMap _shadows;
    private readonly PixelTarget _canvas;
    private readonly uint _viewBuffer,
        _noVertices;
    private Material? _material;
    private ShaderProgram? _program;

    public BareFrame(Host host)
    {
        var camera = Camera.Main!;
        _host = host;
        _device = host.Renderer.Device!;
        _gl = _device.Gl;
        _view = camera.View;
        _shaders = new ShaderLibrary(_device, host.Content);
        _depth = new Material("Depth");
        _sky = new Material("Sky") { Faces = Faces.Both };
        _shadows = new ShadowMap(_device, isSoft: true);
        _canvas = new PixelTarget(_device, host.Display.Size, hasDepth: true, PictureQuality.Best.Samples);
        (_viewBuffer, _noVertices) = (_gl.GenBuffer(), _gl.GenVertexArray());
        // Note uses _gl and _host, so both must be set by now. Casters are chosen by the sun's
        // view, since something outside the picture can still throw a shadow into it.
        _casters = Note(camera, _view.ToShadow, (visual, list) =>
        {
            if (visual.CastsShadow)
                visual.CollectShadow(list);
        });
        _seen = Note(camera, _view.ToScreen, (visual, list) => visual.Collect(list));
    }

    public int Meshes => _seen.Count;

    public void Draw()
    {
        _device.BeginScene();
        _gl.BindBufferBase(BufferTarget.UniformBuffer, ViewBlock.Binding, _viewBuffer);
        if (_view.SunDirection.W > 0)
            DrawShadows();

        // The shadow pass has bound its own target and uploaded its own view, so the target, the
        // viewport and the view are all set again here.
        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _canvas.Framebuffer);
        _gl.Viewport(0, 0, (uint)_canvas.Size.Width, (uint)_canvas.Size.Height);
        _gl.Clear(ClearBufferMask.DepthBufferBit);
        _shadows.Bind(_gl);
        Upload(_view);
        // Relies on the sorted list having its solid meshes in front. With 280 solid ones of 300,
        // this draws 0 to 279, then comes the sky, and the second loop goes on at 280.
        var next = 0;
        for (; next < _seen.Count && _seen[next].Material.IsSolid; next++)
            Draw(_seen, next, _seen[next].Material);
        Use(_sky);
        // OpenGL wants a vertex array bound even though the sky reads no vertices from buffers.
        _gl.BindVertexArray(_noVertices);
        _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        for (; next < _seen.Count; next++)
            Draw(_seen, next, _seen[next].Material);

        _canvas.CopyTo(0, _canvas.Size);
        _host.Display.Present();
    }

    private void DrawShadows()
    {
        _shadows.BeginDrawing(_gl, Region.Whole);
        Upload(_view with { ToScreen = _view.ToShadow });
        _gl.Enable(EnableCap.PolygonOffsetFill);
        for (var i = 0; i < _casters.Count; i++)
            Draw(_casters, i, _depth);
        // With no casters the loop has chosen no material, and the boxes would get the program of
        // whatever was drawn last.
        Use(_depth);
        _casters.Boxes.Draw(_gl, _program!);
        _gl.Disable(EnableCap.PolygonOffsetFill);
    }

    private void Draw(DrawList list, int place, Material material)
    {
        Use(material);
        ref readonly var call = ref list[place];
        Matrix4x4 world = call.World;
        _gl.UniformMatrix4(_program!.World, world);
        if (call.Mesh != null)
            call.Mesh.Draw(_gl, call.Part);
        else
            list.Quads.Draw(_gl, call.Part, call.QuadCount);
    }

    private void Use(Material material)
    {
        // Neighbours in the list often share a material, and setting it again would cost time
        // without changing the picture.
        if (material == _material)
            return;
        _material = material;
        _program = _shaders.Find(material.Shader, _view.IsNight ? ShaderForm.Night : ShaderForm.Day)!;
        WorldPainter.Use(_device, material, _program);
    }

    private void Upload(in ViewBlock view)
    {
        _gl.BindBuffer(BufferTarget.UniformBuffer, _viewBuffer);
        // The buffer keeps its name when its contents are replaced, so the binding made in Draw
        // stays valid for both passes.
        _gl.BufferData(BufferTarget.UniformBuffer, [view], BufferUsage.StreamDraw);
    }

    private DrawList Note(Camera camera, in Matrix4x4 toView, Action<Visual, DrawList> collect)
    {
        var list = new DrawList();
        var frustum = Frustum.Of(toView);
        list.Begin(camera);
        // A visual counts when the bit of its layer is in the camera's mask, such as 32 for layer
        // 5, and when its bounds touch the view.
        foreach (var visual in _host.Renderer.Scene.Visuals)
            if ((camera.LayerMask & 1 << visual.GameObject.Layer) != 0 && frustum.Touches(visual.Reach))
                collect(visual, list);
        list.Sort();
        // Uploaded once, after sorting, so that Draw has nothing left to prepare.
        list.Quads.Upload(_gl);
        list.Boxes.Upload(_gl);
        return list;
    }
}

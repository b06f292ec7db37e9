using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Graphics;
using Silk.NET.OpenGL;

namespace Hubbub.Bench;

/// <summary>
/// What the last frame of a host costs without the host: its meshes, matrices and shaders, noted down once and then only handed to OpenGL.
/// </summary>
internal sealed unsafe class BareFrame
{
    private readonly Host _host;
    private readonly GL _gl;
    private readonly ViewBlock _view;
    private readonly List<DrawCall> _casters = [],
        _seen = [];
    private readonly ShaderProgram _block,
        _depth,
        _sky;
    private readonly ShadowMap _shadows;
    private readonly PixelTarget _canvas;
    private readonly uint _viewBuffer,
        _noVertices;

    public BareFrame(Host host)
    {
        _host = host;
        var (device, camera) = (host.Renderer.Device!, Camera.Main!);
        _gl = device.Gl;
        _view = camera.View;
        var shaders = new ShaderLibrary(device, host.Content);
        (_block, _depth, _sky) = (shaders.Find("Block")!, shaders.Find("Depth")!, shaders.Find("Sky")!);
        _shadows = new ShadowMap(device);
        _canvas = new PixelTarget(device, host.Display.Size, hasDepth: true, WorldLayer.Samples);
        (_viewBuffer, _noVertices) = (_gl.GenBuffer(), _gl.GenVertexArray());
        Note(camera, _view.ToShadow, _casters, (visual, list) =>
        {
            if (visual.CastsShadow)
                visual.CollectShadow(list);
        });
        Note(camera, _view.ToScreen, _seen, (visual, list) => visual.Collect(list));
    }

    public int Meshes => _seen.Count;

    public void Draw()
    {
        _gl.BindBufferBase(BufferTargetARB.UniformBuffer, ViewBlock.Binding, _viewBuffer);
        _gl.Enable(EnableCap.ScissorTest);
        _gl.Enable(EnableCap.DepthTest);
        _gl.Enable(EnableCap.CullFace);
        _gl.Disable(EnableCap.Blend);
        _gl.DepthFunc(DepthFunction.Lequal);
        _gl.DepthMask(true);
        _gl.FrontFace(FrontFaceDirection.CW);
        _gl.CullFace(TriangleFace.Back);

        _shadows.BeginDrawing(_gl, Region.Whole);
        Draw(_depth, _casters, _view with { ToScreen = _view.ToShadow });

        _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _canvas.Framebuffer);
        _gl.Viewport(0, 0, (uint)_canvas.Size.Width, (uint)_canvas.Size.Height);
        _gl.Scissor(0, 0, (uint)_canvas.Size.Width, (uint)_canvas.Size.Height);
        _gl.Clear(ClearBufferMask.DepthBufferBit);
        _shadows.Bind(_gl);
        Draw(_block, _seen, _view);

        _gl.UseProgram(_sky.Id);
        _gl.Disable(EnableCap.CullFace);
        _gl.BindVertexArray(_noVertices);
        _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);

        _canvas.CopyTo(0);
        _host.Display.Present();
    }

    private void Draw(ShaderProgram program, List<DrawCall> calls, in ViewBlock view)
    {
        _gl.BindBuffer(BufferTargetARB.UniformBuffer, _viewBuffer);
        _gl.BufferData(BufferTargetARB.UniformBuffer, [view], BufferUsageARB.StreamDraw);
        _gl.UseProgram(program.Id);
        foreach (var call in calls)
        {
            Matrix4x4 world = call.World;
            _gl.UniformMatrix4(program.World, 1, false, (float*)&world);
            call.Mesh!.Draw(_gl, call.Part);
        }
    }

    private void Note(Camera camera, in Matrix4x4 toView, List<DrawCall> calls, Action<Visual, DrawList> collect)
    {
        var (list, frustum) = (new DrawList(), Frustum.Of(toView));
        list.Begin(camera);
        foreach (var visual in _host.Renderer.Scene.Visuals)
            if (frustum.Touches(visual.Reach))
                collect(visual, list);
        list.Sort();
        for (int i = 0; i < list.Count; i++)
            if (list[i].Mesh != null)
                calls.Add(list[i]);
    }
}

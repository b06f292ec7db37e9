/*
 * Draw is the entry point and runs two passes over the same scene: one into the shadow map, if the
 * view's sun direction has w above 0, and one into the target. Both passes share one draw list and
 * one uniform buffer, so each has to fill them anew before it draws. Collect fills the list,
 * Execute walks it, and Use switches shader and GL state, remembering what it set last so that
 * Execute can skip repeats. Several steps rely on state that an earlier one leaves in GL, above
 * all the bound framebuffer, the scissor and the depth mask, so their order matters.
 */
using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>
/// Draws what a camera sees: first the shadows, then the solid surfaces, the sky behind them and what one can see through.
/// </summary>
internal sealed class WorldPainter
{
    /// <summary>
    /// A driver without a graphics card has most of its threads wait until it is told that this much is enough to begin with.
    /// </summary>
    private const int TrianglesBeforeAFlush = 8000;

    private readonly GraphicsDevice _device;
    private readonly RenderScene _scene;
    private readonly ShaderLibrary _shaders;
    private readonly DrawList _list = new();
    private readonly Material _sky = new("Sky") { Faces = Faces.Both },
        _shadow = new("Depth");
    /// <summary>
    /// The buffer holds the one ViewBlock that shaders read; the vertex array has no attributes and
    /// serves the sky, which is drawn without vertex data.
    /// </summary>
    private readonly uint _viewBuffer,
        _noVertices;

    private ShadowMap? _shadows;
    /// <summary>
    /// What Use set last. Execute compares each call with the material, kept and share, and
    /// _program is null when no shader was found for them.
    /// </summary>
    private Material? _material;
    private ShaderProgram? _program;
    private ShaderForm _form;
    private Kept _kept;
    private float _share;
    private Camera? _shadowed; // whose shadows are in the map

    public WorldPainter(GraphicsDevice device, RenderScene scene, ContentLibrary content)
    {
        _device = device;
        _scene = scene;
        _shaders = new ShaderLibrary(device, content);
        (_viewBuffer, _noVertices) = (device.Gl.GenBuffer(), device.Gl.GenVertexArray());
    }

    /// <summary>
    /// A change takes effect at the next Draw, where FitShadows replaces the map.
    /// </summary>
    public bool HasSoftShadows { get; set; } = true;

    /// <param name="part">What has to be drawn; the rest of the target still shows what it should.</param>
    /// <param name="scale">How many pixels of the target there are for one of the camera's.</param>
    public void Draw(Camera camera, PixelTarget target, Region part, float scale = 1)
    {
        var area = camera.PixelArea;
        // Sizes are rounded up, so that a width of 101 at a scale of 0.75 gives 76 pixels rather
        // than 75.
        area = new Rect(area.X * scale, area.Y * scale, MathF.Ceiling(area.Width * scale), MathF.Ceiling(area.Height * scale));
        part = part.ToPixels(area.Size);
        ref readonly var view = ref camera.View;
        var gl = _device.Gl;
        _device.BeginScene();
        // Fetched even if this view draws no shadows, because a map is bound for the main pass
        // either way.
        var shadows = FitShadows();
        gl.Enable(EnableCap.ScissorTest);
        gl.BindBufferBase(BufferTarget.UniformBuffer, ViewBlock.Binding, _viewBuffer);
        // The map can be kept in part only while it holds this camera's shadows; after another
        // camera, or for a whole picture, it is drawn in full.
        if (view.SunDirection.W > 0)
            DrawShadows(shadows, camera, view, part == Region.Whole || camera != _shadowed ? Region.Whole : camera.ShadowNews);

        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.Framebuffer);
        Clear(camera, area, part);
        // The shadow pass left the sun's matrix in this buffer, so the camera's own view has to
        // follow it.
        UploadView(view);
        shadows.Bind(gl);

        _form = FormFor(view);
        _list.Begin(camera, scale, camera.Shown);
        // The frustum is narrowed to the part being drawn, as the scissor would discard the rest
        // anyway.
        Collect(camera, Frustum.Of(part.Of(view.ToScreen)), shadows: false);
        _list.Sort();
        _list.Quads.Upload(gl);
        Execute(hasSky: camera.Backdrop == Backdrop.Sky);
        gl.Disable(EnableCap.ScissorTest);
    }

    private ShadowMap FitShadows()
    {
        if (_shadows?.IsSoft == HasSoftShadows)
            return _shadows;
        _shadows?.Drop();
        // A new map is empty. Forgetting the camera makes the next shadow pass draw all of it.
        _shadowed = null;
        return _shadows = new ShadowMap(_device, HasSoftShadows);
    }

    /// <summary>Shadows at night have hard edges anyway.</summary>
    private ShaderForm FormFor(in ViewBlock view) =>
        view.IsNight ? ShaderForm.Night
        : HasSoftShadows ? ShaderForm.Day
        : ShaderForm.HardShadows;

    private void DrawShadows(ShadowMap shadows, Camera camera, in ViewBlock view, Region part)
    {
        _shadowed = camera;
        if (part.IsNothing)
            return;
        part = part.ToPixels(new Vector2(shadows.Resolution));
        var gl = _device.Gl;
        // Shaders project with ToScreen, so putting the sun's matrix there lets them draw from the
        // sun's side.
        UploadView(view with { ToScreen = view.ToShadow });
        // Clearing depth obeys the depth mask, so this has to come before BeginDrawing.
        gl.DepthMask(true);
        shadows.BeginDrawing(gl, part);
        _list.Begin(camera);
        Collect(camera, Frustum.Of(part.Of(view.ToShadow)), shadows: true);
        Use(_shadow);
        if (_program == null)
            return;
        gl.Enable(EnableCap.PolygonOffsetFill);
        // Pushes the stored depths a little away from the sun, more on steep slopes, or lit
        // surfaces would cast specks of shadow on themselves.
        gl.PolygonOffset(1.5f, 2);
        for (var i = 0; i < _list.Count; i++)
            DrawMesh(_list.Unsorted(i));
        _device.Counts.ShadowCalls += _list.Count;
        if (!_list.Boxes.IsEmpty)
        {
            _list.Boxes.Upload(gl);
            _list.Boxes.Draw(gl, _program);
            _device.Counts.ShadowCalls++;
        }
        gl.Disable(EnableCap.PolygonOffsetFill);
    }

    private void Collect(Camera camera, in Frustum frustum, bool shadows)
    {
        var visuals = _scene.Visuals;
        for (var i = 0; i < visuals.Count; i++)
        {
            var visual = visuals[i];
            // The shift binds tighter than the &. Layer 3 gives the bit 8, which a mask of 5
            // lacks, so that visual is skipped.
            if ((camera.LayerMask & 1 << visual.GameObject.Layer) == 0 || !frustum.Touches(visual.Reach))
                continue;
            if (!shadows)
                visual.Collect(_list);
            else if (visual.CastsShadow)
                visual.CollectShadow(_list);
        }
    }

    private void Execute(bool hasSky)
    {
        var gl = _device.Gl;
        // Forces Use for the first call, since the shadow pass or other code may have left
        // different state.
        _material = null;
        var waiting = 0;
        for (var i = 0; i < _list.Count; i++)
        {
            ref readonly var call = ref _list[i];
            // Counts on the sorted list having solid calls first: the sky goes in before the first
            // call that is not solid. DrawSky changes _material, so the comparison below then sets
            // the call's own material again.
            if (hasSky && !call.Material.IsSolid)
            {
                DrawSky();
                hasSky = false;
            }
            if (call.Material != _material || call.Kept != _kept || call.Share != _share)
                Use(call.Material, call.Kept, call.Share);
            if (_program == null)
                continue;
            DrawMesh(call);
            _device.Counts.Calls++;
            _device.Counts.Triangles += call.Triangles;
            // Counts triangles since the last flush: calls of 5000 and 4000 reach 9000, which
            // flushes and starts again from 0.
            waiting += call.Triangles;
            if (waiting < TrianglesBeforeAFlush || !_device.HasNoCard)
                continue;
            gl.Flush();
            waiting = 0;
        }
        // Reached with the sky still to draw when the list is empty or holds only solid calls.
        if (hasSky)
            DrawSky();
        // The next depth clear would do nothing if the last material had left the mask off.
        gl.DepthMask(true);
        gl.Disable(EnableCap.StencilTest);
        gl.Disable(EnableCap.ClipDistance0);
        gl.Disable(EnableCap.ClipDistance1);
        SetBlend(gl, BlendMode.Opaque); // not everybody who draws next knows about cut-outs
    }

    private unsafe void DrawMesh(in DrawCall call)
    {
        var world = call.World;
        _device.Gl.UniformMatrix4(_program!.World, world);
        if (call.Mesh != null)
            call.Mesh.Draw(_device.Gl, call.Part);
        else
            _list.Quads.Draw(_device.Gl, call.Part, call.QuadCount);
    }

    private void DrawSky()
    {
        Use(_sky);
        if (_program == null)
            return;
        _device.Gl.BindVertexArray(_noVertices);
        _device.Gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    private void Use(Material material, Kept kept = Kept.All, float share = 1)
    {
        (_material, _kept, _share) = (material, kept, share);
        // Only a partly shown model needs the Open form of the shader, its clip distances and the
        // two uniforms below.
        var isOpen = kept != Kept.All || share < 1;
        _program = _shaders.Find(material.Shader, isOpen ? _form | ShaderForm.Open : _form);
        if (_program == null)
            return;
        Use(_device, material, _program);
        Switch(_device.Gl, EnableCap.ClipDistance0, isOpen);
        Switch(_device.Gl, EnableCap.ClipDistance1, isOpen);
        if (!isOpen)
            return;
        // Has to follow the shared Use, which sets culling from the material.
        if ((kept & Kept.Cut) != 0)
            _device.Gl.Disable(EnableCap.CullFace); // their backs close the cut
        _device.Gl.Uniform1(_program.Kept, (int)kept);
        // Sent as whole percent, cut off rather than rounded: 0.255 becomes 25.
        _device.Gl.Uniform1(_program.Share, (int)(share * 100));
    }

    /// <summary>Sets all that a material says about the next draw calls.</summary>
    public static void Use(GraphicsDevice device, Material material, ShaderProgram program)
    {
        var gl = device.Gl;
        // Uniforms go to the program in use, so this has to precede Apply.
        gl.UseProgram(program.Id);
        material.Apply(device, program);

        gl.Enable(EnableCap.DepthTest);
        gl.DepthFunc(
            material.DepthTest switch
            {
                DepthTest.Always => DepthFunction.Always,
                DepthTest.NotEqual => DepthFunction.Notequal,
                DepthTest.Greater => DepthFunction.Greater,
                _ => DepthFunction.Lequal,
            }
        );
        gl.DepthMask(material.WritesDepth);
        Switch(gl, EnableCap.StencilTest, material.Rank > 0);
        if (material.Rank > 0)
        {
            // Passes where the rank is at least the stored one. After a solid surface of rank 2,
            // rank 1 is rejected there and rank 3 still drawn. Surfaces that are not solid are
            // tested but leave the stored rank alone.
            gl.StencilFunc(StencilFunction.Gequal, material.Rank, byte.MaxValue);
            gl.StencilOp(StencilOperation.Keep, StencilOperation.Keep, material.IsSolid ? StencilOperation.Replace : StencilOperation.Keep);
        }
        SetBlend(gl, material.Blend);

        gl.FrontFace(FrontFaceDirection.CW);
        if (material.Faces == Faces.Both)
            gl.Disable(EnableCap.CullFace);
        else
        {
            gl.Enable(EnableCap.CullFace);
            gl.CullFace(material.Faces == Faces.Front ? TriangleFace.Back : TriangleFace.Front);
        }
    }

    private static void Switch(GL gl, EnableCap step, bool isOn)
    {
        if (isOn)
            gl.Enable(step);
        else
            gl.Disable(step);
    }

    private static void SetBlend(GL gl, BlendMode mode)
    {
        // The edge of a cut-out covers some of a pixel's shades, which needs no order among surfaces.
        Switch(gl, EnableCap.SampleAlphaToCoverage, mode == BlendMode.Cutout);
        // Once alpha has decided the coverage it is replaced by 1, so the covered samples are
        // stored as opaque.
        Switch(gl, EnableCap.SampleAlphaToOne, mode == BlendMode.Cutout);
        if (mode is BlendMode.Opaque or BlendMode.Cutout)
        {
            gl.Disable(EnableCap.Blend);
            return;
        }
        gl.Enable(EnableCap.Blend);
        // Expects colours already multiplied by their alpha: half-clear red (0.5, 0, 0, 0.5) over
        // white gives (1, 0.5, 0.5).
        gl.BlendFunc(BlendingFactor.One, mode == BlendMode.Additive ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha);
    }

    private void Clear(Camera camera, in Rect area, in Region part)
    {
        var gl = _device.Gl;
        // The viewport spans the camera's whole area even for a small part, which keeps the
        // projection the same; only the scissor narrows what is cleared and drawn.
        gl.Viewport((int)area.X, (int)area.Y, (uint)area.Width, (uint)area.Height);
        var (x, y, width, height) = part.In(area);
        gl.Scissor(x, y, width, height);
        if (camera.Backdrop == Backdrop.Nothing)
            return;
        var (color, clear) = (camera.Background, ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
        // With a sky the old colours may stay, as the sky is painted over them.
        if (camera.Backdrop == Backdrop.Color)
            clear |= ClearBufferMask.ColorBufferBit;
        gl.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        gl.Clear(clear);
    }

    private void UploadView(in ViewBlock view)
    {
        _device.Gl.BindBuffer(BufferTarget.UniformBuffer, _viewBuffer);
        // Replaces the whole store, so draws already issued with the previous view still read that
        // one.
        _device.Gl.BufferData(BufferTarget.UniformBuffer, [view], BufferUsage.StreamDraw);
    }
}

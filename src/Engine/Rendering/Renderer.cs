using Hubbub.Engine.Rendering.Graphics;
using Hubbub.Engine.Rendering.Models;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>Draws the cameras of a host and its user interface over them. A frame in which nothing changed is neither drawn nor shown.</summary>
public sealed class Renderer : IDisposable
{
    private const int PicturesASecondWithoutFocus = 10;

    private readonly Host _host;
    private readonly InterfaceLayer? _interface,
        _labels;
    private readonly ScreenComposer? _composer;
    private WorldLayer? _world;
    private int _lastMaterialId;
    private long _lastTurn = -1;

    internal Renderer(Host host)
    {
        _host = host;
        Pictures = new ModelPictures(this, host.Templates);
        Rehearsal = new Rehearsal(host);
        if (host.Display.Graphics is not { } context)
            return;
        Device = new GraphicsDevice(context);
        _interface = new InterfaceLayer(Device, host.Interface);
        _labels = new InterfaceLayer(Device, host.Interface.Labels);
        _composer = new ScreenComposer(Device);
    }

    /// <summary>How many frames had something new to show.</summary>
    public long DrawnFrames { get; private set; }

    /// <summary>Edges have no steps. Without it, slow graphics cards have an easier life.</summary>
    public bool SmoothsEdges { get; set; } = true;

    /// <summary>Frames are run but not shown, and so do not wait for the screen.</summary>
    public bool SkipsFrames { get; set; }

    public ModelPictures Pictures { get; }

    internal Rehearsal Rehearsal { get; }

    /// <summary>None on a headless host.</summary>
    internal GraphicsDevice? Device { get; }

    /// <summary>Somebody sees the frames as they come.</summary>
    internal bool IsWatched => _host.Display.Graphics is { IsWatched: true };

    internal RenderScene Scene { get; } = new();
    internal ModelLibrary Models { get; } = new();
    internal FlatMaterials FlatMaterials => field ??= new FlatMaterials();

    /// <summary>What particles roll their dice with: the same picture comes out each time the same frames run.</summary>
    internal Random Random { get; } = new(1);

    /// <summary>The frame as the player sees it. A headless host has only its interface to show.</summary>
    public SKImage CapturePicture()
    {
        using var _ = _host.Enter();
        var size = _host.Display.Size;
        if (Device == null)
        {
            using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
            _host.Interface.RepaintAll();
            _host.Interface.Paint(surface.Canvas, size);
            return surface.Snapshot();
        }
        Update(size);
        var picture = new PixelTarget(Device, size);
        Compose(World.Picture, picture.Framebuffer, size);
        var pixels = picture.ReadPixels();
        picture.Drop();
        return pixels;
    }

    public void Dispose()
    {
        if (Device == null)
            return;
        Device.BeginFrame();
        _world?.Dispose();
        _interface!.Dispose();
        _labels!.Dispose();
        Device.Dispose();
    }

    /// <summary>Draws into a camera's target what it sees at this moment, in the light of a clear noon.</summary>
    internal void Photograph(Camera camera)
    {
        Device!.BeginFrame();
        World.Photograph(camera);
    }

    /// <summary>Paints where nobody sees it what is not shown yet.</summary>
    internal void Rehearse(Graphic graphic)
    {
        if (_host.Display.Size is { IsEmpty: false } size)
            _interface?.Rehearse(size, canvas => _host.Interface.Rehearse(canvas, graphic));
    }

    /// <summary>Has the next frame drawn: something that many objects may share looks different.</summary>
    internal void Touch() => Scene.Touch();

    internal int NextMaterialId() => ++_lastMaterialId;

    internal void Draw()
    {
        var size = _host.Display.Size;
        if (SkipsFrames || !IsWatched || size.IsEmpty || !TakeTurn())
            return;
        if (!Update(size) && !_host.Display.HasLostPicture)
            return;
        Compose(World.Picture, framebuffer: 0, size);
        _host.Display.Present();
    }

    /// <summary>Without the focus only the drawing slows down: the game and its connections keep their pace.</summary>
    private bool TakeTurn()
    {
        var turn = (long)(_host.Clock.UnscaledNow * PicturesASecondWithoutFocus);
        var isNew = turn != _lastTurn;
        _lastTurn = turn;
        return isNew || _host.Input.HasFocus;
    }

    /// <summary>Draws what changed since the last time; false when that is nothing.</summary>
    private bool Update(Size size)
    {
        Device!.BeginFrame();
        var isNew = World.Update(size, SmoothsEdges ? WorldLayer.Samples : 1);
        isNew |= _interface!.Update(size); // may show what cameras drew into textures
        if (_host.Interface.Labels.NeedsPaint)
            isNew |= _labels!.Update(size);
        if (isNew)
            DrawnFrames++;
        return isNew;
    }

    private WorldLayer World => _world ??= new WorldLayer(Device!, Scene, _host.Content);

    internal void Compose(PixelTarget? world, uint framebuffer, Size size) =>
        _composer!.Compose(world, framebuffer, size, _labels, _host.Interface.Canvases.Count > 0 ? _interface : null);
}

using System.Diagnostics;
using Hubbub.Engine.Rendering.Graphics;
using Hubbub.Engine.Rendering.Models;
using Hubbub.Engine.UI;
using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// Draws the cameras of a host and its user interface over them. A frame in which nothing changed is neither drawn nor shown.
/// </summary>
public sealed class Renderer : IDisposable
{
    private const int PicturesASecondWithoutFocus = 10,
        PicturesOfAQuietMenu = 30,
        PicturesOfAnIdleMenu = 15,
        PicturesOfAnIdleMenuWithoutCard = 7; // half of one of the processor's cores

    /// <summary>Seconds since the player's last input: until what that began is over, and until the player seems to be away.</summary>
    private const double SecondsUntilQuiet = 1,
        SecondsUntilIdle = 10;

    /// <summary>Half a frame: a picture is due in the frame that is nearest to its time.</summary>
    private const double SecondsTooEarly = 1 / 120.0;

    private readonly Host _host;
    private readonly InterfaceLayer? _interface,
        _labels;
    private readonly ScreenComposer? _composer;
    private readonly MachinePace? _pace;
    private WorldLayer? _world;
    private int _lastMaterialId;
    private bool _isResting;
    private double _lastTurn = double.NegativeInfinity,
        _lastUse;

    internal Renderer(Host host)
    {
        _host = host;
        Pictures = new ModelPictures(this, host.Templates, host.Content);
        Rehearsal = new Rehearsal(host);
        if (host.Display.Graphics is not { } context)
            return;
        Device = new GraphicsDevice(context);
        _interface = new InterfaceLayer(Device, host.Interface);
        _labels = new InterfaceLayer(Device, host.Interface.Labels);
        _composer = new ScreenComposer(Device);
        _pace = new MachinePace(host, Device);
    }

    /// <summary>How many frames had something new to show.</summary>
    public long DrawnFrames { get; private set; }

    /// <summary>Edges have no steps. Without it, slow graphics cards have an easier life.</summary>
    public bool SmoothsEdges { get; set; } = true;

    /// <summary>Frames are run but not shown, and so do not wait for the screen.</summary>
    public bool SkipsFrames { get; set; }

    /// <summary>Little happens while the player does nothing, so fewer pictures will do then.</summary>
    public bool ShowsMenu { get; set; }

    /// <summary>The player seems to be away from a menu.</summary>
    internal bool IsLeftAlone => ShowsMenu && _host.RunsInRealTime && _host.Clock.UnscaledNow - _lastUse >= SecondsUntilIdle;

    public ModelPictures Pictures { get; }

    internal Rehearsal Rehearsal { get; }

    /// <summary>None on a headless host.</summary>
    internal GraphicsDevice? Device { get; }

    /// <summary>Somebody sees the frames as they come.</summary>
    internal bool IsWatched => _host.Display.Graphics is { IsWatched: true };

    /// <summary>What this machine can draw in time, as far as that is known.</summary>
    internal PictureQuality Quality => _pace?.Quality ?? PictureQuality.Best;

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
        Update(size, PictureQuality.Best);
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

    /// <summary>Lets go of what is only needed again when the player does something.</summary>
    internal void Rest()
    {
        if (Device == null)
            return;
        _isResting = true;
        _host.Interface.Rest();
        Models.Draft.Forget();
    }

    /// <summary>Takes as long as two frames, which would show later, while something moves.</summary>
    private void Wake()
    {
        _isResting = false;
        _interface!.Rehearse(_host.Display.Size, _host.Interface.Wake);
        Device!.Wake();
    }

    /// <summary>Has the next frame drawn: something that many objects may share looks different.</summary>
    internal void Touch() => Scene.Touch();

    internal int NextMaterialId() => ++_lastMaterialId;

    internal void Draw()
    {
        var size = _host.Display.Size;
        if (SkipsFrames || !IsWatched || size.IsEmpty || IsEmpty || !TakeTurn())
            return;
        var drawingStart = Stopwatch.GetTimestamp();
        if (!Update(size, Quality) && !_host.Display.HasLostPicture)
            return;
        Compose(World.Picture, framebuffer: 0, size);
        _pace!.Present(drawingStart, World.Changed);
    }

    /// <summary>The first scene has not come yet: showing a black picture would only delay it.</summary>
    private bool IsEmpty => DrawnFrames == 0 && Scene.Cameras.Count == 0 && _host.Interface.Canvases.Count == 0;

    /// <summary>
    /// Only the drawing slows down: the game and its connections keep their pace, and what the player does shows at once.
    /// </summary>
    private bool TakeTurn()
    {
        var now = _host.Clock.UnscaledNow;
        if (_host.Input.IsUsed)
            _lastUse = now;
        if (_isResting && !IsLeftAlone)
            Wake();
        if (PicturesASecond(now - _lastUse) is { } pictures && now - _lastTurn < 1.0 / pictures - SecondsTooEarly)
            return false;
        _lastTurn = now;
        return true;
    }

    /// <summary>None where each frame is to be seen.</summary>
    private int? PicturesASecond(double secondsWithoutUse) =>
        !_host.Input.HasFocus ? PicturesASecondWithoutFocus
        : !ShowsMenu || !_host.RunsInRealTime || secondsWithoutUse < SecondsUntilQuiet ? null
        : secondsWithoutUse < SecondsUntilIdle ? PicturesOfAQuietMenu
        : Device!.HasNoCard ? PicturesOfAnIdleMenuWithoutCard
        : PicturesOfAnIdleMenu;

    /// <summary>Draws what changed since the last time; false when that is nothing.</summary>
    private bool Update(Size size, PictureQuality quality)
    {
        Device!.BeginFrame();
        var isNew = World.Update(size, SmoothsEdges ? quality : quality with { Samples = 1 });
        isNew |= _interface!.Update(size); // may show what cameras drew into textures
        if (_host.Interface.Labels.NeedsPaint)
            isNew |= _labels!.Update(size);
        if (isNew)
            DrawnFrames++;
        return isNew;
    }

    private WorldLayer World => _world ??= new WorldLayer(Device!, Scene, _host.Content);

    internal void Compose(PixelTarget? world, uint framebuffer, Size size) =>
        _composer!.Compose(
            world,
            world is { Samples: 1 } && (SmoothsEdges || world.Size != size) ? World.Changed : null,
            framebuffer,
            size,
            _labels,
            _host.Interface.Canvases.Count > 0 ? _interface : null
        );
}

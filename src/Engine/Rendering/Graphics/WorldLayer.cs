using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>
/// The pictures that cameras make, on the screen and in textures. Each stays until one of its cameras sees something new.
/// </summary>
internal sealed class WorldLayer(GraphicsDevice device, RenderScene scene, ContentLibrary content) : IDisposable
{
    private readonly RenderScene _noScene = new();

    private readonly LampField _lamps = new(device);
    private readonly WorldPainter _painter = new(device, scene, content);
    private readonly SceneLight _sun = new();
    private readonly Atmosphere _air = new();
    private PixelTarget? _screen,
        _spare;
    private bool _hasPicture,
        _isBorrowed;

    /// <summary>None while no camera draws to the screen.</summary>
    public PixelTarget? Picture => _hasPicture ? _screen : null;

    /// <summary>The part of the screen's picture that the last update drew.</summary>
    public Region Changed { get; private set; }

    /// <summary>Draws what changed; false when the screen's picture is still the same.</summary>
    public bool Update(Size size, PictureQuality quality)
    {
        var hasSameShadows = _painter.HasSoftShadows == quality.HasSoftShadows;
        _painter.HasSoftShadows = quality.HasSoftShadows;
        scene.Refresh();
        _lamps.Update(scene);
        _lamps.Bind(device.Gl);
        var cameras = scene.Cameras;
        for (var i = 0; i < cameras.Count; i++)
            cameras[i].Look(ViewBuilder.Of(cameras[i], scene, _air, _sun, quality.HasSoftShadows, _lamps), scene);
        for (var i = 0; i < cameras.Count; i++)
            if (cameras[i].Target is { } texture && First(texture) == i && HasNews(texture))
                DrawInto(texture);

        Changed = Region.Nothing;
        var hadPicture = _hasPicture;
        _hasPicture = First(null) >= 0;
        if (!_hasPicture)
            return hadPicture;
        size = quality.In(size);
        var fits = _screen?.Size == size && _screen.Samples == quality.Samples;
        var isWhole = fits && hadPicture && !_isBorrowed && hasSameShadows;
        if (isWhole && !HasNews(null))
            return false;

        if (!fits)
        {
            _screen?.Drop();
            _screen = new PixelTarget(device, size, hasDepth: true, quality.Samples);
        }
        Draw(null, _screen!, isNew: !isWhole, quality.Scale);
        _isBorrowed = false;
        return true;
    }

    /// <summary>
    /// Borrows a corner of the screen's picture, which is drawn anew after that: a canvas of its own would take long to make.
    /// </summary>
    public void Photograph(Camera camera)
    {
        scene.Refresh();
        camera.Look(ViewBuilder.Of(camera, _noScene, _air, _sun, _painter.HasSoftShadows), _noScene);
        var photo = camera.Target!.Target!;
        var canvas = _screen?.Samples == PictureQuality.Best.Samples && Holds(_screen, photo.Size) ? _screen : SpareFor(photo.Size);
        _isBorrowed |= canvas == _screen;
        _painter.Draw(camera, canvas, Region.Whole);
        canvas.CopyTo(photo.Framebuffer, photo.Size);
        photo.FinishSmaller();
        scene.Touch(); // a listener that waits for news has missed them now
    }

    public void Dispose()
    {
        _screen?.Drop();
        _spare?.Drop();
    }

    /// <summary>For small windows, and for those whose edges are not smoothed.</summary>
    private PixelTarget SpareFor(Size size)
    {
        if (_spare != null && Holds(_spare, size))
            return _spare;
        _spare?.Drop();
        return _spare = new PixelTarget(device, size, hasDepth: true, PictureQuality.Best.Samples);
    }

    private static bool Holds(PixelTarget canvas, Size size) => canvas.Size.Width >= size.Width && canvas.Size.Height >= size.Height;

    private void DrawInto(RenderTexture texture)
    {
        if (texture.Canvas is not { } canvas)
            return;
        Draw(texture, canvas);
        canvas.CopyTo(texture.Target!.Framebuffer, canvas.Size);
        texture.Refresh();
    }

    private void Draw(RenderTexture? target, PixelTarget canvas, bool isNew = false, float scale = 1)
    {
        var cameras = scene.Cameras;
        var first = cameras.Count - 1;
        while (first > 0 && (cameras[first].Target != target || !cameras[first].CoversAll))
            first--; // what lies under such a one stays hidden

        // A camera that has the picture to itself draws only what changed.
        var count = 0;
        for (var i = first; i < cameras.Count; i++)
            if (cameras[i].Target == target)
                count++;
        for (var i = first; i < cameras.Count; i++)
            if (cameras[i].Target == target)
            {
                var part = isNew || count > 1 ? Region.Whole : cameras[i].News;
                _painter.Draw(cameras[i], canvas, part, scale);
                if (target == null)
                    Changed = Changed.And(part);
            }
    }

    private int First(RenderTexture? target)
    {
        for (var i = 0; i < scene.Cameras.Count; i++)
            if (scene.Cameras[i].Target == target)
                return i;
        return -1;
    }

    private bool HasNews(RenderTexture? target)
    {
        foreach (var camera in scene.Cameras)
            if (camera.Target == target && !camera.News.IsNothing)
                return true;
        return false;
    }
}

using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// Looks along its object's forward axis and draws what it sees to the screen or into a texture. Of several cameras the one with the
/// higher order draws over the others; among equals it is the one that was switched on last.
/// </summary>
public sealed class Camera : Component
{
    /// <summary>Width to height of the windows for which pictures are arranged.</summary>
    public const float UsualAspect = 16f / 9;

    private int _mask = -1;
    private ViewBlock _view;
    private Settings _settings;

    /// <summary>From the lower to the upper edge, in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>
    /// The field of view is that in a window of the usual shape. A narrower one shows as much to the sides, and more above and below: for
    /// pictures in which each thing has its place. Upright windows have views of their own.
    /// </summary>
    public bool KeepsWidth { get; set; }

    /// <summary>Shows the world without perspective; <see cref="Height"/> then says how much of it.</summary>
    public bool IsFlat { get; set; }

    /// <summary>Units of the world from the lower to the upper edge of a flat view.</summary>
    public float Height { get; set; } = 10;

    public float Near { get; set; } = 0.1f;
    public float Far { get; set; } = 200;

    /// <summary>The part of the target that is drawn to, as shares of its size.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>
    /// Moves the picture inside the view without turning the camera, as shares of the view: a menu leaves room for its panels so.
    /// </summary>
    public Vector2 Shift { get; set; }

    public int Order { get; set; }

    /// <summary>None draws to the screen.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>What the picture begins with.</summary>
    public Backdrop Backdrop { get; set; } = Backdrop.Sky;

    public Color Background { get; set; } = Color.Clear;
    public bool HasFog { get; set; } = true;
    public bool HasShadows { get; set; } = true;

    /// <summary>Names, bars and what else hangs over the world, if the screen shows this camera's picture.</summary>
    public ShownLabels Labels { get; set; } = ShownLabels.All;

    /// <summary>Names of the layers it sees; none means all.</summary>
    public string[] Sees
    {
        get;
        set
        {
            field = value;
            _mask = value.Length == 0 ? -1 : Layers.Mask(value);
        }
    } = [];

    /// <summary>The camera that shows the world to the player: the topmost one that draws to the whole screen.</summary>
    public static Camera? Main => Host.Current.Renderer.Scene.MainCamera;

    /// <summary>The drawn part of the target in pixels.</summary>
    public Rect PixelArea
    {
        get
        {
            var size = Target is { } texture ? new Size(texture.Width, texture.Height) : Host.Current.Display.Size;
            return new Rect(Viewport.X * size.Width, Viewport.Y * size.Height, Viewport.Width * size.Width, Viewport.Height * size.Height);
        }
    }

    /// <summary>
    /// The ground below a figure, and as w how high above it the rest of what hides the figure is drawn. None draws all.
    /// </summary>
    public Vector4? Followed { get; set; }

    /// <summary>Models that hide one of these points are not drawn, except for their lowest part. The first is in the figure that it follows.</summary>
    public List<Vector3> Shown { get; } = [];

    /// <summary>Built blocks hide whom it follows, and are cut where he stands.</summary>
    public bool IsBehindBlocks { get; set; }

    internal int LayerMask => _mask;

    /// <summary>What shaders know about it in this frame.</summary>
    internal ref readonly ViewBlock View => ref _view;

    /// <summary>The part of its picture that is another than in the last frame, and the part of the shadow map behind it.</summary>
    internal Region News { get; private set; }

    internal Region ShadowNews { get; private set; }

    /// <summary>Nothing that was drawn before it stays to be seen.</summary>
    internal bool CoversAll => Viewport == new Rect(0, 0, 1, 1) && Backdrop is Backdrop.Sky or Backdrop.Color;

    internal Matrix4x4 ToView
    {
        get
        {
            var (position, rotation) = (Transform.Position, Transform.Rotation);
            return Matrix4x4.CreateTranslation(-position) * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(rotation));
        }
    }

    /// <summary>Half the picture's width and height at distance 1, or of a flat view everywhere.</summary>
    public Vector2 HalfExtent
    {
        get
        {
            var area = PixelArea;
            var height = IsFlat ? Height / 2 : MathF.Tan(Math.Clamp(FieldOfView, 1, 179) * MathF.PI / 360);
            if (KeepsWidth && area.Width >= area.Height && area.Width > 0)
                height *= Math.Max(1, UsualAspect * area.Height / area.Width);
            return new Vector2(area.Height > 0 ? height * area.Width / area.Height : height, height);
        }
    }

    internal Matrix4x4 ToScreenSpace => ToView * Projection;

    // The view looks along +z, and OpenGL wants depths from -1 to 1.
    private Matrix4x4 Projection
    {
        get
        {
            var (half, depth) = (HalfExtent, Far - Near);
            return IsFlat
                ? new Matrix4x4(
                    1 / half.X,
                    0,
                    0,
                    0,
                    0,
                    1 / half.Y,
                    0,
                    0,
                    0,
                    0,
                    2 / depth,
                    0,
                    Shift.X * 2,
                    Shift.Y * 2,
                    -(Far + Near) / depth,
                    1
                )
                : new Matrix4x4(
                    1 / half.X,
                    0,
                    0,
                    0,
                    0,
                    1 / half.Y,
                    0,
                    0,
                    Shift.X * 2,
                    Shift.Y * 2,
                    (Far + Near) / depth,
                    1,
                    0,
                    0,
                    -2 * Far * Near / depth,
                    0
                );
        }
    }

    /// <summary>The pixel that shows a point of the world; z is its distance ahead of the camera, negative behind it.</summary>
    public Vector3 WorldToScreen(Vector3 world)
    {
        var area = PixelArea;
        var clip = Vector4.Transform(new Vector4(world, 1), ToScreenSpace);
        var ahead = Vector3.Transform(world, ToView).Z;
        var by = MathF.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        return new Vector3(area.X + (clip.X / by + 1) / 2 * area.Width, area.Y + (clip.Y / by + 1) / 2 * area.Height, ahead);
    }

    /// <summary>The point of the world behind a pixel, z units ahead of the camera.</summary>
    public Vector3 ScreenToWorld(Vector3 screen)
    {
        var area = PixelArea;
        var inPicture =
            new Vector2(screen.X - area.X, screen.Y - area.Y) / Vector2.Max(area.Size, Vector2.One) * 2 - Vector2.One - Shift * 2;
        var at = inPicture * HalfExtent * (IsFlat ? 1 : screen.Z);
        return Transform.Position + Vector3.Transform(new Vector3(at, screen.Z), Transform.Rotation);
    }

    /// <summary>From the camera through a pixel.</summary>
    public Ray ScreenToRay(Vector2 screen)
    {
        var (near, far) = (ScreenToWorld(new Vector3(screen, Near)), ScreenToWorld(new Vector3(screen, Near + 1)));
        return new Ray(near, Vector3.Normalize(far - near));
    }

    internal void Look(in ViewBlock view, RenderScene scene)
    {
        var settings = new Settings(Viewport, Backdrop, Background, _mask, Target);
        var isNew = scene.IsNew || settings != _settings || !view.IsSame(_view);
        (_view, _settings) = (view, settings);
        (News, ShadowNews) = isNew ? (Region.Whole, Region.Whole) : (Region.Nothing, Region.Nothing);
        if (isNew)
            return;
        foreach (var change in scene.Changes)
        {
            if ((_mask & change.Layers) == 0)
                continue;
            var (seen, shadow) = change.In(_view, scene.Floor);
            (News, ShadowNews) = (News.And(seen), ShadowNews.And(shadow));
        }
    }

    protected internal override void OnEnable()
    {
        _settings = default;
        Host.Current.Renderer.Scene.Add(this);
    }

    protected internal override void OnDisable() => Host.Current.Renderer.Scene.Remove(this);

    private readonly record struct Settings(Rect Viewport, Backdrop Backdrop, Color Background, int Mask, RenderTexture? Target);
}

/// <summary>What a camera's picture begins with. The last two keep what cameras before it drew.</summary>
public enum Backdrop
{
    Sky,
    Color,
    Depth,
    Nothing,
}

/// <summary>Which of the labels in the world a camera's picture has.</summary>
public enum ShownLabels
{
    All,
    Speech,
    None,
}

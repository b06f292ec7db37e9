using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>A component that cameras see.</summary>
public abstract class Visual : Component
{
    private int _placeVersion = -1;
    private int _layer;
    private bool _isStale = true;

    private protected Visual() { }

    public bool CastsShadow
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    } = true;

    /// <summary>Where it stands, as of this frame.</summary>
    internal Matrix4x4 World { get; private set; } = Matrix4x4.Identity;

    /// <summary>A ball around everything it draws.</summary>
    internal Vector3 Center { get; private set; }

    internal float Radius { get; private set; }

    /// <summary>Its place in the scene's list.</summary>
    internal int Index { get; set; } = -1;

    /// <summary>The box around what it draws, in its own space.</summary>
    internal abstract Bounds LocalBounds { get; }

    /// <summary>Adds what a camera that sees it has to draw.</summary>
    internal abstract void Collect(DrawList list);

    /// <summary>Adds what darkens others.</summary>
    internal virtual void CollectShadow(DrawList list) => Collect(list);

    protected internal override void OnEnable() => Host.Current.Renderer.Scene.Add(this);
    protected internal override void OnDisable() => Host.Current.Renderer.Scene.Remove(this);

    /// <summary>Has the next frame drawn, because this looks different now.</summary>
    private protected void Touch() => _isStale = true;

    /// <summary>Catches up with the object; true when a camera would see a difference.</summary>
    internal bool Refresh(bool force)
    {
        var changed = _isStale || force;
        if (_placeVersion != Transform.Version)
        {
            var world = Transform.ToWorldMatrix;
            _placeVersion = Transform.Version;
            changed |= world != World;
            World = world;
        }
        if (_layer != GameObject.Layer)
        {
            _layer = GameObject.Layer;
            changed = true;
        }
        if (!changed) return false;

        _isStale = false;
        var bounds = LocalBounds;
        Center = Vector3.Transform(bounds.Center, World);
        Radius = bounds.Extents.Length() * LargestScale(World);
        return true;
    }

    private static float LargestScale(in Matrix4x4 matrix) => MathF.Sqrt(Math.Max(
        new Vector3(matrix.M11, matrix.M12, matrix.M13).LengthSquared(), Math.Max(
        new Vector3(matrix.M21, matrix.M22, matrix.M23).LengthSquared(),
        new Vector3(matrix.M31, matrix.M32, matrix.M33).LengthSquared())));
}

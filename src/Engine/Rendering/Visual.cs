using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>A component that cameras see.</summary>
public abstract class Visual : Component
{
    private const float SecondsToFade = 0.15f,
        LongestFrame = 0.15f;

    private int _placeVersion = -1;
    private int _layer;
    private bool _isStale = true;
    private float _share = 1;
    private double _lastLook;

    private protected Visual() { }

    public bool CastsShadow
    {
        get;
        set
        {
            if (field != value && Index >= 0)
                Host.Current.Renderer.Touch(); // its own change would not take away a shadow that it no longer casts
            field = value;
        }
    } = true;

    /// <summary>Where it stands, as of this frame.</summary>
    internal Matrix4x4 World { get; private set; } = Matrix4x4.Identity;

    /// <summary>Everything it draws lies in there.</summary>
    internal Ball Reach { get; private set; }

    /// <summary>What is left of it where it is in the way of a view.</summary>
    internal virtual Kept Rest => Kept.Foot;

    /// <summary>It hides whom a camera follows.</summary>
    internal virtual bool IsInWay(DrawList list) => false;

    /// <summary>It has made way, or is about to.</summary>
    private protected bool IsAway { get; private set; }

    /// <summary>What it hangs on: a window goes and comes with its house.</summary>
    private protected BlockModel? Holder { get; private set; }

    /// <summary>The share of its pixels that is drawn while it goes or comes back.</summary>
    internal float ShareIn(DrawList list)
    {
        if (list.Now != _lastLook) // all that hangs on it asks, too
            Fade(list);
        return Math.Min(_share, Holder.OrNull()?.ShareIn(list) ?? 1);
    }

    private void Fade(DrawList list)
    {
        var seconds = (float)(list.Now - _lastLook);
        _lastLook = list.Now;
        if (seconds > LongestFrame)
            (seconds, IsAway) = (float.PositiveInfinity, false); // it has just come into the picture
        IsAway = IsInWay(list);
        _share = Math.Clamp(_share + (IsAway ? -seconds : seconds) / SecondsToFade, 0, 1);
        if (_share != (IsAway ? 0 : 1))
            Touch();
    }

    /// <summary>One bit for the layer it was on in the last frame, and one for where it is now.</summary>
    internal int SeenLayers { get; private set; }

    /// <summary>Its place in the scene's list.</summary>
    internal int Index { get; set; } = -1;

    /// <summary>Adds what a camera that sees it has to draw.</summary>
    internal abstract void Collect(DrawList list);

    /// <summary>Adds what darkens others.</summary>
    internal virtual void CollectShadow(DrawList list) => Collect(list);

    protected internal override void OnEnable()
    {
        Holder = Transform.Parent?.GameObject.GetComponentInParent<BlockModel>();
        Host.Current.Renderer.Scene.Add(this);
    }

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
        changed |= _layer != GameObject.Layer;
        SeenLayers = 1 << _layer | 1 << GameObject.Layer;
        _layer = GameObject.Layer;
        if (!changed)
            return false;

        _isStale = false;
        Reach = Measure();
        return true;
    }

    private protected abstract Ball Measure();
}

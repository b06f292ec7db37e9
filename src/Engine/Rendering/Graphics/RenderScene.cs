namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>Everything switched on that has to do with pictures, and what of it changed since the last frame.</summary>
internal sealed class RenderScene
{
    /// <summary>When more than this changed, looking at each of them costs more than it saves.</summary>
    private const int MaxChanges = 100;

    private readonly List<Visual> _visuals = [];
    private readonly List<Ground> _grounds = [];
    private readonly List<SceneLight> _lights = [];
    private readonly List<Atmosphere> _atmospheres = [];
    private bool _isStale = true;

    public List<Visual> Visuals => _visuals;

    public List<LampLight> Lamps { get; } = [];

    /// <summary>In the order they draw.</summary>
    public List<Camera> Cameras { get; } = [];

    /// <summary>What looks different than in the frame before.</summary>
    public List<Change> Changes { get; } = [];

    /// <summary>Everything may look different.</summary>
    public bool IsNew { get; private set; }

    /// <summary>Shadows end here at the latest; nobody knows where in a scene without ground.</summary>
    public float Floor { get; private set; }

    /// <summary>The last one switched on; none leaves a scene to the light of a clear noon.</summary>
    public SceneLight? Light => _lights.Count > 0 ? _lights[^1] : null;

    public Atmosphere? Atmosphere => _atmospheres.Count > 0 ? _atmospheres[^1] : null;

    public Camera? MainCamera
    {
        get
        {
            Camera? main = null;
            foreach (var camera in Cameras)
                if (camera.Target == null && camera.Viewport == new Rect(0, 0, 1, 1) && (main == null || camera.Order >= main.Order))
                    main = camera;
            return main;
        }
    }

    public void Add(Visual visual)
    {
        visual.Index = _visuals.Count;
        _visuals.Add(visual);
        Touch();
    }

    public void Remove(Visual visual)
    {
        if (visual.Index < 0)
            return;
        var last = _visuals[^1];
        _visuals[visual.Index] = last;
        last.Index = visual.Index;
        _visuals.RemoveAt(_visuals.Count - 1);
        visual.Index = -1;
        Touch();
    }

    public void Add(Ground ground) => _grounds.Add(ground);

    public void Remove(Ground ground) => _grounds.Remove(ground);

    public void Add(Camera camera)
    {
        Cameras.Add(camera);
        Touch(); // others show again, or no longer
    }

    public void Remove(Camera camera)
    {
        Cameras.Remove(camera);
        Touch();
    }

    public void Add(SceneLight light) => _lights.Add(light);

    public void Remove(SceneLight light) => _lights.Remove(light);

    public void Add(Atmosphere atmosphere) => _atmospheres.Add(atmosphere);

    public void Remove(Atmosphere atmosphere) => _atmospheres.Remove(atmosphere);

    /// <summary>Something that many visuals may share looks different now.</summary>
    public void Touch() => _isStale = true;

    public void Refresh()
    {
        Changes.Clear();
        for (var i = 0; i < _visuals.Count; i++)
        {
            var (visual, before) = (_visuals[i], _visuals[i].Reach);
            if (visual.Refresh(_isStale) && Changes.Count <= MaxChanges)
                Changes.Add(new Change(before, visual.Reach, visual.SeenLayers, visual.CastsShadow));
        }
        IsNew = _isStale || Changes.Count > MaxChanges;
        _isStale = false;

        Floor = _grounds.Count > 0 ? float.MaxValue : float.NegativeInfinity;
        foreach (var ground in _grounds)
            Floor = Math.Min(Floor, ground.World.Translation.Y);

        // Moved in place: a list's own sort would change the order among equals.
        for (var i = 1; i < Cameras.Count; i++)
        for (var j = i; j > 0 && Cameras[j - 1].Order > Cameras[j].Order; j--)
            (Cameras[j - 1], Cameras[j]) = (Cameras[j], Cameras[j - 1]);
    }
}

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>Everything switched on that has to do with pictures, and what of it changed since the last frame.</summary>
internal sealed class RenderScene
{
    private readonly List<Visual> _visuals = [];
    private readonly List<SceneLight> _lights = [];
    private readonly List<Atmosphere> _atmospheres = [];
    private bool _isStale = true;

    public List<Visual> Visuals => _visuals;

    /// <summary>In the order they draw.</summary>
    public List<Camera> Cameras { get; } = [];

    /// <summary>One bit for each layer on which something looks different than in the frame before.</summary>
    public int ChangedLayers { get; private set; }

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
        if (visual.Index < 0) return;
        var last = _visuals[^1];
        _visuals[visual.Index] = last;
        last.Index = visual.Index;
        _visuals.RemoveAt(_visuals.Count - 1);
        visual.Index = -1;
        Touch();
    }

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
        ChangedLayers = _isStale ? -1 : 0;
        for (var i = 0; i < _visuals.Count; i++)
            if (_visuals[i].Refresh(_isStale))
                ChangedLayers |= 1 << _visuals[i].GameObject.Layer;
        _isStale = false;

        // Moved in place: a list's own sort would change the order among equals.
        for (var i = 1; i < Cameras.Count; i++)
            for (var j = i; j > 0 && Cameras[j - 1].Order > Cameras[j].Order; j--)
                (Cameras[j - 1], Cameras[j]) = (Cameras[j], Cameras[j - 1]);
    }
}
